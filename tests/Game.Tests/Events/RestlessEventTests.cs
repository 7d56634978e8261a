using System.Numerics;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Events;
using Gridwise.Events.Jigsaw;
using Gridwise.Events.PhraseTiles;
using Gridwise.Events.WordStack;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Content;
using Gridwise.Press.Database;
using Gridwise.Press.Events;
using Gridwise.Rules;
using Gridwise.Rules.WordStack;

namespace Gridwise.Game.Tests.Events;

/// <summary>Drags, clicks and types at random on the boards of the events, in all shapes of the window.</summary>
public sealed class RestlessEventTests
{
    private const int Id = 20261014;
    private const int Rounds = 24;
    private const int Deeds = 10;

    private static readonly (int Width, int Height)[] shapes = [(768, 1024), (1344, 768), (1080, 1920)];

    private static readonly Key[] keys = [Key.Tab, Key.Enter, Key.Space, Key.Left, Key.Right, Key.Up, Key.Down, Key.Backspace, Key.Delete];

    [Theory]
    [InlineData(PuzzleEventType.JIGSAW)]
    [InlineData(PuzzleEventType.PHRASE_WORDS_PLAYABLE)]
    [InlineData(PuzzleEventType.WORDSTACK)]
    public void Whatever_a_restless_hand_does_nothing_is_lost_and_Escape_leaves_the_board(PuzzleEventType type)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        var (play, count) = Begin(type);
        var parts = count();
        for (var round = 0; round < Rounds; round++)
        {
            var random = new Random(round);
            driver.Resize(shapes[round % shapes.Length].Width, shapes[round % shapes.Length].Height);
            play();
            driver.StepSeconds(1);
            Assert.NotNull(EventScreen.Open);
            var deeds = new List<string>();
            for (var deed = 0; deed < Deeds && EventScreen.Open is not null; deed++)
                deeds.Add(DoSomething(driver, random));
            // Escape may first have to put back what is in the player's hand, or close the help.
            driver.World.Input.PointerPressed(Anywhere(random));
            driver.Step();
            driver.MoveTo(Anywhere(random));
            for (var tries = 0; tries < 3 && EventScreen.Open is not null; tries++)
            {
                driver.Press(Key.Escape);
                driver.StepSeconds(0.5);
            }
            Assert.True(
                EventScreen.Open is null && parts == count(),
                $"In round {round}, {(EventScreen.Open is null ? "something is lost" : "the board stays open")} after:\n{string.Join('\n', deeds)}"
            );
            driver.World.Input.PointerReleased(driver.World.Input.Mouse.Position);
            driver.StepSeconds(1);
        }
        driver.AssertNoErrors();
    }

    /// <returns>How to open the board, and how to count what lies on it.</returns>
    private static (Action Play, Func<int> Count) Begin(PuzzleEventType type)
    {
        var events = PuzzleEvents.Instance!;
        switch (type)
        {
            case PuzzleEventType.JIGSAW:
                var jigsaw = JigsawEvent.Sample(Print());
                return (
                    () => events.Find<JigsawBoard>()!.Show(jigsaw),
                    () => jigsaw.Table.Tray.Count + jigsaw.Table.Groups.Sum(static group => group.Pieces.Count)
                );
            case PuzzleEventType.WORDSTACK:
                var stack = new WordStackEvent();
                stack.Puzzles.Add(new(StackPuzzle.Read(Print())[0], 0));
                while (!stack.Puzzles[0].CanPlay)
                    stack.Puzzles[0].RevealBlocks();
                return (() => events.Find<WordStackGame>()!.PlayPuzzle(stack, stack.Puzzles[0]), static () => 0);
            default:
                const string phrase = "OWLS FLY AT NIGHT";
                const string tray = "OWL|SFL|YAT|NIG|HT";
                PuzzleDataManager.instance!.Database!.Run(
                    "INSERT INTO Events VALUES (?, ?, ?, ?, 'A fact', 'Who', 'Find it', 0, 0, 2, 0, 'COIN.250', ?, 'It is so.', NULL)",
                    Id,
                    (int)type,
                    14_10_2027,
                    18_10_2027,
                    Write(phrase)
                );
                var fact = new PhraseWordsPlayableEvent();
                var today = DateTime.Today;
                fact.Create(Id, today, today.AddDays(1), "A fact", "", "", 0, 0);
                fact.LoadProgress(
                    false,
                    today,
                    today.AddDays(1),
                    [.. BitConverter.GetBytes((int)type), .. Write(phrase), .. Write(tray), .. Write("-|-|-|-|-"), 0, 0, 0, 0, 0, 0]
                );
                fact.LoadProgress();
                return (
                    () => events.Find<Letter3Game>()!.Show(fact),
                    () => fact.TilesWaitingToBePlaced.Count + fact.Placed.Count(static letters => letters is not null)
                );
        }

        byte[] Print() => PrintedEvent.All.First(kind => kind.Type == type).Print(0).PuzzleData;

        static byte[] Write(string text) => [(byte)text.Length, .. System.Text.Encoding.ASCII.GetBytes(text)];
    }

    private static string DoSomething(Driver driver, Random random)
    {
        var (from, to) = (Anywhere(random), Anywhere(random));
        switch (random.Next(5))
        {
            case 0:
                driver.Press(from);
                driver.Press(from, clickCount: 2);
                return $"A double click at {from}";
            case 1 or 2:
                driver.Drag(from, to);
                return $"Dragged from {from} to {to}";
            case 3:
                var letter = "SUNKYOWL"[random.Next(8)].ToString();
                driver.Type(letter);
                return $"Typed {letter}";
            default:
                var key = keys[random.Next(keys.Length)];
                driver.Press(key);
                return $"Pressed {key}";
        }
    }

    private static Vector2 Anywhere(Random random) =>
        EventScreen.Open?.gameView.Rect is { } board
            ? board.ToCanvas(board.LocalMin + board.Size * new Vector2(random.NextSingle(), random.NextSingle()))
            : default;
}
