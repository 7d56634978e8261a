namespace Gridwise.Rules;

/// <summary>How long a kind of puzzle takes, which tells what it pays.</summary>
public enum PayClass
{
    Usual,
    Quick,
    Long,
}
