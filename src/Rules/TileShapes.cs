namespace Gridwise.Rules;

/// <summary>The shapes of page tiles that can show a kind's miniature.</summary>
[Flags]
public enum TileShapes
{
    Single = 1,
    Wide = 2,
    Tall = 4,
    Big = 8,
    All = Single | Wide | Tall | Big,
}
