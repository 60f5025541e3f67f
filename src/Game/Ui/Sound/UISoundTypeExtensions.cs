using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

public static class UISoundTypeExtensions
{
    /// <summary>Lets a sound of the interface be heard once.</summary>
    /// <param name="type">Which one.</param>
    /// <param name="extraData">What chooses its clip, where it has several: see <see cref="GameSoundsData.GetClip"/>.</param>
    public static void Play(this UISoundType type, object? extraData = null) =>
        App.Instance.Dispatch(NotificationType.PlayUISound, PlaySoundNotificationParams.Create(type, extraData));
}
