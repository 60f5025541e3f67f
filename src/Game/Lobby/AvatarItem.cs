using Sixfold.Engine;

namespace Sixfold.Game.Lobby;

/// <summary>A picture to choose.</summary>
public sealed class AvatarItem : Component
{
    public Image? avatar;

    /// <summary>Shown while it is chosen.</summary>
    public SceneObject? selectImage;

    public event Action<AvatarItem>? OnAvatarSelected;

    public int GetId { get; private set; }

    public Sprite? GetAvatar => avatar?.Sprite;

    public void Init(Sprite? picture, int id, bool isCurrentAvatar)
    {
        avatar?.Sprite = picture;
        GetId = id;
        SetSelectedAvatar(false);
        if (isCurrentAvatar)
            OnSelectAvatar();
    }

    public void OnSelectAvatar()
    {
        SetSelectedAvatar(true);
        OnAvatarSelected?.Invoke(this);
    }

    public void SetSelectedAvatar(bool isSelected) => selectImage?.SetActive(isSelected);
}
