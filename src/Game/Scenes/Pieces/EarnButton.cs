namespace Gridwise.Scenes.Pieces;

/// <summary>Builds a button for earning coins or tokens, with an icon, a text and the amount.</summary>
public static class EarnButton
{
    private const float SignSide = 60;
    private const float PillHeight = 80;

    /// <param name="currency">The icon of what it pays.</param>
    public static StoreItem Build(Node parent, string words, float left, float top, float width, string sign, string currency, Color? color = null)
    {
        var button = PushButton.Build(parent, "", left, top, width, color ?? Theme.Action);
        var ink = color is null ? Theme.OnColour : Theme.OnActionPale;
        button.Node.Name = words;
        Lay.Glyph(button.Node, sign, 36, (PushButton.Height - SignSide) / 2, SignSide, ink);
        var pill = Lay.Area(button.Node, "Pay", 0, 0, 10, PillHeight, Theme.Paper, PillHeight / 2);
        pill.TakesHits = false;
        pill.Rect.Attach(new(1, 0.5f), new(1, 0.5f), new(-20, 0), new(160, PillHeight));
        pill.Node.Add<HorizontalGroup>(static row =>
        {
            row.Align = Align.MiddleLeft;
            row.GivesWidth = true;
            row.Spacing = 10;
            row.Padding = new Padding(16, 0, 24, 0);
        });
        pill.Node.Add<FitContent>().Width = Fit.Preferred;
        var pays = Lay.RowGlyph(pill.Node, currency, 50).Node;
        var offer = button.Node.Add(
            new StoreItem
            {
                Button = button,
                Currency = pays,
                Title = Lay.Words(button.Node, words, 120, 0, width - 310, PushButton.Height, 44, ink, Face.Figtree700),
                Amount = Lay.Words(pill.Node, "", 0, 0, 10, PillHeight, StoreItem.AmountSize, Theme.Ink, Face.Figtree700),
            }
        );
        offer.Title.ShrinkTo = 34;
        return offer;
    }
}
