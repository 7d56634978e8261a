using System.Numerics;
using Gridwise.Adverts;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Pages;
using Gridwise.Puzzles.PictureCross;
using Gridwise.Rules;
using Gridwise.Scenes;

namespace Gridwise.Bench;

/// <summary>Measures waiting times and the response to dragging, in the complete game with its window.</summary>
internal static class PlayBenchmarks
{
    private static readonly TimeSpan OneFrame = TimeSpan.FromMilliseconds(1000 / 60.0);

    private static readonly (int Width, int Height) Usual = (810, 1080),
        Wide = (1920, 1080),
        Tall = (1080, 1920),
        Large = (3840, 2160);

    public static IEnumerable<Benchmark> All =>
        [
            new("Play: from tile to board", TimeSpan.FromSeconds(2), () => Play(game => OneFrame * FramesUntilOpen(game, PuzzleType.Sudoku))),
            new("Play: to home, median frame", OneFrame / 2, () => Play(game => At(0.5, Slide(game)))),
            new("Play: to home, 99 % of frames", OneFrame, () => Play(game => At(0.99, Slide(game)))),
            new("Play: to home, wide, 99 %", TimeSpan.FromMilliseconds(8), () => Play(game => At(0.99, Slide(game)), Wide)),
            new("Play: to home, tall, 99 %", OneFrame, () => Play(game => At(0.99, Slide(game)), Tall)),
            new("Play: strokes, median frame", OneFrame / 2, () => Play(game => At(0.5, Draw(game)))),
            new("Play: strokes, 99 % of frames", OneFrame, () => Play(game => At(0.99, Draw(game)))),
            new("Play: a show, median frame", OneFrame / 2, () => Play(game => At(0.5, See(game)))),
            new("Play: a show, 99 % of frames", OneFrame, () => Play(game => At(0.99, See(game)))),
            new("Play: popup at 4K, median", OneFrame / 2, () => Play(game => At(0.5, Ask(game)), Large)),
            new("Play: popup at 4K, 99 %", OneFrame, () => Play(game => At(0.99, Ask(game)), Large)),
            new("Play: game opens at 4K, 99 %", OneFrame, () => Play(game => At(0.99, Open(game)), Large)),
        ];

    /// <summary>Starts the game as a new player, on the first page of the introduction.</summary>
    private static TimeSpan Play(Func<Driver, TimeSpan> measure, (int, int)? size = null)
    {
        using var game = new Driver(static world =>
        {
            File.WriteAllText(
                Path.Combine(world.Options.DataFolder, "switches.json"),
                """{"Enabled":true,"Settings":{"Game_Welcome":false,"Game_Tutorial":false}}"""
            );
            AllScenes.Register();
            world.LoadScene("Game");
        });
        using var window = new GameWindow(game.World, new WindowOptions { Title = "Bench", Size = size ?? Usual });
        window.Show();
        game.StepUntil(() => GameState.currentState == GameState.STATE.ShowingDailyPage);
        game.StepSeconds(5);
        var taken = measure(game);
        game.AssertNoErrors();
        return taken;
    }

    /// <summary>Opens and closes the popup of a tile.</summary>
    private static List<TimeSpan> Ask(Driver game)
    {
        Choose(game, PuzzleType.Sudoku);
        var times = Watch(game, 40);
        game.World.Input.KeyPressed(Key.Escape);
        game.World.Input.KeyReleased(Key.Escape);
        times.AddRange(Watch(game, 30));
        return times;
    }

    private static List<TimeSpan> Open(Driver game)
    {
        Choose(game, PuzzleType.Sudoku);
        game.StepSeconds(1);
        game.Press("Hard");
        return Watch(game, 60);
    }

    private static void Choose(Driver game, PuzzleType type) => game.Press(game.FindAll<Puzzle_Panel>().First(tile => tile.PuzzleType == type));

    private static int FramesUntilOpen(Driver game, PuzzleType type)
    {
        Choose(game, type);
        game.StepSeconds(1);
        game.Press("Hard");
        var frames = 0;
        for (; GameState.currentState != GameState.STATE.ShowingPuzzle || game.World.Input.IsClosed; frames++)
            game.Step();
        return frames;
    }

    private static List<TimeSpan> Slide(Driver game)
    {
        game.Press("home");
        return Watch(game, 30);
    }

    private static List<TimeSpan> Draw(Driver game)
    {
        FramesUntilOpen(game, PuzzleType.PictureCross);
        game.StepSeconds(2);
        var grid = game.FindAll<PictureGrid>().MaxBy(grid => grid.Rect.Width)!;
        var times = new List<TimeSpan>();
        for (var row = 0; row < grid.Side; row++)
        {
            var start = grid.Rect.ToCanvas(new Vector2(grid.Rect.LocalMin.X, grid.Rect.LocalMax.Y) + new Vector2(0.5f, -row - 0.5f) * grid.CellSize);
            game.World.Input.PointerPressed(start);
            for (var step = 0; step < 12; step++)
            {
                game.World.Input.PointerMoved(start + new Vector2(grid.CellSize * (grid.Side - 1) * step / 11, 0));
                times.AddRange(Watch(game, 1));
            }
            game.World.Input.PointerReleased(start);
            times.AddRange(Watch(game, 4));
        }
        return times;
    }

    private static List<TimeSpan> See(Driver game)
    {
        game.StepUntil(static () => VideoAds.CanShowVideo, 30);
        VideoAds.Instance!.ShowVideo(Prize.Coins("", 1), static _ => { });
        var times = new List<TimeSpan>();
        while (VelmoraRewardedVideo.Instance!.IsPlaying)
            times.AddRange(Watch(game, 1));
        return times;
    }

    private static List<TimeSpan> Watch(Driver game, int frames) => [.. Enumerable.Range(0, frames).Select(_ => Benchmark.Time(() => game.Step()))];

    private static TimeSpan At(double share, List<TimeSpan> times)
    {
        times.Sort();
        return times[(int)(share * (times.Count - 1))];
    }
}
