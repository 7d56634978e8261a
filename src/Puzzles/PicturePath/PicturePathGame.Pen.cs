using System.Collections;
using System.Numerics;

namespace Gridwise.Puzzles.PicturePath;

/// <summary>The paid helper: a pen flies from its button to the board and draws a path.</summary>
public sealed partial class PicturePathGame
{
    private const float PenComesAfter = 0.25f;
    private const float PenFlies = 0.48f;
    private const float ShortStep = 0.2f;
    private const float LongPath = 1.4f;

    private Routine? drawing;

    /// <summary>Whether the pen is drawing. The board then takes no input.</summary>
    private bool AutoDrawing => drawing is { Done: false };

    private void AutomaticallyDrawPath(int[] path)
    {
        // The cells must not move while the pen is drawing.
        Zoom?.DisableScrolling();
        drawing = Run(Draw());

        IEnumerator Draw()
        {
            yield return Wait.Seconds(PenComesAfter);
            pathPen?.Show(cells[path[0]].PlayColor);
            yield return Animations.Steps(PenFlies, share => pathPen?.Fly(helpMe!.Node.Centre, At(path[0]), Curve.Ease(share)));

            var line = new IncompletePath([path[0]], cells[path[0]].PlayColor);
            Board.Lines.Add(line);
            foreach (var (cell, next) in path.Zip(path.Skip(1)))
            {
                yield return Animations.Steps(path.Length < 4 ? ShortStep : LongPath / path.Length, share => pathPen?.Fly(At(cell), At(next), share));
                line.UserPath.Add(next);
                Board.Repaint();
            }
            pathPen?.Hide();
            Board.Lines.Remove(line);
            FillPath(path, false);
            drawing = null;
            Zoom?.EnableScrolling();
            if (Model is not { } model)
                yield break;
            LockCorrectCells(model);
            AfterMove(path[^1]);
        }

        // Calculate each point when it is needed, as the window may be resized meanwhile.
        Vector2 At(int cell) => Board.Rect.FromDrawing(Board.MiddleOf(cell));
    }

    private void StopAutoDraw()
    {
        if (AutoDrawing)
            Zoom?.EnableScrolling();
        drawing?.Stop();
        drawing = null;
        pathPen?.Hide();
    }
}
