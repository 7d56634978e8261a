namespace Gridwise.Rules;

/// <summary>The shapes of page tiles on which a kind's miniature has room.</summary>
[Flags]
public enum TileShapes
{
    Single = 1,
    Wide = 2,
    Tall = 4,
    Big = 8,
    All = Single | Wide | Tall | Big,
}
