using System.Collections;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Online.Movement;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Tests.Core;

/// <summary>A pooled component that writes down its life.</summary>
public sealed class Walker : DIPhotonPoolableBehaviour, ICopiedMovement
{
    [Inject] public GameSettings? settings;

    public int health = 100;

    public List<string> Diary { get; } = [];

    public int Frames { get; private set; }

    [RemoteCall]
    private void Hit(int damage, Player sender)
    {
        health -= damage;
        Diary.Add($"hit by {sender.ActorNumber}, injected {settings is not null}");
    }

    [RemoteCall]
    private void Hit(int damage, bool head) => Diary.Add($"head {head}");

    public void Secret() => Diary.Add("secret");

    public void OnLanguage(NotificationType type, NotificationParams? data) => Diary.Add("language");

    public void WriteMovement(ref MovementState state) => MustBeAlive();

    public void ReadMovement(in MovementState state) => MustBeAlive();

    public override void PoolStart()
    {
        base.PoolStart();
        Diary.Add("start");
    }

    public override void PoolPrepareDispose()
    {
        if (health < 0)
            throw new InvalidOperationException("Torn.");
    }

    public override void PoolDispose()
    {
        base.PoolDispose();
        Diary.Add("end");
    }

    public override void CreateFieldsMap() => mapper.CreateMap(this);

    public override void ResetFieldsMap() => mapper.ResetFieldsToDefault(this);

    protected override void OnAppInitialized() => Subscribe(NotificationType.LanguageChanged, OnLanguage);

    protected override IEnumerator InitRoutine()
    {
        yield return null;
        Diary.Add("routine");
    }

    protected override void PoolUpdate() => Frames++;

    private void MustBeAlive()
    {
        if (!IsObjectActive)
            Diary.Add("moved too early");
    }
}
