namespace Gridwise.Puzzles.Framework;

/// <summary>Help that costs coins, and the look for errors.</summary>
public abstract partial class GameView<TModel>
{
    /// <summary>The buttons that help for coins; set by the scene, empty on a view for miniatures.</summary>
    public IReadOnlyList<HelpButton> Helpers { get; set; } = [];

    /// <summary>Says that a paid look found no errors, or that a full board has some; set by the scene.</summary>
    public ErrorNotice? NoErrors { get; set; }

    /// <summary>The kind whose helper prices hold for this game.</summary>
    protected virtual PuzzleType PriceKind => puzzleType;

    /// <summary>Whether the player has entered anything wrong.</summary>
    protected virtual bool AnyErrors(TModel model) => false;

    /// <summary>A paid look has found nothing wrong: what the player has done so far is right.</summary>
    protected virtual void FoundNoErrors(TModel model) { }

    /// <summary>Whether a helper could do anything now.</summary>
    protected virtual bool CanHelp(HelpButton helper) => true;

    public void UpdateHelperCosts()
    {
        if (PuzzleDataManager.instance is not { } content) return;
        foreach (var helper in Helpers) helper.ShowPrice(content.GetHelperCostText(puzzleType, PriceKind, puzzleID, helper.CostKey));
    }

    /// <summary>Uses a helper: looks whether the player can pay, lets it work, and charges only for work that was done.</summary>
    protected bool UseHelper(HelpButton helper, Func<TModel, bool> work)
    {
        if (Model is not { } model || announcedCompleted) return false;
        if (!CanPay(helper, out var cost) || !work(model)) return false;
        Charge(helper.Kind, helper.AnalyticsName, cost);
        return true;
    }

    /// <summary>Uses a helper that builds on what the player has entered. If there are errors in that, he pays for seeing them instead, and only needs the coins for that.</summary>
    /// <param name="checkForErrors">The game's own look for errors.</param>
    protected void HelpOn(HelpButton helper, Action checkForErrors, Func<TModel, bool> work)
    {
        if (Model is not { } current || announcedCompleted) return;
        if (AnyErrors(current)) checkForErrors();
        else UseHelper(helper, model => model.TakeHelp(() => work(model)));
    }

    /// <summary>Whether the player can pay a helper now; if not, coins are offered.</summary>
    protected bool CanPay(HelpButton helper, out int cost)
    {
        cost = PuzzleDataManager.instance?.GetHelperCost(puzzleType, PriceKind, puzzleID, helper.CostKey) ?? 0;
        return CanPay(cost);
    }

    /// <summary>Whether the player has so many coins; if not, some are offered.</summary>
    protected bool CanPay(int cost)
    {
        if (GameSaveManager.canUse_Coins(cost)) return true;
        Ask(PopupController.Instance?.ShowOutOfCoins(cost));
        return false;
    }

    /// <summary>Takes the price of help that was given.</summary>
    protected void Charge(Transactions.Helper kind, string analyticsName, int cost)
    {
        // The same write holds the coins that went and what they bought.
        Save();
        Transactions.Spent_HelperUsed(kind, cost, puzzleType, puzzleID);
        Analytics.Record_PuzzleHelperUsed(AnalyticsKind, puzzleID, analyticsName, cost);
        UpdateHelperCosts();
        UpdateHelperButtons();
    }

    /// <summary>The paid look for errors, which costs also when there are none. Its answer holds until something is written.</summary>
    protected void CheckForErrors(HelpButton helper)
    {
        if (Model is { ErrorsAreKnown: true } known && !announcedCompleted) TellErrors(known);
        else UseHelper(helper, model =>
        {
            Tournaments.Record_PuzzleUsedShowErrors(puzzleID, puzzleType);
            TellErrors(model);
            model.KnowErrors();
            return true;
        });
    }

    protected void UpdateHelperButtons()
    {
        foreach (var helper in Helpers) helper.SetUsable(Model is not null && !announcedCompleted && CanHelp(helper));
    }

    private void TellErrors(TModel model)
    {
        ClearSelection();
        if (AnyErrors(model)) Ask(PopupController.Instance?.ShowPuzzleErrors(PriceKind));
        else
        {
            NoErrors?.Show(false);
            FoundNoErrors(model);
        }
    }
}
