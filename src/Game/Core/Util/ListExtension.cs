namespace Sixfold.Game.Core;

public static class ListExtension
{
    /// <summary>Takes an item out of the list and returns it.</summary>
    public static T PopAt<T>(this List<T> list, int index)
    {
        var item = list[index];
        list.RemoveAt(index);
        return item;
    }
}
