using System.Text.Json;
using ImGuiNET;

namespace Gridwise.Player.Configuration;

/// <summary>The current value of every setting. All values from outside come in through <see cref="Apply"/>,
/// which checks each one and rejects invalid ones one by one.</summary>
public sealed class GameConfigData(IEnumerable<Setting> settings)
{
    private static readonly WorldLocal<GameConfigData> Live = new(() => new GameConfigData(Settings.All));

    private readonly Dictionary<string, Setting> settings = settings.ToDictionary(static setting => setting.Name);
    private readonly Dictionary<string, object> said = [];
    private readonly Dictionary<string, Action> changed = [];

    public static GameConfigData Instance => Live.Value;

    public static int GetInt(string key, int otherwise) => Instance.Get(key, otherwise);

    /// <summary>A text setting as it is, any other as JSON; null for numbers, switches and bytes.</summary>
    public string? GetString(string key) => Now(key) is { } value and not (int or bool or byte[]) ? Format(value) : null;

    public string? GetJson(string key) => GetString(key);

    public byte[]? GetBinary(string key) => Now(key) as byte[];

    public T Get<T>(string key, T otherwise) => Now(key) is T value ? value : otherwise;

    /// <summary>Whether the value was set from outside, and isn't just the default.</summary>
    public bool IsSet(string key) => said.ContainsKey(key);

    /// <summary>Registers a callback for changes of a setting; false if there is no such setting of this type.
    /// Each setting has one callback: a new one replaces the last.</summary>
    public bool RegisterHandler<T>(string key, Action<string, T> handler)
    {
        if (Now(key) is not T)
            return false;
        changed[key] = () => handler(key, (T)Now(key)!);
        return true;
    }

    /// <summary>Applies the values of the hosted configuration.</summary>
    public void UpdateFromAWSConfig()
    {
        if (AWSConfig.CurrentConfig is { } hosted)
            Apply(AWSConfig.CameBy, hosted);
    }

    /// <summary>Adds all current values to a dictionary, for a remote service.</summary>
    public void PopulateDictionary(IDictionary<string, object> dataDictionary)
    {
        foreach (var name in settings.Keys)
            dataDictionary.Add(name, Now(name) is { } value and (int or bool or byte[]) ? value : Format(Now(name)!));
    }

    /// <summary>Applies values from outside. A value that is invalid, or that this source may not set, is skipped and logged.</summary>
    /// <param name="atOnceOnly">Skips the settings that only apply from the next start on, so that prices don't change while somebody plays.</param>
    public void Apply(By who, IEnumerable<KeyValuePair<string, JsonElement>> values, bool atOnceOnly = false)
    {
        foreach (var (name, entry) in values)
        {
            if (atOnceOnly && settings.GetValueOrDefault(name) is { HoldsAtOnce: false })
                continue;
            if (Read(who, name, entry) is not { } value)
                continue;
            Change(name, () => said[name] = value);
        }
    }

    /// <summary>Changes a setting, and calls its listener if the value is another one now.</summary>
    private void Change(string name, Action change)
    {
        var before = Now(name);
        change();
        if (Now(name) is { } now && (now is byte[] || Format(now) != Format(before!)) && changed.TryGetValue(name, out var tell))
            World.Current.Guard(name, tell);
    }

    /// <summary>Checks and parses a value from outside; null if it is rejected. The log says why.</summary>
    public object? Read(By who, string name, JsonElement entry)
    {
        if (!settings.TryGetValue(name, out var setting))
            World.Current.Log.WarnOnce($"This game knows no setting {name}.");
        else if (!setting.MayBeSetBy(who))
            World.Current.Log.WarnOnce(
                who == By.Publisher && setting.By == By.SurePublisher
                    ? $"The setting {name} came unprotected, and is left out: only one that comes by https may be taken."
                    : $"The setting {name} isn't one that a {who} may change."
            );
        else
            return Read(setting, entry);
        return null;
    }

    /// <summary>Sets a value from the publisher's lists.</summary>
    public void Set(string key, JsonElement entry) => Apply(By.SurePublisher, [new(key, entry)]);

    /// <summary>Resets these settings to their defaults.</summary>
    public void Forget(IEnumerable<string> names)
    {
        foreach (var name in names)
            Change(name, () => said.Remove(name));
    }

    /// <summary>Resets settings that a publisher's list no longer contains: to the hosted configuration's values, or else to the defaults.</summary>
    public void Withdraw(IReadOnlyCollection<string> names)
    {
        Forget(names);
        Apply(AWSConfig.CameBy, AWSConfig.CurrentConfig?.Where(value => names.Contains(value.Key)) ?? []);
    }

    /// <summary>Lists all settings. Changes made here last until the game is closed.</summary>
    public void DrawDeveloperPage()
    {
        foreach (var group in settings.Values.GroupBy(static setting => setting.By))
        {
            CP.Text(group.Key == By.Tester ? "Switches" : "What a publisher may set");
            foreach (var setting in group)
            {
                var value = Now(setting.Name)!;
                if (value is bool on)
                {
                    if (ImGui.Checkbox(setting.Name, ref on))
                        Say(setting, on ? "true" : "false");
                    continue;
                }
                var text = value is string words ? JsonSerializer.Serialize(words) : Format(value);
                CP.Text(setting.Name);
                ImGui.SetNextItemWidth(-1);
                if (ImGui.InputText($"##{setting.Name}", ref text, 1000, ImGuiInputTextFlags.EnterReturnsTrue))
                    Say(setting, text);
            }
        }

        void Say(Setting setting, string json)
        {
            try
            {
                Apply(By.Developer, [new(setting.Name, JsonSerializer.Deserialize<JsonElement>(json))]);
            }
            catch (JsonException problem)
            {
                World.Current.Log.Warn($"{setting.Name}: {problem.Message}");
            }
        }
    }

    /// <summary>Looks up the price for a kind of puzzle in a JSON price table.</summary>
    public static bool GetCurrencyPuzzleType(string? json, PuzzleType pt, out int? coins, out int? tokens) =>
        Price(json, prices => prices.Find(pt), out coins, out tokens);

    /// <summary>Looks up a price that doesn't depend on the kind of puzzle.</summary>
    public static bool GetCurrency(string? json, out int? coins, out int? tokens) =>
        Price(json, static prices => prices.Find(PriceTable.NoKind), out coins, out tokens);

    private static bool Price(string? json, Func<PriceTable, PriceTable.Price?> find, out int? coins, out int? tokens)
    {
        var price = PriceTable.Parse(json) is { } prices ? find(prices) : null;
        (coins, tokens) = (price?.Coins, price?.Tokens);
        return price is not null;
    }

    private object? Now(string name) => said.GetValueOrDefault(name) ?? settings.GetValueOrDefault(name)?.Usual;

    private static object? Read(Setting setting, JsonElement entry)
    {
        object? value;
        try
        {
            value = setting.Read(entry);
        }
        // Invalid input from outside, even half a Unicode character, must not stop the game.
        catch (Exception exception)
            when (exception is JsonException or InvalidOperationException or FormatException or NotSupportedException or ArgumentException)
        {
            value = null;
        }
        var example = setting.Example ?? Format(setting.Usual);
        var quote = setting.Usual is string ? "\"" : "";
        var advice = example.Length > 0 ? $" It has to be like {quote}{example}{quote}." : "";
        if (value is null)
            World.Current.Log.Warn($"The setting {setting.Name} was given a value that makes no sense, and stays as it is.{advice}");
        else if (setting.Doubt(value) is { } doubt)
            World.Current.Log.WarnOnce($"The setting {setting.Name}: {doubt}");
        return value;
    }

    /// <summary>The current value as a publisher would write it.</summary>
    public string Format(string name) => Now(name) is { } value ? Format(value) : "";

    private static string Format(object value) => value as string ?? JsonSerializer.Serialize(value);
}
