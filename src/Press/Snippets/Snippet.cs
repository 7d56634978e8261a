using Gridwise.Rules;

namespace Gridwise.Press.Snippets;

/// <summary>The small daily extra of a page, as stored in the content.</summary>
public sealed record Snippet(int Id, SnippetType Type, string Description, string? Answer)
{
    /// <summary>The name of its picture, or null.</summary>
    public string? Picture { get; init; }

    /// <summary>Whether it is no longer used on new pages. Existing pages keep it.</summary>
    public bool IsRetired { get; init; }
}
