using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>Names for bots and for players who chose none.</summary>
public sealed class RandomNamesSettings : DataAsset, ISettings
{
    /// <summary>Never empty.</summary>
    public string[] randomBotNamesList = [];

    public string[] randomPlayerNamesList = [];

    public string GetRandomBotName() => randomBotNamesList[URandom.core.Range(0, randomBotNamesList.Length)];

    public string GetRandomPlayerName() => randomPlayerNamesList[URandom.core.Range(0, randomPlayerNamesList.Length)];

    public string[] GetBotNames() => randomBotNamesList;

    public void AddNewNames(string[] new_names) => randomBotNamesList = [.. randomBotNamesList, .. new_names];
}
