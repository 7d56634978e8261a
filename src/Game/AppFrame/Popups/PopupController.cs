using System.Collections;

namespace Gridwise.AppFrame;

/// <summary>Shows one popup at a time above a dimmed screen, and notes which button was pressed.</summary>
public sealed partial class PopupController : Component
{
    private const float FootHeight = 132;

    private static readonly LiveComponent<PopupController> First = new(), Second = new();

    private readonly Dictionary<WhichPopup, PopupHandler> panels = [];
    private readonly List<Popup> activePopups = [];
    private Popup? removing;
    private (PopupButton Button, int Data) report;

    /// <summary>1 for the ordinary popups, any other for those of the start and the new day.</summary>
    public int ID { get; set; } = 1;

    /// <summary>The sheet that dims what lies below; set by the scene.</summary>
    public Tween Backdrop { get; set; } = null!;

    /// <summary>The backdrop's darkness.</summary>
    public Node Shade { get; set; } = null!;

    public static PopupController? Instance => First.Value;

    public static PopupController? Instance2 => Second.Value;

    /// <summary>The backdrop stays for the popup that comes next.</summary>
    public bool FreezeBackdrop { get; set; }

    protected override void OnCreated() => (ID == 1 ? First : Second).Value = this;

    /// <summary>Gives a popup its panel; called by the scene.</summary>
    public void Register(WhichPopup which, PopupHandler panel)
    {
        panels[which] = panel;
        panel.Node.Active = false;
    }

    /// <summary>The panel of a popup, to be told more than its record says before it shows.</summary>
    public T? Panel<T>(WhichPopup which) where T : PopupHandler => panels.GetValueOrDefault(which) as T;

    public bool IsVisible() => activePopups.Count > 0;

    public PopupHandler? GetActive() => activePopups.Count > 0 ? activePopups[0].popupHandler : null;

    public Popup? GetActivePopup() => activePopups.Count > 0 ? activePopups[0] : null;

    /// <summary>Shows a popup; one that is open gives way at once.</summary>
    public Popup Display(Popup popup, string sound = "", float delay = 0)
    {
        if ((popup.popupHandler ??= panels.GetValueOrDefault(popup.type)) is not { } panel)
        {
            World.Log.Error($"There is no panel for the popup {popup.type}.");
            return popup;
        }
        Firebase_Crashlytics.SetCustomKey("LAST_POPUP", popup.type.ToString());
        FinishRemoval();
        while (activePopups.Count > 0) Drop(activePopups[^1]);
        activePopups.Add(popup);
        popup.IsOpen = true;
        panel.Prepare(popup);
        Layers.Show(LayerKind.Question, this, IsVisible, GoBack);
        Run(Show());
        if (sound.Length > 0) Sfx.Play(sound, delay);
        return popup;

        IEnumerator Show()
        {
            if (delay > 0) yield return Wait.Seconds(delay);
            if (!activePopups.Contains(popup)) yield break;
            Backdrop.Node.Active = true;
            // At the foot of the page the tutorial tells how to begin a puzzle.
            Shade.Rect.Fill(bottom: popup.type == WhichPopup.PayForPuzzle && Tutorial.IsDailyPageTutorialActive() && GameState.currentState == GameState.STATE.ShowingDailyPage ? FootHeight : 0);
            Backdrop.Open();
            panel.Node.Active = true;
            panel.Node.ToFront();
            panel.Appearing();
            panel.Motion.ClosedRotation = (World.Random.NextSingle() - 0.5f) * 8;
            panel.Motion.Set(false);
            panel.Motion.Open();
            yield return Wait.While(() => panel.Motion.IsPlaying);
            if (!activePopups.Contains(popup)) yield break;
            if (popup.reward_autoTrigger) triggerRewards2(popup, null, null, null);
            panel.TotallyVisible();
        }
    }

    /// <summary>Closes the popup on top. Its answer is this button, once it has gone.</summary>
    public void ClosePopup(PopupButton button, int data = 0)
    {
        PlayButton(button);
        if (activePopups.Count > 0) Remove(activePopups[^1], button, data);
    }

    /// <summary>Answers with a button while the popup stays.</summary>
    public void SendPopupMessage(PopupButton button)
    {
        PlayButton(button);
        if (activePopups.Count > 0) activePopups[^1].Report(button, 0);
    }

    public bool HideCurrentPopup()
    {
        if (activePopups.Count == 0) return false;
        Remove(activePopups[^1], PopupButton.None, 0);
        return true;
    }

    public bool RemoveCustomPopup(PopupHandler handler) => activePopups.Count > 0 && activePopups[^1].popupHandler == handler && HideCurrentPopup();

    public void HideBackdrop()
    {
        if (!FreezeBackdrop) return;
        FreezeBackdrop = false;
        if (!IsVisible()) Backdrop.Close();
    }

    /// <summary>Credits a popup's reward; the completion runs when the last coin has landed.</summary>
    public static void triggerRewards2(Popup popup, Action? completed, Node? fromCoins, Node? fromTokens)
    {
        if (popup.reward_AmountCoin > 0) GameSaveManager.add_Coins(popup.reward_AmountCoin, fromCoins ?? popup.popupHandler?.Node);
        if (popup.reward_AmountToken > 0) GameSaveManager.add_Tokens(popup.reward_AmountToken, fromTokens ?? popup.popupHandler?.Node);
        if (popup.reward_AmountCoin > 0 || popup.reward_AmountToken > 0) Analytics.Record_EarnedCurrency(popup.reward_AmountCoin, popup.reward_AmountToken);
        if (completed is not null) RewardController.OnCompleted(completed);
    }

    private void GoBack() => GetActive()?.GoBack();

    private static void PlayButton(PopupButton button) => Sfx.Play(button is PopupButton.No or PopupButton.Cancel ? "ButtonBack" : "ButtonForward");

    private void Remove(Popup popup, PopupButton button, int data)
    {
        // A second press on a popup that is closing changes nothing.
        if (removing == popup) return;
        FinishRemoval();
        removing = popup;
        report = (button, data);
        var panel = popup.popupHandler!;
        panel.Closing();
        panel.Delete(popup);
        panel.Motion.Close();
        if (!FreezeBackdrop) Backdrop.Close();
        Run(Hide());

        IEnumerator Hide()
        {
            yield return Wait.While(() => panel.Motion.IsPlaying);
            if (removing == popup) FinishRemoval();
        }
    }

    /// <summary>The pressed button always counts, also when another popup comes while the first is closing.</summary>
    private void FinishRemoval()
    {
        if (removing is not { } popup) return;
        removing = null;
        var (button, data) = report;
        activePopups.Remove(popup);
        popup.popupHandler!.Node.Active = popup.IsOpen = false;
        popup.Report(button, data);
    }

    private void Drop(Popup popup)
    {
        popup.popupHandler!.Delete(popup);
        popup.popupHandler.Node.Active = popup.IsOpen = false;
        activePopups.Remove(popup);
    }
}
