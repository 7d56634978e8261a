using System.Numerics;
using SkiaSharp;

namespace Gridwise.Pages;

/// <summary>The look of a tile: a card with title, miniature and badge, laid out for the size of the tile.
/// A tile without a puzzle shows a small drawing instead.</summary>
public sealed class PuzzleTileFace : Component
{
    /// <summary>The layout of a card, in canvas units from its top left corner.</summary>
    private readonly record struct Print(
        float Side,
        float TitleSize,
        float TitleHeight,
        float BoardTop,
        float BoardWidth,
        float BoardHeight,
        float BadgeSize,
        float BadgeSign
    );

    private static readonly Print Small = new(18, 29, 46, 44, 288, 288, 28, 36);
    private static readonly Print Tall = Small with { BoardHeight = 694 };
    private static readonly Print Wide = new(45, 42, 74, 72, 606, 288, 32, 44);
    private static readonly Print Big = new(25, 52, 104, 104, 648, 648, 38, 56);

    /// <summary>The layouts for the wide sheet's grid, whose columns are narrower.</summary>
    private static readonly Print CloseSmall = new(13, 29, 48, 47, 278, 278, 28, 36);
    private static readonly Print CloseTall = CloseSmall with { BoardTop = 50, BoardHeight = 670 };
    private static readonly Print CloseWide = new(24, 42, 80, 82, 592, 281, 32, 44);
    private static readonly Print CloseBig = new(20, 50, 124, 128, 612, 612, 36, 54);

    /// <summary>The width of the white edge around the board on a highlighted card; smaller if the title is close to it.</summary>
    private const float PaperEdge = 8;
    private const float ThinPaperEdge = 4;

    /// <summary>If a board leaves at least this share of a long tile empty, the kind's icon is shown there.
    /// The second value is the icon's share of that space.</summary>
    private const float RoomForSign = 0.6f;
    private const float PressedSign = 0.7f;

    private const float BadgeStrip = 52;
    private const float BadgeGap = 10;
    private const float LockShare = 0.83f;

    /// <summary>The margins of a suggested card on its coloured background: left, top, right, bottom. The card's content is scaled down to fit.</summary>
    private static readonly Vector4 OnMat = new(5, 4, 5, 34);

    private static readonly string[] Drawings = ["coffee", "cookie", "butterfly", "clover", "cherries", "balloon"];

    private Print print = Small;
    private bool twoWide;
    private bool onPaper;
    private bool signStays;
    private float boardLeft;
    private float boardWidth;

    public required Panel Card { get; init; }

    /// <summary>Contains everything printed on the card.</summary>
    public required Node Sheet { get; init; }
    public required Panel Mat { get; init; }
    public required Text MatWords { get; init; }
    public required Text Title { get; init; }
    public required RawImage Board { get; init; }
    public required Panel BoardPaper { get; init; }
    public required CanvasGroup BoardGroup { get; init; }
    public required Icon KindSign { get; init; }
    public required Icon Sign { get; init; }
    public required Panel SignGround { get; init; }
    public required Text Words { get; init; }
    public required Icon Lock { get; init; }
    public required Panel Seal { get; init; }
    public required CanvasGroup SealGroup { get; init; }
    public required Icon Drawing { get; init; }

    public bool IsLit { get; private set; }

    /// <summary>The space for the miniature, in canvas units.</summary>
    public Vector2 BoardRoom => new Vector2(boardWidth, print.BoardHeight) * Sheet.Rect.Scale;

    /// <summary>Lays out the card for a kind of puzzle.</summary>
    public void ShowPuzzle(PuzzleType type, Puzzle_Panel.GridSize size)
    {
        twoWide = (int)size / 10 == 2;
        var isClose = PageGrid.InUse.Shape == PageShape.FiveByThree;
        print = size switch
        {
            Puzzle_Panel.GridSize.Width2Height2 => isClose ? CloseBig : Big,
            Puzzle_Panel.GridSize.Width2Height1 => isClose ? CloseWide : Wide,
            Puzzle_Panel.GridSize.Width1Height2 => isClose ? CloseTall : Tall,
            _ => isClose ? CloseSmall : Small,
        };
        boardWidth = Math.Min(print.BoardWidth, Rect.Width - Theme.Gap);
        boardLeft = (Rect.Width - boardWidth) / 2;
        Card.Node.Active = true;
        Drawing.Node.Active = false;
        // A crossword's clues are printed on the card itself.
        onPaper = Kinds.CountsAs(type) != PuzzleType.Crossword;
        Title.Value = PuzzleDataManager.GetPuzzleName(type);
        Title.Size = print.TitleSize;
        Title.Rect.Place(print.Side, 0, Rect.Width - print.Side * 2, print.TitleHeight);
        KindSign.Picture = PuzzleDataManager.GetPuzzleIcon(type);
        ShowSign();
    }

    /// <summary>Shows one of the small drawings instead of a puzzle.</summary>
    public void ShowFill(int which)
    {
        Card.Node.Active = Mat.Node.Active = false;
        Drawing.Node.Active = true;
        Drawing.Picture = Drawings[which % Drawings.Length];
        const float side = 130;
        Drawing.Rect.Place((Rect.Width - side) / 2, (Rect.Height - side) / 2, side, side);
    }

    /// <summary>Shows the miniature as large as possible. It can fade in.</summary>
    public void ShowMiniature(Texture texture, Vector4 uv, bool fade)
    {
        var (width, height) = (texture.Width * uv.Z, texture.Height * uv.W);
        var scale = Math.Min(boardWidth / width, print.BoardHeight / height);
        (width, height) = (width * scale, height * scale);
        var (beside, below, edge) = (boardWidth - width, print.BoardHeight - height, print.TitleHeight > 100 ? PaperEdge : ThinPaperEdge);
        signStays = Math.Max(beside, below) > RoomForSign * Math.Min(width, height);
        var (left, top) = (
            signStays && beside > below ? boardLeft : boardLeft + beside / 2,
            signStays && below > beside ? print.BoardTop : print.BoardTop + below / 2
        );
        Board.Rect.Place(left, top, width, height);
        BoardPaper.Rect.Place(left - edge, top - edge, width + 2 * edge, height + 2 * edge);
        Board.Texture = texture;
        Board.Uv = uv;
        Board.Node.Active = true;
        LightBoard();
        if (fade)
            BoardGroup.Alpha = 0;
        if (signStays)
            PlaceSign(
                SKRect.Create(
                    beside > below ? left + width : boardLeft,
                    beside > below ? print.BoardTop : top + height,
                    beside > below ? beside : boardWidth,
                    beside > below ? print.BoardHeight : below
                ),
                PressedSign
            );
        else if (!fade)
            KindSign.Node.Active = false;
    }

    /// <summary>Shows the kind's icon instead of the miniature.</summary>
    public void HideMiniature()
    {
        Board.Node.Active = false;
        Board.Texture = null;
        LightBoard();
        ShowSign();
    }

    public void ShowBadge(TileBadge badge, PuzzleDifficulty difficulty, int tokens)
    {
        var (sign, words) = badge switch
        {
            TileBadge.Price => ("token", Numbers.Text(tokens)),
            TileBadge.Show => ("video", StringTable.Get("tile_show")),
            TileBadge.Play => ("play", StringTable.Get("button_free")),
            TileBadge.InProgress when difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium or PuzzleDifficulty.Hard => (
                difficulty.ToString().ToLowerInvariant(),
                StringTable.Of(difficulty)
            ),
            TileBadge.InProgress => ("play", StringTable.Get("tile_ready")),
            TileBadge.Solved => ("", StringTable.Get("tile_solved")),
            TileBadge.Missing => ("", StringTable.Get("tile_missing")),
            _ => ("", ""),
        };
        Sign.Picture = sign;
        Sign.Color = sign is "play" or "video" ? Theme.Action : Color.White;
        Sign.Node.Active = sign.Length > 0;
        Lock.Node.Active = badge == TileBadge.Price;
        if (badge == TileBadge.Solved)
            ShowSeal(1, 1);
        else
            Seal.Node.Active = false;
        Words.Value = words;
        LayBadge();
    }

    public void ShowPrice(int tokens)
    {
        Words.Value = Numbers.Text(tokens);
        LayBadge();
    }

    /// <summary>Shows the seal of a solved puzzle, with the scale and opacity for its animation.</summary>
    public void ShowSeal(float scale, float alpha)
    {
        Seal.Node.Active = true;
        Seal.Rect.Scale = new Vector2(scale);
        SealGroup.Alpha = alpha;
    }

    /// <summary>Shows the card on a coloured background with the reason for the suggestion.</summary>
    public void ShowSuggestion(Color mat, Color words)
    {
        Mat.Node.Active = true;
        Mat.Color = mat;
        MatWords.Color = words;
        Card.Rect.Fill(OnMat.X, OnMat.Y, OnMat.Z, OnMat.W);
        Card.Shadow = Color.Clear;
        Card.Edge = 0;
        var share = (Rect.Height - OnMat.Y - OnMat.W) / Rect.Height;
        Sheet.Rect.Scale = new Vector2(share);
        Sheet.Rect.AnchoredPosition = new Vector2((Card.Rect.Width - Rect.Width * share) / 2, 0);
    }

    public void HideSuggestion()
    {
        Mat.Node.Active = false;
        Card.Rect.Fill();
        Card.Shadow = Theme.PaperShadow;
        Card.Edge = Mat.Edge;
        Sheet.Rect.Scale = Vector2.One;
        Sheet.Rect.AnchoredPosition = default;
    }

    /// <summary>Highlights the card, or not.</summary>
    public void Light(bool on)
    {
        IsLit = on;
        Card.Color = on ? Theme.Chosen : Theme.Paper;
        SignGround.Enabled = on;
        LightBoard();
        ColorSign();
    }

    protected override void OnFrame()
    {
        if (BoardGroup.Alpha >= 1 || !Board.Node.Active)
            return;
        BoardGroup.Alpha = Math.Min(1, BoardGroup.Alpha + Clock.SmoothFrameTime / 0.15f);
        if (BoardGroup.Alpha >= 1)
            KindSign.Node.Active = signStays;
    }

    /// <summary>Places the badge: below the board on a narrow tile, with the lock at the right; beside the title on a wide one.</summary>
    private void LayBadge()
    {
        var (sign, gap) = (Sign.Node.Active ? print.BadgeSign : 0, Sign.Node.Active ? BadgeGap : 0);
        var side = print.BadgeSign * LockShare;
        Words.Size = print.BadgeSize;
        var words = Words.PreferredWidth;
        var (top, height) = twoWide ? (0, print.TitleHeight) : (Rect.Height - BadgeStrip, BadgeStrip);
        var left = print.Side;
        if (twoWide)
        {
            left = Rect.Width - print.Side - sign - gap - words - (Lock.Node.Active ? BadgeGap + side : 0);
            Title.Rect.Place(print.Side, 0, left - BadgeGap - print.Side, print.TitleHeight);
        }
        else if (sign > 0)
            left -= 3;
        Sign.Rect.Place(left, top + (height - sign) / 2, sign, sign);
        SignGround.Rect.Place(left - 3, top + (height - sign) / 2 - 3, sign + 6, sign + 6);
        SignGround.Radius = sign;
        Words.Rect.Place(left + sign + gap, top, words + 4, height);
        Lock.Rect.Place(Rect.Width - print.Side - side, top + (height - side) / 2, side, side);
    }

    /// <summary>Shows the kind's icon in the middle of the board's place.</summary>
    private void ShowSign()
    {
        signStays = false;
        PlaceSign(SKRect.Create(boardLeft, print.BoardTop, boardWidth, print.BoardHeight), 0.5f);
    }

    private void PlaceSign(SKRect room, float share)
    {
        ColorSign();
        var side = Math.Min(room.Width, room.Height) * share;
        KindSign.Rect.Place(room.MidX - side / 2, room.MidY - side / 2, side, side);
        KindSign.Node.Active = true;
    }

    private void LightBoard() => BoardPaper.Enabled = IsLit && onPaper && Board.Node.Active;

    private void ColorSign()
    {
        KindSign.Color =
            IsLit ? Color.Lerp(Theme.Chosen, Theme.Ink, signStays ? 0.12f : 0.25f)
            : signStays ? Theme.Page
            : Theme.InkFaint;
        KindSign.Accent = signStays && !IsLit ? Theme.PaperShade : KindSign.Color;
    }
}
