/*
 * Adds one "Snippet" row per snippet, in the order given, with its type as a number and its
 * picture as bytes read through SnippetStock, or null without a picture.
 */
using Gridwise.Press.Database;

namespace Gridwise.Press.Snippets;

/// <summary>Writes snippets to a content database.</summary>
public static class SnippetPrinter
{
    public static void Print(IEnumerable<Snippet> snippets, ContentWriter writer)
    {
        foreach (var snippet in snippets)
            writer.Add(
                "Snippet",
                snippet.Id,
                (int)snippet.Type,
                snippet.Picture is { } picture ? SnippetStock.ReadPicture(picture) : null,
                snippet.Description,
                snippet.Answer
            );
    }
}
