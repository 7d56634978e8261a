/*
 * Gives each tutorial step an explicit number, so that reordering the names changes no value;
 * Inactive, being 0, is also the default.
 */
namespace Gridwise.Engagement;

/// <summary>The current step of the tutorial.</summary>
public enum ActiveTutorial
{
    Inactive = 0,
    DailyPage = 1,
    HUB_ShowWelcome = 2,
    HUB_ShowMonthlyA = 3,
    HUB_ShowMonthlyB = 4,
    HUB_ShowMonthlyC = 5,
    HUB_ShowSpecialIssuesA = 6,
    HUB_ShowSpecialIssuesB = 7,
    HUB_ShowChallengesA = 8,
    HUB_ShowChallengesB = 9,
    HUB_ShowCompleted = 10,
}
