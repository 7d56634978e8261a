namespace Gridwise.Scenes;

/// <summary>Builds the statistics, with numbers beside a pie chart.</summary>
public static class StatisticsScene
{
    public const float Height = 428;

    private const float Edge = 42;
    private const float LineHeight = 51;

    /// <param name="height">The height of the area in which they are centred.</param>
    /// <param name="ground">The colour behind the pie chart.</param>
    /// <param name="facts">For each number, its text, its number of lines, and its colour in the pie chart, if any.</param>
    public static HUBStats Build(Node parent, float top, float height, Color ground, params ReadOnlySpan<(string Words, int Lines, Color? Mark)> facts)
    {
        var block = Node.At("Statistics", parent, 0, top + (height - Height) / 2, HUBScreen.PanelWidth, Height);
        var (lines, left) = (0, Edge);
        foreach (var fact in facts)
        {
            lines += fact.Lines;
            if (fact.Mark is not null)
                left = Edge + 44;
        }
        var (values, y) = (new List<Text>(), 0f);
        var gap = (Height - lines * LineHeight - facts.Length * 34) / facts.Length;
        foreach (var (words, taken, mark) in facts)
        {
            y += gap / 2;
            if (mark is { } color)
                Lay.Area(block, "Mark", Edge, y + 4, 26, 26, color, 13);
            Lay.Words(block, words, left, y, 500, 34, Theme.Caption, Theme.OnColour.Fade(0.8f));
            var value = Lay.Words(block, "", left, y + 34, 500, taken * LineHeight, 44, Theme.OnColour, Face.Figtree700);
            value.LineHeight = 1.15f;
            values.Add(value);
            y += 34 + taken * LineHeight + gap / 2;
        }
        var statistics = block.Add(
            new HUBStats
            {
                statValues = values,
                Fading = block.Add<Tween>(static fading => (fading.Duration, fading.ClosedAlpha) = (Theme.Fade, 0)),
                pieChart = new Node("Pie", block).Add<HUBStatPieChart>(pie => (pie.Ground, pie.TakesHits) = (ground, false)),
            }
        );
        PlacePie(statistics, Height);
        return statistics;
    }

    /// <summary>Places the pie chart at the right edge. It can be higher than the numbers.</summary>
    public static void PlacePie(HUBStats statistics, float side) =>
        statistics.pieChart.Rect.Place(HUBScreen.PanelWidth - Edge - side, (Height - side) / 2, side, side);
}
