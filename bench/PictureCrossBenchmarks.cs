using Gridwise.Engine.Testing;
using Gridwise.Press.Kinds;
using Gridwise.Puzzles.PictureCross;
using Gridwise.Rules;

namespace Gridwise.Bench;

/// <summary>Measures the work between the end of a stroke and the next frame.</summary>
public static class PictureCrossBenchmarks
{
    private const int Strokes = 100;

    /// <summary>Checks all lines of a half-finished coloured board of 20 x 20, saves it and searches for the next possible step. That may take 1 ms.</summary>
    public static Benchmark AfterAStroke
    {
        get
        {
            var game = new Lazy<PictureCrossGame>(Open);
            return new($"{Strokes}-picturecross-strokes", TimeSpan.FromMilliseconds(Strokes), () =>
            {
                for (var stroke = 0; stroke < Strokes; stroke++)
                    game.Value.CheckBoard();
            });
        }
    }

    private static PictureCrossGame Open()
    {
        var kind = PrintedKinds.Find("picturecross")!;
        var printed = kind.Print(kind.Sizes.Last(), PrintContext.ForOne(3)).Columns.ToDictionary(static column => column.Key, static column => column.Value);
        var model = new PuzzleData_PictureCross();
        model.Create("", 20, 20, (byte[])printed["Pixels"]!, true, null, (byte[])printed["Color"]!, -(int)PuzzleDifficulty.Hard);
        for (var cell = 0; cell < 400; cell += 2)
            model.permResolvePixel(cell % 20, cell / 20);
        PictureCross screen = null!;
        var player = new Driver(world => screen = PictureCrossScene.Build(world.Root));
        AppDomain.CurrentDomain.ProcessExit += (_, _) => player.Dispose();
        screen.Game.puzzleType = PuzzleType.PictureCross;
        screen.Game.PlayGame(1, model);
        return (PictureCrossGame)screen.Game;
    }
}
