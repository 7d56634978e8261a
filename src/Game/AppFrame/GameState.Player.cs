using System.Collections;

namespace Gridwise.AppFrame;

/// <summary>Connects the events of the save and the content with the screens that react to them. The wallet has its own listeners.</summary>
public sealed partial class GameState
{
    /// <summary>How many seconds the wallet shows that another computer has changed it.</summary>
    private const float SignTime = 4;

    private bool purseCame;

    private void FollowPlayer()
    {
        PlayerActivity.Current = new Answers();
        GameSaveManager.AskForSave.Value = AskForSave;
        DayHasChanged += static _ => RemotePuzzleContent_Manager.KeepUp();

        GameSaveManager.Opened.Listen(this, SaveHasOpened);
        GameSaveManager.NewsTaken.Listen(this, NewsHaveCome);
        GameSaveManager.PurseCame.Listen(this, () =>
        {
            CurrencyPanel.instance?.ShowCloudUpdating(SignTime);
            purseCame = true;
        });
        MessageQueue.Add(MessageKind.Letter, TellOfPurse);
        GameSaveManager.PuzzleCame.Listen(this, puzzle => RemotePuzzleSaveChanged(puzzle.Type, puzzle.ID));
        GameSaveManager.EventProgressed.Listen(this, PuzzleEvents.MergeProgress);
        GameSaveManager.SnippetSolved.Listen(this, static date => Screens?.screen_dailyPage?.RevealSnippet(true, date));
        CloudSaveManager.MovedTo.Listen(this, HelpshiftAssistant.MoveTo);

        GameSaveManager.SecondPassed.Listen(this, static () => Screens?.screen_ActiveGame?.Tick());
        GameSaveManager.BoostEnded.Listen(this, static () => Screens?.screen_HUB?.challenges.BoostEnded());
        GameSaveManager.OptionsChanged.Listen(this, TellGames);
        GameSaveManager.Message.Listen(this, static message => MessageQueue.Enqueue(message.Title, message.Text));
        Statistics.PuzzleCounted.Listen(this, AppsFlyerAssistant.RecordPuzzleComplete);
        Statistics.PointsCounted.Listen(this, static () =>
        {
            Screens?.playerProgressPanel?.UpdateStats();
            Screens?.playerProgressPanel?.UpdateXP(false);
        });
        PuzzleReward.LevelReached.Listen(this, AchievementEarned.Announce);

        GameSaveManager.PuzzleHidden.Listen(this, puzzle => Hidden_Puzzle(puzzle.Type, puzzle.ID));
        GameSaveManager.IssueHidden.Listen(this, Hidden_Issue);
        GameSaveManager.SnippetHidden.Listen(this, Hidden_Snippet);
        GameSaveManager.NoticesRemoved.Listen(this, static codes => Screens?.notices?.RemoveNotices(codes.First, codes.Last));
        Firebase_Database.NoLongerTester.Listen(this, static () => Screens?.notices?.RemoveTestNotices());
        PuzzleDataManager.SettingsCame.Listen(this, PuzzleEvents.ContentChanged);
        PuzzleDataManager.SettingsCame.Listen(this, static () => Screens?.notices?.ContentChanged());
        PuzzleDataManager.SettingsCame.Listen(this, Gifts.ContentChanged);
        PuzzleDataManager.SettingsCame.Listen(this, static () => TellGames(GameSaveManager.SettingsChanged.HelperCosts));
        ManageIssues.Replaced.Listen(this, static print =>
        {
            if (DailyPageScreen.ActiveIssue == print.Older)
                DailyPageScreen.instance?.ClearCurrentPage();
            PuzzleEvents.IssueChanged(print.Older, print.Newer);
        });
        RemotePuzzleContent_Manager.EventAdjusted.Listen(this, static change =>
            PuzzleEvents.RemotelyAdjustedEvent(Firebase_Database.TestDevice, change.ID, change.Record)
        );
        RemotePuzzleContent_Manager.IssueWaits.Listen(this, static id =>
        {
            if (id is null)
                Screens?.HideIssueUpdating();
            else if (DailyPageScreen.ActiveIssue is { } open && open.dbID == id)
                Screens?.ShowIssueUpdating(!open.HasDate);
        });
    }

    private static void TellGames(GameSaveManager.SettingsChanged changed) => Screens?.canvas?.Broadcast(nameof(GameView<>.GlobalSettingsChanged), changed);

    private static void SaveHasOpened()
    {
        Music.OnMusicVolumeChanged(GameSaveManager.MusicVolume);
        Sfx.OnVolumeChanged(GameSaveManager.SFXVolume);
        Tutorial.Configure();
        if (CloudSaveManager.HasChangedSave)
            MessageQueue.Enqueue(
                StringTable.Get("restore_complete"),
                StringTable.Get(
                    "restore_complete.text",
                    CloudDataFailedAutoMerge.Summary(GameSaveManager.instance!.local_lastsave_date, GameSaveManager.Coins, GameSaveManager.Tokens)
                )
            );
    }

    private static void NewsHaveCome(GameSaveManager.SettingsChanged changed)
    {
        Tutorial.SaveHasCome();
        if (changed.HasFlag(GameSaveManager.SettingsChanged.MusicVolume))
            Music.OnMusicVolumeChanged(GameSaveManager.MusicVolume);
        if (changed.HasFlag(GameSaveManager.SettingsChanged.SoundFXVolume))
            Sfx.OnVolumeChanged(GameSaveManager.SFXVolume);
        TellGames(changed);
        if (changed != GameSaveManager.SettingsChanged.Nothing)
            Screens?.screen_HUB?.RemotelyUpdated();
    }

    /// <summary>Asks the player which of two saves to keep, even in a puzzle: they may be playing in a save that they will give up.</summary>
    private static IEnumerator AskForSave()
    {
        // The question would replace an open popup, such as a letter to the help desk.
        yield return Wait.While(static () => PopupController.Instance2?.IsVisible() == true);
        yield return CloudDataFailedAutoMerge.Ask(GameSaveManager.instance!);
    }

    /// <summary>Tells the player once that another computer has changed the balances, after they have left the puzzle.</summary>
    private Wait? TellOfPurse()
    {
        if (!purseCame)
            return null;
        purseCame = false;
        return CloudDataChanged.instance?.Show();
    }

    private sealed class Answers : PlayerActivity
    {
        public override bool HasPlayedBefore => LoadGridwise.HasPreviouslyBooted;
        public override bool IsConfigured => LoadGridwise.GameConfigured;
        public override bool IsPlaying => LoadGridwise.GamePlaying;

        /// <summary>During the tour of the home screen, the player counts as idle, too: somebody who knows it from another computer doesn't have to finish the
        /// tour first.</summary>
        public override bool IsQuiet => HandsRest || idleDuration > Quiet && Tutorial.IsTourInFront;
        public override float Rest => idleDuration;
        public override bool IsGuided => Tutorial.IsActive;
        public override bool IsAtFirstPages => Tutorial.IsDailyPageTutorialActive();
        public override TileRecord.PuzType Origin => instance?.ActivePuzType ?? TileRecord.PuzType.Unknown;

        public override bool CanUpdateIssue(int id) => GameState.CanUpdateIssue(id);

        public override void AfterLanding(Action then) => RewardController.OnCompleted(then);
    }
}
