using System.Collections;
using System.Numerics;
using Gridwise.Puzzles.Pictures;

namespace Gridwise.Puzzles.PicturePath;

/// <summary>The paid helper: a pen flies from its button to the board and draws a path.</summary>
public sealed partial class PicturePathGame
{
    private const float PenComesAfter = 0.25f;
    private const float PenFlies = 0.48f;
    private const float ShortStep = 0.2f;
    private const float LongPath = 1.4f;
    private const float PenAhead = 0.1f;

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
            yield return Steps(PenComesAfter, static _ => { });
            pathPen?.Show(PictureColors.Readable(cells[path[0]].PlayColor));
            yield return Steps(PenFlies, share => pathPen?.Fly(helpMe!.Node.Centre, At(path[0]), Curve.Ease(share)));

            var line = new IncompletePath([path[0]], cells[path[0]].PlayColor);
            Board.Lines.Add(line);
            var (steps, step) = (path.Length - 1, path.Length < 4 ? ShortStep : LongPath / path.Length);
            // The pen starts and ends slowly, and so reaches the last cell at another time than the line.
            var (lineTime, penTime) = (steps * step, path.Length * step - PenAhead);
            yield return Steps(lineTime, share =>
            {
                Trace(share * lineTime / penTime);
                while (line.UserPath.Count <= (int)(share * steps))
                {
                    line.UserPath.Add(path[line.UserPath.Count]);
                    Sfx.Play("SelectLetter");
                    Board.Repaint();
                }
            });
            pathPen?.Hide();
            Board.Lines.Remove(line);
            FillPath(path, false);
            drawing = null;
            Zoom?.EnableScrolling();
            if (Model is not { } model)
                yield break;
            LockCorrectCells(model);
            AfterMove(path[^1]);
            yield return Steps(penTime - lineTime, share => Trace(float.Lerp(lineTime / penTime, 1, share)));
        }

        void Trace(float share)
        {
            var at = Curve.Ease(share) * (path.Length - 1);
            var cell = Math.Min((int)at, path.Length - 2);
            pathPen?.Fly(At(path[cell]), At(path[cell + 1]), at - cell);
        }

        // Calculate each point when it is needed, as the window may be resized meanwhile.
        Vector2 At(int cell) => Board.Rect.FromDrawing(Board.MiddleOf(cell));
    }

    /// <summary>Like <see cref="Animations.Steps"/>, but waits while something is open beside the board.</summary>
    private IEnumerator Steps(float seconds, Action<float> step)
    {
        for (var elapsed = 0f; elapsed < seconds; elapsed += IsInFront ? World.Clock.SmoothFrameTime : 0)
        {
            step(elapsed / seconds);
            yield return null;
        }
        step(1);
    }

    private void StopAutoDraw()
    {
        if (AutoDrawing)
            Zoom?.EnableScrolling();
        drawing?.Stop();
        drawing = null;
        pathPen?.Vanish();
    }
}
