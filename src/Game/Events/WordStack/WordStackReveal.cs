using System.Collections;
using System.Numerics;
using SkiaSharp;

namespace Gridwise.Events.WordStack;

/// <summary>Shows how a box opens and throws its letters onto the stack.</summary>
public sealed class WordStackReveal : Graphic
{
    private const float BoxSide = 240;
    private const float Stagger = 0.05f;
    private const float Flight = 0.95f;
    private const float OpenTime = 0.5f;

    private readonly List<Vector2> bends = [];
    private WordStackPuzzle puzzle = null!;
    private float open;
    private float flown;
    private float boxAlpha;
    private bool finished;
    private Routine? opening;

    public required StackPicture Picture { get; init; }
    public required Text CollectionProgress { get; init; }
    public required Text InstructionMessage { get; init; }
    public required Button PlayButton { get; init; }

    public void Prepare(WordStackPuzzle shown)
    {
        puzzle = shown;
        open = 0;
        flown = 0;
        boxAlpha = 1;
        finished = false;
        bends.Clear();
        bends.AddRange(shown.RevealedBlocks.Select(static _ => new Vector2(Random.Shared.Next(-70, 70), 0)));
        Picture.Show(shown.PlayerGrid_PreReveal, shown.Width, shown.Height);
        CollectionProgress.Value = InstructionMessage.Value = "";
        PlayButton.Node.Active = false;
        Repaint();
    }

    /// <param name="card">Runs the animation, as the box is hidden while the player reads the card's instructions.</param>
    /// <param name="completed">Called at the end of the animation.</param>
    public void Open(EventCard card, Action completed)
    {
        opening = card.Run(Steps());

        IEnumerator Steps()
        {
            Sfx.Play("PopupOn");
            yield return Animations.Steps(OpenTime, share => Show(ref open, Curve.Ease(share)));
            Sfx.Play("HintAdd");
            var seconds = Flight + Stagger * puzzle.RevealedBlocks.Count;
            yield return Animations.Steps(seconds, share => Show(ref flown, share * seconds));
            Land();
            yield return Animations.Steps(0.2f, share => Show(ref boxAlpha, 1 - share));
            // The button appears where the box was.
            PlayButton.Node.Active = puzzle.CanPlay;
            yield return Wait.Seconds(1);
            completed();
        }
    }

    /// <summary>Skips to the end of the animation.</summary>
    public void Finish()
    {
        opening?.Stop();
        if (!finished)
            Land();
        Show(ref boxAlpha, 0);
        PlayButton.Node.Active = puzzle.CanPlay;
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (boxAlpha == 0)
            return;
        var box = SKRect.Create(250, size.Height - BoxSide - 24, BoxSide, BoxSide);
        var start = new Vector2(box.MidX, box.Top + BoxSide * 0.4f);
        for (var i = 0; i < puzzle.RevealedBlocks.Count && flown > 0; i++)
        {
            var share = Curve.Ease(Math.Clamp((flown - Stagger * i) / Flight, 0, 1));
            if (share == 0)
                continue;
            var (column, row) = puzzle.RevealedBlocks[i];
            var end = Rect.ToDrawing(Picture.Rect.FromDrawing(Picture.PlaceOf(column, row)));
            var bend = new Vector2((start.X + end.X) / 2, -260) + bends[i];
            var place = Vector2.Lerp(Vector2.Lerp(start, bend, share), Vector2.Lerp(bend, end, share), share);
            LetterBlock.Paint(painter, place, Picture.Step * 0.92f * (1.5f - 0.5f * share), LetterBlock.Default);
        }
        WordStackBox.Paint(painter, box, open, boxAlpha);
    }

    private void Land()
    {
        (finished, flown) = (true, 0);
        Picture.Show(puzzle.PlayerGrid, puzzle.Width, puzzle.Height);
        var (found, total) = (puzzle.CollectedBlocks, puzzle.TotalBlocks);
        CollectionProgress.Value = found < total ? StringTable.Get("stack_blocks", found, total) : "";
        InstructionMessage.Value = StringTable.Get(found < total ? "stack_wait" : "stack_touch");
    }

    private void Show(ref float value, float now)
    {
        value = now;
        Repaint();
    }
}
