using System.Text.Json;

namespace Gridwise.Player.Configuration;

/// <summary>Who says how the game behaves.</summary>
public enum By
{
    /// <summary>Whoever tries the game, in a file beside the save.</summary>
    Tester,

    Publisher,

    /// <summary>A publisher whose words nobody on the way could have changed.</summary>
    SurePublisher,

    /// <summary>The developer panel: it may say everything.</summary>
    Developer,
}

/// <summary>One thing about the game that can be set from outside.</summary>
public abstract class Setting(string name, By by)
{
    /// <summary>A number in quotes is taken for a text, and not for a number. Names of members are found in any letter case.</summary>
    private protected static readonly JsonSerializerOptions Strict = new() { PropertyNameCaseInsensitive = true };

    public string Name => name;

    /// <summary>Who may change it.</summary>
    public By By => by;

    /// <summary>What is hosted holds as soon as it comes, and not only from the next start on.</summary>
    public bool HoldsAtOnce { get; init; }

    /// <summary>A key, which no letter takes along.</summary>
    public bool IsSecret => name.EndsWith("_key", StringComparison.Ordinal);

    /// <summary>What holds until somebody says otherwise.</summary>
    internal abstract object Usual { get; }

    public bool MayBeSetBy(By who) => who == by || who == By.Developer || who == By.SurePublisher && by == By.Publisher;

    /// <summary>What a publisher may not have thought of with a value that holds all the same; null for none.</summary>
    internal abstract string? Doubt(object value);

    /// <summary>What these words mean here; null if they make no sense. May throw if they can't even be read.</summary>
    internal abstract object? Read(JsonElement said);
}

/// <param name="makesSense">The bounds: a value beyond them is refused.</param>
public sealed class Setting<T>(string name, By by, T usual, Func<T, bool>? makesSense = null) : Setting(name, by) where T : notnull
{
    public T Value => GameConfigData.Instance.Get(Name, (T)Usual);

    /// <summary>Somebody has said something, so that it isn't just the game's own idea.</summary>
    public bool IsSet => GameConfigData.Instance.IsSet(Name);

    /// <summary>What it is, or what it was called before, if somebody has said only that.</summary>
    public T ValueOr(Setting<T> before) => IsSet || !before.IsSet ? Value : before.Value;

    /// <summary>Finds what <see cref="Doubt"/> tells of.</summary>
    public Func<T, string?> Doubts { get; init; } = static _ => null;

    /// <summary>Boxed once: some settings are asked for in each frame.</summary>
    internal override object Usual { get; } = usual;

    internal override string? Doubt(object value) => Doubts((T)value);

    internal override object? Read(JsonElement said)
    {
        // An object may come as the text that holds it, as lists of values have it.
        if (said.ValueKind == JsonValueKind.String && Usual is not (string or byte[])) said = JsonSerializer.Deserialize<JsonElement>(said.GetString()!) is { ValueKind: JsonValueKind.Object } held ? held : said;
        return said.Deserialize<T>(Strict) is { } value && makesSense?.Invoke(value) != false ? value : null;
    }
}
