using Gridwise.Platform;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using MailKit.Net.Smtp;
using MailKit.Security;
using Microsoft.AspNetCore.Identity;
using Microsoft.EntityFrameworkCore;
using MimeKit;

namespace Gridwise.Server.Accounts;

/// <summary>Sends e-mails to players. They never contain any text that a user has entered.</summary>
internal sealed class PlayerMails(UserManager<Player> players, Magazine magazine, ServerSettings settings, TimeProvider time, ProblemLog news)
{
    /// <summary>The maximum number of e-mails per hour for one purpose, to one address and to all. As purposes are counted separately,
    /// a stranger who registers with a player's address can't keep a new password from him.</summary>
    private const int MostAnHour = 3;
    private const int MostToAll = 1_000;

    /// <summary>The time limit for sending an e-mail, which is shorter than the game's, and the minimum time between two reports of errors.</summary>
    private static readonly TimeSpan SendTimeout = TimeSpan.FromSeconds(15);
    private static readonly TimeSpan ReportInterval = TimeSpan.FromMinutes(10);

    /// <param name="isAgain">Whether the player should already have this mail. It is then sent at most once a day.</param>
    public async Task AskForConfirmation(Player player, bool isAgain = false)
    {
        if (!settings.SendsMail)
            return;
        var link = Link("confirm", player, await players.GenerateEmailConfirmationTokenAsync(player));
        await Send(
            player.Email!,
            MailPurpose.Welcome,
            "Your Gridwise account",
            $"Welcome to Gridwise. Open this link to confirm that this address is yours:\n\n{link}\n\nIf you didn't sign up, please ignore this email.",
            isAgain
        );
    }

    /// <summary>Asks a player who still hasn't confirmed his address. The first mail may have failed, or there was no mail server yet.</summary>
    public async Task AskAgainForConfirmation(Player player)
    {
        if (player is not { Provider: Account.Mail, EmailConfirmed: false })
            return;
        try
        {
            await AskForConfirmation(player, isAgain: true);
        }
        catch (RefusedException)
        {
            // The account works without it.
        }
    }

    /// <summary>Also succeeds for unknown addresses, so that nobody can find out who has an account.</summary>
    public async Task SendPasswordReset(string email)
    {
        if (!settings.SendsMail)
            throw new RefusedException("NoMail");
        if (await players.FindByNameAsync(email) is not { Provider: Account.Mail } player)
            return;
        var link = Link("password", player, await players.GeneratePasswordResetTokenAsync(player));
        await Send(
            player.Email!,
            player.EmailConfirmed ? MailPurpose.Password : MailPurpose.PasswordOfStranger,
            "A new password for Gridwise",
            $"Use this link within a day to choose a new password:\n\n{link}\n\n"
                + "If you didn't ask for this, please ignore this email. Your old password still works."
        );
    }

    private string Link(string page, Player player, string token) =>
        $"{settings.PublicAddress!.TrimEnd('/')}/accounts/{page}?account={Uri.EscapeDataString(player.Id)}&token={Uri.EscapeDataString(token)}";

    private async Task Send(string written, MailPurpose purpose, string subject, string words, bool isAgain = false)
    {
        // Write the domain in ASCII. Mail servers take some signs for others, so "example。org" would be one more address of the same person.
        var at = written.LastIndexOf('@');
        string address;
        try
        {
            address = new MailboxAddress("", written[..at] + written[at..].ToLowerInvariant()).GetAddress(true).TrimEnd('.');
        }
        catch (ParseException)
        {
            // Some old addresses have a dot before the @, which isn't allowed any more.
            throw MailFailed;
        }
        if (!await MayWrite(address, purpose, isAgain))
            return;
        using var message = new MimeMessage
        {
            Subject = subject,
            Body = new TextPart { Text = words },
        };
        message.From.Add(MailboxAddress.Parse(settings.MailFrom!));
        message.To.Add(new MailboxAddress("", address));
        using var timeout = new CancellationTokenSource(SendTimeout);
        try
        {
            await Send(message, new Uri(settings.Mail!), timeout.Token);
        }
        catch (Exception exception) when (exception is not RefusedException)
        {
            news.Warn(nameof(SmtpClient), ReportInterval, $"A mail can't be sent: {exception.Message}");
            throw MailFailed;
        }
    }

    /// <summary>Everything except the e-mail has succeeded. Use a status that doesn't look as if this server were unavailable.</summary>
    private static RefusedException MailFailed => new("MailFailed", StatusCodes.Status424FailedDependency);

    private static async Task Send(MimeMessage message, Uri server, CancellationToken end)
    {
        using var client = new SmtpClient();
        var secured =
            server.Scheme == "smtps" ? SecureSocketOptions.SslOnConnect
            : server.IsLoopback ? SecureSocketOptions.StartTlsWhenAvailable
            : SecureSocketOptions.StartTls;
        await client.ConnectAsync(server.Host, server.Port > 0 ? server.Port : 587, secured, end);
        if (server.UserInfo.Split(':', 2) is [var user, var password])
            await client.AuthenticateAsync(Uri.UnescapeDataString(user), Uri.UnescapeDataString(password), end);
        await client.SendAsync(message, end);
        await client.DisconnectAsync(true, end);
    }

    /// <summary>Removes the part after a plus sign, as mail to anna+games@example.org goes to anna@example.org.
    /// Also removes dots before the @, which large mail services ignore.</summary>
    private static string MailboxOf(string address)
    {
        var at = address.LastIndexOf('@');
        var name = address.IndexOf('+') is > 0 and var plus && plus < at ? address[..plus] : address[..at];
        return name.Replace(".", "") + address[at..];
    }

    /// <summary>Stores the e-mail before counting, so that simultaneous requests can't exceed the limits.</summary>
    private async Task<bool> MayWrite(string address, MailPurpose purpose, bool isAgain)
    {
        var (to, now) = (MailboxOf(players.NormalizeEmail(address)!), time.GetUtcNow().UtcDateTime);
        var (hour, mine) = (
            now.AddHours(-1),
            new SentMail
            {
                Address = to,
                Sent = now,
                Purpose = purpose,
            }
        );
        var yesterday = now.AddDays(-1);
        if (isAgain && await magazine.Mails.AnyAsync(mail => mail.Address == to && mail.Sent > yesterday && mail.Purpose == purpose))
            return false;
        magazine.Mails.Add(mine);
        await magazine.SaveChangesAsync();
        var isFlooded = await magazine.Mails.CountAsync(mail => mail.Sent > hour && mail.Purpose == purpose) > MostToAll;
        if (!isFlooded && await magazine.Mails.CountAsync(mail => mail.Address == to && mail.Sent > hour && mail.Purpose == purpose) <= MostAnHour)
            return true;
        await magazine.Mails.Where(mail => mail.Id == mine.Id).ExecuteDeleteAsync();
        if (!isFlooded)
            return false;
        news.Warn(
            $"{nameof(PlayerMails)} {purpose}",
            TimeSpan.FromHours(1),
            $"{MostToAll} mails {Describe(purpose)} have gone out within an hour. Further ones wait for the next: somebody may be playing tricks."
        );
        throw MailFailed;
    }

    private static string Describe(MailPurpose purpose) =>
        purpose switch
        {
            MailPurpose.Welcome => "that welcome newcomers",
            MailPurpose.Password => "for new passwords",
            _ => "for new passwords of unconfirmed addresses",
        };
}
