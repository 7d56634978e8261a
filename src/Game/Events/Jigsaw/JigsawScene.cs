/*
 * Lays out the nodes of a jigsaw and hands them to the components that run them. Kind registers
 * how to create the event, its tile and its card, while Build makes the full screen. Build first
 * places everything for the tall layout, then gives the frame, board, tray and hint a second place
 * for the wide one. Positions are fixed numbers, so parts that belong together share the same
 * constants.
 */
using System.Numerics;
using Gridwise.Events.Scenes;

namespace Gridwise.Events.Jigsaw;

/// <summary>Builds the screen, the tile and the card of a jigsaw.</summary>
public static class JigsawScene
{
    private const float Left = 48;
    private const float BoardTop = 226;
    private const float TrayTop = 1712;
    private const float TrayHeight = 296;

    private static readonly Color Edge = Color.Bytes(48, 32, 82);
    private static readonly Color Tray = Color.Bytes(28, 16, 58).Fade(0.42f);

    public static EventKind Kind { get; } = new(static () => new JigsawEvent(), Tile, Card);

    /// <summary>Builds the screen: the table, the tray below it, and the layer for the lifted piece.</summary>
    public static JigsawBoard Build(Node parent)
    {
        var board = EventScreenScene.Build(parent, "Jigsaw", StringTable.Get("event_jigsaw.how"), static parts => new JigsawBoard(parts));
        board.gameView.Add<Canvas>();
        // The frame has the same rectangle as the wooden board, so both must be moved together.
        var frame = Lay.Area(board.gameView, "Frame", Left, BoardTop, JigsawTable.Width, JigsawTable.Height, Edge, Theme.RadiusLarge);
        frame.Edge = 10;
        frame.EdgeColor = Edge;
        frame.Shadow = Theme.PopupShadow;
        frame.ShadowBlur = 50;
        frame.ShadowOffset = new Vector2(0, -24);
        board.container = Node.At("Wooden Board", board.gameView, Left, BoardTop, JigsawTable.Width, JigsawTable.Height);
        board.container.Add<WoodenBoard>();
        board.completedImage = Node.At("Finished picture", board.container, 0, 0, JigsawTable.PictureSide, JigsawTable.PictureSide).Add<RawImage>();

        var area = Lay.Area(board.gameView, "Tray", Left, TrayTop, JigsawTable.Width, TrayHeight, Tray, Theme.RadiusLarge);
        board.piecesAppearHere = Lay.Words(area.Node, "", 0, 0, JigsawTable.Width, TrayHeight, 44, Theme.OnColour, align: TextAlign.Centre);
        var content = Node.At("Pieces", area.Node, 0, 0, JigsawTable.Width, TrayHeight);
        content.Rect.Pivot = new Vector2(0, 1);
        content.Rect.Place(0, 0, JigsawTable.Width, TrayHeight);
        // Cuts off pieces that are scrolled beyond the tray's rounded edge.
        area.Node.Add<Mask>().Radius = Theme.RadiusLarge;
        board.tray = area.Node.Add<ScrollView>(view => view.Content = content);
        // The tray is translucent, so the fade uses the colour that results on screen: the
        // screen's bottom colour mixed with the opaque tray colour by the tray's own opacity,
        // 0.42.
        area.Node.Add(
            new ScrollFade
            {
                View = board.tray,
                Ground = Color.Lerp(EventScreenScene.Bottom, Tray.Fade(1), Tray.A),
                Height = 56,
            }
        );
        // Lies outside the tray, so that the tray's mask doesn't clip a lifted piece.
        board.Hand = Node.Filling("Hand", board.gameView);

        // Fits the table's height to the wide desk. The width left over is halved to centre it: a
        // table 900 wide on a side of 1000 starts 50 after the edge.
        const float scale = WideDesk.Side / JigsawTable.Height;
        const float wideLeft = WideDesk.Edge + (WideDesk.Side - JigsawTable.Width * scale) / 2;
        // Both get the same place and scale, or the board would slip out of its frame.
        foreach (var part in new Component[] { frame, board.container.Get<WoodenBoard>()! })
            board.BothSheets.Place(part, wideLeft, WideDesk.Edge, JigsawTable.Width, JigsawTable.Height, scale);
        board.BothSheets.Place(area, WideDesk.ColumnLeft, EventScreenScene.WideTop, WideDesk.ColumnWidth, EventScreenScene.WideHeight);
        // Measured within the tray: 60 on each side makes the text 120 narrower than the column.
        board.BothSheets.Place(board.piecesAppearHere, 60, 0, WideDesk.ColumnWidth - 120, EventScreenScene.WideHeight);
        board.piecesAppearHere.Wrap = true;
        board.BothSheets.LayoutChanged += board.SheetTurned;
        return board;
    }

    private static EventTileBase Tile(Node parent)
    {
        var backdrop = Lay.Area(parent, "Jigsaw piece", 0, 0, 120, 120, Theme.Paper, 30);
        // The shape ignores hits as well, so a press goes to whatever holds the tile.
        backdrop.TakesHits = false;
        (backdrop.Shadow, backdrop.ShadowBlur, backdrop.ShadowOffset) = (Theme.PopupShadow, 8, new Vector2(0, -4));
        // A margin of 18 on each side of 84 fills the 120 of the backdrop.
        var image = Node.At("Shape", backdrop.Node, 18, 18, 84, 84).Add<JigsawPieceImage>();
        return backdrop.Node.Add(new JigsawPieceTile { backdrop = backdrop, jigsawImage = image });
    }

    private static EventCard Card(Node parent)
    {
        // The card receives this same list, to which the callback adds each image it makes.
        var art = new List<JigsawPieceImage>();
        var card = EventCardScene.Build<JigsawSuggestion>(parent, StringTable.Get("event_find.pieces"), (node, width, height) =>
        {
            // Narrow art has room for a single piece, in the middle. Wide art gets three, which
            // matches ShowPieces in JigsawSuggestion: it starts again with the same piece after
            // three images.
            if (width < EventCardScene.ArtWidth)
                Piece(node, width * 0.5f, height * 0.5f, height * 0.86f, -6);
            else
            {
                Piece(node, width * 0.28f, height * 0.24f, width * 0.47f, -8);
                Piece(node, width * 0.7f, height * 0.46f, width * 0.47f, 7);
                Piece(node, width * 0.36f, height * 0.76f, width * 0.47f, 5);
            }
        });
        card.Art = art;
        const float side = 256;
        card.awardedPiece = Node.At("Won piece", card.Face.Node, 780, (EventCardScene.Height - side) / 2 + 32, side, side).Add<JigsawPieceImage>();
        // Hidden until the card's animation switches it on; the animation hides it again at its
        // end.
        card.awardedPiece.Node.Active = false;
        return card;

        void Piece(Node node, float x, float y, float side, float tilt)
        {
            // The given point is the middle of the piece, but a node is placed by its corner: x
            // 100 with side 40 starts at 80.
            var piece = Node.At("Piece", node, x - side / 2, y - side / 2, side, side);
            piece.Rect.Rotation = tilt;
            art.Add(piece.Add<JigsawPieceImage>());
        }
    }
}
