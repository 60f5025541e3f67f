using Sixfold.Engine;

namespace Sixfold.Game.Data;

public sealed class WeaponStatTracksData : DataAsset
{
    public StatTrackNumbersData[] numbersIcons = [];
    public StatTrackData[] statTracks = [];

    public static WeaponStatTracksData Instance => DataSet.Load<WeaponStatTracksData>("Settings/DataSets/WeaponStatTracksData");

    public StatTrackData[] GetStatTracks => statTracks;

    public StatTrackNumbersData[] GetNumbersIcons => numbersIcons;

    /// <param name="digit">Above 9 the first picture stands in.</param>
    public Sprite? GetSpriteByNumber(int digit) => digit > 9
        ? numbersIcons.FirstOrDefault().icon
        : Array.Find(numbersIcons, entry => entry.number == digit).icon;
}
