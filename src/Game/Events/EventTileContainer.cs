namespace Gridwise.Events;

/// <summary>The pieces that can be won from an issue, in a stack on its cover.</summary>
public sealed class EventTileContainer : Component
{
    private const int maxDisplayedTiles = 6;
    private const float Left = 12, Lowest = 272, Side = 72, Step = 80, Room = 240, Tilt = -4;

    private readonly List<EventTileBase> tiles = [];
    private List<EventPiece> shown = [];

    /// <param name="width">The width of the cover; all is measured on one of 256.</param>
    public void Show(IReadOnlyList<(PieceEvent Event, EventPiece Piece)> pieces, float width)
    {
        var wanted = pieces.Take(maxDisplayedTiles).ToList();
        if (!shown.SequenceEqual(wanted.ConvertAll(static entry => entry.Piece)))
        {
            foreach (var tile in tiles) tile.RemoveFromScene(true);
            tiles.Clear();
            shown = wanted.ConvertAll(static entry => entry.Piece);
            foreach (var (held, piece) in wanted)
            {
                if (PuzzleEvents.Instance?.MakeTile(held.Type) is not { } tile) continue;
                tile.Show(held, piece);
                tile.Node.SetParent(Node);
                tile.Node.Active = true;
                tile.Rect.Rotation = Tilt;
                tiles.Add(tile);
            }
        }
        var scale = width / HUBSpecialIssue.Width;
        var step = tiles.Count > 1 ? Math.Min(Step, Room / (tiles.Count - 1)) : 0;
        for (var i = 0; i < tiles.Count; i++)
        {
            var size = tiles[i].Rect.Size.X;
            tiles[i].Rect.Place((Left + Side / 2) * scale - size / 2, (Lowest + Side / 2 - i * step) * scale - size / 2, size, size);
            tiles[i].Rect.Scale = new(Side / size * scale);
        }
    }
}
