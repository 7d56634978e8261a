namespace Gridwise.Rules.CrossSum;

/// <summary>The arithmetic operator between two neighbouring cells.</summary>
public enum Operator
{
    add = 0,
    subtract = 1,
    multiply = 2,
    divide = 3,
}
