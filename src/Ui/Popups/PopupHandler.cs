namespace Gridwise.Ui.Popups;

/// <summary>The base class of all popup panels.</summary>
public abstract class PopupHandler : Component
{
    /// <summary>The animation that opens and closes the panel; set by the scene.</summary>
    public Tween Motion { get; set; } = null!;

    /// <summary>The popup that the panel is showing.</summary>
    protected Popup popup { get; private set; } = null!;

    internal void Prepare(Popup shown)
    {
        popup = shown;
        Setup(shown);
    }

    /// <summary>The answer that Escape gives. Null if the player has to choose a button.</summary>
    public virtual PopupButton? BackAnswer => PopupButton.Continue;

    /// <summary>The width at the right and the height at the bottom of the screen that aren't dimmed.</summary>
    public virtual (float Side, float Foot) StaysLight => default;

    /// <summary>Whether the screen behind isn't dimmed at all, so that the player can look at it.</summary>
    public virtual bool LeavesLight => false;

    /// <summary>The width at the left of the screen that can be used while the popup is open, for example for a board that it describes.</summary>
    public virtual float LeavesFree => 0;

    /// <summary>Whether the purse stays visible, so that the player sees what he can afford.</summary>
    public virtual bool AsksForPrice => false;

    /// <summary>Called when the player presses Escape or clicks beside the popup.</summary>
    public virtual void GoBack()
    {
        if (BackAnswer is { } answer)
            Close(answer);
    }

    /// <summary>Fills the panel before it is shown.</summary>
    public virtual void Setup(Popup popup) { }

    /// <summary>Called if the window changes between wide and tall while the popup is open.</summary>
    public virtual void SheetTurned() { }

    public virtual void Appearing() { }

    public virtual void TotallyVisible() { }

    public virtual void Closing() { }

    /// <summary>Called when the popup closes, by a button or because another one opens.</summary>
    public virtual void Delete(Popup popup) { }

    /// <summary>Closes the popup with this answer.</summary>
    protected void Close(PopupButton button, int data = 0) =>
        (PopupController.Instance2?.GetActive() == this ? PopupController.Instance2 : PopupController.Instance)?.ClosePopup(button, data);
}
