namespace Gridwise.Server.Data;

/// <summary>Notes that an address got a mail, so that nobody can flood it.</summary>
public sealed class SentMail
{
    public int Id { get; set; }

    public string Address { get; set; } = "";

    public DateTime Sent { get; set; }

    public MailPurpose Purpose { get; set; }
}

/// <summary>What a mail is for. Each purpose has a limit of its own: an attacker who invents thousands of addresses can't keep players from their new passwords.</summary>
public enum MailPurpose
{
    Welcome = 0,

    Password = 1,

    /// <summary>A new password for an address that was never confirmed.</summary>
    PasswordOfStranger = 2,
}
