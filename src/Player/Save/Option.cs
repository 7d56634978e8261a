using System.Globalization;
using System.Numerics;
using Gridwise.Platform;

namespace Gridwise.Player.Save;

/// <summary>Something that the player has chosen. Of two choices the later one holds, on all of his computers.</summary>
/// <param name="first">Until he has.</param>
/// <param name="tells">Who has to hear when it comes from another computer.</param>
public sealed class Option<T>(string key, T first, T least, T most, GameSaveManager.SettingsChanged tells) : SavePart(key) where T : INumber<T>
{
    private readonly WorldLocal<T> chosen = new(() => first);

    public T Value { get => chosen.Value; set => chosen.Value = T.Clamp(value, least, most); }

    internal override void Read(string saved) => Value = T.TryParse(saved, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : first;

    internal override string Write() => Value.ToString(null, CultureInfo.InvariantCulture);

    /// <summary>It may have come by way of a third computer, and long ago: only when it was chosen counts.</summary>
    internal override bool HasNews(IOtherComputer other) => other.IsLatest(Key);

    internal override GameSaveManager.SettingsChanged Unite(string theirs, IOtherComputer other)
    {
        Read(theirs);
        CloudSaveManager.Values.TakeAsItIs(other, Key, Write());
        return tells;
    }
}
