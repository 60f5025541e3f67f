using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Hosts the routines of a <see cref="RoutineExecuter"/>.</summary>
public sealed class ExecuterGo : Component;
