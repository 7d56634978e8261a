using SkiaSharp;

namespace Gridwise.Hub;

/// <summary>A panel of the home screen. Closed, it shows the most important; opened, it takes the whole screen.</summary>
public sealed class HUBPanel : Component
{
    public required HUBScreen Screen { get; init; }

    /// <summary>0 closed, 1 open. It fades what only an open panel shows; the screen moves the panel by it.</summary>
    public required Tween Motion { get; init; }

    public required float ClosedHeight { get; set; }

    /// <summary>Where it lies on the wide sheet while it is closed.</summary>
    public required SKRect WidePlace { get; init; }

    /// <summary>On the wide sheet it stays there, and only what an open panel adds lies over the left part.</summary>
    public bool StaysInColumn { get; set; }

    public required Button CloseButton { get; init; }

    /// <summary>What only an open panel shows.</summary>
    public required Node OpenContent { get; init; }

    /// <summary>What only a closed panel shows.</summary>
    public Node? ClosedContent { get; set; }

    /// <summary>The ground of the whole screen while the panel is open.</summary>
    public required Color Surroundings { get; init; }

    public required Color BarColor { get; init; }

    public bool PanelOpened => Motion.IsOpen;

    /// <summary>How far it is opened, softly.</summary>
    public float Openness => Curve.Smooth.At(Motion.Progress);

    /// <summary>Raised when it begins to open and to close.</summary>
    public event Action? Opening, Closing;

    protected override void OnCreated()
    {
        Motion.CloseDone += ShowContent;
        ShowContent();
    }

    public void Open() => Go(true, true);

    public void OpenNow() => Go(true, false);

    public void Close(bool animated = true) => Go(false, animated);

    /// <summary>The panel's own button for closing.</summary>
    public void ClickedClose()
    {
        Sfx.Play("ButtonBack");
        Screen.CloseActivePanel();
    }

    /// <summary>A press on a closed panel opens it.</summary>
    public void Pressed()
    {
        if (PanelOpened)
        {
            if (StaysInColumn && WideSheet.IsShown) ClickedClose();
            return;
        }
        Sfx.Play("SelectPuzzle");
        Screen.Open(this);
    }

    /// <summary>What opened it was pressed once more, or for the first time.</summary>
    public void Toggle()
    {
        if (PanelOpened) ClickedClose();
        else Pressed();
    }

    private void Go(bool open, bool animated)
    {
        if (PanelOpened != open) (open ? Opening : Closing)?.Invoke();
        if (!animated) Motion.Set(open);
        else if (open) Motion.Open();
        else Motion.Close();
        ShowContent();
    }

    private void ShowContent()
    {
        OpenContent.Active = PanelOpened || Motion.IsPlaying;
        if (ClosedContent is not null) ClosedContent.Active = !PanelOpened;
    }
}
