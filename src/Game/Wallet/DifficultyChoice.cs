namespace Gridwise.Wallet;

/// <summary>One of the three cards for choosing a difficulty.</summary>
public sealed class DifficultyChoice : Component
{
    // Set by the scene.
    public Button Button { get; set; } = null!;
    public Panel Pill { get; set; } = null!;
    public Text Price { get; set; } = null!;
    public Node CoinSign { get; set; } = null!;
    public Node ShowSign { get; set; } = null!;

    /// <summary>Whether the price is to watch an advert.</summary>
    public bool ForShow { get; private set; }

    public void ShowPrice(int coins, bool forShow)
    {
        ForShow = forShow;
        (CoinSign.Active, ShowSign.Active) = (coins > 0 && !forShow, forShow);
        Price.Value =
            forShow ? StringTable.Get("pop_show.price")
            : coins > 0 ? Numbers.Grouped(coins)
            : StringTable.Get("button_free");
    }

    /// <summary>Highlights this card as the recommended one, or not.</summary>
    public void Recommend(bool recommended)
    {
        Button.AnswersEnter = recommended;
        Pill.Color = recommended ? Theme.Action : Theme.Paper;
        Price.Color = recommended ? Theme.OnColour : Theme.Ink;
    }
}
