using Gridwise.Rules;

namespace Gridwise.Press.Events;

/// <summary>A picture in sixteen pieces.</summary>
public sealed class PrintedJigsaw : PrintedEvent
{
    private const int Side = 4;

    public override PuzzleEventType Type => PuzzleEventType.JIGSAW;

    public override EventContent Print(int turn)
    {
        var pictures = EventFiles.Lines("jigsaws/titles.txt").ToArray();
        var about = pictures[turn % pictures.Length];
        var picture = EventFiles.Bytes($"jigsaws/{about[0]}.jpg");
        using var data = new MemoryStream();
        using var writer = new BinaryWriter(data);
        writer.Write((byte)Side);
        writer.Write((byte)Side);
        writer.Write(picture.Length);
        writer.Write(picture);
        writer.Flush();
        return new(about[1], "", "Pieces of a picture hide in the puzzles of the special issues. Win them by solving, and put the picture together.", Side * Side, data.ToArray(), about[2]);
    }
}
