using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Combat;

/// <summary>What a player wears. His own client knows it and tells the others.</summary>
public sealed partial class LocalPlayer
{
    private SkinPlayer? Skin => body?.Get<SkinPlayer>();

    private void ShowLooks()
    {
        if (IsOwn)
        {
            Wear(SkinClass.Glasses, nameof(SendCurrentGlassesRPC));
            Wear(SkinClass.Tshirts, nameof(SendCurrentTshirtsRPC));
            Wear(SkinClass.Pants, nameof(SendCurrentPantsRPC));
            Wear(SkinClass.Gloves, nameof(SendCurrentGlovesRPC));
            Wear(SkinClass.Masks, nameof(SendCurrentMaskRPC));
        }
        else if (View is { RoomView: not null } view && !gameSettings.IsUseSimpleCharacter)
        {
            foreach (var question in (ReadOnlySpan<string>)[
                nameof(GetCurrentMaskRPC), nameof(GetCurrentGlassesRPC), nameof(GetCurrentTshirtsRPC), nameof(GetCurrentPantsRPC),
                nameof(GetCurrentGlovesRPC)])
                view.Call(question, CallTarget.All);
        }
    }

    private void Wear(SkinClass kind, string news)
    {
        if (!UserDBManager.WasInited)
            return;
        var skinId = UserDBManager.user.Current.GetIdSkinBySlot(kind);
        Skin?.SetSkin(kind, skinId);
        if (View is { RoomView: not null } view)
            view.Call(news, CallTarget.Others, skinId);
    }

    private void Answer(Player sender, SkinClass kind, string news)
    {
        if (IsOwn && !sender.IsLocal && UserDBManager.WasInited)
            View?.Call(news, sender, UserDBManager.user.Current.GetIdSkinBySlot(kind));
    }

    private void Take(SkinClass kind, int skinId, Player sender)
    {
        if (sender == View?.RoomView?.Controller && !gameSettings.IsUseSimpleCharacter)
            Skin?.SetSkin(kind, skinId);
    }

    [RemoteCall]
    private void GetCurrentMaskRPC(Player sender) => Answer(sender, SkinClass.Masks, nameof(SendCurrentMaskRPC));

    [RemoteCall]
    private void SendCurrentMaskRPC(int skinId, Player sender) => Take(SkinClass.Masks, skinId, sender);

    [RemoteCall]
    private void GetCurrentGlassesRPC(Player sender) => Answer(sender, SkinClass.Glasses, nameof(SendCurrentGlassesRPC));

    [RemoteCall]
    private void SendCurrentGlassesRPC(int skinId, Player sender) => Take(SkinClass.Glasses, skinId, sender);

    [RemoteCall]
    private void GetCurrentTshirtsRPC(Player sender) => Answer(sender, SkinClass.Tshirts, nameof(SendCurrentTshirtsRPC));

    [RemoteCall]
    private void SendCurrentTshirtsRPC(int skinId, Player sender) => Take(SkinClass.Tshirts, skinId, sender);

    [RemoteCall]
    private void GetCurrentPantsRPC(Player sender) => Answer(sender, SkinClass.Pants, nameof(SendCurrentPantsRPC));

    [RemoteCall]
    private void SendCurrentPantsRPC(int skinId, Player sender) => Take(SkinClass.Pants, skinId, sender);

    [RemoteCall]
    private void GetCurrentGlovesRPC(Player sender) => Answer(sender, SkinClass.Gloves, nameof(SendCurrentGlovesRPC));

    [RemoteCall]
    private void SendCurrentGlovesRPC(int skinId, Player sender) => Take(SkinClass.Gloves, skinId, sender);
}
