namespace Gridwise.Ui.Popups;

/// <summary>The base of every popup's panel.</summary>
public abstract class PopupHandler : Component
{
    /// <summary>Grows the panel and takes it away; set by the scene.</summary>
    public Tween Motion { get; set; } = null!;

    /// <summary>What the panel shows now.</summary>
    protected Popup popup { get; private set; } = null!;

    internal void Prepare(Popup shown)
    {
        popup = shown;
        Setup(shown);
    }

    /// <summary>The button that Escape presses; null when the player has to decide.</summary>
    public virtual PopupButton? BackAnswer => PopupButton.Continue;

    /// <summary>How much of the screen's right side and foot stays light behind it.</summary>
    public virtual (float Side, float Foot) StaysLight => default;

    /// <summary>What lies behind it stays light altogether, to be looked at.</summary>
    public virtual bool LeavesLight => false;

    /// <summary>How much of the screen's left side can be used while it is open, such as a board that it tells of.</summary>
    public virtual float LeavesFree => 0;

    /// <summary>The player's purse stays lit, so that he sees what he has.</summary>
    public virtual bool AsksForPrice => false;

    /// <summary>Escape was pressed.</summary>
    public virtual void GoBack()
    {
        if (BackAnswer is { } answer) Close(answer);
    }

    /// <summary>Fills the panel before it shows.</summary>
    public virtual void Setup(Popup popup) { }

    /// <summary>The window has turned from wide to tall or back while the popup is open.</summary>
    public virtual void SheetTurned() { }

    public virtual void Appearing() { }

    public virtual void TotallyVisible() { }

    public virtual void Closing() { }

    /// <summary>The popup goes, by a button or for another one.</summary>
    public virtual void Delete(Popup popup) { }

    /// <summary>Closes the panel with this answer.</summary>
    protected void Close(PopupButton button, int data = 0) =>
        (PopupController.Instance2?.GetActive() == this ? PopupController.Instance2 : PopupController.Instance)?.ClosePopup(button, data);
}
