using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;

namespace Sixfold.Game.Hud;

/// <summary>Tells in short rows who defeated whom, what players say to each other, and who has left.</summary>
public sealed class KillReportMonitor : Component
{
    /// <summary>Holds the rows, the oldest first.</summary>
    public SceneObject? _content;

    /// <summary>A <see cref="KillReportInfoField"/>.</summary>
    public SceneObject? _prefabKillInfo;

    public int _maxReportCount = 5;

    protected override void OnCreate()
    {
        NamedEvents.Register(NamedEvents.Global, TeamDeathmatchGameMode.KillReported, OnKillReport);
        NamedEvents.Register(NamedEvents.Global, BaseGameMode.ReactionReport, OnReactionReport);
        NamedEvents.Register(NamedEvents.Global, BaseGameMode.LeaverReport, OnLeaverReport);
    }

    protected override void OnDestroy()
    {
        NamedEvents.Unregister(NamedEvents.Global, TeamDeathmatchGameMode.KillReported, OnKillReport);
        NamedEvents.Unregister(NamedEvents.Global, BaseGameMode.ReactionReport, OnReactionReport);
        NamedEvents.Unregister(NamedEvents.Global, BaseGameMode.LeaverReport, OnLeaverReport);
    }

    private void OnKillReport(SceneObject killer, List<SceneObject> helpers, SceneObject target, int idWeaponUpgrade, bool isHeadshot, string message, int emoticon) =>
        AddRow()?.Initialize(killer, target, idWeaponUpgrade, isHeadshot);

    private void OnReactionReport(int fromActorId, int toActorId, int reactionType, string reactionId)
    {
        // A player's next word takes the place of his last, or whoever talks without end would push out who defeated whom.
        if (_content.Exists() && _content.GetAllInChildren<KillReportInfoField>().Find(row => row.Speaker == fromActorId) is { } last)
            ObjectPool.Return(last.Owner);
        AddRow()?.InitializeReaction(fromActorId, toActorId, (ReactionType)reactionType, reactionId);
    }

    private void OnLeaverReport(PlayerGameInfo leaver) => AddRow()?.InitializeLeaver(leaver);

    private KillReportInfoField? AddRow()
    {
        // Somebody may still fall while the screen goes down with its scene.
        if (!_content.Exists() || _prefabKillInfo is null)
            return null;
        var row = ObjectPool.Take(_prefabKillInfo, Vector3.Zero, Quaternion.Identity, _content.Transform);
        row.Transform.LocalScale = Vector3.One;
        if (_content.Transform.ChildCount > _maxReportCount)
            ObjectPool.Return(_content.Transform.GetChild(0).Owner);
        return row.Get<KillReportInfoField>();
    }
}
