namespace Gridwise.AppFrame;

/// <summary>The sheet that help pages are read on.</summary>
public sealed class HelpPages : PopupHandler
{
    private static readonly LiveComponent<HelpPages> Live = new();

    /// <summary>The one sheet; it sleeps until it is wanted, so the scene names it.</summary>
    public static HelpPages? instance { get => Live.Value; set => Live.Value = value; }

    // Set by the scene.
    public ScrollView Pages { get; set; } = null!;

    /// <summary>Lays a page out on the scrolling sheet.</summary>
    public Action<Node, IReadOnlyList<HelpText.Block>> Print { get; set; } = (_, _) => { };

    /// <summary>Opens a page by its name; one that is not written shows the general one.</summary>
    public void Show(string name)
    {
        var page = Read(name);
        if (page is null) World.Log.WarnOnce($"There is no help page named {name}.");
        var content = Pages.Content!;
        content.DestroyChildren();
        Print(content, page ?? Read("Gridwise") ?? []);
        Pages.StopMovement();
        // It lies above the popup it was asked for from, which shows again afterwards.
        PopupController.Instance2?.ShowCustomPopup(this);
    }

    /// <summary>The pieces of a page, or null for one that is not written.</summary>
    public static List<HelpText.Block>? Read(string name)
    {
        var file = World.Localisation.Find("help", name + ".md");
        return File.Exists(file) ? HelpText.Read(File.ReadAllText(file).Replace("{version}", $"{App.version} ({VCSRevision.Value})", StringComparison.Ordinal)) : null;
    }

    public void ClosePressed() => Close(PopupButton.Continue);
}
