namespace Gridwise.Rules;

/// <summary>The data of a kind of puzzle that both the press and the game need. Only set what differs from the defaults.</summary>
/// <param name="Type">The number that identifies the kind in content and saves.</param>
/// <param name="Name">The English name, for the press and in saves. The one that the player reads is in the texts.</param>
/// <param name="Table">The table with its puzzles in the content database.</param>
public sealed record KindFacts(PuzzleType Type, string Name, PuzzleCategory Category, string Table)
{
    /// <summary>Whether the kind can be printed and played. If not, it must not appear on any page.</summary>
    public bool InPrint { get; init; }

    /// <summary>The name of its icon, and of the kind on the press's command line.</summary>
    public string Sign
    {
        get => field ?? Type.ToString().ToLowerInvariant();
        init;
    }

    /// <summary>The name under which its progress is saved.</summary>
    public string SaveName
    {
        get => field ?? Table;
        init;
    }

    /// <summary>Its name in the price lists.</summary>
    public string PriceName
    {
        get => field ?? Type.ToString().ToLowerInvariant();
        init;
    }

    /// <summary>The four-letter codes that identify it in issues and suggestions.</summary>
    public required IReadOnlyList<string> Codes { get; init; }

    /// <summary>The names of its sizes, starting with size 0. Empty if it has only one size.</summary>
    public IReadOnlyList<string> Sizes { get; init; } = ["Small", "Regular", "Large"];

    /// <summary>The size number of its smallest puzzles.</summary>
    public int FirstSize { get; init; }

    public PayClass Pay { get; init; }

    /// <summary>Whether each word that the player finds is rewarded, too.</summary>
    public bool PaysForWords { get; init; }

    /// <summary>Whether its achievements require fewer puzzles, because it appears less often.</summary>
    public bool ShortLadder { get; init; }

    /// <summary>The kind whose models, saves and prices it shares. For example, all three crosswords count as one.</summary>
    public PuzzleType CountsAs
    {
        get => field == PuzzleType.Undefined ? Type : field;
        init;
    }

    /// <summary>The shapes of page tiles that can show its miniature.</summary>
    public TileShapes Miniatures { get; init; } = TileShapes.Single | TileShapes.Big;
}
