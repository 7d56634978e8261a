namespace Gridwise.Pages;

/// <summary>One of the offers shown on the tile with more to play.</summary>
public sealed class MoreGameOffer : Component
{
    private Action? open;

    // Set by the scene.
    public required CanvasGroup Group { get; init; }
    public required Text Title { get; init; }
    public required Text Words { get; init; }
    public required HUBSpecialIssue Cover { get; init; }
    public required Icon Sign { get; init; }
    public required RawImage Picture { get; init; }

    /// <summary>Shown if the player hasn't seen this yet.</summary>
    public required Node New { get; init; }

    /// <summary>Finds the current offer; null if there is none of this type.</summary>
    public required Func<Offer?> Find { get; init; }

    /// <summary>The time in seconds for which the offer is shown.</summary>
    public float Duration { get; set; } = 8;

    /// <summary>Updates the offer. False if there is none.</summary>
    public bool Fill()
    {
        if (Find() is not { } found)
            return false;
        (Title.Value, Words.Value, open) = (Text.Escape(found.Title), Text.Escape(found.Words), found.Open);
        Cover.Node.Active = found.Issue is not null;
        if (found.Issue is { } issue)
            Cover.Configure(issue);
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

    /// <summary>Offers a special issue that hasn't been begun. If there is none, offers all special issues, so that the tile is never empty.</summary>
    public static Offer NewIssue() =>
        ManageIssues.instance?.FindUnplayedSpecialIssue() is { } issue
            ? About(issue)
            : new(StringTable.Get("offer_issues"), StringTable.Get("offer_issues.how"), null, "star", static () =>
                ScreenTransitions.instance?.ShowHUB(HUBMode.Specials, false)
            );

    /// <summary>An offer that leads to the first puzzle of a special issue.</summary>
    public static Offer About(Issue issue)
    {
        var type = issue.GetFirstPuzzle(out var id);
        return new(StringTable.Get("offer_issue"), issue.GetDisplayTitle(), issue, "", () =>
            ScreenTransitions.instance?.SelectPageAndHilightPuzzle(issue, 0, type, id)
        );
    }

    /// <summary>Offers a kind of puzzle that the player hasn't tried.</summary>
    public static Offer? NewKind()
    {
        foreach (var type in GameSaveManager.Stats.GetUnplayedPuzzleTypes())
            if (PuzzleKinds.Find(type) is not null && ManageIssues.instance?.FindUnplayedInSpecials(type) is { issue: { } issue } place)
                return new(
                    StringTable.Get("offer_kind", PuzzleDataManager.GetPuzzleName(type)),
                    StringTable.Get("offer_kind.how"),
                    null,
                    PuzzleDataManager.GetPuzzleIcon(type),
                    () => ScreenTransitions.instance?.SelectPageAndHilightPuzzle(issue, place.page, place.type, place.ID)
                );
        return null;
    }

    /// <summary>Offers an event that is running.</summary>
    public static Offer? Event() =>
        PuzzleEvents.Instance?.ActiveEvents.FirstOrDefault() is { } held
            ? new(held.Title, StringTable.Get("offer_event", held.BuildRemainingText()), null, "gift", () =>
                ScreenTransitions.instance?.ShowHUB(HUBMode.Challenges, false)
            )
            : null;

    /// <summary>Offers the publisher's other games, if there are any.</summary>
    public static Offer? OtherGames() =>
        MoreGamesAssistant.Instance is { Games: [{ Picture: { } icon }, ..] games } others
            ? new(
                others.Title,
                string.Join(", ", games.Select(static game => game.Title).Where(static title => title.Length > 0).Take(3)),
                null,
                "",
                others.Show
            )
            {
                Picture = icon,
                IsNew = others.NotificationAvailable,
            }
            : null;

    /// <param name="Issue">The issue whose cover is shown. Without one, the icon is shown.</param>
    public sealed record Offer(string Title, string Words, Issue? Issue, string Sign, Action Open)
    {
        /// <summary>A picture to show instead of the icon.</summary>
        public Texture? Picture { get; init; }

        public bool IsNew { get; init; }
    }
}
