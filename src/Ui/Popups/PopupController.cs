using System.Collections;

namespace Gridwise.Ui.Popups;

/// <summary>Shows one popup at a time above a dimmed screen, and records which button was pressed.</summary>
public sealed partial class PopupController : Component
{
    /// <summary>Raised when a popup starts to open.</summary>
    public static readonly WorldEvent<Popup> Shown = new();

    /// <summary>Raised when a popup has reached its full size.</summary>
    public static readonly WorldEvent<Popup> StandsOpen = new();

    private static readonly LiveComponent<PopupController> First = new();
    private static readonly LiveComponent<PopupController> Second = new();

    private readonly Dictionary<WhichPopup, PopupHandler> panels = [];
    private readonly List<Popup> activePopups = [];
    private Popup? removing;
    private (PopupButton Button, int Data) report;
    private bool isWide;

    /// <summary>1 for the controller of normal popups, any other value for the one with the popups of the start and the new day.</summary>
    public int ID { get; set; } = 1;

    /// <summary>Fades the shade behind the popup.</summary>
    public required Tween Backdrop { get; init; }

    /// <summary>The shade itself.</summary>
    public required Node Shade { get; init; }

    /// <summary>Receives all presses outside the popup.</summary>
    public required Node Guard { get; init; }

    /// <summary>A second view of the purse above the shade. It is visible while a popup asks for a price.</summary>
    public Node? LitPurse { get; set; }

    public static PopupController? Instance => First.Value;

    public static PopupController? Instance2 => Second.Value;

    /// <summary>Whether a click beside the popup may close it. False if the player has entered text, which would be lost.</summary>
    private bool CanBeLeft =>
        removing is null && GetActive()?.Node.GetAllBelow<InputField>(inactiveToo: false).Exists(static input => input.Value.Length > 0) == false;

    /// <summary>Whether the shade stays when a popup closes, because another one follows.</summary>
    public bool FreezeBackdrop { get; set; }

    protected override void OnCreated()
    {
        (ID == 1 ? First : Second).Value = this;
        Guard.Add<CloseOnClickOutside>(beside => (beside.CanLeave, beside.Leave) = (() => CanBeLeft, GoBack));
        World.ViewChanged += CoverBehind;
    }

    protected override void OnDestroyed() => World.ViewChanged -= CoverBehind;

    /// <summary>Sets the panel that shows a popup; called by the scene.</summary>
    public void Register(WhichPopup which, PopupHandler panel)
    {
        panels[which] = panel;
        panel.Node.Active = false;
    }

    /// <summary>The panel that shows a popup, to set more data than <see cref="Popup"/> has.</summary>
    public T? Panel<T>(WhichPopup which)
        where T : PopupHandler => panels.GetValueOrDefault(which) as T;

    public bool IsVisible() => activePopups.Count > 0;

    public PopupHandler? GetActive() => activePopups.Count > 0 ? activePopups[0].popupHandler : null;

    public Popup? GetActivePopup() => activePopups.Count > 0 ? activePopups[0] : null;

    /// <summary>Shows a popup. If another one is open, it is closed at once.</summary>
    public Popup Display(Popup popup, string sound = "", float delay = 0)
    {
        if ((popup.popupHandler ??= panels.GetValueOrDefault(popup.type)) is not { } panel)
        {
            World.Log.Error($"There is no panel for the popup {popup.type}.");
            return popup;
        }
        Shown.Raise(popup);
        FinishRemoval();
        while (activePopups.Count > 0)
            Drop(activePopups[^1]);
        activePopups.Add(popup);
        popup.IsOpen = true;
        Guard.Get<CloseOnClickOutside>()?.Begin();
        isWide = WideSheet.IsShown;
        panel.Prepare(popup);
        // A popup with a sound has come by itself, and mustn't take a click or Escape that was meant for the page.
        // The others were opened by the player: there, a quick click on a button counts.
        var answers = panel.Node.Get<CanvasGroup>() ?? panel.Node.Add<CanvasGroup>();
        answers.Interactable = sound.Length == 0;
        Cover();
        Run(Show());
        if (sound.Length > 0)
            Sfx.Play(sound, delay);
        return popup;

        IEnumerator Show()
        {
            Backdrop.Node.Active = true;
            var wasLight = !Shade.Active;
            DimBehind();
            // If the last popup had no shade, fade it in.
            if (wasLight && Shade.Active)
                Backdrop.Set(false);
            Backdrop.Open();
            // The shade comes at once: until the popup is there, nothing behind it can be pressed.
            if (delay > 0)
                yield return Wait.Seconds(delay);
            if (!activePopups.Contains(popup))
                yield break;
            panel.Node.Active = true;
            panel.Node.ToFront();
            panel.Motion.ClosedRotation = Tilt(popup, 20, 45);
            panel.Appearing();
            panel.Motion.Set(false);
            panel.Motion.Open();
            yield return Wait.While(() => panel.Motion.IsPlaying);
            if (!activePopups.Contains(popup))
                yield break;
            answers.Interactable = true;
            Guard.Get<CloseOnClickOutside>()?.Begin();
            StandsOpen.Raise(popup);
            panel.TotallyVisible();
        }
    }

    /// <summary>Closes the popup in front. Its answer is set when it has disappeared.</summary>
    public void ClosePopup(PopupButton button, int data = 0)
    {
        if (GetActivePopup() is { IsPage: true })
            Sfx.Play("xButton");
        else
            PlayButton(button);
        if (activePopups.Count > 0)
            Remove(activePopups[^1], button, data);
    }

    /// <summary>Sets the popup's answer while it stays open.</summary>
    public void SendPopupMessage(PopupButton button)
    {
        PlayButton(button);
        if (activePopups.Count > 0)
            activePopups[^1].Report(button, 0);
    }

    public bool HideCurrentPopup()
    {
        if (activePopups.Count == 0)
            return false;
        Remove(activePopups[^1], PopupButton.None, 0);
        return true;
    }

    public bool RemoveCustomPopup(PopupHandler handler) => activePopups.Count > 0 && activePopups[^1].popupHandler == handler && HideCurrentPopup();

    public void HideBackdrop()
    {
        if (!FreezeBackdrop)
            return;
        FreezeBackdrop = false;
        if (!IsVisible())
            Backdrop.Close();
    }

    private void CoverBehind()
    {
        if (!IsVisible())
            return;
        if (isWide != WideSheet.IsShown)
        {
            isWide = !isWide;
            GetActive()!.SheetTurned();
        }
        DimBehind();
        Cover();
    }

    /// <summary>Blocks the screen behind the popup. If the popup leaves a part of the screen free, the player can ignore it.</summary>
    private void Cover()
    {
        var free = GetActive()!.LeavesFree;
        Guard.Rect.Fill(left: free);
        Layers.Show(free > 0 ? LayerKind.Panel : LayerKind.Question, this, IsVisible, GoBack);
    }

    private void DimBehind()
    {
        Shade.Active = GetActive() is not { LeavesLight: true };
        if (LitPurse is not null)
            LitPurse.Active = GetActive() is { AsksForPrice: true, StaysLight.Side: 0 };
        var (side, foot) = GetActive()?.StaysLight ?? default;
        Shade.Rect.Fill(right: side, bottom: foot);
    }

    private void GoBack()
    {
        if (GetActive() is { } panel && panel.Node.Get<CanvasGroup>()!.Interactable)
            panel.GoBack();
    }

    private static void PlayButton(PopupButton button) => Sfx.Play(button is PopupButton.No or PopupButton.Cancel ? "ButtonBack" : "ButtonForward");

    private void Remove(Popup popup, PopupButton button, int data)
    {
        // Ignore a second press while the popup is closing.
        if (removing == popup)
            return;
        FinishRemoval();
        removing = popup;
        report = (button, data);
        var panel = popup.popupHandler!;
        // Its other buttons could still take a price.
        panel.Node.Get<CanvasGroup>()!.Interactable = false;
        // A popup that is still opening goes back the way it came.
        if (!panel.Motion.IsPlaying)
            panel.Motion.ClosedRotation = Tilt(popup, 25, 60);
        panel.Closing();
        panel.Delete(popup);
        panel.Motion.Close();
        if (!FreezeBackdrop)
            Backdrop.Close();
        Run(Hide());

        IEnumerator Hide()
        {
            yield return Wait.While(() => panel.Motion.IsPlaying);
            if (removing == popup)
                FinishRemoval();
        }
    }

    /// <summary>Finishes closing the last popup. Called early if another one opens, so that the pressed button always counts.</summary>
    private void FinishRemoval()
    {
        if (removing is not { } popup)
            return;
        removing = null;
        var (button, data) = report;
        activePopups.Remove(popup);
        popup.popupHandler!.Node.Active = popup.IsOpen = false;
        popup.Report(button, data);
    }

    /// <summary>The angle from which a popup swings in, or to which it swings out, to either side. Pages are larger, and only tilt a little.</summary>
    private float Tilt(Popup popup, float least, float most)
    {
        var angle = popup.IsPage ? 4 * World.Random.NextSingle() : float.Lerp(least, most, World.Random.NextSingle());
        return World.Random.Next(2) == 0 ? -angle : angle;
    }

    private void Drop(Popup popup)
    {
        popup.popupHandler!.Delete(popup);
        popup.popupHandler.Node.Active = popup.IsOpen = false;
        activePopups.Remove(popup);
    }
}
