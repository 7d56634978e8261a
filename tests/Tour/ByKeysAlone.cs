using Gridwise.AppFrame;
using Gridwise.Engine;

namespace Gridwise.Tour;

/// <summary>Goes from the start of the game to a board without the mouse.</summary>
public sealed class ByKeysAlone
{
    [Fact]
    public void Tab_and_Enter_lead_a_newcomer_to_a_board()
    {
        using var player = new Player(new DateTime(2026, 12, 23, 8, 0, 0));
        player.WaitFor(GameState.STATE.ShowingDailyPage);
        player.Driver.Press(Key.Tab);
        player.Driver.Press(Key.Enter);
        player.Driver.StepSeconds(1);
        player.Driver.Press(Key.Enter);
        player.Driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingPuzzle, 1, "the board");
    }
}
