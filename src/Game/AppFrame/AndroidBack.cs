namespace Gridwise.AppFrame;

/// <summary>Escape goes one step back: it closes what lies on top, collects a reward, leaves a game, or folds the home screen.</summary>
public sealed class AndroidBack : Component
{
    protected override void OnFrame()
    {
        if (World.Input.WasPressed(Key.Escape)) GoBack();
    }

    private void GoBack()
    {
        if (ScreenTransitions.instance is not { } screens) return;
        if ((PopupController.Instance2?.IsVisible() == true ? PopupController.Instance2 : PopupController.Instance) is { } popups && popups.GetActive() is { } panel)
        {
            if (panel.BackAnswer is { } answer) popups.ClosePopup(answer);
            else if (panel is DailyRewardGW reward) reward.ContinueButtonPressed();
            return;
        }
        if (Tutorial.Instance is { ShowsGoal: true } tutorial) tutorial.Clicked_FivePuzzleToCompleteMessage();
        else if (World.Root.GetAllBelow<Header>(inactiveToo: false).Find(static header => header.MenuIsOpen) is { } header) header.MorePressed();
        else if (screens.notices is { } notices && notices.IsVisible()) notices.Clicked_Close();
        else if (EventScreen.Open is { } played) played.Clicked_Close();
        else if (CurrencyPanel.instance is { IsOpen: true } wallet) wallet.Close();
        else if (screens.screen_dailyPage?.OpenQuiz is { } quiz) quiz.Clicked_Close();
        else if (screens.playerProgressPanel is { IsOpen: true } progress) progress.ClickedClose();
        else if (GameState.currentState == GameState.STATE.ShowingPuzzleComplete) World.Focus.PressOffered();
        else if (World.Root.GetAllBelow<HelpMessage>(inactiveToo: false).Find(static helper => helper.IsExplaining) is { } explained) explained.HideMessage();
        else if (World.Root.GetAllBelow<AutoCompleteButton>(inactiveToo: false).Find(static button => button.MessageCard.Active) is { } lives) lives.HideMessage();
        else if (GameState.currentState == GameState.STATE.ShowingPuzzle) screens.ClickedLeaveGame();
        else if (Tutorial.Instance is { IsLeftWithEscape: true } tour) tour.StopTutorial();
        else if (GameState.currentState == GameState.STATE.ShowingHUB) screens.screen_HUB?.CloseActivePanel();
        else if (GameState.currentState == GameState.STATE.ShowingDailyPage) screens.GoHome();
    }
}
