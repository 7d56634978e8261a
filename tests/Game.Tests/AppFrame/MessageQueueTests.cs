using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Game.Tests.Pages;
using Gridwise.Pages;
using Gridwise.Ui;
using Gridwise.Ui.Popups;

namespace Gridwise.Game.Tests.AppFrame;

public sealed class MessageQueueTests
{
    /// <summary>After a puzzle, only one service may show a popup; they take turns.
    /// Other messages are shown in any quiet moment, but never above something else.</summary>
    [Fact]
    public void One_speaks_at_a_time_and_one_service_at_most_after_a_puzzle()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        List<string> heard = [];
        foreach (var turn in new[] { MessageKind.Advert, MessageKind.Review, MessageKind.SignIn, MessageKind.Letter, MessageKind.News })
        {
            var left = 2;
            MessageQueue.Add(turn, () => left-- > 0 ? Speak(turn) : null);
        }
        driver.StepSeconds(4);
        AssertHeard("News", "News", "Letter", "Letter");
        magazine.Reach(Place.Game);
        driver.Press("back");
        driver.StepSeconds(3);
        AssertHeard("SignIn");
        foreach (var service in new[] { MessageKind.SignIn, MessageKind.Review })
        {
            var tile = Magazine.Page.ActivePanels.Last(static tile => tile.HasPuzzle && !tile.IsComplete());
            if (tile.Badge == TileBadge.InProgress)
                driver.Press(tile);
            else
                magazine.Play(tile);
            driver.StepSeconds(2);
            magazine.Solve();
            driver.StepUntil(() => driver.CanPress("Collect"), 30, "the reward");
            AssertHeard();
            magazine.Leave(Place.Reward);
            driver.StepSeconds(6);
            AssertHeard(service.ToString());
        }

        Wait Speak(MessageKind turn)
        {
            Assert.True(Layers.PlayerIsFree);
            heard.Add(turn.ToString());
            var popup = PopupController.Instance!.ShowMessage(turn.ToString(), "");
            popup.popupHandler!.CallLater(() => PopupController.Instance.HideCurrentPopup(), 0.4f);
            return popup.Closed;
        }

        void AssertHeard(params string[] expected)
        {
            Assert.Equal(expected, heard);
            heard.Clear();
        }
    }

    [Theory]
    [InlineData(MessageKind.Event)]
    [InlineData(MessageKind.Letter)]
    public void Nothing_comes_over_a_puzzle_that_the_player_ponders_over(MessageKind turn)
    {
        using var magazine = new Magazine();
        magazine.Reach(Place.Game);
        var waiting = true;
        MessageQueue.Add(turn, () =>
        {
            waiting = false;
            return null;
        });
        magazine.Driver.StepSeconds(10);
        Assert.True(waiting);
        magazine.Leave(Place.Game);
        magazine.Driver.StepSeconds(4);
        Assert.False(waiting);
    }

    /// <summary>Otherwise, a click meant for something else could close it before it was read.</summary>
    [Fact]
    public void Nothing_comes_up_under_a_moving_mouse()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        var waiting = 2;
        MessageQueue.Add(MessageKind.Letter, () => waiting-- > 0 ? PopupController.Instance!.ShowMessage("Letter", "").Closed : null);
        foreach (var left in new[] { 1, 0 })
        {
            for (var step = 0; step < 240; step++)
                driver.MoveTo(new(400 + step, 900));
            Assert.Equal(left + 1, waiting);
            driver.StepSeconds(2.5);
            Assert.Equal(left, waiting);
            PopupController.Instance!.HideCurrentPopup();
        }
    }
}
