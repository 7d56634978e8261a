using System.Numerics;
using Gridwise.Events.Scenes;

namespace Gridwise.Events.PhraseTiles;

/// <summary>Builds the screen, the tile and the card of an event with a fact in tiles.</summary>
public static class PhraseTilesScene
{
    public static EventKind Kind { get; } = new(static () => new PhraseWordsPlayableEvent(), Tile, Card);

    /// <summary>Builds the screen.</summary>
    public static Letter3Game Build(Node parent)
    {
        const float top = 230;
        var game = EventScreenScene.Build(parent, "Fact in tiles", StringTable.Get("event_tiles.how"), static parts => new Letter3Game(parts));
        game.Board = Node.At("Board", game.gameView, 48, top, 1440, 2048 - top - 32).Add(new Letter3Board { Game = game });
        game.Question = Lay.Words(game.gameView, StringTable.Get("event_tiles.which"), 48, top, 1440, 56, 36, Theme.OnColour, align: TextAlign.Centre);
        game.tilesCorrect = Lay.Words(game.gameView, "", 1048, top, 440, 56, 36, Theme.OnColour, Face.Figtree700, TextAlign.Right);
        game.tilesAppearHere = Lay.Words(game.gameView, "", 148, 1540, 1240, 140, 44, Theme.OnColour, align: TextAlign.Centre);
        game.tilesAppearHere.Wrap = true;
        const float width = 620;
        var claim = PushButton.Build(game.gameView, StringTable.Get("event_claim"), (World.Width - width) / 2, 1720, width, Theme.Collect, height: 124);
        claim.AnswersEnter = true;
        claim.Clicked += game.Clicked_ClaimReward;
        var place = claim.Rect.AnchoredPosition;
        var rise = new Vector2(0, 160);
        game.claimReward = claim.Node.Add<Tween>(tween =>
        {
            tween.Duration = 0.4f;
            tween.ClosedAlpha = 0;
            tween.OpenPosition = place;
            tween.ClosedPosition = place - rise;
        });

        const float column = WideDesk.ColumnLeft;
        const float wideWidth = WideDesk.ColumnWidth;
        const float hintLeft = EventScreenScene.WideHintLeft;
        const float line = 44;
        var sheet = game.BothSheets;
        sheet.Place(game.Board, WideDesk.Edge, WideDesk.Edge, column + wideWidth - WideDesk.Edge, WideDesk.Side);
        // Show two lines of text: the question, or the number of correct tiles; and below it the instruction.
        sheet.Place(game.Hint!.Get<Text>()!, hintLeft, WideDesk.Edge + 4 + line, wideWidth - hintLeft, line);
        foreach (var words in new[] { game.Question, game.tilesCorrect })
            sheet.Place(words, column + hintLeft, WideDesk.Edge + 4, wideWidth - hintLeft, line);
        sheet.Place(game.tilesAppearHere, column + 60, EventScreenScene.WideTop, wideWidth - 120, EventScreenScene.WideHeight - 160);
        sheet.Place(claim, column, EventScreenScene.WideFoot, wideWidth, EventScreenScene.WideFootHeight);
        sheet.LayoutChanged += () =>
        {
            var isWide = WideSheet.IsShown;
            foreach (var words in new[] { game.Question, game.tilesCorrect })
                words.Color = isWide ? EventScreenScene.Hint : Theme.OnColour;
            (game.Question.Align, game.tilesCorrect.Align) = isWide ? (TextAlign.Left, TextAlign.Left) : (TextAlign.Centre, TextAlign.Right);
            var rises = game.claimReward;
            rises.OpenPosition = isWide
                ? new(column + wideWidth * claim.Rect.Pivot.X, -EventScreenScene.WideFoot - EventScreenScene.WideFootHeight * (1 - claim.Rect.Pivot.Y))
                : place;
            rises.ClosedPosition = rises.OpenPosition - rise;
            rises.Refresh();
            game.SheetTurned();
        };
        return game;
    }

    private static EventCard Card(Node parent)
    {
        var card = EventCardScene.Build<Phrase3LetterTilesSuggestion>(parent, StringTable.Get("event_find.tiles"), Art);
        card.revealTile = Tile(card.Face.Node);
        card.revealTile.Rect.Attach(new(0.46f, 0.215f), new(0.5f), default, card.revealTile.Rect.Size);
        card.revealTile.Node.Active = false;
        return card;
    }

    private static Phrase3Letters Tile(Node parent)
    {
        var paper = Lay.Card(parent, "Tile", 0, 0, 120, 120, 18);
        paper.TakesHits = false;
        var letters = Lay.Words(paper.Node, "", 8, 0, 104, 116, 50, Theme.Ink, Face.Figtree700, TextAlign.Centre);
        letters.ShrinkTo = 36;
        return paper.Node.Add(new Phrase3Letters { Letters = letters });
    }

    private static void Art(Node parent, float width, float height)
    {
        Block("LET", 0.38f, 0.3f, -5);
        Block("TER", 0.6f, 0.68f, 4);

        void Block(string letters, float x, float y, float tilt)
        {
            var (wide, high) = (width * 0.56f, Math.Min(height * 0.34f, width * 0.36f));
            var block = Lay.Card(parent, letters, width * x - wide / 2, height * y - high / 2, wide, high, high / 6);
            block.Rect.Rotation = tilt;
            block.TakesHits = false;
            Lay.Words(block.Node, letters, 0, 0, wide, high, high * 0.56f, Theme.Ink, Face.Figtree700, TextAlign.Centre);
        }
    }
}
