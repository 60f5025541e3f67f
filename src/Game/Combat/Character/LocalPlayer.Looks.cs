using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Combat;

/// <summary>What a player wears. The player's own client knows it and tells the others.</summary>
public sealed partial class LocalPlayer
{
    private SkinPlayer? Skin => character_view?.CurrentSkin?.Player;

    private void ShowLooks()
    {
        if (!IsOwn)
        {
            AskForLooks();
            return;
        }
        if (!UserDBManager.WasInited)
            return;
        NoteLooks();
        // A costume covers everything else.
        if (Worn(SkinClass.Costumes) is > 0 and var costume)
        {
            character_view?.CreateCostumeSkin(costume, isOwn: true);
            Tell(nameof(SendCurrentCostumeRPC), costume);
            return;
        }
        Skin?.SetSkin(SkinClass.Masks, Worn(SkinClass.Masks));
        Wear(SkinClass.Glasses, nameof(SendCurrentGlassesRPC));
        Wear(SkinClass.Tshirts, nameof(SendCurrentTshirtsRPC));
        Wear(SkinClass.Pants, nameof(SendCurrentPantsRPC));
        Wear(SkinClass.Gloves, nameof(SendCurrentGlovesRPC));
    }

    /// <summary>Writes the looks into the match record, for screens that show the player after the character is gone.</summary>
    private void NoteLooks()
    {
        if (playerGameInfo is not { } own)
            return;
        (own.TshirtSkinID, own.PantsSkinID, own.GlovesSkinID) = (Worn(SkinClass.Tshirts), Worn(SkinClass.Pants), Worn(SkinClass.Gloves));
        (own.GlassesSkinID, own.MaskSkinID, own.CostumeID) = (Worn(SkinClass.Glasses), Worn(SkinClass.Masks), Worn(SkinClass.Costumes));
        gameService.gameMode?.SyncGameInfo(own);
    }

    private void AskForLooks()
    {
        if (View is not { } view)
            return;
        // Sent as well, because records travel without the costume. After the match even a client that shows all fighters alike shows them
        // as they are.
        view.Call(nameof(GetCurrentCostumeRPC), CallTarget.All);
        if (gameSettings.IsUseSimpleCharacter)
            return;
        foreach (var question in (ReadOnlySpan<string>)[
            nameof(GetCurrentMaskRPC), nameof(GetCurrentGlassesRPC), nameof(GetCurrentTshirtsRPC), nameof(GetCurrentPantsRPC),
            nameof(GetCurrentGlovesRPC)])
            view.Call(question, CallTarget.All);
    }

    /// <summary>The player's own piece of a kind. In the first battle the gloves are given.</summary>
    private int Worn(SkinClass kind) => kind == SkinClass.Gloves && !UserDBManager.user.Current.isBattleTutorialFinished
        ? gameSettings.TutorialGloves?.id ?? 0
        : UserDBManager.user.Current.GetIdSkinBySlot(kind);

    private void Wear(SkinClass kind, string news)
    {
        var skinId = Worn(kind);
        Skin?.SetSkin(kind, skinId);
        Tell(news, skinId);
    }

    private void Tell(string news, int skinId) => View?.Call(news, CallTarget.Others, skinId);

    private void Answer(Player sender, SkinClass kind, string news)
    {
        if (IsOwn && !sender.IsLocal && UserDBManager.WasInited)
            View?.Call(news, sender, Worn(kind));
    }

    private void Take(SkinClass kind, int skinId)
    {
        if (!gameSettings.IsUseSimpleCharacter)
            Skin?.SetSkin(kind, skinId);
    }

    [RemoteCall(FromAnyone = true)]
    private void GetCurrentCostumeRPC(Player sender) => Answer(sender, SkinClass.Costumes, nameof(SendCurrentCostumeRPC));

    [RemoteCall]
    private void SendCurrentCostumeRPC(int costumeId)
    {
        if (costumeId == 0)
            return;
        playerGameInfo?.CostumeID = costumeId;
        character_view?.CreateCostumeSkin(costumeId);
    }

    [RemoteCall(FromAnyone = true)]
    private void GetCurrentMaskRPC(Player sender) => Answer(sender, SkinClass.Masks, nameof(SendCurrentMaskRPC));

    [RemoteCall]
    private void SendCurrentMaskRPC(int skinId) => Take(SkinClass.Masks, skinId);

    [RemoteCall(FromAnyone = true)]
    private void GetCurrentGlassesRPC(Player sender) => Answer(sender, SkinClass.Glasses, nameof(SendCurrentGlassesRPC));

    [RemoteCall]
    private void SendCurrentGlassesRPC(int skinId) => Take(SkinClass.Glasses, skinId);

    [RemoteCall(FromAnyone = true)]
    private void GetCurrentTshirtsRPC(Player sender) => Answer(sender, SkinClass.Tshirts, nameof(SendCurrentTshirtsRPC));

    [RemoteCall]
    private void SendCurrentTshirtsRPC(int skinId) => Take(SkinClass.Tshirts, skinId);

    [RemoteCall(FromAnyone = true)]
    private void GetCurrentPantsRPC(Player sender) => Answer(sender, SkinClass.Pants, nameof(SendCurrentPantsRPC));

    [RemoteCall]
    private void SendCurrentPantsRPC(int skinId) => Take(SkinClass.Pants, skinId);

    [RemoteCall(FromAnyone = true)]
    private void GetCurrentGlovesRPC(Player sender) => Answer(sender, SkinClass.Gloves, nameof(SendCurrentGlovesRPC));

    [RemoteCall]
    private void SendCurrentGlovesRPC(int skinId) => Take(SkinClass.Gloves, skinId);
}
