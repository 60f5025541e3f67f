using Sixfold.Engine;
using Sixfold.Game.Friends;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Stories;

/// <summary>What a player can press at this moment: whatever else lies over a button keeps him from it.</summary>
internal static class Hand
{
    public static IEnumerable<Button> Reachable(World world) => world.FindAll<Button>().Where(CanReach);

    /// <inheritdoc cref="StoryPlayer.CanPress"/>
    public static Button? Find(World world, string path)
    {
        var names = path.Split('/');
        return world.FindAll<Button>().FirstOrDefault(button => button.Owner.Name == names[^1] && IsBelow(button.Transform.Parent, names[..^1]) && CanReach(button));
    }

    /// <summary>Opens the menu of a friend, in whatever list of friends is seen.</summary>
    public static Button? FindMenu(World world, string friend) =>
        world.FindAll<FriendInfoItem>().FirstOrDefault(row => row.nameField?.Text?.StartsWith(friend, StringComparison.Ordinal) == true && row.menuButton is { } menu && CanReach(menu))?.menuButton;

    /// <summary>The last notice that asks something.</summary>
    public static NotificationDialog? FindQuestion(World world) =>
        world.FindAll<NotificationDialog>().LastOrDefault(static notice => notice is { IsAsking: true, IsAnimating: false } && CanReach(notice));

    public static bool Press(Button? button)
    {
        if (button is null)
            return false;
        var bubbles = button.World.FindAll<PopupController>().Where(static bubble => bubble.IsShown).ToArray();
        button.Click();
        // A touch anywhere closes them.
        foreach (var bubble in bubbles.Where(static bubble => bubble.Exists()))
            bubble.OnFingerTab(null!);
        return true;
    }

    private static bool IsBelow(Transform? place, string[] names)
    {
        for (var left = names.Length; left > 0; place = place.Parent)
        {
            if (place is null)
                return false;
            if (place.Owner.Name == names[left - 1] || place.Get<BaseViewController>()?.ViewName.ToString() == names[left - 1])
                left--;
        }

        return true;
    }

    private static bool CanReach(Button button) => button is { IsActiveAndEnabled: true, IsInteractable: true } && CanReach((Component)button);

    private static bool CanReach(Component thing) =>
        thing.World.Module<PointerModule>().Pick(PlayedInput.MiddleOf(thing.Owner)) is { } hit && hit.Transform.IsBelow(thing.Transform);
}
