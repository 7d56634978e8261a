using System.Collections;

namespace Gridwise.AppFrame;

/// <summary>Shows one popup at a time above a dimmed screen, and tells whoever asked for it which button was pressed.</summary>
public sealed partial class PopupController : Component
{
    private const float FootHeight = 132;

    private static readonly LiveComponent<PopupController> First = new(), Second = new();

    private readonly Dictionary<WhichPopup, PopupHandler> panels = [];
    private readonly List<Popup> activePopups = [];
    private Popup? removing;
    private (string Button, int Data) report;

    /// <summary>1 for the ordinary popups, any other for those of the start and the new day.</summary>
    public int ID { get; set; } = 1;

    /// <summary>The sheet that dims what lies below; set by the scene.</summary>
    public Tween Backdrop { get; set; } = null!;

    /// <summary>The backdrop's darkness.</summary>
    public Node Shade { get; set; } = null!;

    public static PopupController? Instance => First.Value;

    public static PopupController? Instance2 => Second.Value;

    /// <summary>Whether a popup shows on either layer.</summary>
    public static bool AnyVisible => Instance?.IsVisible() == true || Instance2?.IsVisible() == true;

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
    public void Display(Popup popup, float delay = 0)
    {
        if ((popup.popupHandler ??= panels.GetValueOrDefault(popup.type)) is not { } panel)
        {
            World.Log.Error($"There is no panel for the popup {popup.type}.");
            return;
        }
        Firebase_Crashlytics.SetCustomKey("LAST_POPUP", popup.type.ToString());
        FinishRemoval();
        while (activePopups.Count > 0) Drop(activePopups[^1]);
        activePopups.Add(popup);
        panel.Prepare(popup);
        Layers.Show(LayerKind.Question, this, IsVisible, GoBack);
        Run(Show());

        IEnumerator Show()
        {
            if (delay > 0) yield return Wait.Seconds(delay);
            if (!activePopups.Contains(popup)) yield break;
            Backdrop.Node.Active = true;
            // The tutorial speaks on at the foot of the page.
            Shade.Rect.Fill(bottom: Tutorial.IsDailyPageTutorialActive() ? FootHeight : 0);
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

    /// <summary>Closes the popup on top and reports the button to its owner.</summary>
    public void ClosePopup(string buttonName, int data = 0)
    {
        PlayButton(buttonName);
        if (activePopups.Count > 0) Remove(activePopups[^1], buttonName, data);
    }

    /// <summary>Reports a button while the popup stays.</summary>
    public void SendPopupMessage(string buttonName)
    {
        PlayButton(buttonName);
        if (activePopups.Count > 0) sendButtonMessage(activePopups[^1], buttonName, 0);
    }

    public bool HideCurrentPopup()
    {
        if (activePopups.Count == 0) return false;
        Remove(activePopups[^1], "", 0);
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

    private static void PlayButton(string buttonName) => Sfx.Play(buttonName is "No" or "Cancel" ? "ButtonBack" : "ButtonForward");

    private void Remove(Popup popup, string buttonName, int data)
    {
        // A second press on a popup that is closing changes nothing.
        if (removing == popup) return;
        FinishRemoval();
        removing = popup;
        report = (buttonName, data);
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

    /// <summary>The pressed button is always reported, also when another popup comes while the first is closing.</summary>
    private void FinishRemoval()
    {
        if (removing is not { } popup) return;
        removing = null;
        var (button, data) = report;
        activePopups.Remove(popup);
        popup.popupHandler!.Node.Active = false;
        if (button.Length > 0) sendButtonMessage(popup, button, data);
        ScreenTransitions.instance?.screen_HUB?.PopupOrAdFinished();
    }

    private void Drop(Popup popup)
    {
        popup.popupHandler!.Delete(popup);
        popup.popupHandler.Node.Active = false;
        activePopups.Remove(popup);
    }

    private static void sendButtonMessage(Popup popup, string buttonName, int data)
    {
        if (popup.owner is not { Destroyed: false } owner) return;
        var custom = popup.type == WhichPopup.Custom;
        var prefix = custom ? "HandleCustomPopupButton_" : "HandlePopupButton_";
        object subject = custom ? popup.popupHandler! : popup.type;
        const string page = "selectpage.";
        var name = buttonName.ToLowerInvariant();
        if (name.StartsWith(page, StringComparison.Ordinal) && int.TryParse(name.AsSpan(page.Length), out var number))
        {
            owner.Send(prefix + "SelectedPage", number);
            return;
        }
        switch (name)
        {
            case "yes" or "no" or "cancel" or "continue" or "play":
                owner.Send(prefix + char.ToUpperInvariant(name[0]) + name[1..], subject);
                break;
            case "easy" or "medium" or "hard":
                owner.Send(prefix + char.ToUpperInvariant(name[0]) + name[1..], data);
                break;
            case "showstore_tokens":
                owner.Send(custom ? prefix + "ShowStore_Tokens" : prefix + "ShowStore", custom ? subject : "tokens");
                break;
            case "showstore_coins":
                owner.Send(custom ? prefix + "ShowStore_Coins" : prefix + "ShowStore", custom ? subject : "coins");
                break;
        }
    }
}
