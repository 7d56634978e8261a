namespace Gridwise.Server.Data;

/// <summary>Records that an e-mail was sent to an address, to limit their number.</summary>
public sealed class SentMail
{
    public int Id { get; set; }

    public string Address { get; set; } = "";

    public DateTime Sent { get; set; }

    public MailPurpose Purpose { get; set; }
}

/// <summary>The purpose of an e-mail. Each has a separate limit, so that an attacker who registers thousands of addresses can't prevent players from resetting
/// their passwords.</summary>
public enum MailPurpose
{
    Welcome = 0,

    Password = 1,

    /// <summary>A password reset for an address that was never confirmed.</summary>
    PasswordOfStranger = 2,
}
