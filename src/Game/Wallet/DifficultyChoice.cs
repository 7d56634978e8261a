namespace Gridwise.Wallet;

/// <summary>One of the three cards a difficulty is chosen by.</summary>
public sealed class DifficultyChoice : Component
{
    // Set by the scene.
    public Button Button { get; set; } = null!;
    public Panel Pill { get; set; } = null!;
    public Text Price { get; set; } = null!;
    public Node CoinSign { get; set; } = null!;

    public void ShowPrice(int coins)
    {
        CoinSign.Active = coins > 0;
        Price.Value = coins > 0 ? Numbers.Text(coins) : StringTable.Get("button_free");
    }

    /// <summary>Makes it the one that draws the eye, or one of the others.</summary>
    public void Recommend(bool recommended)
    {
        Button.AnswersEnter = recommended;
        Pill.Color = recommended ? Theme.Action : Theme.Paper;
        Price.Color = recommended ? Theme.OnColour : Theme.Ink;
    }
}
