namespace Sixfold.Game.Data;

/// <summary>Hears that something about the player changed.</summary>
public delegate void PlayerDataHandler();
