using Sixfold.Engine;

namespace Sixfold.Game.Data;

public sealed class WeaponStatTracksData : DataAsset
{
    public StatTrackNumbersData[] numbersIcons = [];
    public StatTrackData[] statTracks = [];

    public static WeaponStatTracksData Instance => DataSet.Load<WeaponStatTracksData>("Settings/DataSets/WeaponStatTracksData");

    public StatTrackData[] GetStatTracks => statTracks;

    public StatTrackNumbersData[] GetNumbersIcons => numbersIcons;
}
