using System.Numerics;
using SDL;
using static SDL.SDL3;

namespace Gridwise.Engine.Tests;

/// <summary>If nothing moves, the window draws fewer frames. Players must never notice that.</summary>
[Collection("Sound device")]
public sealed class RestTests
{
    /// <summary>The seconds between frames are 0.1 while the window rests, and 0.017 otherwise. On a busy computer, frames may be late.</summary>
    private const double Resting = 0.08;
    private const double Lively = 0.04;
    private const double Turns = 5;

    [Fact]
    public async Task A_resting_game_answers_at_once_and_nothing_begins_with_a_leap()
    {
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "dummy"u8);
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "dummy"u8);
        var folder = Directory.CreateTempSubdirectory("gridwise-").FullName;
        var (ready, slept) = (new TaskCompletionSource<(World, Mover)>(), new AutoResetEvent(false));
        var game = new Thread(() =>
        {
            using var world = new World(new WorldOptions { DataFolder = folder });
            using var window = new GameWindow(world, new WindowOptions { Title = "Rest", Size = (300, 400) });
            var mover = world.Show(Node.At("it", null, 0, 0, 10, 10)).Add(new Mover { Slept = slept });
            ready.SetResult((world, mover));
            window.Run();
        });
        game.Start();
        var (world, mover) = await ready.Task;

        var key = new SDL_Event
        {
            key =
            {
                type = SDL_EventType.SDL_EVENT_KEY_DOWN,
                key = SDL_Keycode.SDLK_A,
                down = true,
            },
        };
        var click = new SDL_Event
        {
            button =
            {
                type = SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN,
                button = 1,
                down = true,
            },
        };
        var wheel = new SDL_Event { wheel = { type = SDL_EventType.SDL_EVENT_MOUSE_WHEEL, y = 1 } };
        var happenings = new Dictionary<string, Action>
        {
            ["work"] = () => world.Post(static () => { }),
            ["key"] = () => Push(key),
            ["click"] = () => Push(click),
            ["wheel"] = () => Push(wheel),
            ["timer"] = () => world.Post(() => mover.CallLater(mover.Begin, 1.5f)),
        };
        foreach (var (name, happen) in happenings)
        {
            var (answer, leap) = (double.MaxValue, float.MaxValue);
            for (var turn = 0; turn < Turns && (answer > Lively || leap > Lively); turn++)
            {
                slept.Reset();
                Assert.True(slept.WaitOne(TimeSpan.FromSeconds(20)), "The game never rests.");
                // Wait until the middle between two frames.
                Thread.Sleep(50);
                mover.First = 0;
                if (name != "timer")
                    mover.BeginsNow = true;
                var happened = world.Clock.RealNow;
                happen();
                Assert.True(SpinWait.SpinUntil(() => mover.First > 0, TimeSpan.FromSeconds(20)), name);
                answer = Math.Min(answer, name == "timer" ? 0 : mover.At - happened);
                leap = Math.Min(leap, mover.First);
            }
            Assert.True(answer <= Lively && leap <= Lively, $"{name}: {answer:0.000} s until the next frame, and a first step of {leap:0.000} s");
        }
        world.Post(world.Quit);
        game.Join();
        Directory.Delete(folder, true);
    }

    /// <summary>Windows and Macs don't say anything until the player lets go of the window's edge, but ask for pictures.</summary>
    [Fact]
    public void The_game_and_its_other_threads_go_on_while_the_window_is_resized()
    {
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "dummy"u8);
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "dummy"u8);
        var folder = Directory.CreateTempSubdirectory("gridwise-").FullName;
        using (var world = new World(new WorldOptions { DataFolder = folder }))
        {
            using var window = new GameWindow(world, new WindowOptions { Title = "Resized", Size = (300, 400) });
            var goOn = false;
            world.Post(() => goOn = Task.Run(() => world.Post(static () => { })).Wait(TimeSpan.FromSeconds(5)));
            Push(new SDL_Event { window = { type = SDL_EventType.SDL_EVENT_WINDOW_EXPOSED, data1 = 1 } });
            Assert.True(goOn);
        }
        Directory.Delete(folder, true);
    }

    private static unsafe void Push(SDL_Event happening) => SDL_PushEvent(&happening);

    /// <summary>Moves to the right at the speed of the game's clock, and records its first step.</summary>
    private sealed class Mover : Component
    {
        private bool moves;
        private int rests;

        public required AutoResetEvent Slept { get; init; }

        public volatile bool BeginsNow;
        public volatile float First;

        public double At { get; private set; }

        public void Begin() => moves = true;

        protected internal override void OnFrame()
        {
            rests = Clock.UnscaledFrameTime > Resting ? rests + 1 : 0;
            if (rests > 5)
                Slept.Set();
            if (BeginsNow)
                Begin();
            if (!moves)
                return;
            BeginsNow = moves = false;
            Rect.AnchoredPosition += new Vector2(1, 0);
            At = Clock.RealNow;
            First = Math.Max(Clock.FrameTime, Clock.SmoothFrameTime);
        }
    }
}
