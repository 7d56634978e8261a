using System.Collections;

namespace Gridwise.Puzzles.PictureSweep;

/// <summary>A small card with the finished picture, which is turned over when the puzzle is solved.</summary>
public sealed class MiniPicPS : Component
{
    private const float TurnTime = 0.25f;

    private Texture? miniTexture;

    public required Node Back { get; init; }

    public required RawImage Face { get; init; }

    /// <summary>Sets the picture for a new puzzle. The card is face up if that is solved.</summary>
    public void Configure(PuzzleData_PictureSweep puzzleData)
    {
        Face.Texture = null;
        miniTexture?.Dispose();
        var cells = Enumerable.Range(0, puzzleData.Width * puzzleData.Height);
        Face.Texture = miniTexture = Texture.FromPixels(puzzleData.Width, puzzleData.Height, [.. cells.Select(puzzleData.GetPixelColor)]);
        SetFaceUp(puzzleData.Completed);
    }

    public void SetFaceUp(bool faceUp)
    {
        StopRoutines();
        Rect.Scale = System.Numerics.Vector2.One;
        (Face.Enabled, Back.Active) = (faceUp, !faceUp);
    }

    /// <summary>Turns the card over.</summary>
    public void TurnOver() => Run(Turn());

    protected override void OnDestroyed() => miniTexture?.Dispose();

    private IEnumerator Turn()
    {
        yield return Animations.Steps(TurnTime, share => Rect.Scale = new(1 - Curve.Ease(share), 1));
        (Face.Enabled, Back.Active) = (true, false);
        yield return Animations.Steps(TurnTime, share => Rect.Scale = new(Curve.Ease(share), 1));
    }
}
