namespace Gridwise.Server.Data;

/// <summary>Notes that an address got a mail, so that nobody can flood it.</summary>
public sealed class SentMail
{
    public int Id { get; set; }

    public string Address { get; set; } = "";

    public DateTime Sent { get; set; }
}
