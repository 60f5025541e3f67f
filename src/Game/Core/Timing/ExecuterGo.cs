using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Hosts the routines of a <see cref="RoutineExecuter"/>. Only for whoever builds on the game.</summary>
public sealed class ExecuterGo : Component;
