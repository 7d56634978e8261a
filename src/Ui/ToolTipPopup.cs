using System.Numerics;

namespace Gridwise.Ui;

/// <summary>A speech bubble that points at something and shows its message letter by letter. It can close by itself, and have a button.</summary>
public sealed class ToolTipPopup : Component
{
    public enum ArrowLocation
    {
        None = 0,
        Top = 1,
        Bottom = 2,
        Left = 3,
        Right = 4,
    }

    private Action? buttonClickedAction;
    private float visibleDuration;
    private bool read;
    private ArrowLocation arrow;

    // Set by the scene. The box is inactive while no tooltip is shown.
    public required Node MessageBox { get; init; }
    public required Node Arrow_Top { get; init; }
    public required Node Arrow_Bottom { get; init; }
    public required Node Arrow_Right { get; init; }
    public required Text Message { get; init; }
    public required cwAutoTeletype autoTeletype { get; init; }
    public required Tween Fade { get; init; }
    public required Button button { get; init; }
    public required Text ButtonWords { get; init; }

    /// <summary>The height that the message leaves free for the button.</summary>
    public float ButtonRoom { get; set; }

    /// <summary>Raised when the tooltip has closed, because the player has dismissed it or its time was over.</summary>
    public event Action? Hidden;

    /// <summary>Whether it has opened completely and takes presses.</summary>
    public bool IsVisible => MessageBox.Active && Fade is { IsOpen: true, IsPlaying: false };

    /// <summary>Shows a message in a box with this top left corner and size, y downwards. Calling it again with the same timed message hides that.</summary>
    /// <param name="offset">The arrow's distance from the centre of the box.</param>
    /// <param name="duration">The seconds until it closes; 0 to stay open.</param>
    public void Show(Vector2 position, Vector2 size, ArrowLocation arrowLoc, float offset, string message, float duration = 0)
    {
        var place = MessageBox.Rect.AnchoredPosition;
        Place(position, size, offset);
        if (IsVisible && visibleDuration > 0 && arrow == arrowLoc && Message.Value == message && MessageBox.Rect.AnchoredPosition == place)
        {
            Hide();
            return;
        }
        Node.ToFront();
        (visibleDuration, arrow) = (duration, arrowLoc);
        ShowButton(false);
        Arrow_Top.Active = arrowLoc == ArrowLocation.Top;
        Arrow_Bottom.Active = arrowLoc == ArrowLocation.Bottom;
        Arrow_Right.Active = arrowLoc == ArrowLocation.Right;
        SetMessage(message);
        StopTimer(autoHide);
        if (duration > 0)
            CallLater(autoHide, duration);
    }

    /// <summary>Moves the tooltip together with what it points at.</summary>
    public void Place(Vector2 position, Vector2 size, float offset)
    {
        MessageBox.Rect.Place(position.X, position.Y, size.X, size.Y);
        Arrow_Top.Rect.X = Arrow_Bottom.Rect.X = offset;
    }

    /// <summary>Changes the message, and shows the tooltip if it is hidden.</summary>
    public void SetMessage(string message)
    {
        Message.Value = message;
        if (IsVisible)
        {
            autoTeletype.Commence();
            return;
        }
        autoTeletype.SetToStart();
        if (!MessageBox.Active)
            Fade.Set(false);
        MessageBox.Active = true;
        Fade.Open();
    }

    /// <summary>Shows or hides the button. Without an action, the button closes the tooltip.</summary>
    public void ShowButton(bool show, string message = "", Action? action = null)
    {
        buttonClickedAction = action;
        if (button.Node.Active != show)
            Message.Rect.OffsetMin += new Vector2(0, show ? ButtonRoom : -ButtonRoom);
        button.Node.Active = button.Interactable = show;
        if (message.Length > 0)
            ButtonWords.Value = message;
    }

    /// <summary>Speeds the tooltip up after a press on its words: first the rest of the message appears, and the next press closes it.
    /// If the button does more than that, only the button itself does it, as it may cost coins.</summary>
    public void Hasten()
    {
        if (!IsVisible)
            return;
        if (autoTeletype.IsWriting)
            autoTeletype.Finish();
        else if (buttonClickedAction is null && button is { Interactable: true, Node.Active: true })
            ButtonClicked();
    }

    public void Hide()
    {
        if (MessageBox.Active)
            Fade.Close();
    }

    /// <summary>Hides the tooltip at once, without raising an event.</summary>
    public void Kill()
    {
        StopTimer(autoHide);
        (visibleDuration, read) = (0, false);
        Fade.Set(false);
        MessageBox.Active = false;
    }

    public void ButtonClicked()
    {
        button.Interactable = false;
        if (buttonClickedAction is { } action)
            action();
        else
        {
            Sfx.Play("ButtonForward");
            read = true;
            Hide();
        }
    }

    protected override void OnCreated()
    {
        Fade.OpenDone += () => autoTeletype.Commence();
        Fade.CloseDone += Gone;
        button.Clicked += ButtonClicked;
    }

    private void autoHide()
    {
        button.Interactable = false;
        Hide();
    }

    private void Gone()
    {
        MessageBox.Active = false;
        if (visibleDuration <= 0 && !read)
            return;
        (visibleDuration, read) = (0, false);
        Hidden?.Invoke();
    }
}
