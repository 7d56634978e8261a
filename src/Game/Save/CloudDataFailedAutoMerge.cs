using System.Collections;
using System.Globalization;

namespace Gridwise.Save;

/// <summary>Asks which of two saves to keep if their balances can't be merged: the shared one, or that of this computer.</summary>
public sealed class CloudDataFailedAutoMerge : NamedPopup<CloudDataFailedAutoMerge>
{
    private const float DoubleClick = 0.5f;

    private GameSaveManager? saves;
    private bool asksForHelp;

    // Set by the scene.
    public Text Question { get; set; } = null!;
    public Text Advice { get; set; } = null!;
    public SaveCard Shared { get; set; } = null!;
    public SaveCard Own { get; set; } = null!;
    public IReadOnlyList<Button> ChoosingButtons { get; set; } = [];
    public IReadOnlyList<Button> ConfirmingButtons { get; set; } = [];

    public bool User_GoingWithCloudVersion { get; private set; }

    public bool IsVisible => PopupController.Instance2?.GetActive() == this;

    /// <summary>Escape doesn't close the popup, as the player has to decide.</summary>
    public override PopupButton? BackAnswer => null;

    /// <summary>Shows the popup and waits for the player's decision.</summary>
    public static IEnumerator Ask(GameSaveManager saves)
    {
        if (instance is not { } popup)
        {
            saves.ChooseSave(true);
            yield break;
        }
        do
        {
            popup.asksForHelp = false;
            popup.Show(saves);
            yield return null;
            yield return Wait.While(() => popup.IsVisible);
            if (!popup.asksForHelp)
                continue;
            Help.Show("cloud-conflict");
            yield return Wait.While(static () => PopupController.Instance2?.IsVisible() == true);
        } while (popup.asksForHelp);
    }

    public void Show(GameSaveManager saves)
    {
        this.saves = saves;
        Shared.Details.Value = Describe(saves.cloud_lastsave_date, saves.SharedPurse.Coins, saves.SharedPurse.Tokens);
        Own.Details.Value = Describe(saves.local_lastsave_date, GameSaveManager.Coins, GameSaveManager.Tokens);
        Choose(true);
        ShowStep(false);
        PopupController.Instance2?.ShowCustomPopup(this);
    }

    /// <summary>Shows the popup with example data, for developers. The answer has no effect.</summary>
    public void ShowExample()
    {
        const int purse = 100;
        saves = null;
        Shared.Details.Value = StringTable.Get("saves_details", "CLOUD TIME", purse, purse);
        Own.Details.Value = StringTable.Get("saves_details", "LOCAL TIME", Numbers.Grouped(GameSaveManager.Coins), Numbers.Grouped(GameSaveManager.Tokens));
        Choose(true);
        ShowStep(false);
        PopupController.Instance2?.ShowCustomPopup(this);
    }

    public void Clicked_Save(bool shared)
    {
        Sfx.Play("SelectPuzzle");
        Choose(shared);
    }

    private void Choose(bool shared)
    {
        User_GoingWithCloudVersion = shared;
        Shared.Ground.Color = shared ? Theme.Chosen : Theme.PaperShade;
        Own.Ground.Color = shared ? Theme.PaperShade : Theme.Chosen;
    }

    /// <summary>Asks for confirmation, as the other save is lost for good. A double click doesn't count as one.</summary>
    public void Clicked_Confirm()
    {
        Sfx.Play("ButtonForward");
        ShowStep(true);
        Allow(false);
        Run(AllowSoon());

        IEnumerator AllowSoon()
        {
            yield return Wait.Seconds(DoubleClick);
            Allow(true);
        }

        void Allow(bool answers)
        {
            foreach (var button in ConfirmingButtons)
                button.Interactable = answers;
        }
    }

    /// <summary>Opens the help page instead of the popup, which is shown again afterwards.</summary>
    public void Clicked_Help()
    {
        asksForHelp = true;
        Close(PopupButton.None);
    }

    public void Clicked_Back()
    {
        Sfx.Play("ButtonBack");
        ShowStep(false);
    }

    public void Clicked_Continue()
    {
        saves?.ChooseSave(!User_GoingWithCloudVersion);
        Close(PopupButton.Continue);
    }

    private void ShowStep(bool confirming)
    {
        Question.Value = StringTable.Get(confirming ? "saves_sure" : "saves_title");
        Advice.Value = StringTable.Get(confirming ? "saves_sure.message" : "saves_message");
        foreach (var button in ChoosingButtons)
            button.Node.Active = !confirming;
        foreach (var button in ConfirmingButtons)
            button.Node.Active = confirming;
        foreach (var card in new[] { Shared, Own })
        {
            card.Group.BlocksHits = !confirming;
            if (confirming && card == (User_GoingWithCloudVersion ? Own : Shared))
                card.Fade.Close();
            else
                card.Fade.Open();
        }
    }

    /// <summary>Describes a save in one line.</summary>
    internal static string Summary(string date, int coins, int tokens) => Describe("saves_summary", date, coins, tokens);

    /// <summary>Describes a save in two lines.</summary>
    internal static string Describe(string date, int coins, int tokens) => Describe("saves_details", date, coins, tokens);

    private static string Describe(string text, string date, int coins, int tokens) =>
        StringTable.Get(text, DateOf(date), Numbers.Grouped(coins), Numbers.Grouped(tokens));

    /// <summary>Formats a date saved as day.month.year, with or without hour.minute.</summary>
    private static string DateOf(string text)
    {
        foreach (var (stored, shown) in new[] { ("d.M.yyyy", "ddd, MMM dd, yyyy"), (GameSaveManager.LastRunForm, "ddd, MMM dd, yyyy - HH:mm") })
            if (DateTime.TryParseExact(text, stored, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date))
                return StringTable.Date(date, shown);
        return StringTable.Get("saves_unknown");
    }

    /// <summary>The parts that show one of the two saves.</summary>
    public sealed record SaveCard(Panel Ground, Text Details, CanvasGroup Group, Tween Fade);
}
