using System.Globalization;
using System.Text;
using Buffer = HarfBuzzSharp.Buffer;

namespace Gridwise.Engine;

/// <summary>Loads the fonts of a world, and caches the layouts of short texts such as numbers, which many objects share.</summary>
internal sealed class FontStore : IDisposable
{
    private const int LongestShared = 24;
    private const int MostShared = 1500;

    private static readonly WorldLocal<FontStore> Local = new(() => new FontStore(World.Current));

    /// <summary>The fonts by file name, as each font tag creates a face object of its own.</summary>
    private readonly Dictionary<string, FontFile?> files = [];
    private readonly Dictionary<TextSetting, TextLayout> shared = [];
    private readonly World world;
    private readonly SystemFonts system;

    private FontStore(World world)
    {
        this.world = world;
        system = new SystemFonts(world, LayAnew);
    }

    public static FontStore Current => Local.Value;

    /// <summary>The shaper's buffer, which is reused for each text.</summary>
    public Buffer Buffer { get; } = new();

    public TextLayout Lay(in TextSetting setting, ShapedText? shaped)
    {
        var share = setting.Words.Value.Length <= LongestShared;
        if (share && shared.TryGetValue(setting, out var known))
            return known;
        var layout = new TextLayout(shaped ?? new ShapedText(this, setting.Words), setting);
        if (!share)
            return layout;
        // Objects keep a reference to the layout they show, so clearing this list only frees unused ones.
        if (shared.Count >= MostShared)
            shared.Clear();
        return shared[setting] = layout;
    }

    /// <summary>The face's font, or a substitute if its file is missing. Null if there is no font at all.</summary>
    public FontFile? Find(Face face) => Load(face) ?? Load(Face.Figtree500) ?? Fallbacks().FirstOrDefault();

    /// <summary>Finds a font with a glyph for this character: the preferred one, another of the game's, or one of the system's.
    /// Null if there is none, or not yet; then the texts are laid out again when it is there.</summary>
    public FontFile? Find(FontFile? preferred, int character, Face face)
    {
        if (preferred is not null && Holds(preferred, character))
            return preferred;
        foreach (var file in Fallbacks())
            if (Holds(file, character))
                return file;
        if (system.Find(character) is { } found)
            return found;
        if (system.Lacks(character))
            world.Log.WarnOnce($"No font holds the character U+{character:X4}, met in {face}.");
        return null;
    }

    /// <summary>The first character in a text that none of the game's fonts has; null if there is none.</summary>
    public Rune? FindMissing(string words)
    {
        foreach (var letter in words.EnumerateRunes())
            if (!Rune.IsControl(letter) && !Fallbacks().Any(file => Holds(file, letter.Value)))
                return letter;
        return null;
    }

    public void Dispose()
    {
        foreach (var file in files.Values)
            file?.Dispose();
        system.Dispose();
        Buffer.Dispose();
    }

    /// <summary>Lays out the texts again that lacked a font.</summary>
    private void LayAnew()
    {
        shared.Clear();
        foreach (var text in world.Root.GetAllBelow<Text>())
            text.FontsArrived();
    }

    private IEnumerable<FontFile> Fallbacks()
    {
        foreach (var face in (ReadOnlySpan<Face>)[Face.Figtree500, Face.PatrickHand, Face.Fraunces600])
            Load(face);
        return files.Values.OfType<FontFile>();
    }

    private FontFile? Load(Face face)
    {
        if (files.TryGetValue(face.File, out var file))
            return file;
        try
        {
            file = FontFile.Open(world.Localisation.Find("fonts", face.File + ".ttf"));
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            world.Log.Error($"The font {face} can't be read: {exception.Message}");
        }
        return files[face.File] = file;
    }

    /// <summary>Whether a font can show a character. Spaces and invisible characters need no glyph.</summary>
    private static bool Holds(FontFile file, int character) =>
        file.Holds(character) || CharUnicodeInfo.GetUnicodeCategory(character) is UnicodeCategory.SpaceSeparator or UnicodeCategory.Format;
}
