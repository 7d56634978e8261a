using Gridwise.Platform;

namespace Gridwise.PlayerServices;

/// <summary>Shows the progress of a sign-in, which the player can always cancel.</summary>
public sealed partial class SignIn_Manager
{
    /// <summary>After this many seconds, the player is offered to cancel.</summary>
    private const float CancelDelay = 3;

    private CancellationTokenSource? signIn;

    /// <summary>The service that the player signs in with, by the server's name for it.</summary>
    public string signInProvider { get; private set; } = "";

    public string StatusLines { get; private set; } = "";

    /// <summary>The button's text: wait, cancel or continue.</summary>
    public string StatusButton { get; private set; } = "";

    public bool IsSigningIn { get; private set; }

    public bool CanLeaveStatus { get; private set; }

    public void ProviderPressed(string provider)
    {
        // The page still takes presses while it closes.
        if (isClosing)
            return;
        Sfx.Play("SelectPuzzle");
        if (FacebookAssistant.Instance is { } assistant)
            Follow(provider, "login_started", async _ =>
                {
                    if (!await assistant.LogIn(provider))
                        return false;
                    Report("login_success");
                    return true;
                })
                .Unattended();
    }

    /// <summary>Continues after the sign-in has ended, or cancels it before.</summary>
    public void DonePressed()
    {
        if (IsSigningIn)
        {
            Cancel();
            return;
        }
        Sfx.Play("SelectPuzzle");
        // The page only closes by itself after the sign-in that it was opened for.
        mode = "";
        configureScreen();
        if (View != AccountView.Address || signInProvider != Account.Mail)
            return;
        // The address may have an account by now.
        WriteIn(Email);
        FindOut().Unattended();
    }

    private void Cancel()
    {
        signIn?.Cancel();
        if (signInProvider != Account.Mail)
            FacebookAssistant.Instance?.Cancel();
    }

    private void SignInByEmail() => EnterByEmail((server, end) => server.SignIn(EmailAddress, Password, end, WhoseGame.Admit));

    private void Register() =>
        EnterByEmail(
            async (server, end) =>
            {
                var mail = Offers.Mail ? "validatingemail_success" : null;
                Account account;
                try
                {
                    account = await server.Register(EmailAddress, Password, PlayerName, end);
                }
                catch (ServerException problem) when (problem.Reason == "MailFailed")
                {
                    // The account was created, only the email couldn't be sent.
                    mail = "validatingemail_failed";
                    account = await server.SignIn(EmailAddress, Password, end);
                }
                Report("linking_success");
                Report("updateprofile_started");
                Report("updateprofile_success");
                if (mail is not null)
                {
                    Report("validatingemail_started");
                    Report(mail);
                }
                return account;
            }
        );

    private void EnterByEmail(Func<IAccounts, CancellationToken, Task<Account>> way)
    {
        if (Firebase_App.Server is { } server && Firebase_Auth.Instance is { } accounts)
            Follow(Account.Mail, "signin_started", async end =>
                {
                    await accounts.SignInWith(() => way(server, end));
                    return true;
                })
                .Unattended();
    }

    private async Task Follow(string provider, string begins, Func<CancellationToken, Task<bool>> way)
    {
        using var end = signIn = CancellationTokenSource.CreateLinkedTokenSource(World.Outside);
        signInProvider = provider;
        StatusLines = "";
        StatusButton = StringTable.Get("account_status.wait");
        IsSigningIn = true;
        CanLeaveStatus = false;
        Firebase_AutoSetup.Instance?.BlockIt($"{NameOf(provider)} Signing in");
        World.Focus.Current = null;
        Open(AccountView.Status);
        Report(begins);
        CallLater(OfferToCancel, CancelDelay);
        var isIn = false;
        try
        {
            isIn = await way(end.Token);
            if (!isIn)
                Report("login_failed_canceled");
        }
        catch (ServerException problem)
        {
            Report("signin_failed");
            StatusLines += $"\n\n{Explain(problem)}";
        }
        catch (OperationCanceledException)
        {
            Report(provider == Account.Mail ? "signin_cancelled" : "login_failed_canceled");
        }
        Firebase_AutoSetup.Instance?.UnblockIt();
        var gaveUp = end.IsCancellationRequested;
        (signIn, IsSigningIn, CanLeaveStatus) = (null, false, true);
        if (isIn)
        {
            Report("signin_success");
            // Clear the form, as the next person to sign in may be somebody else.
            (EmailAddress, Password, PlayerName) = ("", "", "");
        }
        if (!popup.IsOpen || View != AccountView.Status)
            return;
        StatusButton = StringTable.Get(isIn ? "account_status.continue" : "account_status.cancel");
        Refresh();
        if (isIn && mode == AutoSignUp)
            ClosePressed();
        else if (gaveUp && !isIn)
            DonePressed();
    }

    private void OfferToCancel()
    {
        if (!IsSigningIn)
            return;
        (StatusButton, CanLeaveStatus) = (StringTable.Get("account_status.cancel"), true);
        if (View == AccountView.Status)
            Refresh();
    }

    private void Report(string step)
    {
        StatusLines += StringTable.Get($"account_status.{step}", NameOf(signInProvider));
        if (View == AccountView.Status && popup.IsOpen)
            Refresh();
    }
}
