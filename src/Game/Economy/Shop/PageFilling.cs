using System.Collections;
using Sixfold.Engine;

namespace Sixfold.Game.Economy;

/// <summary>Fills pages with cards step by step. What a page is filled with anew takes the place of what was still coming.</summary>
internal sealed class PageFilling
{
    private readonly Dictionary<RectTransform, Routine> routines = [];

    public void Start(Component screen, RectTransform? page, Func<RectTransform, IEnumerator> add)
    {
        if (page is null)
            return;
        routines.GetValueOrDefault(page)?.Stop();
        page.DestroyChildren();
        routines[page] = screen.StartRoutine(WhileShown(page, add(page)));
    }

    /// <summary>Cards come to life only where they are seen.</summary>
    private static IEnumerator WhileShown(RectTransform page, IEnumerator steps)
    {
        while (true)
        {
            while (!page.Owner.IsActiveInHierarchy)
                yield return null;
            if (!steps.MoveNext())
                yield break;
            yield return steps.Current;
        }
    }
}
