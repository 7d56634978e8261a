using System.Collections;
using System.Globalization;
using ImGuiNET;

namespace Gridwise.PlayerServices;

/// <summary>Asks experienced players whether they like the magazine.
/// Those who do are sent to the page for reviews, the others to the letter to the help desk.</summary>
public sealed class AskForReview : Singleton<AskForReview>
{
    private const int MostTimes = 4;

    private static readonly TimeSpan Pause = TimeSpan.FromHours(24);

    private AskRecord record = new();

    /// <summary>The page for reviews. If it is null, nobody is asked.</summary>
    private static Uri? Page => WebBrowser.FindPage(Settings.ReviewAddress.Value);

    public bool CanShow() =>
        Page is { } page
        && Downloader.IsReachable(page)
        && Settings.Game_AskForReview.Value
        && !record.neverShow
        && TimesAsked < MostTimes
        && record.appVersion != App.version
        && !record.Waits(GameSaveManager.TimeNow(), Pause);

    /// <summary>Draws this class's part of the developer panel.</summary>
    internal void Draw()
    {
        CP.Text(
            string.Create(
                CultureInfo.InvariantCulture,
                $"Review: may be asked for: {CanShow()}; "
                    + $"asked {record.askCount} times, not again before {record.when:g}, written in {record.appVersion ?? "no version"}"
            )
        );
        ImGui.Checkbox("Never ask for a review", ref record.neverShow);
        if (ImGui.Button("Forget the review"))
            (record.appVersion, record.when, record.askCount) = (null, default, 0);
        if (!ImGui.Button("Ask for a review"))
            return;
        World.Developer.Visible = false;
        Show();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        record = GameSave_Cloud.PrepareObject<AskRecord>("AskForReview.1");
        MessageQueue.Add(MessageKind.Review, Ask);
    }

    /// <summary>How often the player was asked. After a review, counting starts again in the next version.</summary>
    private int TimesAsked => record.appVersion is { } reviewed && reviewed != App.version ? 0 : record.askCount;

    private Wait? Ask() =>
        AppHistory.Instance.GetDay() >= Settings.AdvertsFromDay.Value && GameSaveManager.Stats.PuzzlesCompleted >= Settings.ReviewFromPuzzle.Value && CanShow()
            ? Show()
            : null;

    private Wait? Show()
    {
        if (PopupController.Instance is not { } popups)
            return null;
        (record.askCount, record.appVersion) = (TimesAsked + 1, null);
        GameSave_Cloud.Save(record);
        Analytics.Record_InterstitialRequest("ask.review");
        var asked = popups.ShowAskForReview();
        Run(TakeAnswer(asked));
        return asked.Closed;
    }

    private IEnumerator TakeAnswer(Popup asked)
    {
        yield return asked.NextAnswer();
        switch (asked.Answer)
        {
            case PopupButton.Yes:
                record.appVersion = App.version;
                if (Page is { } page)
                    ScreenTransitions.ShowWebPage(page.AbsoluteUri);
                break;
            case PopupButton.No:
                record.neverShow = true;
                Help.Show("#feedback");
                break;
            default:
                record.when = GameSaveManager.TimeNow() + Pause;
                break;
        }
        GameSave_Cloud.Save(record);
    }
}
