using Gridwise.Events.Scenes;

namespace Gridwise.Events.Phrase;

/// <summary>What is seen of a phrase event.</summary>
public static class PhraseScene
{
    public static EventKind Kind { get; } = new(static () => new PhraseEvent(), Tile, Card);

    public static EventTileBase Tile(Node parent)
    {
        var tile = Node.At("Letter", parent, 0, 0, 120, 120);
        var letter = tile.Add<LetterTiles>(letter => (letter.LargestTile, letter.TakesHits) = (88, false));
        return tile.Add<PhraseLetter>(made => made.Letter = letter);
    }

    private static EventCard Card(Node parent)
    {
        var card = EventCardScene.BuildWide<PhraseSuggestion>(parent, StringTable.Get("event_find.letters"), StringTable.Get("event_letters"), Art, out var board);
        card.PhraseT = Node.At("Phrase", board, 48, 20, board.Rect.Width - 96, board.Rect.Height - 40).Add<LetterTiles>(tiles => tiles.TakesHits = false);
        return card;
    }

    private static void Art(Node parent, float width, float height)
    {
        Block("A", width / 2, height * 0.28f, -4);
        Block("B", width * 0.31f, height * 0.7f, 3);
        Block("C", width * 0.7f, height * 0.7f, -3);

        void Block(string letter, float x, float y, float tilt)
        {
            var side = height * 0.4f;
            var block = Node.At(letter, parent, x - side / 2, y - side / 2, side, side);
            block.Rect.Rotation = tilt;
            block.Add<LetterTiles>(tiles => (tiles.LargestTile, tiles.TakesHits) = (side * 0.75f, false)).Show(letter);
        }
    }
}
