namespace Gridwise.Server.Data;

/// <summary>Notes that an address got a mail, so that nobody can flood it.</summary>
public sealed class SentMail
{
    public int Id { get; set; }

    public string Address { get; set; } = "";

    public DateTime Sent { get; set; }

    public MailPurpose Purpose { get; set; }
}

/// <summary>What a mail is for. Each has room of its own: whoever invents addresses by the thousand uses up that of the strangers alone.</summary>
public enum MailPurpose
{
    Welcome = 0,

    Password = 1,

    /// <summary>Nobody has confirmed that he reads what is sent there.</summary>
    PasswordOfStranger = 2,
}
