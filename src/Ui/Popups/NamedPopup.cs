namespace Gridwise.Ui.Popups;

/// <summary>A popup that others ask for by its type. It sleeps until it is wanted, so the scene names it.</summary>
public abstract class NamedPopup<T> : PopupHandler where T : NamedPopup<T>
{
    private static readonly LiveComponent<T> Live = new();

    public static T? instance { get => Live.Value; set => Live.Value = value; }
}
