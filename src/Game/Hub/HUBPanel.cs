namespace Gridwise.Hub;

/// <summary>A panel of the home screen. Closed, it shows the most important; opened, it takes the whole screen.</summary>
public sealed class HUBPanel : Component
{
    // Set by the scene.
    public HUBScreen Screen { get; set; } = null!;

    /// <summary>0 closed, 1 open. It fades what only an open panel shows; the screen moves the panel by it.</summary>
    public Tween Motion { get; set; } = null!;

    public float ClosedHeight { get; set; }

    /// <summary>What only an open panel shows.</summary>
    public Node OpenContent { get; set; } = null!;

    /// <summary>What only a closed panel shows.</summary>
    public Node? ClosedContent { get; set; }

    /// <summary>The ground of the whole screen while the panel is open.</summary>
    public Color Surroundings { get; set; }

    public Color BarColor { get; set; } = Theme.Blue;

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
        if (PanelOpened) return;
        Sfx.Play("SelectPuzzle");
        Screen.Open(this);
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
