using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>The player's character as it stands in the lobby. During a match it is kept out of sight.</summary>
public sealed class LobbyCharacterModelView : DIBehaviour
{
    private const string Template = "Characters/Lobby/Player";

    private static readonly PerWorld<LobbyCharacterModelView?> instance = new();

    public SkinnableCharacter? skinned_character;

    public static LobbyCharacterModelView? Instance => instance.Value.Exists() ? instance.Value : null;

    /// <summary>The character is dressed and armed.</summary>
    public bool IsInited { get; private set; }

    public SkinnableCharacter? SkinnedCharacter => skinned_character;

    /// <summary>Shows the character again, or makes it the first time.</summary>
    /// <param name="container">The place where the character stands.</param>
    public static IEnumerator LoadLobbyCharacterModel(Transform container)
    {
        // The lobby's first picture doesn't wait for the character.
        yield return null;
        if (!container.Exists())
            yield break;
        if (Instance is { } waiting)
        {
            waiting.Transform.SetParent(container, keepWorldPlace: false);
            waiting.Owner.SetActive(true);
            waiting.Dress();
        }
        else
        {
            instance.Value = World.Current.Content.Load<SceneObject>(Template)?.Copy(container).Get<LobbyCharacterModelView>();
        }
        if (Instance is { } shown)
            (shown.Transform.LocalPosition, shown.Transform.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
    }

    /// <summary>Hides the character before the lobby's scene goes. Does nothing when there is none.</summary>
    public static void HideCharacter()
    {
        if (Instance is not { } shown)
            return;
        shown.Owner.SetActive(false);
        // Keep it below an object that stays from scene to scene.
        if (World.Current.Find<PhotonPool>() is { } pool)
            shown.Transform.SetParent(pool.Transform, keepWorldPlace: false);
    }

    public void ReloadManWeapons()
    {
        if (skinned_character is not null)
            OwnLook.Arm(skinned_character);
    }

    public void LoadSkinForLobbyPlayer()
    {
        if (skinned_character is not null)
            OwnLook.Clothe(skinned_character);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Dress();
        IsInited = true;
    }

    private void Dress()
    {
        ReloadManWeapons();
        LoadSkinForLobbyPlayer();
    }
}
