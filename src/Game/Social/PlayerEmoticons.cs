using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Social;

/// <summary>
/// Shows the emoticon that a player chose above that player's head, on the <see cref="WorldPicture"/> beside it. The player himself doesn't see it
/// there.
/// </summary>
public sealed class PlayerEmoticons : PoolableBehaviour
{
    /// <summary>Seconds that one stays.</summary>
    public const float SecondsSeen = 5;

    /// <inheritdoc cref="SecondsSeen"/>
    [Authored] private float delayFadeOut = SecondsSeen;

    private WorldPicture? picture;

    public override void PoolStart()
    {
        base.PoolStart();
        picture = Get<WorldPicture>();
        Hide();
    }

    /// <summary>An emoticon that this game doesn't know shows nothing.</summary>
    public void SetEmoticons(EmoticonPlayerPlayEventView.Params emoticon)
    {
        if (picture is null || EmoticonsData.Instance.GetEmoticonsByType(emoticon.Rarity) is not { } known || emoticon.Index < 0 || emoticon.Index >= known.Count)
            return;
        (picture.Sprite, picture.color) = (known[emoticon.Index].icon, Color.White);
        // An emoticon that follows another at once is still shown for its whole time.
        CancelCalls(Hide);
        CallLater(Hide, delayFadeOut);
    }

    public void Hide()
    {
        if (picture is not null)
            picture.color = Color.Clear;
    }
}
