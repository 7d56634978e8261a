using Gridwise.Rules;

namespace Gridwise.Press.Snippets;

/// <summary>The small daily extra of a page, as its content row holds it.</summary>
public sealed record Snippet(int Id, SnippetType Type, string Description, string? Answer)
{
    /// <summary>The name of its picture, or null.</summary>
    public string? Picture { get; init; }

    /// <summary>Only there for the pages that have it already.</summary>
    public bool IsRetired { get; init; }
}
