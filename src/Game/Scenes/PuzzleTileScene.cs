using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>Builds the tiles of a page: those for puzzles, the daily extra and the offers.</summary>
public static class PuzzleTileScene
{
    /// <summary>The opacity of a tile while a popup asks about another one.</summary>
    private const float SteppedBack = 0.45f;

    private const float SealSide = 76;
    private const float SealInset = 9;
    private const float MatStrip = 38;

    public static Puzzle_Panel Build(Node parent, DailyPage page)
    {
        var tile = Node.At("Tile", parent, 0, 0, 323, 384);
        var group = tile.Add<CanvasGroup>();
        var drawing = Lay.Glyph(tile, "", 0, 0, 150);

        var (mat, matWords) = Mat(tile);
        var card = Lay.Card(tile, "Card", 0, 0, 10, 10, Theme.RadiusSmall);
        card.Rect.Fill();
        var sheet = new Node("Print", card.Node);
        sheet.Rect.Attach(new Vector2(0, 1), new Vector2(0, 1), default, new Vector2(10));
        var boardPaper = Lay.Area(sheet, "Board's paper", 0, 0, 10, 10, Theme.Paper, 8);
        boardPaper.Enabled = boardPaper.TakesHits = false;
        var board = Node.At("Miniature", sheet, 0, 0, 10, 10);
        var boardGroup = board.Add<CanvasGroup>();
        var seal = Seal(card.Node);
        var signGround = Lay.Area(sheet, "Sign ground", 0, 0, 10, 10, Theme.Paper);
        var kind = Lay.Glyph(sheet, "", 0, 0, 10, Theme.InkFaint);
        kind.Accent = Theme.InkFaint;
        var title = Lay.Words(sheet, "", 0, 0, 10, 10, 29, Theme.Ink, Face.Fraunces700);
        title.ShrinkTo = 22;
        var face = tile.Add(
            new PuzzleTileFace
            {
                Card = card,
                Sheet = sheet,
                Mat = mat,
                MatWords = matWords,
                Drawing = drawing,
                KindSign = kind,
                Title = title,
                Board = board.Add<RawImage>(image => image.TakesHits = false),
                BoardPaper = boardPaper,
                BoardGroup = boardGroup,
                SignGround = signGround,
                Sign = Lay.Glyph(sheet, "", 0, 0, 10),
                Words = Lay.Words(sheet, "", 0, 0, 10, 10, Theme.Caption, Theme.Ink, Face.Figtree700),
                Lock = Lay.Glyph(sheet, "lock", 0, 0, 10, Theme.InkSoft),
                Seal = seal,
                SealGroup = seal.Node.Add<CanvasGroup>(),
            }
        );
        board.ToFront();
        var catcher = tile.Add<EyeCatcher>();
        var eventCorner = new Node("Event", tile) { Active = false };
        eventCorner.Rect.Attach(new Vector2(1, 0), new Vector2(0.5f), new Vector2(-56, 104), new Vector2(EventBadge.Side));
        // Put a disc behind the event's piece, which may be white like the board.
        Node.Filling("Ground", eventCorner)
            .Add<Shape>(ground => (ground.TakesHits, ground.Reach, ground.Paint) = (false, EventBadge.Shadow, EventBadge.PaintGround));
        var panel = tile.Add(
            new Puzzle_Panel
            {
                Face = face,
                Group = group,
                dailyPage = page,
                EyeCatcher = catcher,
                eventTileLocator = eventCorner,
                fadePanel = StepBack(tile),
            }
        );
        tile.Add<Button>(button => button.Target = card).Clicked += panel.Clicked;
        tile.Active = false;
        return panel;
    }

    /// <summary>Puts a coloured mat under the card, with a line of text at its bottom edge.</summary>
    private static (Panel Mat, Text Words) Mat(Node tile)
    {
        var mat = Lay.Card(tile, "Mat", 0, 0, 10, 10, Theme.RadiusSmall);
        mat.Rect.Fill();
        var words = Lay.Words(mat.Node, StringTable.Get("tile_task"), 0, 0, 10, MatStrip, Theme.Caption, Theme.OnColour, Face.Figtree700, TextAlign.Centre);
        words.Rect.AnchorMin = default;
        words.Rect.AnchorMax = new Vector2(1, 0);
        words.Rect.OffsetMin = default;
        words.Rect.OffsetMax = new Vector2(0, MatStrip);
        return (mat, words);
    }

    /// <summary>Adds the seal of a solved puzzle to a corner of the card.</summary>
    private static Panel Seal(Node card)
    {
        var seal = Lay.Area(card, "Solved", 0, 0, SealSide, SealSide, Theme.Done, SealSide / 2);
        seal.Border = Theme.Paper;
        seal.BorderWidth = 6;
        seal.TakesHits = false;
        seal.Rect.Attach(new Vector2(1, 0), new Vector2(0.5f), new Vector2(-SealInset - SealSide / 2, SealInset + SealSide / 2), new Vector2(SealSide));
        Lay.Glyph(seal.Node, "tick", 16, 16, 44, Theme.Ink);
        return seal;
    }

    public static DailySnippet BuildSnippet(Node parent)
    {
        const float left = 45;
        const float width = 606;
        var card = Lay.Card(parent, "Daily extra", 0, 0, 697, 384, Theme.RadiusSmall).Node;
        card.Add<CanvasGroup>();
        var tile = Node.At("Print", card, 0, 0, 697, 384);
        var picture = Node.At("Picture", tile, left, 84, 280, 280);
        var word = Node.At("Word", tile, left, 162, width, 76);
        var face = tile.Add(
            new SnippetPanel
            {
                Title = Lay.Words(tile, "", left, 0, width, 74, 42, Theme.Ink, Face.Fraunces700),
                Description = Lay.Words(tile, "", left, 76, width, 190, 36, Theme.Ink, Face.Figtree500),
                Answer = Lay.Words(tile, "", left, 236, width, 130, 44, Theme.Ink, Face.Figtree700),
                Picture = picture.Add<RawImage>(),
                Drawing = Lay.Glyph(tile, "lying-pencil", left, 256, 104),
                PlayButton = PushButton.Build(tile, StringTable.Get("snippet_play"), left + width - 268, 260, 268, Theme.Action, "play", 92),
                AnswerButton = PushButton.Build(tile, StringTable.Get("snippet_answer"), left + width - 296, 260, 296, Theme.Action, "bulb", 92),
                Letters = [.. Enumerable.Range(0, 16).Select(_ => BuildLetter(word))],
            }
        );
        face.Description.VerticalAlign = TextVerticalAlign.Top;
        face.Description.Wrap = true;
        face.Description.ShrinkTo = 28;
        face.Description.LineHeight = 1.15f;
        face.Answer.Wrap = true;
        face.Answer.ShrinkTo = 28;
        face.Drawing.Rect.Place(left, 256, 290, 104);
        var snippet = card.Add(
            new DailySnippet
            {
                Panel = face,
                Print = tile.Rect,
                fader = StepBack(card),
            }
        );
        face.PlayButton.Clicked += face.Clicked;
        face.AnswerButton.Clicked += face.Clicked;
        card.Add<Button>(button => (button.Tints, button.TakesFocus) = (Tints.None, false)).Clicked += face.Clicked_Tile;
        card.Active = false;
        return snippet;
    }

    /// <summary>Builds the tile with offers: a new special issue, a kind of puzzle to try, or an event.</summary>
    public static MoreGamePanel BuildOffers(Node parent)
    {
        var tile = Lay.Card(parent, "Offers", 0, 0, 697, 384, Theme.RadiusSmall).Node;
        tile.Add<CanvasGroup>();
        tile.Active = false;
        var print = Node.At("Print", tile, 0, 0, 697, 384);
        return tile.Add(
            new MoreGamePanel
            {
                Print = print.Rect,
                fader = StepBack(tile),
                items =
                [
                    Offer(print, MoreGameOffer.NewIssue),
                    Offer(print, MoreGameOffer.NewKind),
                    Offer(print, MoreGameOffer.Event),
                    Offer(print, MoreGameOffer.OtherGames),
                ],
            }
        );
    }

    private static MoreGameOffer Offer(Node tile, Func<MoreGameOffer.Offer?> find)
    {
        const float coverHeight = 324;
        const float coverWidth = coverHeight * HUBSpecialIssue.Width / HUBSpecialIssue.Height;
        const float left = 300;
        const float width = 360;
        var node = Node.Filling("Offer", tile);
        var offer = node.Add(
            new MoreGameOffer
            {
                Find = find,
                Group = node.Add<CanvasGroup>(),
                Cover = Node.At("Cover", node, 36, 30, coverWidth, coverHeight).Add<HUBSpecialIssue>(cover => (cover.Plain, cover.TakesHits) = (true, false)),
                Sign = Lay.Glyph(node, "gift", 56, 92, 200, Theme.Ink),
                Picture = MoreGamesScene.Icon(node, 40, 76, 232),
                New = MoreGamesScene.NewMark(node, 272, 56),
                Title = Lay.Words(node, "", left, 24, width, 110, 42, Theme.Ink, Face.Fraunces700),
                Words = Lay.Words(node, "", left, 136, width, 110, 34, Theme.Ink, Face.Figtree500),
            }
        );
        (offer.Title.Wrap, offer.Title.ShrinkTo) = (true, 30);
        (offer.Words.Wrap, offer.Words.VerticalAlign) = (true, TextVerticalAlign.Top);
        PushButton.Build(node, StringTable.Get("offer_look"), left, 260, 300, Theme.Action, height: 92).Clicked += offer.Clicked;
        return offer;
    }

    private static LetterCell BuildLetter(Node parent)
    {
        var ground = Lay.Area(parent, "Letter", 0, 0, 59, 84, Theme.PaperShade, 10);
        var letter = Lay.Words(ground.Node, "", 0, 0, 59, 84, 50, Theme.Ink, Face.Figtree700, TextAlign.Centre);
        letter.Rect.Fill();
        return ground.Node.Add(new LetterCell { Ground = ground, Letter = letter });
    }

    private static Tween StepBack(Node tile) =>
        tile.Add<Tween>(fade =>
        {
            fade.ClosedAlpha = SteppedBack;
            fade.Duration = Theme.Fade;
        });
}
