namespace Gridwise.AppFrame;

/// <summary>The popup that shows help pages.</summary>
public sealed class HelpPages : NamedPopup<HelpPages>
{
    /// <summary>The pages that aren't about a kind of puzzle.</summary>
    private static string[] Magazine =>
        [
            "Gridwise",
            "cloud",
            "cloud-data",
            "cloud-conflict",
            .. Firebase_App.Available ? ["sign-in", "privacy-server"] : (string[])["privacy"],
            "terms",
            "About",
        ];

    private Action<Node> print = static _ => { };
    private bool isBeside;

    // Set by the scene.
    public ScrollView Pages { get; set; } = null!;

    /// <summary>Lays out a page in the scroll view.</summary>
    public Action<Node, IReadOnlyList<HelpText.Block>> Print { get; set; } = (_, _) => { };

    /// <summary>Lays out the list of all pages.</summary>
    public Action<Node, IReadOnlyList<Entry>> PrintList { get; set; } = (_, _) => { };

    /// <summary>An entry in the list, with the icon of its kind of puzzle.</summary>
    public readonly record struct Entry(string Page, string Title, string Sign);

    /// <summary>Opens the list of all pages: first those about the magazine, then the kinds of puzzle.</summary>
    public void ShowList() =>
        Open(content =>
            PrintList(
                content,
                [
                    .. Magazine.Select(static page => new Entry(page, TitleOf(page), "")),
                    .. PuzzleKinds
                        .Playable.Select(Kinds.CountsAs)
                        .Distinct()
                        .Select(static kind => new Entry(kind.ToString(), PuzzleDataManager.GetPuzzleName(kind), Kinds.Of(kind).Sign))
                        .OrderBy(static entry => entry.Title, StringComparer.Ordinal),
                ]
            )
        );

    /// <summary>Opens a page by its name. If it doesn't exist, the general page is shown.</summary>
    public void Show(string name)
    {
        var page = Read(name);
        if (page is null)
            World.Log.WarnOnce($"There is no help page named {name}.");
        Open(content => Print(content, page ?? Read("Gridwise") ?? []));
    }

    /// <summary>Turns the music off while the player is reading.</summary>
    public override void Setup(Popup popup) => Music.Mute();

    public override void Delete(Popup popup) => Music.Unmute();

    public void ListPressed()
    {
        Sfx.Play("SelectPuzzle");
        ShowList();
    }

    public void EntryPressed(string page)
    {
        Sfx.Play("SelectPuzzle");
        // The publisher may provide other versions of these pages.
        if (page.StartsWith("privacy", StringComparison.Ordinal) && PrivacyFlow.Instance is { } privacy)
            privacy.ShowPrivacyPolicy();
        else if (page == "terms" && PrivacyFlow.Instance is { } flow)
            flow.ShowTermsAndConditions();
        else
            Show(page);
    }

    public void WritePressed()
    {
        Sfx.Play("ButtonForward");
        Help.ShowConversation();
    }

    private static string TitleOf(string page) => Read(page)?.Find(static block => block.Kind == HelpText.Kind.Title).Words ?? page;

    /// <summary>On the wide layout, rules open beside the puzzle, which stays visible.</summary>
    public override bool LeavesLight => WideSheet.IsShown && (GameState.currentState == GameState.STATE.ShowingPuzzle || EventScreen.Open is not null);

    /// <summary>Leaves the board usable, so that the player can try out a rule at once.</summary>
    public override float LeavesFree => LeavesLight ? WideSheet.ToPage(WideDesk.Edge + WideDesk.Side, 0).X - World.View.Left : 0;

    protected override void OnFrame()
    {
        // The arrow keys scroll the text until the player clicks on the board.
        if (World.Input.Pointers.FirstOrDefault(static pointer => pointer.WasPressed) is { } pressed)
            Pages.IsText = pressed.Position.X - World.View.Left >= LeavesFree;
        // Close the rules when the puzzle beside them closes.
        if (isBeside && WideSheet.IsShown && !LeavesLight)
            PopupController.Instance2?.RemoveCustomPopup(this);
    }

    /// <summary>Builds the page again after the layout has changed, and restores the reading position.</summary>
    public override void SheetTurned()
    {
        var read = Pages.NormalisedY;
        PrintPage();
        Pages.NormalisedY = read;
    }

    private void PrintPage()
    {
        var content = Pages.Content!;
        content.DestroyChildren();
        print(content);
        Pages.StopMovement();
    }

    private void Open(Action<Node> page)
    {
        print = page;
        (isBeside, Pages.IsText) = (LeavesLight, true);
        PrintPage();
        // Opens on top of the current popup, which is shown again afterwards.
        if (PopupController.Instance2 is { } popups && popups.GetActive() != this)
            popups.ShowPage(this);
    }

    /// <summary>Reads the blocks of a page; null if it doesn't exist.</summary>
    public static List<HelpText.Block>? Read(string name)
    {
        // The name may come from a publisher's command, so it must not lead to another folder.
        var file = World.Localisation.Find("help", Path.GetFileName(name) + ".md");
        return File.Exists(file)
            ? HelpText.Read(
                PrivacyFlow
                    .Fill(File.ReadAllText(file))
                    .Replace("{version}", $"{App.version} ({VCSRevision.Value})", StringComparison.Ordinal)
                    .Replace("{folder}", World.Options.DataFolder, StringComparison.Ordinal)
            )
            : null;
    }

    public void ClosePressed() => Close(PopupButton.Continue);
}
