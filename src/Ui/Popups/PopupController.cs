using System.Collections;

namespace Gridwise.Ui.Popups;

/// <summary>Shows one popup at a time above a dimmed screen, and notes which button was pressed.</summary>
public sealed partial class PopupController : Component
{
    /// <summary>A popup begins to come up.</summary>
    public static readonly WorldEvent<Popup> Shown = new();

    /// <summary>It has grown to its full size.</summary>
    public static readonly WorldEvent<Popup> StandsOpen = new();

    private static readonly LiveComponent<PopupController> First = new(), Second = new();

    private readonly Dictionary<WhichPopup, PopupHandler> panels = [];
    private readonly List<Popup> activePopups = [];
    private Popup? removing;
    private (PopupButton Button, int Data) report;
    private bool isWide;

    /// <summary>1 for the ordinary popups, any other for those of the start and the new day.</summary>
    public int ID { get; set; } = 1;

    /// <summary>The sheet that dims what lies below; set by the scene.</summary>
    public Tween Backdrop { get; set; } = null!;

    /// <summary>The backdrop's darkness.</summary>
    public Node Shade { get; set; } = null!;

    /// <summary>Takes every press that isn't meant for the popup.</summary>
    public Node Guard { get; set; } = null!;

    /// <summary>The purse once more, above the darkness: it shows while a popup asks for a price.</summary>
    public Node? LitPurse { get; set; }

    public static PopupController? Instance => First.Value;

    public static PopupController? Instance2 => Second.Value;

    /// <summary>The player has written nothing in it that would be lost.</summary>
    private bool CanBeLeft => removing is null && GetActive()?.Node.GetAllBelow<InputField>(inactiveToo: false).Exists(static input => input.Value.Length > 0) == false;

    /// <summary>The backdrop stays for the popup that comes next.</summary>
    public bool FreezeBackdrop { get; set; }

    protected override void OnCreated()
    {
        (ID == 1 ? First : Second).Value = this;
        Guard.Add<ClickBeside>(beside => (beside.CanLeave, beside.Leave) = (() => CanBeLeft, GoBack));
        World.ViewChanged += CoverBehind;
    }

    protected override void OnDestroyed() => World.ViewChanged -= CoverBehind;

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
        Shown.Tell(popup);
        FinishRemoval();
        while (activePopups.Count > 0) Drop(activePopups[^1]);
        activePopups.Add(popup);
        popup.IsOpen = true;
        Guard.Get<ClickBeside>()?.Begin();
        isWide = WideSheet.IsShown;
        panel.Prepare(popup);
        Cover();
        Run(Show());
        if (sound.Length > 0) Sfx.Play(sound, delay);
        return popup;

        IEnumerator Show()
        {
            if (delay > 0) yield return Wait.Seconds(delay);
            if (!activePopups.Contains(popup)) yield break;
            Backdrop.Node.Active = true;
            var wasLight = !Shade.Active;
            DimBehind();
            // What was left light until now darkens as softly as ever.
            if (wasLight && Shade.Active) Backdrop.Set(false);
            Backdrop.Open();
            panel.Node.Active = true;
            panel.Node.ToFront();
            panel.Motion.ClosedRotation = (World.Random.NextSingle() - 0.5f) * 8;
            panel.Appearing();
            panel.Motion.Set(false);
            panel.Motion.Open();
            yield return Wait.While(() => panel.Motion.IsPlaying);
            if (!activePopups.Contains(popup)) yield break;
            Guard.Get<ClickBeside>()?.Begin();
            StandsOpen.Tell(popup);
            panel.TotallyVisible();
        }
    }

    /// <summary>Closes the popup on top. Its answer is this button, once it has gone.</summary>
    public void ClosePopup(PopupButton button, int data = 0)
    {
        if (GetActivePopup() is { IsPage: true }) Sfx.Play("xButton");
        else PlayButton(button);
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

    private void CoverBehind()
    {
        if (!IsVisible()) return;
        if (isWide != WideSheet.IsShown)
        {
            isWide = !isWide;
            GetActive()!.SheetTurned();
        }
        DimBehind();
        Cover();
    }

    /// <summary>What leaves something free beside it can be left lying.</summary>
    private void Cover()
    {
        var free = GetActive()!.LeavesFree;
        Guard.Rect.Fill(left: free);
        Layers.Show(free > 0 ? LayerKind.Panel : LayerKind.Question, this, IsVisible, GoBack);
    }

    private void DimBehind()
    {
        Shade.Active = GetActive() is not { LeavesLight: true };
        if (LitPurse is not null) LitPurse.Active = GetActive() is { AsksForPrice: true, StaysLight.Side: 0 };
        var (side, foot) = GetActive()?.StaysLight ?? default;
        Shade.Rect.Fill(right: side, bottom: foot);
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
