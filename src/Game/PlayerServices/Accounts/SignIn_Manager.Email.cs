using Gridwise.Platform;

namespace Gridwise.PlayerServices;

/// <summary>Signing in by email. The server tells whether the address is known, and the page then asks for the password or for the data of a new
/// account.</summary>
public sealed partial class SignIn_Manager
{
    private const int ShortestAddress = 4;
    private const int ShortestPassword = 6;
    private const int ShortestName = 4;

    /// <summary>Incremented for each request, so that outdated answers can be ignored.</summary>
    private int question;

    private bool asking;
    private (string Words, bool Wrong) addressNote;

    // Set when a view is built; null for fields that it doesn't have.
    public EntryFrame? Email { get; set; }
    public EntryFrame? Secret { get; set; }
    public EntryFrame? NameEntry { get; set; }
    public Button? Submit { get; set; }

    /// <summary>A ring that turns while the server is asked.</summary>
    public Node? Turning { get; set; }

    public string EmailAddress { get; private set; } = "";
    public string Password { get; private set; } = "";
    public string PlayerName { get; private set; } = "";
    public bool ShowsPassword { get; private set; }

    /// <summary>The status of the request for a new password.</summary>
    public string ResetMessage { get; private set; } = "";
    public bool CanAskForReset { get; private set; }
    public bool IsResetSent { get; private set; }

    public void AddressChanged(string address)
    {
        EmailAddress = address.Trim();
        if (asking || View != AccountView.Address)
            Open(AccountView.Address);
        else
            TellAddress("");
        Validate();
    }

    public void PasswordChanged(string password)
    {
        Password = password;
        if (password.Length is 0 or >= ShortestPassword)
            Secret?.ShowNote("");
        Validate();
    }

    public void NameChanged(string name)
    {
        PlayerName = name.Trim();
        if (PlayerName.Length is 0 or >= ShortestName)
            NameEntry?.ShowNote("");
        Validate();
    }

    public void AddressEdited()
    {
        if (EmailAddress.Length == 0 || IsAddress(EmailAddress))
            return;
        // The next address may be another person's.
        Password = "";
        TellAddress(StringTable.Get("account_refused.InvalidEmail"), true);
    }

    public void PasswordEdited()
    {
        if (Password.Length is > 0 and < ShortestPassword)
            Secret?.ShowNote(StringTable.Get("account_password.short"), true);
    }

    public void NameEdited()
    {
        if (PlayerName.Length is > 0 and < ShortestName)
            NameEntry?.ShowNote(StringTable.Get("account_name.short"), true);
    }

    public void ToggleShowPassword()
    {
        ShowsPassword = !ShowsPassword;
        if (Secret is not null)
            Secret.Field.Masked = !ShowsPassword;
    }

    /// <summary>Called for Enter and for the submit button. If the form is incomplete, it focuses the field that is missing.</summary>
    public void SubmitPressed()
    {
        if (Submit is not { Interactable: true })
        {
            if (!asking)
                GoToMissing();
            return;
        }
        Sfx.Play("SelectPuzzle");
        switch (View)
        {
            case AccountView.Address:
                FindOut().Unattended();
                break;
            case AccountView.Password:
                SignInByEmail();
                break;
            case AccountView.Registration:
                Register();
                break;
            case AccountView.DeletionPassword:
                DeleteAccount(Password).Unattended();
                break;
        }
    }

    public void BackPressed()
    {
        Sfx.Play("ButtonBack");
        if (View == AccountView.Reset)
        {
            OpenForm(AccountView.Password, StringTable.Get("account_email.known"));
            return;
        }
        Open(AccountView.Address);
        WriteIn(Email);
    }

    public void ForgotPressed()
    {
        Sfx.Play("SelectPuzzle");
        (ResetMessage, CanAskForReset, IsResetSent) = (StringTable.Get("account_reset.text", Text.Escape(EmailAddress)), true, false);
        Open(AccountView.Reset);
    }

    public void SendResetPressed()
    {
        Sfx.Play("SelectPuzzle");
        if (Firebase_App.Server is { } server)
            SendReset(server).Unattended();
    }

    private static bool IsAddress(string address) =>
        address.Length >= ShortestAddress
        && address.IndexOf('@', StringComparison.Ordinal) > 0
        && address.Contains('.', StringComparison.Ordinal)
        && address[^1] != '.';

    private void Validate()
    {
        Turning?.Active = asking || IsLeaving || IsDeleting || View == AccountView.Reset && !CanAskForReset && !IsResetSent;
        if (Submit is not null)
            Submit.Interactable =
                !asking
                && (View is AccountView.DeletionPassword || IsAddress(EmailAddress))
                && (View is AccountView.Address || Password.Length >= ShortestPassword)
                && (View != AccountView.Registration || PlayerName.Length >= ShortestName);
    }

    private void GoToMissing()
    {
        var (entry, tell) =
            View != AccountView.DeletionPassword && !IsAddress(EmailAddress) ? (Email, (Action)AddressEdited)
            : Password.Length < ShortestPassword ? (Secret, PasswordEdited)
            : (NameEntry, NameEdited);
        WriteIn(entry);
        tell();
    }

    /// <summary>Asks the server whether the address has an account, and opens the matching form.</summary>
    private async Task FindOut()
    {
        if (Firebase_App.Server is not { } server)
            return;
        var asked = ++question;
        asking = true;
        Validate();
        TellAddress(StringTable.Get("account_wait"));
        try
        {
            var providers = await server.ProvidersOf(EmailAddress);
            if (asked != question)
                return;
            if (providers.Contains(Account.Mail))
                OpenForm(AccountView.Password, StringTable.Get("account_email.known"));
            else
                OpenForm(
                    AccountView.Registration,
                    providers.Count == 0
                        ? StringTable.Get("account_email.new")
                        : StringTable.Get("account_email.other", NameOf(providers[0]).ToUpperInvariant())
                );
        }
        catch (ServerException problem)
        {
            if (asked != question)
                return;
            asking = false;
            Validate();
            if (World.Focus.Current is null)
                WriteIn(Email);
            TellAddress(Explain(problem), true);
        }
    }

    private void OpenForm(AccountView form, string note)
    {
        Open(form);
        TellAddress(note);
        WriteIn(Secret);
    }

    /// <summary>Shows a note below the address, until the address changes or another view opens.</summary>
    private void TellAddress(string words, bool wrong = false)
    {
        addressNote = (words, wrong);
        Email?.ShowNote(words, wrong);
    }

    private async Task SendReset(IAccounts server)
    {
        var asked = ++question;
        Show(StringTable.Get("account_reset.asking"), false);
        try
        {
            await server.SendPasswordReset(EmailAddress);
            IsResetSent = asked == question;
            if (IsResetSent)
                Show(StringTable.Get("account_reset.sent"), false);
        }
        catch (ServerException problem)
        {
            if (asked == question)
                Show($"{StringTable.Get("account_reset.failed")}\n{Explain(problem)}", true);
        }

        void Show(string message, bool again)
        {
            (ResetMessage, CanAskForReset) = (message, again);
            Refresh();
        }
    }
}
