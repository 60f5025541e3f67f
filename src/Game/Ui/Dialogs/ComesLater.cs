using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Marks a view that only says so, and that nobody should meet without having asked for it.</summary>
public sealed class ComesLater : Component;
