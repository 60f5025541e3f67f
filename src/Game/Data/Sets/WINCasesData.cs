using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>The cases that a won match may bring.</summary>
public sealed class WINCasesData : DataAsset
{
    public WINCaseData[] cases = [];

    public static WINCasesData Instance => DataSet.Load<WINCasesData>("Settings/DataSets/WINCaseData");

    public WINCaseData[] Cases => cases;

    /// <summary>Draws a case by weight: the id of its record.</summary>
    public int GetDroppedCaseId => Draw(URandom.core.value).chest.id;

    /// <param name="value">0 to 1.</param>
    public WINCaseData Draw(float value)
    {
        var rest = value * cases.Sum(entry => (float)entry.dropChance);
        foreach (var entry in cases)
        {
            if (rest < entry.dropChance)
                return entry;
            rest -= entry.dropChance;
        }

        return cases[^1];
    }
}
