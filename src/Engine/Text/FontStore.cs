using System.Globalization;
using Buffer = HarfBuzzSharp.Buffer;

namespace Gridwise.Engine;

/// <summary>The fonts of a world, and the layouts of short texts such as figures, which many objects share.</summary>
internal sealed class FontStore(World world) : IDisposable
{
    private const int LongestShared = 24, MostShared = 1500;

    private static readonly WorldLocal<FontStore> Local = new(() => new FontStore(World.Current));

    /// <summary>By the file's name, since each font tag makes a face of its own.</summary>
    private readonly Dictionary<string, FontFile?> files = [];
    private readonly Dictionary<TextSetting, TextLayout> shared = [];

    public static FontStore Current => Local.Value;

    /// <summary>Used for one shaping at a time.</summary>
    public Buffer Buffer { get; } = new();

    public TextLayout Lay(in TextSetting setting, ShapedText? shaped)
    {
        var share = setting.Words.Value.Length <= LongestShared;
        if (share && shared.TryGetValue(setting, out var known)) return known;
        var layout = new TextLayout(shaped ?? new ShapedText(this, setting.Words), setting);
        if (!share) return layout;
        // Objects keep the layouts they show; those nobody shows are collected.
        if (shared.Count >= MostShared) shared.Clear();
        return shared[setting] = layout;
    }

    /// <summary>The face's font, or one that stands in for a missing file; null if there is none at all.</summary>
    public FontFile? Find(Face face) => Load(face) ?? Load(Face.Figtree500) ?? StandIns().FirstOrDefault();

    /// <summary>A font that holds the character, the preferred one first; null if none does.</summary>
    public FontFile? Find(FontFile? preferred, int character, Face face)
    {
        if (preferred is not null && Holds(preferred, character)) return preferred;
        foreach (var file in StandIns())
            if (Holds(file, character)) return file;
        world.Log.WarnOnce($"No font holds the character U+{character:X4}, met in {face}.");
        return null;
    }

    public void Dispose()
    {
        foreach (var file in files.Values) file?.Dispose();
        Buffer.Dispose();
    }

    private IEnumerable<FontFile> StandIns()
    {
        foreach (var face in (ReadOnlySpan<Face>)[Face.Figtree500, Face.PatrickHand, Face.Fraunces600]) Load(face);
        return files.Values.OfType<FontFile>();
    }

    private FontFile? Load(Face face)
    {
        if (files.TryGetValue(face.File, out var file)) return file;
        try
        {
            file = new FontFile(world.Localisation.Find("fonts", face.File + ".ttf"));
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            world.Log.Error($"The font {face} can't be read: {exception.Message}");
        }
        return files[face.File] = file;
    }

    /// <summary>Spaces and signs without a shape are left to the shaper, which needs no glyph for them.</summary>
    private static bool Holds(FontFile file, int character) => file.Holds(character) ||
        CharUnicodeInfo.GetUnicodeCategory(character) is UnicodeCategory.SpaceSeparator or UnicodeCategory.Format;
}
