namespace Gridwise.Rules;

/// <summary>What a kind of puzzle pays, by the time it takes.</summary>
public enum PayClass
{
    Usual,

    /// <summary>It takes minutes.</summary>
    Quick,

    /// <summary>It takes half the morning.</summary>
    Long,
}
