namespace Gridwise.Puzzles.Framework;

/// <summary>The paid helpers, including the check for errors.</summary>
public abstract partial class GameView<TModel>
{
    /// <summary>The buttons of the paid helpers; set by the scene. Empty in views for miniatures.</summary>
    public IReadOnlyList<HelpButton> Helpers { get; set; } = [];

    /// <summary>The notice that there are no errors, or that a full board has some; set by the scene.</summary>
    public ErrorNotice? NoErrors { get; set; }

    /// <summary>The kind whose helper prices apply to this game.</summary>
    protected virtual PuzzleType PriceKind => puzzleType;

    /// <summary>Whether the player has made any mistakes.</summary>
    protected virtual bool AnyErrors(TModel model) => false;

    /// <summary>The places on the board that are marked as wrong at the moment.</summary>
    protected virtual IEnumerable<int> FindMarkedErrors(TModel model) => [];

    /// <summary>Marks the errors at these places again when the player comes back.</summary>
    protected virtual void MarkErrorsAgain(TModel model, IReadOnlyCollection<int> places) { }

    /// <summary>Called when a paid check has found no errors, so that everything the player has entered is right.</summary>
    protected virtual void FoundNoErrors(TModel model) { }

    /// <summary>Whether a helper could do anything at the moment.</summary>
    protected virtual bool CanHelp(HelpButton helper) => true;

    public void UpdateHelperCosts()
    {
        if (PuzzleDataManager.instance is not { } content)
            return;
        foreach (var helper in Helpers)
            helper.ShowPrice(content.GetHelperCostText(puzzleType, PriceKind, puzzleID, helper.CostKey));
    }

    /// <summary>Runs a helper if the player can pay for it. Undo never takes back what it has done.</summary>
    protected bool UseHelper(HelpButton helper, Func<TModel, bool> work) => Sell(helper, model => model.TakeHelp(() => work(model)));

    /// <summary>Charges for some work if the player can pay for it, and only if it has done something.</summary>
    private bool Sell(HelpButton helper, Func<TModel, bool> work)
    {
        FinishStroke();
        if (Model is not { } model || announcedCompleted)
            return false;
        if (!CanPay(helper, out var cost) || !work(model))
            return false;
        Charge(helper.Kind, helper.AnalyticsName, cost);
        return true;
    }

    /// <summary>Runs a helper that relies on the player's entries.
    /// If these contain errors, the check for errors runs instead, and only that has to be paid.</summary>
    /// <param name="checkForErrors">The game's check for errors.</param>
    protected void HelpOn(HelpButton helper, Action checkForErrors, Func<TModel, bool> work)
    {
        FinishStroke();
        if (Model is { } current && !announcedCompleted && !HasToMend(current, checkForErrors))
            UseHelper(helper, work);
    }

    /// <summary>Ends what another finger is drawing, as it would change what is paid for. It may even solve the puzzle.</summary>
    private void FinishStroke()
    {
        CutStroke();
        CheckCompletion();
    }

    /// <summary>Whether the player has to mend errors before he can get help. Nobody pays again for errors that are still marked.</summary>
    protected bool HasToMend(TModel model, Action checkForErrors)
    {
        if (!AnyErrors(model))
            return false;
        if (FindMarkedErrors(model).Any())
            NoErrors?.Show(true);
        else
            checkForErrors();
        return true;
    }

    /// <summary>Whether the player can pay for a helper. If not, offers coins.</summary>
    protected bool CanPay(HelpButton helper, out int cost)
    {
        cost = PuzzleDataManager.instance?.GetHelperCost(puzzleType, PriceKind, puzzleID, helper.CostKey) ?? 0;
        return CanPay(cost);
    }

    /// <summary>Whether the player has this many coins. If not, offers some.</summary>
    protected bool CanPay(int cost)
    {
        if (GameSaveManager.canUse_Coins(cost))
            return true;
        Ask(PopupController.Instance?.ShowOutOfCoins(cost));
        return false;
    }

    /// <summary>Charges the price of a helper that has done its work.</summary>
    protected void Charge(Transactions.Helper kind, string analyticsName, int cost)
    {
        // Save the puzzle in the same write as the payment, so that neither can be lost without the other.
        Save();
        Transactions.Spent_HelperUsed(kind, cost, puzzleType, puzzleID);
        Analytics.Record_PuzzleHelperUsed(AnalyticsKind, puzzleID, analyticsName, cost);
        UpdateHelperCosts();
        UpdateHelperButtons();
    }

    /// <summary>Runs the paid check for errors. It costs the same if there are none. The result stays valid until the player changes something.</summary>
    protected void CheckForErrors(HelpButton helper)
    {
        FinishStroke();
        if (Model is { ErrorsAreKnown: true } known && !announcedCompleted)
            TellErrors(known);
        else
            Sell(helper, model =>
            {
                Tournaments.Record_PuzzleUsedShowErrors(puzzleID, puzzleType);
                TellErrors(model);
                model.KnowErrors();
                return true;
            });
    }

    private void ShowHelpers(bool shown)
    {
        foreach (var helper in Helpers)
            helper.Node.Active = shown;
    }

    protected void UpdateHelperButtons()
    {
        foreach (var helper in Helpers)
            helper.SetUsable(Model is not null && !announcedCompleted && CanHelp(helper));
    }

    /// <summary>Whether the selection stays when errors are looked for.</summary>
    protected virtual bool KeepsSelection => false;

    private void TellErrors(TModel model)
    {
        if (!KeepsSelection)
            ClearSelection();
        if (AnyErrors(model))
            Ask(PopupController.Instance?.ShowPuzzleErrors(PriceKind));
        else
        {
            NoErrors?.Show(false);
            FoundNoErrors(model);
        }
    }
}
