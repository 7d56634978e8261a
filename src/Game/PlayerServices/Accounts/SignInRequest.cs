using System.Globalization;

namespace Gridwise.PlayerServices;

/// <summary>Invites players without an account to sign in, if the publisher wants that: at most three times a day, at least an hour apart.</summary>
public sealed class SignInRequest : Component
{
    private const string LastKey = "signInRequest_LastAsked";
    private const string CountKey = "signInRequest_askedCount";
    private const string DayKey = "signInRequest_Day";
    private const string TodayKey = "signInRequest_Today";

    private const int MostADay = 3;

    /// <summary>The time between two invitations, and how soon after one a sign-in counts as its success.</summary>
    private static readonly TimeSpan Pause = TimeSpan.FromHours(1);
    private static readonly TimeSpan Fresh = TimeSpan.FromMinutes(5);

    private static Preferences Kept => World.Current.Preferences;

    private static int Count => Kept.GetInt(CountKey);

    private static int Today => Kept.GetInt(DayKey) == GameSaveManager.DateNow_Int ? Kept.GetInt(TodayKey) : 0;

    /// <summary>The time since the last invitation. If a wrong clock has put that into the future, it counts as long ago.</summary>
    private static TimeSpan Since =>
        DateTime.TryParse(Kept.GetString(LastKey), CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out var last)
        && GameSaveManager.TimeNow() - last is { Ticks: >= 0 } since
            ? since
            : TimeSpan.MaxValue;

    private static bool CanRequest =>
        Settings.AsksToSignIn.Value
        && Firebase_Auth.AnonymousAccount
        && Firebase_FireStoreV2.Available
        && Firebase_App.Server is { } server
        && Downloader.IsReachable(server.Address.Place)
        && Today < MostADay
        && Since >= Pause;

    /// <summary>Called when a player has signed in. Reports it if an invitation came shortly before.</summary>
    public static void PlayerHasSignedIn()
    {
        if (Count > 0 && Since < Fresh)
            Analytics.Record_SignedIn_AfterRequest(Count);
        Kept.Delete(CountKey);
        Kept.Delete(LastKey);
    }

    protected override void OnCreated() => MessageQueue.Add(MessageKind.SignIn, Ask);

    private static Wait? Ask()
    {
        if (!CanRequest || PopupController.Instance is not { } popups)
            return null;
        Kept.SetInt(TodayKey, Today + 1);
        Kept.SetInt(DayKey, GameSaveManager.DateNow_Int);
        Kept.SetInt(CountKey, Count + 1);
        Kept.SetString(LastKey, GameSaveManager.TimeNow().ToString("O", CultureInfo.InvariantCulture));
        Analytics.Record_SignInRequested();
        return popups.ShowProfileSignInCloudSwitch().Closed;
    }
}
