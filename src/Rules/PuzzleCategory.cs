namespace Gridwise.Rules;

public enum PuzzleCategory
{
    All = 0,
    Logic = 1,
    Picture = 2,
    Word = 3,
    Event = 4,
}
