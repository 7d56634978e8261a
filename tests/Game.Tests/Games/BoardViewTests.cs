using System.Numerics;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Puzzles.Desk;
using Gridwise.Puzzles.Framework;
using Gridwise.Ui;

namespace Gridwise.Game.Tests.Games;

/// <summary>Tests strokes, long presses and zooming on a board.</summary>
public sealed class BoardViewTests : IDisposable
{
    private readonly List<string> heard = [];
    private readonly Driver driver;
    private readonly ScrollRectPinchZoom view;
    private readonly Node board;

    public BoardViewTests()
    {
        driver = new Driver(world =>
        {
            var window = Node.At("View", world.Root, 100, 100, 1000, 1000);
            var (_, touch) = GameDesk.Zoomed(window, new HitArea());
            touch.onTouchBegan += at => heard.Add($"began {at.tapCount} {at.localPosition.X:0} {at.localPosition.Y:0}");
            touch.onTouchMoved += at => heard.Add($"moved {at.localPosition.X:0} {at.localPosition.Y:0}");
            touch.onTouchEnded += _ => heard.Add("ended");
            touch.onTouchAborted += _ => heard.Add("aborted");
            touch.onTouchHeld += at => heard.Add($"held {at.button}");
        });
        view = driver.Find<ScrollRectPinchZoom>();
        board = driver.Find("Board");
    }

    public void Dispose() => driver.Dispose();

    [Fact]
    public void A_stroke_a_long_press_and_a_right_click_are_told_apart()
    {
        driver.Drag(At(100, 200), At(300, 200));
        Assert.Equal(("began 1 100 200", "moved 300 200", "ended"), (heard[0], heard[^2], heard[^1]));
        Assert.DoesNotContain(heard, static what => what.StartsWith("held", StringComparison.Ordinal));
        heard.Clear();
        driver.Hold(board, 0.7);
        Assert.Equal(["began 1 500 500", "held Left", "ended"], heard);
        heard.Clear();
        driver.RightPress(board);
        Assert.Equal(["held Right"], heard);
    }

    [Fact]
    public void A_touch_that_the_system_takes_for_a_gesture_of_its_own_doesnt_count()
    {
        driver.World.Input.PointerPressed(At(100, 200), id: 1);
        driver.World.Input.PointerLost(1);
        driver.Step();
        Assert.Equal(["began 1 100 200", "aborted"], heard);
    }

    [Fact]
    public void A_press_after_a_stroke_is_a_first_tap_however_quick()
    {
        driver.Drag(At(100, 200), At(300, 200));
        foreach (var click in new[] { 2, 3, 4 })
            driver.Press(At(100, 200), clickCount: click);
        Assert.Equal(
            ["began 1 100 200", "began 1 100 200", "began 2 100 200", "began 1 100 200"],
            heard.Where(static what => what.StartsWith("began", StringComparison.Ordinal))
        );
    }

    [Fact]
    public void A_finger_that_draws_nothing_moves_a_zoomed_board()
    {
        driver.Find<TouchBox>().Draws = static () => false;
        Swipe();
        Assert.Equal((new Vector2(500), "ended"), (Seen(), heard[^1]));
        view.ZoomAt(At(500, 500), 2);
        Swipe();
        Assert.Equal("aborted", heard[^1]);
        Assert.InRange(Seen().X, 590, 600);
        // This counts neither as a tap nor as a long press.
        driver.StepSeconds(1);
        Assert.Equal("aborted", heard[^1]);

        Vector2 Seen() => Vector2.Round(board.Rect.ToDrawing(At(500, 500)));

        void Swipe()
        {
            var input = driver.World.Input;
            input.PointerPressed(At(500, 500), id: 1);
            for (var step = 1; step <= 50; step++)
            {
                driver.Step();
                input.PointerMoved(At(500 - 4 * step, 500), 1);
            }
            // Stop before releasing, so that the board doesn't continue to move.
            driver.StepSeconds(1);
            input.PointerReleased(At(300, 500), id: 1);
            driver.Step();
        }
    }

    [Fact]
    public void A_board_glides_on_a_little_and_shows_a_cell_whole()
    {
        view.ZoomAt(At(0, 0), 4);
        driver.DragWith(PointerButton.Right, 8, At(900, 500), At(700, 500));
        driver.StepSeconds(2);
        Assert.InRange(view.currentZoom * board.Rect.ToDrawing(At(0, 0)).X, 200, 350);

        // A press stops it.
        driver.DragWith(PointerButton.Right, 8, At(700, 500), At(900, 500));
        driver.World.Input.PointerPressed(At(500, 500));
        driver.Step();
        var stopped = view.Position;
        driver.StepSeconds(1);
        Assert.Equal(stopped, view.Position);
        driver.World.Input.PointerReleased(At(500, 500));

        // Show at least 100 units on each side, where the zoomed view shows 250.
        foreach (var x in new[] { 200, 700 })
        {
            view.Reveal(board.Rect.FromDrawing(new(x, 500)), 100);
            driver.StepSeconds(1);
            Assert.InRange(x, board.Rect.ToDrawing(At(0, 0)).X + 99, board.Rect.ToDrawing(At(1000, 0)).X - 99);
        }
    }

    [Theory]
    [InlineData(2, 100)]
    [InlineData(1.05f, 0)]
    public void An_enlarged_board_stays_where_it_was_pulled_past_its_edge(float zoom, float past)
    {
        view.ZoomAt(At(0, 0), zoom);
        driver.DragWith(PointerButton.Right, 8, At(100, 500), At(800, 500));
        driver.StepSeconds(3);
        Assert.Equal(-past, zoom * board.Rect.ToDrawing(At(0, 0)).X, 1f);
        // The arrow keys never lead there.
        view.ZoomAt(At(0, 0), zoom);
        view.Reveal(board.Rect.FromDrawing(new(900, 500)), 100);
        driver.StepSeconds(1);
        view.Reveal(board.Rect.FromDrawing(new(50, 500)), 100);
        driver.StepSeconds(1);
        Assert.Equal(0, zoom * board.Rect.ToDrawing(At(0, 0)).X, 1f);
    }

    [Fact]
    public void The_board_zooms_about_the_pointer_and_is_moved_by_the_other_buttons()
    {
        driver.World.Input.Wheel(At(250, 250), new(0, 3));
        driver.Step();
        Assert.Equal(1.52f, view.currentZoom, 0.01f);
        Assert.Equal(new Vector2(250, 250), Vector2.Round(board.Rect.ToDrawing(At(250, 250))));

        driver.DragWith(PointerButton.Right, 8, At(500, 500), At(400, 300));
        Assert.Empty(heard);
        // The board follows from the point at which the press became a drag.
        Assert.InRange(Vector2.Distance(new Vector2(250 + 250 / view.currentZoom), board.Rect.ToDrawing(At(400, 300))), 0, driver.World.Pointers.DragThreshold);

        // The board never leaves an empty edge, and returns to its full view.
        driver.World.Input.Wheel(At(900, 900), new(0, -9));
        driver.Step();
        Assert.Equal((1f, new Vector2(10, 10)), (view.currentZoom, Vector2.Round(board.Rect.ToDrawing(At(10, 10)))));
    }

    [Fact]
    public void Two_fingers_zoom_and_take_the_stroke_away()
    {
        var input = driver.World.Input;
        input.PointerPressed(At(400, 500), id: 1);
        driver.Step();
        input.PointerPressed(At(600, 500), id: 2);
        driver.StepSeconds(0.15);
        for (var step = 1; step <= 10; step++)
        {
            input.PointerMoved(At(400 - 10 * step, 500), 1);
            input.PointerMoved(At(600 + 10 * step, 500), 2);
            driver.Step();
        }
        Assert.Equal("aborted", heard[^1]);
        Assert.Equal(2, view.currentZoom, 0.1);
        input.PointerReleased(At(300, 500), id: 1);
        input.PointerReleased(At(700, 500), id: 2);
        driver.Step(2);
        Assert.False(view.Zooming);
    }

    [Theory]
    [InlineData(true, 0.05)]
    [InlineData(false, 0.4)]
    public void A_second_finger_leaves_the_stroke_alone_unless_it_zooms(bool canZoom, double seconds)
    {
        if (!canZoom)
            view.DisableScrolling();
        var input = driver.World.Input;
        input.PointerPressed(At(400, 500), id: 1);
        driver.Step();
        input.PointerPressed(At(600, 500), id: 2);
        driver.StepSeconds(seconds);
        input.PointerReleased(At(600, 500), id: 2);
        input.PointerMoved(At(700, 500), 1);
        driver.Step();
        input.PointerReleased(At(700, 500), id: 1);
        driver.Step();
        Assert.Equal(["began 1 400 500", "moved 700 500", "ended"], heard);
    }

    [Fact]
    public void A_thumb_that_rests_beside_the_board_changes_nothing()
    {
        var input = driver.World.Input;
        input.PointerPressed(At(-60, 500), id: 1);
        input.PointerPressed(At(400, 500), id: 2);
        for (var step = 1; step <= 10; step++)
        {
            driver.Step();
            input.PointerMoved(At(400 + 30 * step, 500), 2);
        }
        input.PointerReleased(At(700, 500), id: 2);
        driver.Step();
        Assert.Equal(("began 1 400 500", "moved 700 500", "ended", 1f), (heard[0], heard[^2], heard[^1], view.currentZoom));
    }

    /// <summary>A point of the view in canvas units, measured from its top left corner.</summary>
    private static Vector2 At(float x, float y) => new(100 + x, World.Height - 100 - y);
}
