namespace Gridwise.Events.PhotoAlbum;

/// <summary>A photograph that can be taken, as a small print.</summary>
public sealed class PhotoTile : EventTileBase
{
    public required RawImage image { get; init; }

    public override void Show(PieceEvent theEvent, EventPiece piece) => image.Texture = ((Photo)piece).SmallTexture;
}
