using System.Xml.Linq;

namespace Sixfold.Engine;

/// <content>Finds what a text names: a part of the file, an asset, or a method that an event calls.</content>
internal sealed partial class ObjectReader
{
    private void Bind(object target, AuthoredMember member, string text, XObject place, SceneObject? holder)
    {
        var bound = (BoundEvent?)member.Get(target) ?? throw Error(place, $"{member.Name} is not made by its class.");
        bound.Holder = holder;
        bound.Calls = [];
        foreach (var call in text.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            var (path, constant) = BoundCall.Read(call);
            SceneObject? on = null;
            if (path.StartsWith('#'))
            {
                var dot = path.LastIndexOf('.');
                if (dot < 0)
                    throw Error(place, $"expected \"#Name.Method\", found \"{call}\".");
                on = (SceneObject)Reference(path[..dot], typeof(SceneObject), place, holder)!;
                path = path[(dot + 1)..];
            }
            // "^Method" belongs to an object above the template, which doesn't exist yet.
            var isAbove = path.StartsWith('^');
            path = path.TrimStart('^');
            if (!TypeNames.HasMethod(path))
                throw Error(place, $"no component class has a public method {path}.");
            var made = new BoundCall(path, constant, on);
            if (!isAbove && (on ?? holder) is { } from && !made.CanReach(from))
                throw Error(place, $"no component of {from.Name}, or of what is above it, has a public method {path}.");
            bound.Calls.Add(made);
        }
    }

    /// <summary>"#Name" or "#Name/Part" is looked for below the holder, then below what is above it; anything else is a content path.</summary>
    private EngineObject? Reference(string text, Type type, XObject place, SceneObject? holder)
    {
        text = text.Trim();
        if (text.Length == 0)
            return null;
        if (!text.StartsWith('#'))
            return world.Content.Load(type, text) ?? throw Error(place, $"there is no {type.Name} at \"{text}\".");
        var path = text[1..];
        SceneObject? found = path.Length == 0 ? holder : null;
        for (var at = holder; at is not null && found is null; at = at.Transform.Parent?.Owner)
            found = Part(at, path, place);
        for (var i = 0; i < roots.Count && found is null; i++)
            found = Part(roots[i], path, place);
        if (found is null)
            throw Error(place, $"there is no part \"{text}\" in this file.");
        if (type == typeof(SceneObject))
            return found;
        if (type == typeof(Component))
            return found.ComponentList.Find(c => c is not Transform) ?? found.Transform;
        return found.Get(type) ?? throw Error(place, $"{text} has no {type.Name}.");
    }

    private SceneObject? Part(SceneObject root, string path, XObject place)
    {
        var names = path.Split('/');
        var at = root.Name == names[0] ? root : Nearest(root, names[0], place);
        for (var i = 1; i < names.Length && at is not null; i++)
            at = Nearest(at, names[i], place);
        return at;
    }

    /// <summary>
    /// The nearest part of this name below. What this file itself wrote comes before what its templates happen to hold, and of
    /// two that are equally near neither is guessed.
    /// </summary>
    private SceneObject? Nearest(SceneObject root, string name, XObject place)
    {
        List<SceneObject> found = [];
        for (var level = root.Transform.ChildList; level.Count > 0; level = [.. level.SelectMany(t => t.ChildList)])
        {
            var here = level.Select(t => t.Owner).Where(o => o.Name == name).ToList();
            var own = here.FindAll(written.Contains);
            if (own.Count > 0)
            {
                found = own;
                break;
            }
            if (found.Count == 0)
                found = here;
        }
        if (found.Count > 1)
            throw Error(place, $"{root.Name} has several parts \"{name}\": name one above it too, such as \"{found[0].Transform.Parent!.Owner.Name}/{name}\".");
        return found.Count == 0 ? null : found[0];
    }
}
