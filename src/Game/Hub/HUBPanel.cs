using SkiaSharp;

namespace Gridwise.Hub;

/// <summary>A panel of the home screen. Closed, it shows a summary; opened, it fills the whole screen.</summary>
public sealed class HUBPanel : Component
{
    public required HUBScreen Screen { get; init; }

    /// <summary>Opens the panel: 0 is closed, 1 is open. Fades in the open panel's content; the screen moves the panel itself.</summary>
    public required Tween Motion { get; init; }

    public required float ClosedHeight { get; set; }

    /// <summary>The place of the closed panel on the wide sheet.</summary>
    public required SKRect WidePlace { get; init; }

    /// <summary>Whether the panel stays in its place on the wide sheet, so that only the additional content opens over the left part.</summary>
    public bool StaysInColumn { get; set; }

    public required Button CloseButton { get; init; }

    /// <summary>Content that is only visible in the open panel.</summary>
    public required Node OpenContent { get; init; }

    /// <summary>Content that is only visible in the closed panel.</summary>
    public Node? ClosedContent { get; set; }

    /// <summary>The background of the whole screen while the panel is open.</summary>
    public required Color Surroundings { get; init; }

    public required Color BarColor { get; init; }

    public bool PanelOpened => Motion.IsOpen;

    /// <summary>The eased progress of opening, from 0 to 1.</summary>
    public float Openness => Curve.Smooth.At(Motion.Progress);

    /// <summary>Raised when the panel begins to open or to close.</summary>
    public event Action? Opening,
        Closing;

    protected override void OnCreated()
    {
        Motion.CloseDone += ShowContent;
        ShowContent();
    }

    public void Open() => Go(true, true);

    public void OpenNow() => Go(true, false);

    public void Close(bool animated = true) => Go(false, animated);

    /// <summary>Called by the panel's close button.</summary>
    public void ClickedClose()
    {
        Sfx.Play("ButtonBack");
        Screen.CloseActivePanel();
    }

    /// <summary>Opens the panel if it is closed.</summary>
    public void Pressed()
    {
        if (PanelOpened)
        {
            if (StaysInColumn && WideSheet.IsShown)
                ClickedClose();
            return;
        }
        Sfx.Play("SelectPuzzle");
        Screen.Open(this);
    }

    /// <summary>Opens the panel, or closes it if it is open.</summary>
    public void Toggle()
    {
        if (PanelOpened)
            ClickedClose();
        else
            Pressed();
    }

    private void Go(bool open, bool animated)
    {
        if (PanelOpened != open)
            (open ? Opening : Closing)?.Invoke();
        if (!animated)
            Motion.Set(open);
        else if (open)
            Motion.Open();
        else
            Motion.Close();
        ShowContent();
    }

    private void ShowContent()
    {
        OpenContent.Active = PanelOpened || Motion.IsPlaying;
        // Like a popup, it takes no more presses while it closes.
        (OpenContent.Get<CanvasGroup>() ?? OpenContent.Add<CanvasGroup>()).Interactable = PanelOpened;
        if (ClosedContent is not null)
            ClosedContent.Active = !PanelOpened;
    }
}
