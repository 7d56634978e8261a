using Gridwise.Events.Scenes;

namespace Gridwise.Events.Phrase;

/// <summary>Builds the tiles and the cards of events with a hidden phrase.</summary>
public static class PhraseScene
{
    public static EventKind Letters { get; } =
        new(
            static () => new PhraseEvent(),
            LetterTile,
            static parent => Card<LetterTiles>(parent, StringTable.Get("event_find.letters"), StringTable.Get("event_letters"), "ABC")
        );

    public static EventKind Words { get; } =
        new(
            static () => new PhraseWordsEvent(),
            WordTile,
            static parent =>
            {
                var card = Card<WordTiles>(parent, StringTable.Get("event_find.words"), StringTable.Get("event_words"), "TOO");
                card.revealTile = WordTile(card.PhraseT.Node);
                card.revealTile.Rect.Attach(new(0.5f), new(0.5f), default, card.revealTile.Rect.Size);
                card.revealTile.Node.Active = false;
                return card;
            }
        );

    private static EventTileBase LetterTile(Node parent)
    {
        var tile = Node.At("Letter", parent, 0, 0, 92, 92);
        var letter = tile.Add<LetterTiles>(letter => (letter.LargestTile, letter.TakesHits) = (88, false));
        return tile.Add(new PhraseLetter { Letter = letter });
    }

    private static PhraseWord WordTile(Node parent)
    {
        var paper = Lay.Card(parent, "Word", 0, 0, 120, 120, 18);
        paper.TakesHits = false;
        return paper.Node.Add(
            new PhraseWord
            {
                uiWord = Lay.Words(paper.Node, "", 0, 6, 120, 64, 48, Theme.Ink, Face.Figtree700, TextAlign.Centre),
                uiWord_Length = Lay.Words(paper.Node, "", 0, 64, 120, 46, 36, Theme.InkSoft, Face.Figtree700, TextAlign.Centre),
                WholeWord = Lay.Words(paper.Node, "", 0, 0, 120, 120, 56, Theme.Ink, Face.Figtree700, TextAlign.Centre),
            }
        );
    }

    private static PhraseSuggestion Card<T>(Node parent, string find, string unit, string letters)
        where T : PhraseGraphic, new()
    {
        var card = EventCardScene.BuildWide<PhraseSuggestion>(parent, find, unit, (art, width, height) => Art(art, width, height, letters), out var board);
        card.PhraseT = Node.At("Phrase", board, 48, 20, board.Rect.Width - 96, board.Rect.Height - 40).Add<T>(tiles => tiles.TakesHits = false);
        return card;
    }

    private static void Art(Node parent, float width, float height, string letters)
    {
        Block(letters[0], width / 2, height * 0.28f, -4);
        Block(letters[1], width * 0.31f, height * 0.7f, 3);
        Block(letters[2], width * 0.7f, height * 0.7f, -3);

        void Block(char letter, float x, float y, float tilt)
        {
            var side = height * 0.4f;
            var block = Node.At(letter.ToString(), parent, x - side / 2, y - side / 2, side, side);
            block.Rect.Rotation = tilt;
            block.Add<LetterTiles>(tiles => (tiles.LargestTile, tiles.TakesHits) = (side * 0.75f, false)).Show(letter.ToString());
        }
    }
}
