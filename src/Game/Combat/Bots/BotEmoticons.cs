using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>
/// Shows an emoticon over a bot's head now and then, on the <see cref="WorldPicture"/> beside it. Every client chooses its own; nothing is
/// sent. A bot that stands in for a player shows none, since others would take it for the player's.
/// </summary>
public sealed class BotEmoticons : PoolableBehaviour
{
    /// <summary>Seconds from one emoticon to the next: from, to.</summary>
    [Authored] private Vector2 _timeSetEmotions = new(10, 20);

    /// <summary>Seconds that one stays.</summary>
    [Authored] private float _delayFadeOut = 5;

    private WorldPicture? picture;
    private Health? health;
    private UserInfoTraker? who;
    private double _nextTime;

    public override void PoolStart()
    {
        base.PoolStart();
        (picture, health, who) = (Get<WorldPicture>(), Owner.GetInParents<Health>(), Owner.GetInParents<UserInfoTraker>());
        Hide();
        DrawNextTime();
    }

    public void SetRandomEmoticons()
    {
        if (picture is null)
            return;
        picture.Sprite = EmoticonsData.Instance.GetRandomEmoticonByRarity((ItemRarity)URandom.visual.Range(0, 3));
        picture.color = Color.White;
        if (Owner.IsActiveInHierarchy)
            StartRoutine(HideLater());
    }

    protected override void PoolLateUpdate()
    {
        if (health is not null && !health.IsAlive())
        {
            Hide();
            return;
        }
        if (Time.Now <= _nextTime || who is { PlayerGameInfo.IsPlainBot: false })
            return;
        SetRandomEmoticons();
        DrawNextTime();
    }

    private void Hide()
    {
        if (picture is not null)
            picture.color = Color.Clear;
    }

    private void DrawNextTime() => _nextTime = Time.Now + URandom.visual.Range(_timeSetEmotions.X, _timeSetEmotions.Y);

    private IEnumerator HideLater()
    {
        yield return Wait.Seconds(_delayFadeOut);
        Hide();
    }
}
