using System.Text.Json;

namespace Gridwise.Player.Configuration;

/// <summary>Who may change a setting, or has changed it.</summary>
public enum By
{
    /// <summary>Somebody who tests the game, through a file beside the save or the publisher's switches.</summary>
    Tester,

    Publisher,

    /// <summary>The publisher, over a secure connection.</summary>
    SurePublisher,

    /// <summary>The developer panel, which may change everything.</summary>
    Developer,
}

/// <summary>A setting that can be changed from outside.</summary>
public abstract class Setting(string name, By by)
{
    /// <summary>Doesn't convert quoted numbers to numbers. Member names are case-insensitive.</summary>
    private protected static readonly JsonSerializerOptions Strict = new() { PropertyNameCaseInsensitive = true };

    public string Name => name;

    /// <summary>Who may change it.</summary>
    public By By => by;

    /// <summary>Whether a hosted value applies as soon as it arrives, and not only from the next start on.</summary>
    public bool HoldsAtOnce { get; init; }

    /// <summary>Whether this is a key. Letters to the help desk leave those out.</summary>
    public bool IsSecret => name.EndsWith("_key", StringComparison.Ordinal);

    /// <summary>What a valid value looks like, if the default doesn't show that.</summary>
    public string? Example { get; init; }

    /// <summary>The default value.</summary>
    internal abstract object Usual { get; }

    public bool MayBeSetBy(By who) => who == by || who == By.Developer || who == By.SurePublisher && by == By.Publisher;

    /// <summary>A warning about a value that is valid but probably a mistake; null if there is none.</summary>
    internal abstract string? Doubt(object value);

    /// <summary>Parses a value; null if it is out of bounds. Throws if it has the wrong type.</summary>
    internal abstract object? Read(JsonElement said);
}

/// <param name="makesSense">Checks the bounds. Values that fail are rejected.</param>
public sealed class Setting<T>(string name, By by, T usual, Func<T, bool>? makesSense = null) : Setting(name, by)
    where T : notnull
{
    public T Value => GameConfigData.Instance.Get(Name, (T)Usual);

    /// <summary>Whether the value was set from outside, and isn't just the default.</summary>
    public bool IsSet => GameConfigData.Instance.IsSet(Name);

    /// <summary>The value, or that of the setting's older name if only that one was set.</summary>
    public T ValueOr(Setting<T> before) => IsSet || !before.IsSet ? Value : before.Value;

    /// <summary>Computes the warning for <see cref="Doubt"/>.</summary>
    public Func<T, string?> Doubts { get; init; } = static _ => null;

    /// <summary>Boxed once, as some settings are read every frame.</summary>
    internal override object Usual { get; } = usual;

    internal override string? Doubt(object value) => Doubts((T)value);

    internal override object? Read(JsonElement said)
    {
        // An object may also come as a string of JSON, as in a publisher's lists.
        if (said.ValueKind == JsonValueKind.String && Usual is not (string or byte[]))
            said = JsonSerializer.Deserialize<JsonElement>(said.GetString()!) is { ValueKind: JsonValueKind.Object } held ? held : said;
        return said.Deserialize<T>(Strict) is { } value && makesSense?.Invoke(value) != false ? value : null;
    }
}
