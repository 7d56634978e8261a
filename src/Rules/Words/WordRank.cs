namespace Gridwise.Rules.Words;

/// <summary>How well-known a word is. The ranks have about 11,000, 50,000, 20,000 and 35,000 words.</summary>
public enum WordRank
{
    Everyday,
    Common,
    Known,
    Rare,
}
