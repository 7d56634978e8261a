namespace Gridwise.Wallet;

/// <summary>The player's bonus cards and the boosts that run.</summary>
public sealed partial class Rewards
{
    public static bool everyOther => false;

    public static void AdjustHelperCost(ref int cost) { }

    public static bool IsHelperRewardActive() => false;

    /// <summary>Minutes left of the helper boost that runs.</summary>
    public static float GetTimeRemainingHelperReward() => 0;

    public void Process() { }

    public string GetSaveData() => "";

    public string GetAvailableSaveData() => "";

    public void RestoreSaveData(string text) { }

    public void RestoreAwardedCards(string text) { }
}
