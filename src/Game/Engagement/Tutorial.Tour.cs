using System.Collections;
using System.Numerics;

namespace Gridwise.Engagement;

/// <summary>The tour of the home screen. It explains one panel after the other, and blocks input to everything else.
/// If it is interrupted, it starts again at the next visit.</summary>
public sealed partial class Tutorial
{
    // Set by the scene.
    public ToolTipPopup hub_ToolTip { get; set; } = null!;
    public ToolTipPopup hub_ToolTipClick { get; set; } = null!;

    /// <summary>Ends the tour. Shown beside the button that continues it.</summary>
    public Button hub_Leave { get; set; } = null!;

    /// <summary>The arrow that opens the panel being explained.</summary>
    public Button hub_Arrow { get; set; } = null!;

    /// <summary>Covers the home screen below its header during the tour. Clicking it continues the tour.</summary>
    public Button hub_Cover { get; set; } = null!;

    /// <summary>Repeats the current explanation, and the view of the window for which it was laid out.</summary>
    private Action? said;
    private SkiaSharp.SKRect saidIn;

    private static HUBScreen? Hub => ScreenTransitions.instance?.screen_HUB;

    public static void Entering_HUB()
    {
        if (Instance is not { } tutorial)
            return;
        tutorial.DisableDPTutorial();
        if (tutorial.hubShown)
            return;
        tutorial.dp_ToolTip.Kill();
        tutorial.Active = ActiveTutorial.HUB_ShowWelcome;
        tutorial.hub_Cover.Node.Active = true;
        Hub?.DisableInput(null);
        GameSaveManager.tasks.BuildTasks();
        Hub?.LinkSuggestionsToTasks(false);
        Layers.Show(LayerKind.Panel, tutorial.hub_ToolTip, IsHUBTutorialActive, tutorial.GoBack);
    }

    /// <summary>Starts the tour of the home screen. With "force", also for players who have seen it.</summary>
    public static void StartHUB(bool force)
    {
        if (Instance is not { } tutorial || !force && tutorial.hubShown || !Settings.Game_Tutorial.Value)
            return;
        tutorial.hubShown = false;
        if (GameState.currentState != GameState.STATE.ShowingHUB)
            return;
        Entering_HUB();
        Entered_HUB();
    }

    /// <summary>Interrupts the tutorial. It starts again later.</summary>
    public void Cancel()
    {
        if (Active == ActiveTutorial.DailyPage)
            DisableDPTutorial();
        else
            DisableHUBTutorial();
    }

    public static void Entered_HUB()
    {
        if (Instance is { Active: ActiveTutorial.HUB_ShowWelcome } tutorial)
            tutorial.Run(tutorial.Begin());
    }

    /// <summary>Waits until the daily reward was collected, and then starts the tour.</summary>
    private IEnumerator Begin()
    {
        if (ScreenTransitions.DailyRewardAvailable(false))
        {
            yield return null;
            yield return Wait.While(static () => Layers.AwaitAnswer);
        }
        if (Active == ActiveTutorial.HUB_ShowWelcome)
            Explain("welcome", 1584, 440, ActiveTutorial.HUB_ShowWelcome);
    }

    public static void Exiting_HUB() => Instance?.DisableHUBTutorial();

    public static void PanelOpened()
    {
        if (Instance is not { } tutorial)
            return;
        switch (tutorial.Active)
        {
            case ActiveTutorial.HUB_ShowMonthlyA:
                tutorial.Explain("calendar.open", 1564, 460, ActiveTutorial.HUB_ShowMonthlyB);
                break;
            case ActiveTutorial.HUB_ShowSpecialIssuesA:
                tutorial.Explain("specials.open", 1376, 640, ActiveTutorial.HUB_ShowSpecialIssuesB);
                break;
            case ActiveTutorial.HUB_ShowChallengesA:
                tutorial.Explain("suggestions.open", 1420, 560, ActiveTutorial.HUB_ShowChallengesB);
                break;
        }
    }

    public static void PanelClosed()
    {
        if (Instance is not { } tutorial || Hub is not { } hub)
            return;
        switch (tutorial.Active)
        {
            case ActiveTutorial.HUB_ShowMonthlyC:
                hub.ScreenHeader?.FlashHUBButton(false);
                tutorial.hub_Cover.AnswersEnter = false;
                tutorial.Point("specials", hub.panel_Specials, ActiveTutorial.HUB_ShowSpecialIssuesA);
                break;
            case ActiveTutorial.HUB_ShowSpecialIssuesB:
                tutorial.Point("suggestions", hub.panel_Challenges, ActiveTutorial.HUB_ShowChallengesA);
                break;
        }
    }

    /// <summary>Called when the player has closed an explanation.</summary>
    public static void ToolTipHidden()
    {
        if (Instance is not { } tutorial || Hub is not { } hub)
            return;
        switch (tutorial.Active)
        {
            case ActiveTutorial.HUB_ShowWelcome:
                tutorial.Point("calendar", hub.panel_Monthly, ActiveTutorial.HUB_ShowMonthlyA);
                break;
            case ActiveTutorial.HUB_ShowMonthlyB:
                tutorial.PointHome();
                break;
            case ActiveTutorial.HUB_ShowSpecialIssuesB:
                hub.HUBButtonClicked();
                break;
            case ActiveTutorial.HUB_ShowChallengesB:
                tutorial.hubShown = tutorial.dailyPageShown = true;
                Remember(HUBShown, DailyPageShown);
                tutorial.Explain("end", 300, 520, ActiveTutorial.HUB_ShowCompleted);
                hub.HUBButtonClicked();
                break;
            case ActiveTutorial.HUB_ShowCompleted:
                tutorial.DisableHUBTutorial();
                break;
        }
    }

    /// <summary>Escape ends the tour. If the tour asks the player to close the panel, Escape does that.</summary>
    private void GoBack()
    {
        if (Active == ActiveTutorial.HUB_ShowMonthlyC)
            Hub?.CloseActivePanel();
        else
            StopTutorial();
    }

    /// <summary>Ends the tour at any step.</summary>
    public void DisableHUBTutorial()
    {
        if (!IsHUBTutorialActive())
            return;
        Active = ActiveTutorial.Inactive;
        hub_Cover.Node.Active = hub_Cover.AnswersEnter = false;
        Hub?.ScreenHeader?.FlashHUBButton(false);
        hub_ToolTip.Kill();
        hub_ToolTipClick.Kill();
        hub_Arrow.Node.Active = false;
        Hub?.HUBButtonClicked();
        Hub?.EnableInput();
        Analytics.Record_TutorialEnd();
    }

    /// <summary>Lays the tour out again after the window has changed. On the other sheet, the explanations are in other places.</summary>
    public void PlaceTour()
    {
        if (WideSheet.IsShown)
            hub_Cover.Rect.Place(World.View.Left, World.View.Top, World.View.Width, World.View.Height);
        else
            hub_Cover.Rect.Place(0, Theme.HeaderHeight, World.Width, World.Height + World.Longer - Theme.HeaderHeight);
        if (IsHUBTutorialActive() && saidIn != World.View)
            said?.Invoke();
    }

    private void Remember(Action saying) => (said, saidIn) = (saying, World.View);

    /// <summary>The text for the current sheet, if there are two versions.</summary>
    private static string Words(string words) =>
        StringTable.Get($"tutorial_hub.{words}{(WideSheet.IsShown && words is ("calendar.close" or "end") ? ".wide" : "")}");

    /// <summary>Shows an explanation in the middle, with a button to continue.</summary>
    private void Explain(string words, float top, float height, ActiveTutorial next)
    {
        const float width = 980;
        const float wideFoot = 1464;
        Remember(() => Explain(words, top, height, next));
        Active = next;
        hub_ToolTipClick.Kill();
        hub_Arrow.Node.Active = false;
        Hub?.DisableInput(null);
        var place = WideSheet.IsShown
            ? new Vector2(PanelLayer.HomeLeft + (PanelLayer.Side - width) / 2, wideFoot - height)
            : new((World.Width - width) / 2, next == ActiveTutorial.HUB_ShowCompleted ? top : top + World.Longer);
        hub_ToolTip.Show(place, new(width, height), ToolTipPopup.ArrowLocation.None, 0, Words(words));
        hub_Leave.Node.Active = next != ActiveTutorial.HUB_ShowCompleted;
        hub_ToolTip.button.Rect.X = hub_Leave.Node.Active ? -hub_Leave.Rect.X : 0;
        hub_ToolTip.ShowButton(true, StringTable.Get(next == ActiveTutorial.HUB_ShowCompleted ? "tutorial_done" : "tutorial_next"));
    }

    /// <summary>Shows an explanation above a panel, with an arrow that opens it.</summary>
    private void Point(string words, HUBPanel panel, ActiveTutorial next)
    {
        const float width = 900;
        const float height = 130;
        const float margin = 40;
        const float arrow = 120;
        const float overlap = 12;
        Remember(() => Point(words, panel, next));
        Active = next;
        opens = panel;
        hub_Arrow.Node.Active = true;
        var sign = hub_Arrow.Node.GetBelow<Icon>()!;
        var isBeside = WideSheet.IsShown && panel.WidePlace.Left > PanelLayer.Side;
        sign.Picture = isBeside ? "right" : "down";
        if (isBeside)
        {
            // There is no space above a panel in the column, so put the explanation beside it.
            var (left, middle) = (panel.WidePlace.Left - arrow + overlap, panel.WidePlace.MidY);
            hub_Arrow.Rect.Place(left, middle - arrow / 2, arrow, arrow);
            hub_ToolTipClick.Show(new(left - margin - width, middle - height / 2), new(width, height), ToolTipPopup.ArrowLocation.Right, 0, Words(words));
            return;
        }
        var (top, centre) = WideSheet.IsShown ? (panel.WidePlace.Top, panel.WidePlace.MidX) : (Hub!.TopWhenClosed(panel), World.Width / 2);
        hub_Arrow.Rect.Place(centre - arrow / 2, top - arrow + overlap, arrow, arrow);
        hub_ToolTipClick.Show(
            new(centre - width / 2, top - arrow + overlap - height - margin),
            new(width, height),
            ToolTipPopup.ArrowLocation.Bottom,
            0,
            Words(words)
        );
    }

    /// <summary>Clicking outside does what the tour is waiting for.</summary>
    public void Hasten()
    {
        // The cover also lies over the panel's close button. Clicking that closes the panel, as explained.
        if (
            Active == ActiveTutorial.HUB_ShowMonthlyC
            && World.Input.Pointers.Any(static pointer => Hub!.panel_Monthly.CloseButton.Rect.Contains(pointer.Position))
        )
            Hub!.HUBButtonClicked();
        else if (hub_ToolTip.MessageBox.Active)
            hub_ToolTip.Hasten();
        else if (hub_ToolTipClick is { IsVisible: true, autoTeletype.IsWriting: true })
            hub_ToolTipClick.Hasten();
        else if (hub_Arrow.Node.Active)
            OpenPanel();
        else if (Active == ActiveTutorial.HUB_ShowMonthlyC)
            Hub?.HUBButtonClicked();
    }

    private HUBPanel? opens;

    /// <summary>Called when the arrow is clicked.</summary>
    public void OpenPanel() => opens?.Pressed();

    private void PointHome()
    {
        Remember(PointHome);
        Active = ActiveTutorial.HUB_ShowMonthlyC;
        hub_Cover.AnswersEnter = hub_Cover.TakesFocus = WideSheet.IsShown;
        var header = Hub?.ScreenHeader;
        Hub?.DisableInput(header?.Node);
        header?.FlashHUBButton(true);
        // On the wide sheet, point to the panel's close button instead.
        var (left, top, tip) = WideSheet.IsShown ? (576, 170, 1414) : (32f, 190f, header?.hubButton?.Node.Centre.X ?? 0);
        hub_ToolTipClick.Show(new(left, top), new(900, 150), ToolTipPopup.ArrowLocation.Top, tip - left - 450, Words("calendar.close"));
    }
}
