using System.Collections;
using System.Globalization;

namespace Gridwise.AppFrame;

/// <summary>The reward for opening the magazine on a new day, with the current streak.</summary>
public sealed class DailyRewardGW : PopupHandler
{
    private int num_days = 1;
    private int max_days = 5;
    private bool collectedRewards;
    private bool left;

    // Set by the scene.
    public Text Title { get; set; } = null!;
    public Text todaysDate { get; set; } = null!;
    public Text consecutiveDays { get; set; } = null!;
    public Text reward { get; set; } = null!;
    public Node tokenRT { get; set; } = null!;
    public Button continueButton { get; set; } = null!;

    /// <summary>One marker for each day of the streak, in order.</summary>
    public IReadOnlyList<Panel> Days { get; set; } = [];

    public void SetStreak(int days, int longest) => (num_days, max_days) = (days, longest);

    /// <summary>Escape collects the reward.</summary>
    public override void GoBack() => ContinueButtonPressed();

    public override void Setup(Popup popup)
    {
        collectedRewards = left = false;
        reward.Alpha = 1;
        Show(popup.reward_AmountToken);
    }

    /// <summary>Updates the popup if it has been open since an earlier day, as it will pay both rewards.</summary>
    public void AddDay(int days)
    {
        if (collectedRewards)
            return;
        num_days = days;
        Show(Money.Waits(CreditTime.WithDay).Tokens);
    }

    /// <summary>Credits the reward once. Closes when the tokens have arrived, or at the next click.</summary>
    public void ContinueButtonPressed()
    {
        if (collectedRewards)
        {
            Leave();
            return;
        }
        collectedRewards = true;
        Run(FadeReward());
        Money.Collect(CreditTime.WithDay, tokenRT);
        RewardController.OnCompleted(Leave);
    }

    /// <summary>Fades the number out when its tokens have left. It stays active, as the token beside it would move otherwise.</summary>
    private IEnumerator FadeReward()
    {
        yield return Wait.Seconds(0.4f);
        yield return Animations.Steps(0.2f, share => reward.Alpha = 1 - share);
    }

    private void Leave()
    {
        if (left)
            return;
        left = true;
        Close(PopupButton.Continue);
    }

    /// <summary>Credits the reward even if the player hasn't collected it.</summary>
    public override void Delete(Popup popup)
    {
        if (collectedRewards)
            return;
        collectedRewards = true;
        Money.Collect(CreditTime.WithDay, Node);
    }

    private void Show(int tokens)
    {
        var today = GameSaveManager.TimeNow();
        Title.Value = StringTable.FindString(string.Create(CultureInfo.InvariantCulture, $"reward_morning.{today:MM-dd}")) ?? StringTable.Get("reward_morning");
        todaysDate.Value = StringTable.Date(today, "dddd, MMMM d, yyyy");
        consecutiveDays.Value = num_days >= max_days ? StringTable.Get("reward_days.most", max_days) : StringTable.Count("reward_days", num_days);
        reward.Value = tokens.ToString(CultureInfo.InvariantCulture);
        for (var day = 0; day < Days.Count; day++)
            Days[day].Color = day < num_days ? Theme.Done : Theme.Page;
    }
}
