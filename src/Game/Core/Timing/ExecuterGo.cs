using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Hosts the routines of a <see cref="RoutineExecuter"/>. Only for whoever builds on the game, which itself uses <c>World.StartRoutine</c>.</summary>
public sealed class ExecuterGo : Component;
