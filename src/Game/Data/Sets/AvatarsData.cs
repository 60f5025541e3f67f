using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>
/// The pictures that players choose from. Each has its place in the list as its id, since bots are given a place.
/// </summary>
public sealed class AvatarsData : DataAsset
{
    public Sprite? defaultAvatar;
    public List<AvatarData> avatars = [];

    public static AvatarsData Instance => DataSet.Load<AvatarsData>("Settings/DataSets/AvatarsData");

    public List<AvatarData> AllAvatars => avatars;

    public Sprite? GetDefaultAvatar => defaultAvatar;

    /// <summary>The id that an account names; -1 for none.</summary>
    public static int IdOf(string? avatarUrl) => int.TryParse(avatarUrl, NumberStyles.Integer, CultureInfo.InvariantCulture, out var id) ? id : -1;

    /// <summary>The default picture for an unknown id.</summary>
    public AvatarData GetAvatarById(int id) => avatars.Find(avatar => avatar.id == id) ?? new AvatarData(0, defaultAvatar);

    public AvatarData GetRandomAvatar() => avatars[GetRandomAvatarPos()];

    public int GetRandomAvatarPos() => URandom.core.Range(0, avatars.Count);
}
