using Gridwise.Content;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Games.Framework;
using Gridwise.Press.Kinds;
using Gridwise.Rules;
using Gridwise.Scenes;
using Gridwise.Ui;
using Gridwise.Wallet;

namespace Gridwise.Game.Tests.Games;

/// <summary>What holds for every kind of puzzle, as the press prints it and the game reads it. A new kind is tried by being there.</summary>
public sealed class EveryKindTests
{
    public static TheoryData<PuzzleType, int, int, PuzzleDifficulty> Boards =>
    [
        .. from kind in PrintedKinds.InPrint
           from size in kind.Sizes.Union(kind.FirstSizes)
           from difficulty in new[] { PuzzleDifficulty.Easy, PuzzleDifficulty.Medium, PuzzleDifficulty.Hard }
           select (kind.Type, size.Class, size.Side, difficulty),
    ];

    [Theory, MemberData(nameof(Boards))]
    public void A_printed_puzzle_can_be_begun_put_away_and_solved(PuzzleType type, int sizeClass, int side, PuzzleDifficulty difficulty)
    {
        var printed = PrintedKinds.All.First(kind => kind.Type == type).Print(new(sizeClass, side), PrintDesk.ForOne(side + (int)difficulty));
        var model = Open(null, 0);
        Assert.True(model.SetDifficultyLevel(difficulty));
        model.PerformDifficultyReveal();
        Assert.True(model.Blank);
        Assert.False(model.Completed);
        model.GetProgressForAnalytics(out var filled, out var errors);
        Assert.True(filled < 75 && errors == 0, $"{filled} % are given away, {errors} % of it wrong");

        model.LeaveLastMove();
        Assert.False(model.Completed);
        var restored = Open(model.GetSave(), model.CompletedIncludingDifficulty);
        Assert.Equal(model.GetSave(), restored.GetSave());
        Assert.Equal((difficulty, false, false), (restored.Difficulty, restored.Completed, restored.Blank));

        restored.ForceCompleted();
        Assert.Equal((int)difficulty, restored.CompletedIncludingDifficulty);
        Assert.True(Open(null, restored.CompletedIncludingDifficulty).Completed);
        restored.Restart();
        Assert.False(restored.Completed);

        // A damaged save means a fresh start with all that the difficulty gives, and a damaged row no puzzle at all.
        var fresh = Open(null, -(int)difficulty).GetSave();
        foreach (var save in new byte[][] { [], [3], [.. fresh ?? [], 0, 7] })
        {
            var mended = Open(save, -(int)difficulty);
            Assert.False(mended.Completed);
            Assert.Equal(fresh, mended.GetSave());
        }
        var broken = printed.Columns.Select(column => KeyValuePair.Create<string, object?>(column.Key, column.Value switch
        {
            byte[] bytes => bytes[..(bytes.Length / 2)],
            string text => text[..(text.Length / 2)],
            long number => printed.Columns.All(static column => column.Value is long) ? 0 : number,
            var other => other,
        }));
        Assert.Null(PuzzleKinds.Find(type)!.Read(type, 5, new ContentRow([.. broken]), null, 0));

        PuzzleData Open(byte[]? save, int completion) => PuzzleKinds.Find(type)!.Read(type, 5, new ContentRow(printed.Columns), save, completion)!;
    }

    public static TheoryData<PuzzleType> InPrint => [.. Kinds.All.Where(static kind => kind.InPrint).Select(static kind => kind.Type)];

    [Theory, MemberData(nameof(InPrint))]
    public void No_step_back_takes_what_was_paid_for(PuzzleType type)
    {
        var (kind, printed) = (PuzzleKinds.Find(type)!, PrintedKinds.All.First(kind => kind.Type == type));
        var model = kind.Read(type, 5, new ContentRow(printed.Print(printed.Sizes[0], PrintDesk.ForOne(1)).Columns), null, -(int)PuzzleDifficulty.Hard)!;
        PuzzleScreen screen = null!;
        using var player = new Driver(world =>
        {
            AllScenes.Register();
            world.LoadScene("Puzzle Data");
            PuzzleDataManager.instance!.LoadData();
            screen = kind.MakeScreen(world.Show(Node.Filling("Table")));
            screen.puzzleRenderer!.puzzleType = type;
            ((dynamic)screen.puzzleRenderer).PlayGame(5, (dynamic)model);
        });
        player.Press(Key.Tab);
        var helper = player.FindAll<HelpButton>().First(static helper => helper.Kind is Transactions.Helper.SolveCell or Transactions.Helper.Help or Transactions.Helper.RevealWord);
        // Some solve the chosen cell.
        for (var steps = 0; !helper.Button.Interactable && steps < 9; steps++) player.Press(Key.Right);
        player.Press(helper);
        player.StepSeconds(1);
        player.Press(StringTable.Get("Puzzle_helper.use"));
        Assert.NotEmpty(Transactions.local_transaction_list);

        var bought = model.GetSave();
        while (model.Undo()) screen.RedoUndoDone();
        Assert.Equal(bought, model.GetSave());
        player.AssertNoErrors();
    }

    [Fact]
    public void What_can_be_printed_and_played_is_in_print()
    {
        var ready = PrintedKinds.All.Select(static kind => kind.Type).Intersect(PuzzleKinds.Playable);
        Assert.Equal(ready.Order(), Kinds.All.Where(static kind => kind.InPrint).Select(static kind => kind.Type).Order());
    }
}
