namespace Gridwise.Events.Jigsaw;

/// <summary>A piece that can be won, as a plain shape. Its colour tells to which edge of the picture it belongs.</summary>
public sealed class JigsawPieceTile : EventTileBase
{
    private static readonly Color Inner = Color.Bytes(249, 136, 213);
    private static readonly Color Right = Color.Bytes(180, 166, 251);
    private static readonly Color Left = Color.Bytes(164, 232, 252);
    private static readonly Color Top = Color.Bytes(240, 251, 165);
    private static readonly Color Bottom = Color.Bytes(251, 198, 165);
    private static readonly Color OnCovers = Color.Bytes(65, 151, 10);
    private static readonly Color OnPages = Color.Bytes(155, 70, 126);

    public required JigsawPieceImage jigsawImage { get; init; }
    public required Panel backdrop { get; init; }

    public override void Show(PieceEvent theEvent, EventPiece piece)
    {
        var held = (JigsawEvent)theEvent;
        jigsawImage.Color = ColorOf(held.Table, piece.Index);
        jigsawImage.Show(held, piece.Index, false);
    }

    public static Color ColorOf(JigsawTable table, int id) =>
        id + table.Columns >= table.Count ? Bottom
        : id < table.Columns ? Top
        : id % table.Columns == 0 ? Left
        : id % table.Columns == table.Columns - 1 ? Right
        : Inner;

    /// <summary>Matches the background to the screen that shows the tile.</summary>
    protected override void OnEnabled() => backdrop.Color = Node.GetAbove<Footer>() is not null || Node.GetAbove<DailyPage>() is not null ? OnPages : OnCovers;
}
