using System.Numerics;
using Gridwise.AppFrame;
using Gridwise.Content;
using Gridwise.Engine;
using Gridwise.Events;
using Gridwise.Events.PhotoAlbum;
using Gridwise.Game.Tests.Pages;
using Gridwise.Press.Database;
using Gridwise.Rules;
using Gridwise.Save;

namespace Gridwise.Game.Tests.Events;

public sealed class EventTests
{
    private const int Id = 20261014;

    /// <summary>Two puzzles win the two pieces; in between the phrase is printed anew, and the game killed. The reward is paid once.</summary>
    [Theory]
    [InlineData(PuzzleEventType.PHRASE)]
    [InlineData(PuzzleEventType.PHRASE_WORDS)]
    [InlineData(PuzzleEventType.PHOTOALBUM)]
    public void AnEventIsPlayedToItsRewardThroughAKill(PuzzleEventType type)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        Hold(type);
        driver.StepUntil(() => PuzzleEvents.AnyActive, 12, "the event");
        driver.StepSeconds(2);
        driver.Press("Let's find them");
        driver.StepSeconds(1);
        // Its small card opens the large one.
        driver.Press(driver.Find<EventCard>());
        driver.StepSeconds(1);
        Assert.True(ScreenTransitions.instance!.screen_HUB!.panel_Challenges.PanelOpened);

        Solve(0);
        driver.StepUntil(() => driver.TryFind("Event Updated!") is not null, 12, "the event's progress");
        PuzzleDataManager.instance!.Database!.Run("UPDATE Events SET PuzzleData=?", TwoPieces(type, "Hi", "Good evening!"));
        driver.Kill();
        driver.Begin();
        driver.StepUntil(() => LoadGridwise.GamePlaying && PuzzleEvents.AnyActive, 20, "the event after the kill");
        driver.StepSeconds(2);
        Assert.Equal(1, ((PieceEvent)PuzzleEvents.Instance!.ActiveEvents[0]).PiecesCollected);

        Solve(1);
        driver.StepUntil(() => driver.TryFind("Event Completed!") is not null, 12, "the event's end");
        Assert.True(GameSaveManager.GetEventSaves()[Id]);
        var coins = GameSaveManager.Coins;
        driver.StepSeconds(2);
        // The full album lies over its reward.
        if (type == PuzzleEventType.PHOTOALBUM) driver.Press(Key.Escape);
        driver.StepSeconds(1);
        driver.Press("Collect");
        driver.StepSeconds(2);
        Assert.Equal(coins + 250, GameSaveManager.Coins);
        Assert.False(PuzzleEvents.AnyActive);
        driver.AssertNoErrors();

        void Solve(int page)
        {
            magazine.OpenLastCell(Magazine.Special, page);
            driver.Type("1");
            driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingPuzzleComplete, 10, "the reward");
            driver.StepUntil(() => driver.TryFind("Collect") is not null, 20, "the end of the reveal");
            driver.StepSeconds(1);
            driver.Press("Collect");
            if (type != PuzzleEventType.PHOTOALBUM) return;
            // A press takes the picture, and another puts it away.
            driver.StepUntil(() => driver.FindAll<TakePhoto>().Any(), 5, "the camera");
            driver.StepSeconds(1);
            driver.Press(driver.Find<TakePhoto>().shutterButton);
            driver.StepSeconds(4);
            driver.Press(new Vector2(100, 100));
        }
    }

    [Fact]
    public void AnEventIsCalledOffAndHeldAfterAll()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        Hold(PuzzleEventType.PHRASE);
        driver.StepUntil(() => PuzzleEvents.AnyActive, 12, "the event");
        PuzzleEvents.RemotelyAdjustedEvent(Id, """{"Published":2,"EventDisabled":true}""");
        driver.StepUntil(() => !PuzzleEvents.AnyActive, 5, "its early end");
        driver.Close();
        driver.Begin();
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        driver.StepSeconds(6);
        Assert.False(PuzzleEvents.AnyActive);
        PuzzleEvents.RemotelyAdjustedEvent(Id, """{"Published":2,"Start":"2026-10-13","Duration":9}""");
        driver.StepUntil(() => PuzzleEvents.AnyActive, 12, "the event again");
        driver.AssertNoErrors();
    }

    private static void Hold(PuzzleEventType type)
    {
        PuzzleDataManager.instance!.Database!.Run("INSERT INTO Events VALUES (?, ?, ?, ?, 'A fact', 'Who', 'Find it', 0, 0, 2, 0, 'COIN.250;FH.15', ?, 'It is so.', NULL)",
            Id, (int)type, 14_10_2026, 18_10_2026, TwoPieces(type));
        PuzzleEvents.ContentChanged();
    }

    private static byte[] TwoPieces(PuzzleEventType type, string letters = "OK", string words = "Hello, world!")
    {
        using var data = new MemoryStream();
        using var writer = new BinaryWriter(data);
        if (type == PuzzleEventType.PHOTOALBUM)
        {
            writer.Write((ushort)1);
            writer.Write("By the sea");
            writer.Write(new byte[3]);
            writer.Write((ushort)2);
            for (short slot = 1; slot <= 2; slot++)
            {
                writer.Write((ushort)1);
                writer.Write(slot);
                writer.Write("A crab on guard");
                writer.Write(0L);
            }
        }
        else
        {
            writer.Write((byte)1);
            writer.Write(type == PuzzleEventType.PHRASE ? letters : words);
        }
        return data.ToArray();
    }
}
