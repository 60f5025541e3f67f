namespace Sixfold.Game.Core;

/// <summary>Marks the settings objects that are injected under their own class.</summary>
public interface ISettings;
