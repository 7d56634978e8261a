/*
 * Tests what happens in a frame and in which order: input, routines, timers, layout, drawing and
 * awaited tasks. Most tests start routines with Say, which notes a word once its wait is over,
 * then step the driver and compare the notes with the expected order. The timer test counts calls
 * instead. The notes and the driver belong to one test, as xUnit makes a new instance for each,
 * but a test with several parts has to clear the notes between them.
 */
using System.Collections;
using Gridwise.Engine.Testing;

namespace Gridwise.Engine.Tests;

public sealed class FrameTests : IDisposable
{
    private readonly Driver driver = new();
    private readonly List<string> notes = [];

    private World World => driver.World;

    public void Dispose() => driver.Dispose();

    [Fact]
    public void Each_thing_has_its_place_in_a_frame()
    {
        var open = false;
        var node = World.Show(new Node("it"));
        var worker = node.Add(
            new Recorder
            {
                Notes = notes,
                During = step =>
                {
                    // Opens the condition during the component's own frame step, so the routine
                    // waiting for it can go on later in the same frame.
                    if (step == "frame")
                        open = true;
                },
            }
        );
        var witness = World.Show(Node.At("witness", null, 0, 0, 10, 10));
        witness.Add(new Witness { Notes = notes });
        // Has to ask the witness for its preferred width, which is how the layout gets into the
        // notes.
        witness.Add<FitContent>(fit => fit.Width = Fit.Preferred);
        World.Drawing += () => notes.Add("drawing");
        World.Post(() => notes.Add("posted"));
        worker.CallLater(() => notes.Add("timer"), 0);
        worker.Run(Say("next frame", null));
        worker.Run(Say("seconds", Wait.Seconds(1 / 60f)));
        worker.Run(Say("condition", Wait.Until(() => open)));
        worker.Run(Say("end", Wait.EndOfFrame));
        // The inner routine is started first, as an argument, and the outer one waits for it. Both
        // end in the same frame, the inner one before the outer.
        worker.Run(Say("routine", worker.Run(Say("inner", null))));
        driver.World.Input.PointerPressed(new(5, World.Height - 5));
        // Drops what was noted during the preparations, so that only the one frame below counts.
        notes.Clear();

        driver.Step();
        // The order is the engine's and not that of the registrations: "drawing" was registered
        // first and comes almost last, and "end" was started before "inner" but waits for the end
        // of the frame.
        Assert.Equal(
            ["posted", "input", "it started", "it frame", "timer", "next frame", "seconds", "condition", "inner", "routine", "layout", "drawing", "end"],
            notes
        );
    }

    [Fact]
    public void Waits_count_scaled_or_real_time_and_can_be_kept()
    {
        // One object serves for two waits, so it must not remember when the first one began.
        var kept = Wait.Seconds(0.5f);
        IEnumerator Twice()
        {
            yield return kept;
            notes.Add("once");
            yield return kept;
            notes.Add("twice");
        }
        World.Runner.Run(Twice());
        World.Runner.Run(Say("real", Wait.RealSeconds(1.5f)));
        // At half speed, 0.5 scaled seconds last 1 real second. The notes are due after 1, 1.5 and
        // 2 real seconds, and the steps stop at 0.98, 1.02 and 2.02.
        World.Clock.Scale = 0.5f;
        driver.StepSeconds(0.98);
        Assert.Empty(notes);
        driver.StepSeconds(0.04);
        Assert.Equal(["once"], notes);
        driver.StepSeconds(1);
        Assert.Equal(["once", "real", "twice"], notes);
    }

    [Fact]
    public void A_routine_stops_with_its_object_and_closes_what_it_opened()
    {
        IEnumerator Inner()
        {
            try
            {
                while (true)
                    yield return null;
            }
            finally
            {
                notes.Add("inner closed");
            }
        }
        IEnumerator Outer(bool fails)
        {
            try
            {
                if (fails)
                    yield return Failing();
                else
                    yield return Inner();
            }
            finally
            {
                notes.Add("outer closed");
            }
        }
        static IEnumerator Failing()
        {
            // Waits once, so that the exception comes during a frame and not in the call of Run.
            yield return null;
            throw new InvalidOperationException("ouch");
        }

        var node = World.Show(new Node("it"));
        var worker = node.Add(new Recorder { Notes = [] });
        var running = worker.Run(Outer(false));
        // Disabling the component leaves its routine running; only deactivating the node ends it.
        // That happens at once, without a frame, and closes the inner routine before the outer.
        worker.Enabled = false;
        driver.Step(3);
        Assert.False(running.Done);
        node.Active = false;
        Assert.True(running.Done);
        Assert.Equal(["inner closed", "outer closed"], notes);
        // On an inactive node a new routine counts as done immediately.
        Assert.True(worker.Run(Outer(false)).Done);

        // If a routine deactivates its own object, it continues until its next wait, and is only disposed then.
        IEnumerator Tired()
        {
            try
            {
                node.Active = false;
                notes.Add("asleep");
                yield return null;
                notes.Add("never");
            }
            finally
            {
                notes.Add("closed");
            }
        }
        notes.Clear();
        node.Active = true;
        // Run carries out the routine up to its first wait before it returns, so it is already
        // closed here. "never" would appear if it were continued afterwards.
        Assert.True(worker.Run(Tired()).Done);
        driver.Step(2);
        Assert.Equal(["asleep", "closed"], notes);
        driver.AssertNoErrors();

        notes.Clear();
        node.Active = true;
        var failing = worker.Run(Outer(true));
        // Runs on the same component, to show that the failure of one routine ends neither its
        // neighbour nor the frame.
        var sound = worker.Run(Inner());
        driver.Step(2);
        Assert.True(failing.Done);
        Assert.False(sound.Done);
        Assert.Equal(["outer closed"], notes);
        Assert.Contains("ouch", Assert.Single(World.Log.Errors));
    }

    [Fact]
    public void A_failed_task_ends_the_routine_that_waits_for_it()
    {
        var answer = new TaskCompletionSource();
        var refusal = new TaskCompletionSource();
        World.Runner.Run(Say("answered", answer.Task));
        var refused = World.Runner.Run(Say("refused", refusal.Task));
        // Neither task has finished, so both routines must still be waiting after two frames.
        driver.Step(2);
        Assert.Empty(notes);
        answer.SetResult();
        refusal.SetException(new IOException("no answer"));
        driver.Step();
        Assert.Equal(["answered"], notes);
        // The routine ends without its note, and the task's exception goes to the log instead of
        // leaving Step.
        Assert.True(refused.Done);
        Assert.Contains("no answer", Assert.Single(World.Log.Errors));
    }

    [Fact]
    public void Timers_keep_their_beat_also_after_a_long_frame()
    {
        var calls = 0;
        void Tick() => calls++;
        var node = World.Show(new Node("it"));
        var owner = node.Add(new Recorder { Notes = [] });
        // First call after 1 s, then one every 0.5 s: none by 0.9, one by 1.1 and, with those at
        // 1.5 and 2, three by 2.1.
        owner.StartTimer(Tick, 1, 0.5f);
        driver.StepSeconds(0.9);
        Assert.Equal(0, calls);
        driver.StepSeconds(0.2);
        Assert.Equal(1, calls);
        driver.StepSeconds(1);
        Assert.Equal(3, calls);

        // A frame counts as a third of a second at most.
        owner.StartTimer(Tick, 0.1f, 0.1f);
        // Of the 5 s only a third of a second counts. The calls at 0.1, 0.2 and 0.3 are all due
        // then, but just one is made.
        World.Frame(5);
        Assert.Equal(4, calls);
        World.Frame(0.05);
        Assert.Equal(4, calls);
        // The beat is kept: the next call is due at 0.4, and the time goes from 0.383 to 0.433.
        World.Frame(0.05);
        Assert.Equal(5, calls);

        // After a rest, frames may be that long, and no time is lost.
        owner.StartTimer(Tick, 1, 1);
        // Each frame counts in full, which makes three calls. Without rested, the three together
        // would count as 1 s.
        for (var second = 0; second < 3; second++)
            World.Frame(1, rested: true);
        Assert.Equal(8, calls);
        owner.Destroy();
        // Destroying the owner ends its timer, and a call requested afterwards isn't made either.
        owner.CallLater(Tick, 0);
        driver.StepSeconds(1);
        Assert.Equal(8, calls);
    }

    [Fact]
    public async Task Awaiting_returns_to_the_worlds_next_frame()
    {
        var thread = 0;
        async Task Fetch()
        {
            await Task.Run(static () => Thread.Sleep(5));
            thread = Environment.CurrentManagedThreadId;
            notes.Add(ReferenceEquals(World.Current, World) ? "home" : "lost");
        }
        var fetching = Fetch();
        // Fetch can only go on in a frame of the world, so frames must be stepped before it is
        // awaited below.
        driver.StepUntil(() => fetching.IsCompleted, 0.1);
        await fetching;
        Assert.Equal(["home"], notes);
        Assert.NotEqual(0, thread);
    }

    /// <summary>Records when it is clicked and when it is laid out.</summary>
    private sealed class Witness : Graphic, IPointerDown, IPreferredSize
    {
        public required List<string> Notes { get; init; }

        public float PreferredWidth
        {
            get
            {
                // Noted whenever the width is asked for, so the single "layout" in the test also
                // shows that it is measured once in the frame.
                Notes.Add("layout");
                return 10;
            }
        }

        public float PreferredHeight(float width) => 10;

        public void OnPointerDown(PointerEvent pointer) => Notes.Add("input");

        protected internal override void OnPaint(Painter painter, SkiaSharp.SKSize size) { }
    }

    private IEnumerator Say(string note, object? wait)
    {
        // The kind of wait decides when the note is made: null means the next frame, and a task or
        // a running routine means its end.
        yield return wait;
        notes.Add(note);
    }
}
