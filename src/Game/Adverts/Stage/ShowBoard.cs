using System.Numerics;

namespace Gridwise.Adverts;

/// <summary>One of the puzzles in the magazine's own advert: its board as printed, with the name of its kind.</summary>
public sealed class ShowBoard : Component
{
    public const float Side = 32;
    public const float Top = 112;

    private const float Coming = 0.5f;
    private const float FirstScale = 0.3f;
    private const float Sinking = 60;

    private Texture? print;
    private bool laid;

    // Set by the scene.
    public required CanvasGroup Group { get; init; }
    public required RawImage Picture { get; init; }
    public required Text Title { get; init; }

    /// <summary>Its final position, size and rotation.</summary>
    public Vector2 Place { get; set; }
    public float Size { get; set; }
    public float Turn { get; set; }

    public void Print(PuzzleOnAPage puzzle)
    {
        Clear();
        if ((print = RenderPuzzlesToTextures.Print(puzzle.Type, puzzle.ID, Size * WideSheet.PixelsPerUnit)) is not { } texture)
            return;
        var board = new Vector2(texture.Width, texture.Height) * (Size / Math.Max(texture.Width, texture.Height));
        Picture.Texture = texture;
        Picture.Rect.Place(Side, Top, board.X, board.Y);
        Rect.Size = board + new Vector2(2 * Side, Top + Side);
        Title.Value = PuzzleDataManager.GetPuzzleName(puzzle.Type);
    }

    /// <param name="since">Seconds since it appeared.</param>
    /// <param name="gone">How far it has disappeared again, from 0 to 1.</param>
    public void ShowAt(float since, float gone, Vector2 from)
    {
        var share = print is null ? 0 : Curve.Landing.At(Math.Clamp(since / Coming, 0, 1));
        if (share >= 1 && !laid)
            Sfx.Play("JigsawLay");
        laid = share >= 1;
        OwnShow.Place(
            Group,
            Vector2.Lerp(from, Place, share) + new Vector2(0, Sinking * gone),
            float.Lerp(FirstScale, 1, share),
            Turn * share,
            Math.Min(1, 2 * share) * (1 - gone)
        );
    }

    public void Clear()
    {
        Picture.Texture = null;
        print?.Dispose();
        print = null;
    }

    protected override void OnDestroyed() => Clear();
}
