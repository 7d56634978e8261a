namespace Gridwise.Rules.Futoshiki;

/// <summary>The inequality signs between a cell and its right or lower neighbour.</summary>
[Flags]
public enum Symbol : byte
{
    NoSymbol = 0,
    LessThan_Right = 16,
    LessThan_Below = 32,
    GreaterThan_Right = 64,
    GreaterThan_Below = 128,
}
