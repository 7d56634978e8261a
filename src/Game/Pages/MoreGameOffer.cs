namespace Gridwise.Pages;

/// <summary>One thing that the magazine has to offer besides today's page.</summary>
public sealed class MoreGameOffer : Component
{
    private Action? open;

    // Set by the scene.
    public CanvasGroup Group { get; set; } = null!;
    public Text Title { get; set; } = null!;
    public Text Words { get; set; } = null!;
    public HUBSpecialIssue Cover { get; set; } = null!;
    public Icon Sign { get; set; } = null!;
    public RawImage Picture { get; set; } = null!;

    /// <summary>Tells of something that the player hasn't seen.</summary>
    public Node New { get; set; } = null!;

    /// <summary>Looks for what to offer now; null when there is nothing of its kind.</summary>
    public Func<Offer?> Find { get; set; } = null!;

    /// <summary>In seconds.</summary>
    public float Duration { get; set; } = 8;

    /// <summary>Shows what there is; false when there is nothing.</summary>
    public bool Fill()
    {
        if (Find() is not { } found) return false;
        (Title.Value, Words.Value, open) = (Text.Escape(found.Title), Text.Escape(found.Words), found.Open);
        Cover.Node.Active = found.Issue is not null;
        if (found.Issue is { } issue) Cover.Configure(issue);
        Sign.Node.Active = found is { Issue: null, Picture: null };
        Sign.Picture = found.Sign;
        Picture.Texture = found.Picture;
        Picture.Node.Active = found.Picture is not null;
        New.Active = found.IsNew;
        return true;
    }

    public void Clicked()
    {
        Sfx.Play("SelectPuzzle");
        New.Active = false;
        open?.Invoke();
    }

    /// <summary>A special issue that nobody has begun, or else all of them: the tile is never empty.</summary>
    public static Offer NewIssue() => ManageIssues.instance?.FindUnplayedSpecialIssue() is { } issue
        ? About(issue)
        : new(StringTable.Get("offer_issues"), StringTable.Get("offer_issues.how"), null, "star", static () => ScreenTransitions.instance?.ShowHUB(HUBMode.Specials, false));

    /// <summary>Leads to the first puzzle of a special issue.</summary>
    public static Offer About(Issue issue)
    {
        var type = issue.GetFirstPuzzle(out var id);
        return new(StringTable.Get("offer_issue"), issue.GetDisplayTitle(), issue, "", () => ScreenTransitions.instance?.SelectPageAndHilightPuzzle(issue, 0, type, id));
    }

    /// <summary>A kind of puzzle that the player hasn't tried.</summary>
    public static Offer? NewKind()
    {
        foreach (var type in GameSaveManager.Stats.GetUnplayedPuzzleTypes())
            if (PuzzleKinds.Find(type) is not null && ManageIssues.instance?.FindUnplayedInSpecials(type) is { issue: { } issue } place)
                return new(StringTable.Get("offer_kind", PuzzleDataManager.GetPuzzleName(type)), StringTable.Get("offer_kind.how"), null, PuzzleDataManager.GetPuzzleIcon(type),
                    () => ScreenTransitions.instance?.SelectPageAndHilightPuzzle(issue, place.page, place.type, place.ID));
        return null;
    }

    /// <summary>An event that is held now.</summary>
    public static Offer? Event() =>
        PuzzleEvents.Instance?.ActiveEvents.FirstOrDefault() is { } held
            ? new(held.Title, StringTable.Get("offer_event", held.BuildRemainingText()), null, "gift", () => ScreenTransitions.instance?.ShowHUB(HUBMode.Challenges, false)) : null;

    /// <summary>The publisher's other games, once there are some.</summary>
    public static Offer? OtherGames() => MoreGamesAssistant.Instance is { Games: [{ Picture: { } icon }, ..] games } others
        ? new(others.Title, string.Join(", ", games.Select(static game => game.Title).Where(static title => title.Length > 0).Take(3)), null, "", others.Show) { Picture = icon, IsNew = others.NotificationAvailable } : null;

    /// <param name="Issue">Its cover is the picture; without one, the sign is.</param>
    public sealed record Offer(string Title, string Words, Issue? Issue, string Sign, Action Open)
    {
        /// <summary>Takes the sign's place.</summary>
        public Texture? Picture { get; init; }

        public bool IsNew { get; init; }
    }
}
