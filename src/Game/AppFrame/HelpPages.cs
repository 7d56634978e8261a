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
        var folder = Path.Combine(World.Options.AssetFolder, "help");
        var file = Path.Combine(folder, name + ".md");
        if (!File.Exists(file))
        {
            World.Log.WarnOnce($"There is no help page named {name}.");
            file = Path.Combine(folder, "Gridwise.md");
        }
        var content = Pages.Content!;
        content.DestroyChildren();
        if (File.Exists(file)) Print(content, HelpText.Read(File.ReadAllText(file).Replace("{version}", $"{App.version} ({VCSRevision.Value})", StringComparison.Ordinal)));
        Pages.StopMovement();
        // It lies above the popup it was asked for from, which shows again afterwards.
        PopupController.Instance2?.ShowCustomPopup(Node, this);
    }

    public void ClosePressed() => Close("Continue");
}
