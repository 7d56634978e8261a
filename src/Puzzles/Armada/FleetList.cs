using SkiaSharp;

namespace Gridwise.Puzzles.Armada;

/// <summary>The list of boats beside the board on the wide sheet, with a line for each length, the longest first.
/// Boats that have been found are faded, starting with the last of their length.</summary>
public sealed class FleetList : Graphic, IColumnPart
{
    private const float Cell = 128;
    private const float Gap = 52;
    private const float Line = 174;
    private const float Inset = 64;
    private const float Padding = 30;

    private int[] fleet = [];
    private int[] found = [];

    public bool IsRead => true;

    private int[] Lengths => [.. Enumerable.Range(0, fleet.Length).Reverse().Where(length => fleet[length] > 0)];

    public void Show(int[] boats, int[] boatsFound)
    {
        (fleet, found) = (boats, boatsFound);
        Repaint();
    }

    public float LayIn(float width, float height)
    {
        Node.Active = true;
        return Lengths.Length * Line + 2 * Padding;
    }

    public void LayOnPage() => Node.Active = false;

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var lengths = Lengths;
        if (lengths.Length == 0)
            return;
        var scale = Math.Min(1, (size.Width - 2 * Inset) / lengths.Max(length => fleet[length] * (length * Cell + Gap) - Gap));
        foreach (var (line, length) in lengths.Index())
            for (var place = 0; place < fleet[length]; place++)
                SeaArt.PaintPrinted(
                    painter,
                    length,
                    Inset + place * (length * Cell + Gap) * scale,
                    Padding + (line + 0.5f) * Line,
                    Cell * scale,
                    place >= fleet[length] - found[length]
                );
    }
}
