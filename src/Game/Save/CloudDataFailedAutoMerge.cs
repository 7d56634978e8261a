using System.Globalization;

namespace Gridwise.Save;

/// <summary>Asks which of two saves to keep when their purses can't be brought together: the one that the player's computers share, or this computer's.</summary>
public sealed class CloudDataFailedAutoMerge : PopupHandler
{
    private static readonly LiveComponent<CloudDataFailedAutoMerge> Live = new();

    private GameSaveManager saves = null!;

    /// <summary>The one popup; it sleeps until it is wanted, so the scene names it.</summary>
    public static CloudDataFailedAutoMerge? instance { get => Live.Value; set => Live.Value = value; }

    // Set by the scene.
    public SaveCard Shared { get; set; } = null!;
    public SaveCard Own { get; set; } = null!;

    public bool User_GoingWithCloudVersion { get; private set; }

    public bool IsVisible => PopupController.Instance2?.GetActive() == this;

    /// <summary>Escape can't answer this for the player.</summary>
    public override string? BackAnswer => null;

    public void Show(GameSaveManager saves)
    {
        this.saves = saves;
        Shared.Details.Value = Describe(saves.cloud_lastsave_date, saves.SharedPurse.Coins, saves.SharedPurse.Tokens);
        Own.Details.Value = Describe(saves.local_lastsave_date, GameSaveManager.Coins, GameSaveManager.Tokens);
        Choose(true);
        PopupController.Instance2?.ShowCustomPopup(Node, this);
    }

    public void Choose(bool shared)
    {
        User_GoingWithCloudVersion = shared;
        Shared.Ground.Color = shared ? Theme.Chosen : Theme.PaperShade;
        Own.Ground.Color = shared ? Theme.PaperShade : Theme.Chosen;
    }

    public void Clicked_Continue()
    {
        saves.ChooseSave(!User_GoingWithCloudVersion);
        Close("Continue");
    }

    private static string Describe(string date, int coins, int tokens) => string.Create(CultureInfo.InvariantCulture, $"{DateOf(date)}\n{coins:N0} coins\n{tokens:N0} tokens");

    /// <summary>Reads a time kept as day.month.year, with or without hour.minute.</summary>
    private static string DateOf(string text)
    {
        foreach (var (stored, shown) in new[] { ("d.M.yyyy", "ddd, MMM dd, yyyy"), ("d.M.yyyy.H.m", "ddd, MMM dd, yyyy - HH:mm") })
            if (DateTime.TryParseExact(text, stored, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date)) return date.ToString(shown, CultureInfo.InvariantCulture);
        return "Unknown";
    }

    /// <summary>One of the two saves.</summary>
    public sealed record SaveCard(Panel Ground, Text Details);
}
