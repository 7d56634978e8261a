using System.Text;

namespace Gridwise.AppFrame;

/// <summary>Parses the simple markup of the help pages.</summary>
public static class HelpText
{
    public enum Kind
    {
        Title,
        Heading,
        Paragraph,
        Item,
        Board,
    }

    /// <summary>A block of a page. For a board, Words is the caption and Board has its lines.</summary>
    public readonly record struct Block(Kind Kind, string Words, IReadOnlyList<string> Board);

    public static List<Block> Read(string text)
    {
        var blocks = new List<Block>();
        var words = new StringBuilder();
        var kind = Kind.Paragraph;
        string? caption = null;
        List<string>? board = null;
        foreach (var line in text.ReplaceLineEndings("\n").Split('\n'))
        {
            if (line.StartsWith("```", StringComparison.Ordinal))
            {
                if (board is null)
                    board = [];
                else
                {
                    blocks.Add(new Block(Kind.Board, caption ?? "", board));
                    (board, caption) = (null, null);
                }
                continue;
            }
            if (board is not null)
            {
                board.Add(line);
                continue;
            }
            if (line.StartsWith("![board]", StringComparison.Ordinal))
            {
                End();
                caption = Style(line[8..].Trim());
            }
            else if (line.Length == 0)
                End();
            else if (Starts(line, "# ", Kind.Title) || Starts(line, "## ", Kind.Heading) || Starts(line, "- ", Kind.Item)) { }
            else
                words.Append(words.Length > 0 ? " " : "").Append(line.Trim());
        }
        End();
        return blocks;

        bool Starts(string line, string mark, Kind starting)
        {
            if (!line.StartsWith(mark, StringComparison.Ordinal))
                return false;
            End();
            kind = starting;
            words.Append(line[mark.Length..].Trim());
            return true;
        }

        void End()
        {
            if (words.Length > 0)
                blocks.Add(new Block(kind, Style(words.ToString()), []));
            words.Clear();
            kind = Kind.Paragraph;
        }
    }

    /// <summary>Converts **words** to bold text.</summary>
    private static string Style(string words)
    {
        var parts = Text.Escape(words).Split("**");
        var styled = new StringBuilder(parts[0]);
        for (var i = 1; i < parts.Length; i++)
            styled.Append(i % 2 == 1 ? "<b>" : "</b>").Append(parts[i]);
        return styled.ToString();
    }
}
