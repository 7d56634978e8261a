using System.Globalization;
using System.Numerics;
using Gridwise.Platform;

namespace Gridwise.Player.Save;

/// <summary>An option that the player can choose. On all of the player's computers, the last choice wins.</summary>
/// <param name="first">The default value.</param>
/// <param name="tells">What to report as changed when another computer's value is taken over.</param>
public sealed class Option<T>(string key, T first, T least, T most, GameSaveManager.SettingsChanged tells) : SavePart(key)
    where T : INumber<T>
{
    private readonly WorldLocal<T> chosen = new(() => first);

    public T Value
    {
        get => chosen.Value;
        set => chosen.Value = T.Clamp(value, least, most);
    }

    internal override void Read(string saved) => Value = T.TryParse(saved, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : first;

    internal override string Write() => Value.ToString(null, CultureInfo.InvariantCulture);

    /// <summary>The value may have come through a third computer long ago, so only the time of the choice counts.</summary>
    internal override bool HasNews(IOtherComputer other) => other.IsLatest(Key);

    internal override GameSaveManager.SettingsChanged Merge(string theirs, IOtherComputer other)
    {
        Read(theirs);
        CloudSaveManager.Values.CopyValue(other, Key, Write());
        return tells;
    }
}
