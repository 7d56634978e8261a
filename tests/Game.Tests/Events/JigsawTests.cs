using System.Numerics;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Events;
using Gridwise.Events.Jigsaw;
using Gridwise.Game.Tests.Pages;
using Gridwise.Game.Tests.Save;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Press.Database;
using Gridwise.Rules;
using Gridwise.Scenes;
using SkiaSharp;

namespace Gridwise.Game.Tests.Events;

public sealed class JigsawTests
{
    private const int Id = 20261014;

    /// <summary>One computer wins the left half, assembles it with the keyboard, and loses power. The other one has won the right half, and joins both.
    /// The reward is paid once.</summary>
    [Fact]
    public void Two_computers_put_a_picture_together_and_it_pays_once()
    {
        var shared = Directory.CreateTempSubdirectory("gridwise-shared-").FullName;
        using (var desk = new Magazine())
        using (var lap = new Magazine())
        {
            var held = Begin(desk.Driver, shared);
            Win(held, 0);
            held.Play();
            desk.Driver.StepSeconds(1);
            foreach (var key in new[] { Key.Tab, Key.Enter })
                desk.Driver.Press(key);
            desk.Driver.StepSeconds(0.5);
            foreach (var key in new[] { Key.Up, Key.Right, Key.Right, Key.Enter })
                desk.Driver.Press(key);
            desk.Driver.StepSeconds(4);
            var place = held.Table.Groups[0].Origin;
            desk.Driver.World.Preferences.Finish();
            desk.Driver.Kill();
            held = GoOn(desk.Driver);
            Assert.Equal(place, held.Table.Groups[0].Origin);
            SavedGame.Leave(desk.Driver);

            held = Begin(lap.Driver, shared);
            Win(held, 1);
            lap.Driver.Close();
            held = GoOn(lap.Driver);
            Assert.Equal((2, 1), (held.PiecesCollected, held.Table.Groups.Count));
            held.Play();
            lap.Driver.StepSeconds(1);
            // A piece from the tray is held right below the mouse, so it can be dropped exactly in its place.
            var goal = held.Table.Groups[0].Origin + held.Table.CornerOf(1) + held.Table.Cell / 2;
            var slab = lap.Driver.FindAll<JigsawSlab>().First(static slab => slab.Pieces[0] == 1);
            lap.Driver.DragWith(PointerButton.Left, 16, slab.Node.Centre, lap.Driver.Find<JigsawBoard>().container.Rect.FromDrawing(goal));
            Assert.True(GameSaveManager.GetEventSaves()[Id]);
            var coins = GameSaveManager.Coins;
            lap.Driver.StepSeconds(2);
            lap.Driver.Press(Key.Enter);
            lap.Driver.StepSeconds(1);
            lap.Driver.Press("Collect");
            lap.Driver.StepSeconds(2);
            Assert.Equal(coins + 250, GameSaveManager.Coins);
            Assert.Null(EventScreen.Open);
            lap.Driver.AssertNoErrors();
            SavedGame.Leave(lap.Driver);

            desk.Driver.Begin();
            desk.Driver.StepUntil(static () => LoadGridwise.GamePlaying, 20, "the start of play");
            desk.Driver.StepSeconds(12);
            Assert.Equal((coins + 250, false), (GameSaveManager.Coins, PuzzleEvents.AnyActive));
            desk.Driver.AssertNoErrors();
        }
        Directory.Delete(shared, true);
    }

    [Fact]
    public void A_piece_goes_back_to_the_tray_by_two_taps_or_when_it_is_taken_there()
    {
        using var driver = new Driver(static world =>
        {
            AllScenes.Register();
            world.LoadScene("Event.Jigsaw");
        });
        driver.StepSeconds(1);
        var board = driver.Find<JigsawBoard>();
        var table = ((JigsawEvent)board.ActiveEvent!).Table;
        var waiting = table.Tray.Count;
        for (var tap = 0; tap < 2; tap++)
            driver.Press(Slab(11));
        Assert.Equal((waiting + 1, 11), (table.Tray.Count, table.Tray[0]));
        driver.StepSeconds(1);

        // Joined pieces can't be dropped in the tray.
        driver.Drag(Slab(14).Centre, board.tray.Node.Centre);
        driver.StepSeconds(1);
        Assert.Equal(2, table.GroupOf(14)!.Pieces.Count);
        driver.Drag(Slab(11).Centre, board.container.Centre);
        driver.StepSeconds(1);
        Assert.Equal(waiting, table.Tray.Count);
        driver.Drag(Slab(11).Centre, board.tray.Node.Centre);
        driver.StepSeconds(1);
        Assert.Equal(waiting + 1, table.Tray.Count);
        driver.AssertNoErrors();

        Node Slab(int piece) => driver.FindAll<JigsawSlab>().First(slab => slab.Pieces.Contains(piece)).Node;
    }

    /// <summary>The tap is as short as those of some touchpads.</summary>
    [Fact]
    public void A_tap_continues_after_the_finished_picture()
    {
        AllScenes.Register();
        using var driver = new Driver(static world => world.LoadScene("Event.Jigsaw"));
        driver.StepSeconds(1);
        var board = driver.Find<JigsawBoard>();
        var table = ((JigsawEvent)board.ActiveEvent!).Table;
        for (var piece = 0; piece < table.Count; piece++)
            table.Lay(piece, new(200, 200));
        driver.StepSeconds(2);
        driver.World.Input.PointerPressed(board.container.Centre, id: 1);
        driver.World.Input.PointerReleased(board.container.Centre, id: 1);
        driver.StepSeconds(1);
        Assert.True(driver.CanPress("Collect"));
    }

    [Theory]
    [InlineData(1280, 720, 768, 1024)]
    [InlineData(768, 1024, 1280, 720)]
    [InlineData(540, 960, 768, 1024)]
    public void Whoever_turns_the_window_keeps_the_piece_in_hand(int width, int height, int toWidth, int toHeight)
    {
        AllScenes.Register();
        using var driver = new Driver(new DriverOptions { Window = (width, height), Start = static world => world.LoadScene("Event.Jigsaw") });
        driver.StepSeconds(1);
        var board = driver.Find<JigsawBoard>();
        var table = ((JigsawEvent)board.ActiveEvent!).Table;
        var (piece, waiting) = (table.Tray[0], table.Tray.Count);
        var goal = new Vector2(1100, 200);
        driver.World.Input.PointerPressed(Slab().Centre);
        driver.Step();
        driver.MoveTo(board.container.Rect.FromDrawing(goal));
        driver.StepSeconds(0.5);
        driver.Resize(toWidth, toHeight);
        driver.Step();
        Assert.Equal((waiting, board.Hand), (table.Tray.Count, Slab().Parent));
        Assert.True(Vector2.Distance(goal, board.container.Rect.ToDrawing(Slab().Centre)) < 2);
        Assert.Equal(board.container.Rect.ToWorld.M11, Slab().Rect.ToWorld.M11, 0.001f);
        driver.World.Input.PointerReleased(Slab().Centre);
        driver.StepSeconds(1);
        Assert.Equal(waiting - 1, table.Tray.Count);
        Assert.True(Vector2.Distance(goal, table.GroupOf(piece)!.Origin + table.CornerOf(piece) + table.Cell / 2) < 3);
        driver.AssertNoErrors();

        Node Slab() => driver.FindAll<JigsawSlab>().First(slab => slab.Pieces.Contains(piece)).Node;
    }

    [Theory]
    [InlineData(40, -40, true)]
    [InlineData(41, 0, false)]
    [InlineData(0, 41, false)]
    public void Pieces_join_only_when_they_come_near(int x, int y, bool join)
    {
        var table = new JigsawTable(8, 8);
        table.Lay(9, new(200, 200));
        Assert.Equal(join, table.Lay(10, new(200 + x, 200 + y)));
        Assert.Equal(join ? 1 : 2, table.Groups.Count);
        // The piece that was already there doesn't move.
        Assert.Equal(new Vector2(200, 200), table.GroupOf(9)!.Origin);
    }

    /// <summary>The six neighbours don't lie exactly in their places, so they aren't joined to each other yet.</summary>
    [Fact]
    public void A_group_joins_all_neighbours_around_it_at_once()
    {
        var table = new JigsawTable(8, 8);
        foreach (var (piece, off) in new[] { (19, -30), (20, 30), (26, 0), (29, 0), (35, -30), (36, 30) })
            Assert.False(table.Lay(piece, new(200 + off, 200)));
        table.Lay(27, new(300, 200));
        table.Lay(28, new(300, 200));
        Assert.True(table.Lay(27, new(200, 200)));
        Assert.Equal(8, table.Groups.Single().Pieces.Count);
    }

    [Fact]
    public void The_smaller_group_comes_to_the_larger_and_a_taken_piece_parts()
    {
        var table = new JigsawTable(5, 1);
        Assert.False(table.Lay(0, new(300, 0)));
        Assert.True(table.Lay(1, new(310, 0)));
        table.Lay(4, new(100, 0));
        Assert.Equal(40, table.PercentageAssembled);
        Assert.True(table.Lay(3, new(110, 0)));
        Assert.Equal(79, table.PercentageAssembled);
        table.Collect(2);
        Assert.True(table.Lay(2, new(150, 0)));
        Assert.False(table.IsComplete);
        // Move the three pieces on the right to the two on the left. The smaller group moves.
        var right = table.GroupOf(4)!;
        Assert.Equal(3, right.Pieces.Count);
        Assert.True(table.Lay(4, table.GroupOf(0)!.Origin + new Vector2(20, 0)));
        Assert.True(table.IsComplete);
        table.PutInTray(2, 0);
        Assert.Equal((2, 2), (table.GroupOf(0)!.Pieces.Count, table.GroupOf(4)!.Pieces.Count));
        Assert.Equal(table.GroupOf(0)!.Origin, table.GroupOf(4)!.Origin);
    }

    /// <summary>The saved values of a piece in the tray, and of one at (400, 400) that is joined above and to its right.</summary>
    [Fact]
    public void A_place_is_kept_and_merged_in_a_word()
    {
        var words = new uint?[64];
        (words[1], words[9], words[10], words[30]) = (
            0x20000000 + (400 << 13) + 272,
            0x48000000 + (400 << 13) + 400,
            0x10000000 + (528 << 13) + 400,
            0x80000000
        );
        var table = new JigsawTable(8, 8);
        table.Restore(words);
        Assert.Equal(words, [.. Enumerable.Range(0, 64).Select(id => words[id] is null ? (uint?)null : table.GetPieceSaveData(id))]);
        Assert.Equal([1, 9, 10], table.Groups.Single().Pieces);

        // On the other computer, the piece from the tray was joined to a new one, and nothing else was changed.
        var other = new uint?[64];
        (other[1], other[30], other[31]) = (0x80000000, 0x08000000 + (700 << 13) + 700, 0x10000000 + (828 << 13) + 700);
        Assert.True(table.Merge(other));
        Assert.Equal(
            [
                [1, 9, 10],
                [30, 31],
            ],
            table.Groups.Select(static group => group.Pieces)
        );
        Assert.False(table.Merge(other));
    }

    private static JigsawEvent Begin(Driver driver, string shared)
    {
        driver.World.Enter();
        CloudSaveManager.SharedFolder = shared;
        using var picture = new SKBitmap(128, 128);
        using var image = picture.Encode(SKEncodedImageFormat.Png, 100);
        using var data = new MemoryStream();
        using var writer = new BinaryWriter(data);
        writer.Write((byte)2);
        writer.Write((byte)1);
        writer.Write((int)image.Size);
        writer.Write(image.ToArray());
        writer.Flush();
        PuzzleDataManager.instance!.Database!.Run(
            "INSERT INTO Events VALUES (?, ?, ?, ?, 'A picture', '', 'Find it', 0, 0, 2, 0, 'COIN.250', ?, 'It is so.', NULL)",
            Id,
            (int)PuzzleEventType.JIGSAW,
            14_10_2026,
            18_10_2026,
            data.ToArray()
        );
        PuzzleEvents.ContentChanged();
        var begun = Running(driver);
        driver.Press("Not now");
        driver.StepSeconds(1);
        return begun;
    }

    private static JigsawEvent GoOn(Driver driver)
    {
        driver.Begin();
        return Running(driver);
    }

    private static JigsawEvent Running(Driver driver)
    {
        driver.StepUntil(static () => LoadGridwise.GamePlaying && PuzzleEvents.AnyActive, 20, "the event");
        driver.StepSeconds(2);
        return (JigsawEvent)PuzzleEvents.Instance!.ActiveEvents[0];
    }

    private static void Win(JigsawEvent held, int piece) =>
        PuzzleEvents.Instance!.ShowingPuzzleCompleted(held.Pieces[piece].PuzzleLocation!.type, held.Pieces[piece].PuzzleLocation!.ID);
}
