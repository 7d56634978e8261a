namespace Gridwise.Rules;

/// <summary>The kinds of timed events. The numbers are stored in content and saves.</summary>
public enum PuzzleEventType
{
    NOT_IN_USE = -1,
    PHRASE = 0,
    JIGSAW = 1,
    SCRAPBOOK = 2,
    PHOTOALBUM = 3,
    PHRASE_WORDS = 4,
    WORDSTACK = 5,
    PHRASE_WORDS_PLAYABLE = 6,
    PICTURE_SWAP = 8,
}
