namespace Gridwise.AppFrame;

/// <summary>The sheet that help pages are read on.</summary>
public sealed class HelpPages : NamedPopup<HelpPages>
{
    /// <summary>The pages that are on no kind of puzzle.</summary>
    private static string[] Magazine => ["Gridwise", "cloud", "cloud-data", "cloud-conflict", .. Firebase_App.Available ? ["sign-in", "privacy-server"] : (string[])["privacy"], "terms", "About"];

    private Action<Node> print = static _ => { };
    private bool isWide, isBeside;

    // Set by the scene.
    public ScrollView Pages { get; set; } = null!;

    /// <summary>Lays a page out on the scrolling sheet.</summary>
    public Action<Node, IReadOnlyList<HelpText.Block>> Print { get; set; } = (_, _) => { };

    /// <summary>Lays out the names of all pages.</summary>
    public Action<Node, IReadOnlyList<Entry>> PrintList { get; set; } = (_, _) => { };

    /// <summary>A page of the list, with the sign of its kind of puzzle.</summary>
    public readonly record struct Entry(string Page, string Title, string Sign);

    /// <summary>Opens the list of all pages: first those on the magazine, then the kinds of puzzle.</summary>
    public void ShowList() => Open(content => PrintList(content, [
        .. Magazine.Select(static page => new Entry(page, TitleOf(page), "")),
        .. PuzzleKinds.Playable.Select(Kinds.CountsAs).Distinct().Select(static kind => new Entry(kind.ToString(), PuzzleDataManager.GetPuzzleName(kind), Kinds.Of(kind).Sign)).OrderBy(static entry => entry.Title, StringComparer.Ordinal),
    ]));

    /// <summary>Opens a page by its name; one that is not written shows the general one.</summary>
    public void Show(string name)
    {
        var page = Read(name);
        if (page is null) World.Log.WarnOnce($"There is no help page named {name}.");
        Open(content => Print(content, page ?? Read("Gridwise") ?? []));
    }

    /// <summary>No music while the player reads.</summary>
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
        // A publisher may have pages of these of its own.
        if (page.StartsWith("privacy", StringComparison.Ordinal) && PrivacyFlow.Instance is { } privacy) privacy.ShowPrivacyPolicy();
        else if (page == "terms" && PrivacyFlow.Instance is { } flow) flow.ShowTermsAndConditions();
        else Show(page);
    }

    public void WritePressed()
    {
        Sfx.Play("ButtonForward");
        Help.ShowConversation();
    }

    private static string TitleOf(string page) => Read(page)?.Find(static block => block.Kind == HelpText.Kind.Title).Words ?? page;

    /// <summary>On the wide sheet the rules are read beside the very board they speak of.</summary>
    public override bool LeavesLight => WideSheet.IsShown && (GameState.currentState == GameState.STATE.ShowingPuzzle || EventScreen.Open is not null);

    /// <summary>Leaves the board free, so that the player can try a rule as soon as he has read it.</summary>
    public override float LeavesFree => LeavesLight ? WideSheet.ToPage(WideDesk.Edge + WideDesk.Side, 0).X - World.View.Left : 0;

    protected override void OnFrame()
    {
        // The arrows lead through the text until the player turns to the board.
        if (World.Input.Pointers.FirstOrDefault(static pointer => pointer.WasPressed) is { } pressed) Pages.IsText = pressed.Position.X - World.View.Left >= LeavesFree;
        // The solved board goes, and takes its rules along.
        if (isBeside && WideSheet.IsShown && !LeavesLight) PopupController.Instance2?.RemoveCustomPopup(this);
    }

    /// <summary>Prints the page anew for the other sheet, and goes on where the player was reading.</summary>
    private void FollowSheet()
    {
        if (!Node.Active || isWide == WideSheet.IsShown) return;
        var read = Pages.NormalisedY;
        PrintPage();
        Pages.NormalisedY = read;
    }

    protected override void OnCreated() => World.ViewChanged += FollowSheet;

    protected override void OnDestroyed() => World.ViewChanged -= FollowSheet;

    private void PrintPage()
    {
        isWide = WideSheet.IsShown;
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
        // It lies above the popup it was asked for from, which shows again afterwards.
        if (PopupController.Instance2 is { } popups && popups.GetActive() != this) popups.ShowPage(this);
    }

    /// <summary>The pieces of a page, or null for one that is not written.</summary>
    public static List<HelpText.Block>? Read(string name)
    {
        // A publisher's command names pages, too.
        var file = World.Localisation.Find("help", Path.GetFileName(name) + ".md");
        return File.Exists(file) ? HelpText.Read(PrivacyFlow.Fill(File.ReadAllText(file)).Replace("{version}", $"{App.version} ({VCSRevision.Value})", StringComparison.Ordinal)) : null;
    }

    public void ClosePressed() => Close(PopupButton.Continue);
}
