using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Lobby;

/// <summary>The picture that a player chose for himself.</summary>
public sealed class PlayerAvatar : DIBehaviour
{
    public Image? avatar;

    public void SetAvatar(Sprite? picture)
    {
        if (avatar is not null)
            avatar.Sprite = picture;
    }
}
