namespace Gridwise.Rules.CrossSum;

/// <summary>What two neighbors in a line do with each other.</summary>
public enum Operator
{
    add = 0,
    subtract = 1,
    multiply = 2,
    divide = 3,
}
