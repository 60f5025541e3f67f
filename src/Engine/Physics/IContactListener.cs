namespace Sixfold.Engine;

/// <summary>For components that want to know what a body hits. Told on the objects of both sides, once for each new touch.</summary>
public interface IContactListener
{
    void OnContact(in Contact contact);
}
