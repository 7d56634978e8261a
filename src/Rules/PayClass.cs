namespace Gridwise.Rules;

/// <summary>The reward class of a kind of puzzle, which depends on how long it takes.</summary>
public enum PayClass
{
    Usual,

    /// <summary>Takes a few minutes.</summary>
    Quick,

    /// <summary>Takes hours.</summary>
    Long,
}
