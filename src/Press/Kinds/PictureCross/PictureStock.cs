namespace Gridwise.Press.Kinds.PictureCross;

/// <summary>The stock of titled pictures. Its file has a line "= Title" for each picture, followed by its boards.</summary>
public static class PictureStock
{
    private const string TitleMark = "= ";
    private static readonly Lazy<IReadOnlyList<StockPicture>> all = new(() =>
    {
        using var stream = typeof(PictureStock).Assembly.GetManifestResourceStream("pictures/pictures.txt")!;
        using var reader = new StreamReader(stream);
        return Read(reader.ReadToEnd());
    });

    public static IReadOnlyList<StockPicture> All => all.Value;

    public static IReadOnlyList<StockPicture> Read(string text)
    {
        var pictures = new List<StockPicture>();
        var lines = text.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        List<StockBoard> boards = [];
        for (var line = 0; line < lines.Length;)
        {
            if (lines[line].StartsWith(TitleMark, StringComparison.Ordinal))
            {
                pictures.Add(new(lines[line++][TitleMark.Length..], boards = []));
                continue;
            }
            var side = int.Parse(lines[line].AsSpan(0, lines[line].IndexOf(' ')));
            boards.Add(StockBoard.Read(lines[line], lines.AsSpan(line + 1, side)));
            line += 1 + side;
        }
        return pictures;
    }

    public static string Write(IEnumerable<StockPicture> pictures) =>
        string.Concat(pictures.SelectMany(picture => picture.Boards.SelectMany(board => board.Write()).Prepend(TitleMark + picture.Title)).Select(line => line + "\n"));
}
