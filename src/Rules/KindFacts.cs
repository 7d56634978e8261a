namespace Gridwise.Rules;

/// <summary>What press and game must both know of a kind of puzzle. Only what differs from the usual is given.</summary>
/// <param name="Type">The number its slots and saves carry.</param>
/// <param name="Name">What the player reads.</param>
/// <param name="Table">The content table that holds its puzzles.</param>
public sealed record KindFacts(PuzzleType Type, string Name, PuzzleCategory Category, string Table)
{
    /// <summary>The press makes it and the game plays it. Until then no page may hold it.</summary>
    public bool InPrint { get; init; }

    /// <summary>The name of its sign, and of the kind on the press's command line.</summary>
    public string Sign { get => field ?? Type.ToString().ToLowerInvariant(); init; }

    /// <summary>The name its progress is saved under.</summary>
    public string SaveName { get => field ?? Table; init; }

    /// <summary>The name that lists of prices know it by.</summary>
    public string PriceName { get => field ?? Type.ToString().ToLowerInvariant(); init; }

    /// <summary>The four-letter codes that issues and suggestions name it by.</summary>
    public required IReadOnlyList<string> Codes { get; init; }

    /// <summary>What its size classes are called, from class 0 on; none for a kind of one size.</summary>
    public IReadOnlyList<string> Sizes { get; init; } = ["Small", "Regular", "Large"];

    /// <summary>The class that its smallest puzzles are in.</summary>
    public int FirstSize { get; init; }

    public PayClass Pay { get; init; }

    /// <summary>Each word that is found pays too.</summary>
    public bool PaysForWords { get; init; }

    /// <summary>Its achievements take fewer puzzles: it is met less often.</summary>
    public bool ShortLadder { get; init; }

    /// <summary>The kind whose models, saves and prices it shares: the three crosswords are one.</summary>
    public PuzzleType CountsAs { get => field == PuzzleType.Undefined ? Type : field; init; }

    /// <summary>The tiles of a page that its miniature fills.</summary>
    public TileShapes Miniatures { get; init; } = TileShapes.Single | TileShapes.Big;
}
