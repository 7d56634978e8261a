using System.Text.Json;
using System.Text.Json.Serialization;

namespace Gridwise.Player.Wallet;

/// <summary>The player's experience points and what they were earned for, as stored in the save. Don't rename the fields.</summary>
internal sealed class ExperienceRecord
{
    private static readonly JsonSerializerOptions Fields = new() { IncludeFields = true };

    public int Value;
    public int Level;
    public int Days;
    public int Weeks;
    public int Months;
    public int MonthsX12;
    public int SpecialPages;
    public int SpecialIssues;
    public int Events;

    [JsonIgnore]
    public bool Dirty;

    public string Write() => JsonSerializer.Serialize(this, Fields);

    public static ExperienceRecord Read(string text) =>
        JsonSerializer.Deserialize<ExperienceRecord>(text, Fields) ?? throw new JsonException("There are no points in it.");

    /// <summary>Takes the larger value of each count.</summary>
    public void Merge(ExperienceRecord other)
    {
        Take(ref Value, other.Value);
        Take(ref Level, other.Level);
        Take(ref Days, other.Days);
        Take(ref Weeks, other.Weeks);
        Take(ref Months, other.Months);
        Take(ref MonthsX12, other.MonthsX12);
        Take(ref SpecialPages, other.SpecialPages);
        Take(ref SpecialIssues, other.SpecialIssues);
        Take(ref Events, other.Events);
    }

    private void Take(ref int own, int theirs)
    {
        if (theirs <= own)
            return;
        own = theirs;
        Dirty = true;
    }
}
