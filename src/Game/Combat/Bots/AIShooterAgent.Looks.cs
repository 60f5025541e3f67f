using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Combat;

/// <summary>A bot's clothes, the same on every client.</summary>
public sealed partial class AIShooterAgent
{
    private SkinPlayer? Skin => Owner.GetInChildren<SkinPlayer>(evenInactive: true);

    private void ShowLooks(PlayerGameInfo record)
    {
        Skin?.SetHead(record.id);
        if (game_settings.IsUseSimpleCharacter)
            return;
        if (!IsOurs)
        {
            foreach (var question in (ReadOnlySpan<string>)[
                nameof(BotGetCurrentWeaponRPC), nameof(BotGetCurrentMaskRPC), nameof(BotGetCurrentGlassesRPC),
                nameof(BotGetCurrentTshirtsRPC), nameof(BotGetCurrentPantsRPC), nameof(BotGetCurrentGlovesRPC)])
                View?.Call(question, CallTarget.All);
            return;
        }
        Wear(SkinClass.Masks, record.MaskSkinID, nameof(BotSendCurrentMaskRPC));
        Wear(SkinClass.Gloves, record.GlovesSkinID, nameof(BotSendCurrentGlovesRPC));
        Wear(SkinClass.Tshirts, record.TshirtSkinID, nameof(BotSendCurrentTshirtsRPC));
        Wear(SkinClass.Pants, record.PantsSkinID, nameof(BotSendCurrentPantsRPC));
        Wear(SkinClass.Glasses, record.GlassesSkinID, nameof(BotSendCurrentGlassesRPC));
    }

    private void Wear(SkinClass kind, int skinId, string news)
    {
        Skin?.SetSkin(kind, skinId);
        View?.Call(news, CallTarget.Others, skinId);
    }

    private void Answer(Player sender, string news, int? skinId)
    {
        if (IsOurs && skinId is { } id)
            View?.Call(news, sender, id);
    }

    private void Take(SkinClass kind, int skinId, Player sender)
    {
        if (sender == View?.RoomView?.Controller)
            Skin?.SetSkin(kind, skinId);
    }

    [RemoteCall]
    private void BotGetCurrentMaskRPC(Player sender) => Answer(sender, nameof(BotSendCurrentMaskRPC), Skin?.MaskRecordID);

    [RemoteCall]
    private void BotSendCurrentMaskRPC(int skinId, Player sender) => Take(SkinClass.Masks, skinId, sender);

    [RemoteCall]
    private void BotGetCurrentGlassesRPC(Player sender) => Answer(sender, nameof(BotSendCurrentGlassesRPC), Skin?.GlassesRecordID);

    [RemoteCall]
    private void BotSendCurrentGlassesRPC(int skinId, Player sender) => Take(SkinClass.Glasses, skinId, sender);

    [RemoteCall]
    private void BotGetCurrentTshirtsRPC(Player sender) => Answer(sender, nameof(BotSendCurrentTshirtsRPC), Skin?.TshirtRecordID);

    [RemoteCall]
    private void BotSendCurrentTshirtsRPC(int skinId, Player sender) => Take(SkinClass.Tshirts, skinId, sender);

    [RemoteCall]
    private void BotGetCurrentPantsRPC(Player sender) => Answer(sender, nameof(BotSendCurrentPantsRPC), Skin?.PantsRecordID);

    [RemoteCall]
    private void BotSendCurrentPantsRPC(int skinId, Player sender) => Take(SkinClass.Pants, skinId, sender);

    [RemoteCall]
    private void BotGetCurrentGlovesRPC(Player sender) => Answer(sender, nameof(BotSendCurrentGlovesRPC), Skin?.GlovesRecordID);

    [RemoteCall]
    private void BotSendCurrentGlovesRPC(int skinId, Player sender) => Take(SkinClass.Gloves, skinId, sender);
}
