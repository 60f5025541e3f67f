/*
 * Drives the engine with random operations and checks that the hooks of the parts still come in a
 * legal order. Chaos picks a part and an operation in Act; the operation sets off hooks, and the
 * hooks of Part call back through MaybeAct, so operations nest inside one another. Part tracks its
 * own state and reports a broken rule to the Faults list of the Chaos it has joined. The test
 * reads that list only after the world is disposed, when the last farewells have been said.
 */
using System.Collections;

namespace Sixfold.Engine.Tests;

/// <summary>
/// Components that do anything to each other from inside all their hooks. Whatever happens, each gets its hooks in order and
/// is left as its object's activity says.
/// </summary>
public sealed class HookOrderTests
{
    /// <summary>
    /// The seed fixes the sequence of random numbers, so a failing case can be run again by its
    /// number.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(6)]
    [InlineData(7)]
    [InlineData(8)]
    public void Hooks_keep_their_order_whatever_hooks_do(int seed)
    {
        var chaos = new Chaos(seed);
        // A block rather than a using declaration, because the world must be disposed before the
        // checks below: parts still alive get their OnDestroy there.
        using (var test = new TestWorld(("Scenes/A.xml", "<Scene><Object/></Scene>"), ("Scenes/B.xml", "<Scene><Object/></Scene>")))
        {
            for (var frame = 0; frame < 400; frame++)
            {
                for (var i = 0; i < 5; i++)
                    chaos.Act();
                // Every 50th frame changes the scene: frame 49 loads B, frame 99 loads A, frame
                // 149 B again.
                if (frame % 50 == 49)
                    test.World.LoadScene(frame % 100 == 99 ? "A" : "B");
                test.Frames(1);
                chaos.CheckRest();
            }
            // Set while the world still stands, so that hooks run by its disposal are checked but
            // start nothing new.
            chaos.IsOver = true;
        }
        Assert.Empty(chaos.Faults);
        // Guards against an empty success: with few parts made, a list without faults would prove
        // little.
        Assert.True(chaos.All.Count > 500);
        // A part that was never created is owed no farewell, so only created ones must have ended.
        Assert.All(chaos.All, part => Assert.False(part.IsCreated && !part.IsEnded, "a created one was never destroyed"));
    }

    private sealed class Chaos(int seed)
    {
        private readonly Random random = new(seed);
        /// <summary>
        /// Counts the calls of Act now nested through hooks. Act enters at depths 0 to 5, so six
        /// levels at most; without the limit hooks could set each other off until the stack is
        /// full.
        /// </summary>
        private int depth;

        public bool IsOver { get; set; }

        public List<string> Faults { get; } = [];

        public List<Part> All { get; } = [];

        /// <summary>Mostly one of the few that live.</summary>
        private Part? Any
        {
            get
            {
                // Nine picks in ten come from the living; the rest come from All, so destroyed
                // parts are acted on too. Null comes back only while All is empty.
                var living = All.FindAll(p => p.Exists());
                var some = living.Count > 0 && random.Next(10) > 0 ? living : All;
                return some.Count == 0 ? null : some[random.Next(some.Count)];
            }
        }

        private bool IsFull => All.Count(p => p.Exists()) > 12;

        public void MaybeAct(Part self)
        {
            if (random.Next(3) == 0)
                Act(random.Next(2) == 0 ? self : null);
        }

        public void Act(Part? on = null)
        {
            if (IsOver || depth > 5)
                return;
            depth++;
            var thing = on ?? Any;
            // From 13 living parts on, the draw starts at 4 and leaves out the cases that add
            // parts. The upper bound is exclusive, so 14 is the highest and falls to the default.
            switch (IsFull ? random.Next(4, 15) : random.Next(15))
            {
                case 0 or 1 or 2:
                    // Join comes after Add, so hooks that run inside Add still find chaos null and
                    // neither act nor report.
                    new SceneObject("New", thing.Exists() && random.Next(2) == 0 ? thing.Transform : null).Add<Part>().Join(this);
                    break;
                case 3:
                    if (thing.Exists())
                        thing.Owner.Add<Part>().Join(this);
                    break;
                case 4 or 5 or 6:
                    thing?.Owner.SetActive(random.Next(3) > 0);
                    break;
                case 7:
                    if (thing is not null)
                        thing.Enabled = random.Next(3) > 0;
                    break;
                case 8 or 9:
                    // Reading Any draws anew each time, so the pick is kept in other. The new
                    // parent must be living and not below thing, or the hierarchy would close into
                    // a ring.
                    if (thing.Exists() && Any is var other && (other is null || (other.Exists() && !other.Transform.IsBelow(thing.Transform))))
                        thing.Transform.SetParent(random.Next(3) == 0 ? null : other?.Transform);
                    break;
                case 10:
                    // A copy takes everything below its object along, so a large family would
                    // multiply; hence the limit of 20 besides IsFull. The result is not joined
                    // here, because a copy carries chaos with it and joins in its own OnCreate.
                    if (thing is not null && !IsFull && thing.Owner.GetAllInChildren<Part>(evenInactive: true).Count < 20 && thing.Owner.Components.Contains(thing))
                        _ = random.Next(2) == 0 ? thing.Copy(Any?.Transform) : thing.CopyInactive();
                    break;
                case 11:
                    if (random.Next(2) == 0)
                        thing.Destroy();
                    else
                        thing?.Owner.Destroy();
                    break;
                case 12:
                    thing.DestroyNow();
                    break;
                case 13:
                    if (thing is { IsActiveAndEnabled: true })
                        thing.StartRoutine(thing.Work());
                    break;
                default:
                    thing?.StopAllRoutines();
                    break;
            }
            depth--;
        }

        /// <summary>Between two frames nothing is half done.</summary>
        public void CheckRest()
        {
            // Two conditions are needed. A part that is active but not created has IsEnabled
            // false, which equals false && true and passes the first; only the second catches it.
            foreach (var part in All)
                if (part.IsEnabled != (part.IsActiveAndEnabled && part.IsCreated) || (part.IsActiveAndEnabled && !part.IsCreated))
                    Faults.Add($"enabled {part.IsEnabled}, active {part.IsActiveAndEnabled}, created {part.IsCreated}, gone {part.IsDestroyed}");
        }
    }

    private sealed class Part : Component
    {
        public Chaos? chaos;
        private bool hasStarted;

        public bool IsCreated { get; private set; }

        public bool IsEnabled { get; private set; }

        public bool IsEnded { get; private set; }

        public void Join(Chaos world)
        {
            chaos = world;
            // Needed because a part added below an inactive object is joined by Act first and
            // again by OnCreate when it wakes.
            if (!world.All.Contains(this))
                world.All.Add(this);
        }

        public IEnumerator Work()
        {
            for (var i = 0; i < 5; i++)
            {
                // Checked on each resumption: MaybeAct may switch off or destroy this very part,
                // and the routine must then not be continued after its yield.
                Expect(Owner.IsActiveInHierarchy && !IsDestroyed, "a routine ran on what is not active");
                chaos?.MaybeAct(this);
                yield return i % 2 == 0 ? null : Wait.FrameEnd;
            }
        }

        protected override void OnCreate()
        {
            Expect(!IsCreated && !IsEnded, "created twice");
            // As in the other hooks, the state changes before MaybeAct, which can run further
            // hooks on this same part. Set afterwards, a nested OnEnable would be reported as out
            // of turn.
            IsCreated = true;
            if (chaos is not null)
                Join(chaos);
            chaos?.MaybeAct(this);
        }

        protected override void OnEnable()
        {
            Expect(IsCreated && !IsEnabled && !IsEnded, "enabled out of turn");
            IsEnabled = true;
            chaos?.MaybeAct(this);
        }

        protected override void OnFirstFrame()
        {
            // hasStarted is never reset, so a part switched off and on again must not get a second
            // first frame.
            Expect(IsEnabled && !hasStarted, "first frame out of turn");
            hasStarted = true;
            chaos?.MaybeAct(this);
        }

        protected override void OnFrame() => InFrame();

        protected override void OnLateFrame() => InFrame();

        protected override void OnFixedFrame() => InFrame();

        protected override void OnDisable()
        {
            Expect(IsEnabled && !IsEnded, "disabled out of turn");
            IsEnabled = false;
            chaos?.MaybeAct(this);
        }

        protected override void OnDestroy()
        {
            // Demands that OnDisable has come before, and that the part already counts as
            // destroyed when it is told.
            Expect(IsCreated && !IsEnabled && !IsEnded && IsDestroyed, "destroyed out of turn");
            IsEnded = true;
            chaos?.MaybeAct(this);
        }

        private void InFrame()
        {
            Expect(hasStarted && IsEnabled && IsActiveAndEnabled, "a frame hook out of turn");
            chaos?.MaybeAct(this);
        }

        /// <summary>
        /// Notes the fault instead of throwing, since an exception in a hook may be caught by the
        /// engine and never reach the test.
        /// </summary>
        private void Expect(bool holds, string fault)
        {
            if (!holds)
                chaos?.Faults.Add(fault);
        }
    }
}
