namespace Sixfold.Game.Players;

/// <summary>Hears that something about the player changed.</summary>
public delegate void PlayerDataHandler();
