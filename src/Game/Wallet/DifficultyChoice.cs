namespace Gridwise.Wallet;

/// <summary>One of the three cards for choosing a difficulty.</summary>
public sealed class DifficultyChoice : Component
{
    public required Button Button { get; init; }
    public required Panel Pill { get; init; }
    public required Text Price { get; init; }
    public required Node CoinSign { get; init; }
    public required Node ShowSign { get; init; }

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
