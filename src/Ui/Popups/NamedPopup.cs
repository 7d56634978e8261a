namespace Gridwise.Ui.Popups;

/// <summary>A popup that other code finds by its type. It is inactive until it is shown, so the scene has to set the instance.</summary>
public abstract class NamedPopup<T> : PopupHandler
    where T : NamedPopup<T>
{
    private static readonly LiveComponent<T> Live = new();

    public static T? instance
    {
        get => Live.Value;
        set => Live.Value = value;
    }
}
