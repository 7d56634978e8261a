using System.Collections;
using Gridwise.Platform;

namespace Gridwise.PlayerServices;

/// <summary>What a signed-in player can do: sign out, share the save, and delete the account.</summary>
public sealed partial class SignIn_Manager
{
    /// <summary>Seconds to read the result of a deletion.</summary>
    private const float Reading = 2;

    /// <summary>The status of a deletion, as the last part of the name of its text.</summary>
    public string Deletion { get; private set; } = "";

    public bool IsDeleting => Deletion == "busy";

    public void SignOutPressed()
    {
        Sfx.Play("SelectPuzzle");
        if (!IsLeaving)
            SignOut().Unattended();
    }

    /// <summary>Turns sharing of the save on or off, once the player has confirmed it.</summary>
    public void OthersPressed(bool on)
    {
        if (Firebase_FireStoreV2.Loading_LocallyEnabled == on)
            return;
        Sfx.Play("SelectPuzzle");
        Run(Switch(on));
    }

    /// <summary>Describes the save on this computer that opens without an account, by its date, coins and tokens; null if there is none.</summary>
    public static string? OtherGame =>
        GameSaveManager.LookAtOther() switch
        {
            null => null,
            { Date: "" } => StringTable.Get("account_other.new"),
            var (date, coins, tokens) => StringTable.Get("account_other", CloudDataFailedAutoMerge.Summary(date, coins, tokens)),
        };

    public void OtherGamePressed()
    {
        Sfx.Play("SelectPuzzle");
        GameSaveManager.instance?.OpenOther();
    }

    /// <summary>Whether the backup on the server is being deleted, even if the page was closed meanwhile.</summary>
    public bool IsDeletingCopy { get; private set; }

    /// <summary>Turns the backup for players without an account on or off. Turning it off deletes it from the server.</summary>
    public void CopyPressed()
    {
        Sfx.Play("SelectPuzzle");
        if (asking || IsDeletingCopy)
            return;
        if (Firebase_FireStoreV2.KeepsCopy)
        {
            DeleteCopy().Unattended();
            return;
        }
        Firebase_FireStoreV2.KeepCopy();
        Refresh();
    }

    public void DeletePressed()
    {
        Sfx.Play("SelectPuzzle");
        Deletion = "sure";
        Open(AccountView.Deletion);
    }

    public void DeleteConfirmed()
    {
        // The page still takes presses while it closes.
        if (isClosing)
            return;
        Sfx.Play("SelectPuzzle");
        var player = Firebase_Auth.Player;
        if (player?.Provider != Account.Mail)
        {
            (player is null ? DeleteAccount(null) : SignInAndDelete(player)).Unattended();
            return;
        }
        // Somebody else may be looking at the screen by now.
        (Password, ShowsPassword) = ("", false);
        Open(AccountView.DeletionPassword);
        WriteIn(Secret);
    }

    public void AbortPressed()
    {
        if (IsDeleting)
            return;
        Sfx.Play("ButtonBack");
        if (Deletion == "signin")
        {
            StopDeletion();
            Open(AccountView.Deletion);
        }
        else
        {
            Password = "";
            configureScreen();
        }
    }

    /// <summary>Called when the player presses "Abort" or closes the page. The browser's answer then no longer deletes anything.</summary>
    private void StopDeletion()
    {
        if (Deletion == "signin")
            FacebookAssistant.Instance?.Cancel();
        Deletion = "cancelled";
    }

    private async Task SignOut()
    {
        IsLeaving = true;
        Refresh();
        await Firebase_Auth.Instance!.Leave();
        IsLeaving = false;
        // If another save is opening, the game restarts, and there is nothing to refresh.
        if (!popup.IsOpen || CloudSaveManager.IsOfAnother)
            return;
        configureScreen();
        WriteIn(Email);
    }

    private IEnumerator Switch(bool on)
    {
        var asked = on ? ConfirmSwitch.ShowEnable() : ConfirmSwitch.ShowDisable();
        yield return asked.NextAnswer();
        if (asked.Answer != PopupButton.Yes)
            yield break;
        if (on)
            Firebase_FireStoreV2.EnableLoading();
        else
            Firebase_FireStoreV2.DisableLoading();
        Refresh();
    }

    private async Task DeleteCopy()
    {
        var asked = ++question;
        asking = IsDeletingCopy = true;
        Refresh();
        TellAddress(StringTable.Get("account_wait"));
        var isGone = await Firebase_FireStoreV2.DeleteCopy();
        IsDeletingCopy = false;
        if (asked == question)
            asking = false;
        // The page may have been closed and opened again meanwhile.
        if (!popup.IsOpen || View != AccountView.Address)
            return;
        TellAddress(isGone ? "" : StringTable.Get("account_away"), !isGone);
        Refresh();
    }

    /// <summary>Deletes the account of a player who signs in through another service. That has to be done once more, to confirm the identity.</summary>
    private async Task SignInAndDelete(Account player)
    {
        Tell("signin");
        var asked = question;
        var isConfirmed = FacebookAssistant.Instance is { } assistant && await assistant.LogIn(player.Provider, player);
        // The player may have stopped the deletion meanwhile.
        if (asked != question)
            return;
        if (isConfirmed)
            await DeleteAccount(null);
        else
            Tell("cancelled");
    }

    private async Task DeleteAccount(string? password)
    {
        Tell("busy");
        try
        {
            await Firebase_Auth.Instance!.DeleteAccount(password);
            Password = "";
            Tell("done");
            CallLater(AfterDeletion, Reading);
        }
        catch (ServerException problem) when (password is not null && problem.Reason is "WrongPassword" or "LockedOut" or "TooManyRequests")
        {
            if (!popup.IsOpen)
                return;
            Deletion = "sure";
            Open(AccountView.DeletionPassword);
            WriteIn(Secret);
            Secret?.ShowNote(Explain(problem), true);
        }
        catch (ServerException problem)
        {
            Tell(problem.OutOfReach ? "away" : "failed");
        }
    }

    private void Tell(string how)
    {
        Deletion = how;
        if (popup.IsOpen)
            Open(AccountView.Deletion);
    }

    private void AfterDeletion()
    {
        if (popup.IsOpen && View == AccountView.Deletion && Deletion == "done")
            configureScreen();
    }
}
