using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>Names for bots and for players who chose none.</summary>
public sealed class RandomNamesSettings : DataAsset, ISettings
{
    /// <summary>Never empty.</summary>
    public string[] randomBotNamesList = [];

    public string[] randomPlayerNamesList = [];

    public string GetRandomBotName() => randomBotNamesList[Random.Shared.Next(randomBotNamesList.Length)];

    public string GetRandomPlayerName() => randomPlayerNamesList[Random.Shared.Next(randomPlayerNamesList.Length)];

    public string[] GetBotNames() => randomBotNamesList;

    public void AddNewNames(string[] new_names) => randomBotNamesList = [.. randomBotNamesList, .. new_names];
}
