using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Combat;

/// <summary>A bot's clothes, the same on every client.</summary>
public sealed partial class AIShooterAgent
{
    private CharacterViewWrapper? Looks => Get<CharacterViewWrapper>();

    private SkinPlayer? Skin => Looks?.CurrentSkin?.Player;

    private void ShowLooks(PlayerGameInfo record)
    {
        Skin?.SetHead(record.HeadNumber);
        if (!IsControlledHere)
        {
            foreach (var question in (ReadOnlySpan<string>)[
                nameof(BotGetCurrentWeaponRPC), nameof(BotGetCurrentMaskRPC), nameof(BotGetCurrentGlassesRPC),
                nameof(BotGetCurrentTshirtsRPC), nameof(BotGetCurrentPantsRPC), nameof(BotGetCurrentGlovesRPC), nameof(BotGetCurrentCostumeRPC)])
                View?.Call(question, CallTarget.All);
            return;
        }
        if (record.CostumeID != 0)
        {
            Looks?.CreateCostumeSkin(record.CostumeID);
            View?.Call(nameof(BotSendCurrentCostumeRPC), CallTarget.Others, record.CostumeID);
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
        PutOn(kind, skinId);
        View?.Call(news, CallTarget.Others, skinId);
    }

    private void PutOn(SkinClass kind, int skinId)
    {
        if (!game_settings.IsUseSimpleCharacter)
            Skin?.SetSkin(kind, skinId);
    }

    /// <summary>Answers from the record: the body shows nothing of it where the master's options ask for simple characters.</summary>
    private void Answer(Player sender, string news, int? skinId)
    {
        if (IsControlledHere && skinId is { } id)
            View?.Call(news, sender, id);
    }

    [RemoteCall(FromAnyone = true)]
    private void BotGetCurrentCostumeRPC(Player sender) => Answer(sender, nameof(BotSendCurrentCostumeRPC), player_game_info?.CostumeID);

    [RemoteCall]
    private void BotSendCurrentCostumeRPC(int costumeId)
    {
        if (costumeId == 0)
            return;
        // A record travels without the costume, but this client may become the master and have to tell others of it.
        player_game_info?.CostumeID = costumeId;
        Looks?.CreateCostumeSkin(costumeId);
    }

    [RemoteCall(FromAnyone = true)]
    private void BotGetCurrentMaskRPC(Player sender) => Answer(sender, nameof(BotSendCurrentMaskRPC), player_game_info?.MaskSkinID);

    [RemoteCall]
    private void BotSendCurrentMaskRPC(int skinId) => PutOn(SkinClass.Masks, skinId);

    [RemoteCall(FromAnyone = true)]
    private void BotGetCurrentGlassesRPC(Player sender) => Answer(sender, nameof(BotSendCurrentGlassesRPC), player_game_info?.GlassesSkinID);

    [RemoteCall]
    private void BotSendCurrentGlassesRPC(int skinId) => PutOn(SkinClass.Glasses, skinId);

    [RemoteCall(FromAnyone = true)]
    private void BotGetCurrentTshirtsRPC(Player sender) => Answer(sender, nameof(BotSendCurrentTshirtsRPC), player_game_info?.TshirtSkinID);

    [RemoteCall]
    private void BotSendCurrentTshirtsRPC(int skinId) => PutOn(SkinClass.Tshirts, skinId);

    [RemoteCall(FromAnyone = true)]
    private void BotGetCurrentPantsRPC(Player sender) => Answer(sender, nameof(BotSendCurrentPantsRPC), player_game_info?.PantsSkinID);

    [RemoteCall]
    private void BotSendCurrentPantsRPC(int skinId) => PutOn(SkinClass.Pants, skinId);

    [RemoteCall(FromAnyone = true)]
    private void BotGetCurrentGlovesRPC(Player sender) => Answer(sender, nameof(BotSendCurrentGlovesRPC), player_game_info?.GlovesSkinID);

    [RemoteCall]
    private void BotSendCurrentGlovesRPC(int skinId) => PutOn(SkinClass.Gloves, skinId);
}
