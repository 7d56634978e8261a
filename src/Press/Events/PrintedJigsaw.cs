using Gridwise.Rules;

namespace Gridwise.Press.Events;

/// <summary>Prints jigsaws with sixteen pieces.</summary>
public sealed class PrintedJigsaw : PrintedEvent
{
    private const int Side = 4;
    private const string Titles = "jigsaws/titles.txt";

    public override PuzzleEventType Type => PuzzleEventType.JIGSAW;

    public override DateOnly Since => EventSchedule.First;

    protected override IReadOnlyList<int[]> Months => [.. EventFiles.Lines(Titles).Select(static fields => ReadMonths(fields.ElementAtOrDefault(3)))];

    public override EventContent Print(int number)
    {
        var pictures = EventFiles.Lines(Titles).ToArray();
        var about = pictures[number % pictures.Length];
        var picture = EventFiles.Bytes($"jigsaws/{about[0]}.jpg");
        using var data = new MemoryStream();
        using var writer = new BinaryWriter(data);
        writer.Write((byte)Side);
        writer.Write((byte)Side);
        writer.Write(picture.Length);
        writer.Write(picture);
        writer.Flush();
        return new(
            about[1],
            "",
            "Pieces of a picture hide in the puzzles of the special issues. Win them by solving, and put the picture together.",
            Side * Side,
            data.ToArray(),
            about[2]
        );
    }
}
