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

    /// <summary>Runs the action on each item and returns the sequence itself, so calls can be chained. Null runs nothing.</summary>
    public static IEnumerable<T> ForEach<T>(this IEnumerable<T> source, Action<T>? action)
    {
        if (action is null)
            return source;
        foreach (var item in source)
            action(item);
        return source;
    }

    /// <summary>Brings the list into a random order.</summary>
    public static void Reshuffle<T>(this IList<T> list)
    {
        for (var i = 0; i < list.Count; i++)
        {
            var j = URandom.Global.Next(i, list.Count);
            (list[i], list[j]) = (list[j], list[i]);
        }
    }

    /// <summary>A new list of the same items.</summary>
    public static List<T> Clone<T>(this IList<T> list) => [.. list];
}
