using System.Collections.Concurrent;

namespace Gridwise.Engine;

/// <summary>
/// The sound files in the asset folder. Frequent effects and tunes have several takes, named "SelectLetter", "SelectLetter 2" and so on,
/// which are all played under the first one's name.
/// </summary>
internal sealed class SoundLibrary(string folder, Log log)
{
    /// <summary>The maximum size of effect files. They are decoded in advance, as they have to play without delay; larger files are music.</summary>
    private const int EffectFileSize = 100_000;

    /// <summary>How many times music plays before a pause. A tune with several takes shares that number among them.</summary>
    private const int RoundsBeforeRest = 2;

    /// <summary>Part of the names of the sounds that are needed first.</summary>
    private const string FirstNeeded = "Button";

    /// <summary>By then, the game has started even on a slow computer.</summary>
    private static readonly TimeSpan StartDuration = TimeSpan.FromSeconds(1);

    private readonly Lazy<SortedDictionary<string, List<string>>> files = new(() => ListFiles(folder));
    private readonly ConcurrentDictionary<string, SoundClip?> clips = new();
    private readonly ConcurrentDictionary<string, Tune?> tunes = new();

    public IReadOnlyCollection<string> Names => files.Value.Keys;

    /// <summary>The files of a sound. If it doesn't exist, logs that and returns none.</summary>
    public IReadOnlyList<string> TakesOf(string name)
    {
        if (files.Value.TryGetValue(name, out var takes))
            return takes;
        log.WarnOnce($"There is no sound named \"{name}\".");
        return [];
    }

    public SoundClip? Effect(string path) => clips.GetOrAdd(path, _ => Read(path, static path => SoundClip.Read(path)));

    public Tune? Music(string path) => tunes.GetOrAdd(path, _ => Read(path, path =>
            {
                var file = Path.GetFileNameWithoutExtension(path);
                return new Tune(file, File.ReadAllBytes(path), Math.Max(1, RoundsBeforeRest / TakesOf(NameOf(file)).Count));
            }));

    /// <summary>The name of the sound that a file is a take of.</summary>
    public static string NameOf(string file) => file is [.. var first, ' ', >= '2' and <= '9'] ? first : file;

    /// <summary>Loads all sounds in advance: those of buttons at once, and the others when the game has started.
    /// Decoding them all would slow down the start on computers with few cores.</summary>
    public async Task ReadAll()
    {
        ReadAll(static name => name.Contains(FirstNeeded, StringComparison.Ordinal));
        await Task.Delay(StartDuration).ConfigureAwait(false);
        ReadAll(static _ => true);
    }

    private void ReadAll(Func<string, bool> wanted)
    {
        foreach (var path in files.Value.Where(sound => wanted(sound.Key)).SelectMany(static sound => sound.Value))
        {
            if (new FileInfo(path).Length <= EffectFileSize)
                Effect(path);
            else
                Music(path);
        }
    }

    private T? Read<T>(string path, Func<string, T> read)
        where T : class
    {
        try
        {
            return read(path);
        }
        catch (Exception exception)
        {
            log.WarnOnce($"The sound \"{Path.GetFileName(path)}\" can't be read: {exception.Message}");
            return null;
        }
    }

    private static SortedDictionary<string, List<string>> ListFiles(string folder)
    {
        var found = new SortedDictionary<string, List<string>>(StringComparer.OrdinalIgnoreCase);
        if (!Directory.Exists(folder))
            return found;
        foreach (var path in Directory.EnumerateFiles(folder, "*.ogg", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            var name = NameOf(Path.GetFileNameWithoutExtension(path));
            if (!found.TryGetValue(name, out var takes))
                found[name] = takes = [];
            takes.Add(path);
        }
        return found;
    }
}
