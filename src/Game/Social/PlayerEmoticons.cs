using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Social;

/// <summary>Shows the emoticon that a player chose over his head, on the <see cref="WorldPicture"/> beside it. He himself doesn't see it.</summary>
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

    /// <summary>One that this game doesn't have shows nothing.</summary>
    public void SetEmoticons(EmoticonPlayerPlayEventView.Params emoticon)
    {
        if (picture is null || EmoticonsData.Instance.GetEmoticonsByType(emoticon.Rarity) is not { } known || emoticon.Index < 0 || emoticon.Index >= known.Count)
            return;
        (picture.Sprite, picture.color) = (known[emoticon.Index].icon, Color.White);
        // One chosen while another still shows has its whole time.
        CancelCalls(Hide);
        CallLater(Hide, delayFadeOut);
    }

    public void Hide()
    {
        if (picture is not null)
            picture.color = Color.Clear;
    }
}
