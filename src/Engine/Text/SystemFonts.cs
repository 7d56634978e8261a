using System.Runtime.InteropServices;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Finds fonts of the player's system for characters that the game's own fonts lack, as in a letter in Greek or Chinese.
/// The first search can take a while, as the system may have thousands of fonts, so it never runs on the game's thread.</summary>
internal sealed partial class SystemFonts(World world, Action found) : IDisposable
{
    private const string Library = "libfontconfig.so.1";

    /// <summary>The fonts found so far, the latest last.</summary>
    private readonly List<FontFile> fonts = [];
    private readonly HashSet<int> asked = [];
    private readonly HashSet<int> lacking = [];
    private List<int>? waiting;

    /// <summary>The font for a character. Null if there is none, or if it is still searched for; then <c>found</c> is called later.</summary>
    public FontFile? Find(int character)
    {
        foreach (var font in fonts)
            if (font.Holds(character))
                return font;
        if (asked.Add(character))
            Search(character);
        return null;
    }

    /// <summary>Whether the system has no font with this character.</summary>
    public bool Lacks(int character) => lacking.Contains(character);

    public void Dispose()
    {
        foreach (var font in fonts)
            font.Dispose();
    }

    /// <summary>Searches for all characters of a frame together.</summary>
    private void Search(int character)
    {
        if (waiting is not null)
        {
            waiting.Add(character);
            return;
        }
        waiting = [character];
        world.Post(() =>
        {
            var characters = waiting;
            waiting = null;
            Task.Run(() => Load(characters)).Unattended(world.Log);
        });
    }

    private void Load(List<int> characters)
    {
        List<FontFile> loaded = [];
        List<int> missing = [];
        foreach (var character in characters.Where(character => !loaded.Exists(font => font.Holds(character))))
        {
            var font = Match(character) is { } typeface ? FontFile.Use(typeface) : null;
            if (font?.Holds(character) == true)
                loaded.Add(font);
            else
            {
                font?.Dispose();
                missing.Add(character);
            }
        }
        world.Post(() =>
        {
            fonts.AddRange(loaded);
            lacking.UnionWith(missing);
            found();
        });
    }

    /// <summary>The system's choice for a character, which may still lack it.</summary>
    private static SKTypeface? Match(int character) => OperatingSystem.IsLinux() ? MatchOnLinux(character) : SKFontManager.Default.MatchCharacter(character);

    /// <summary>Asks the library that all Linux desktops have for this, as the game's drawing library is built without it.</summary>
    private static SKTypeface? MatchOnLinux(int character)
    {
        if (!NativeLibrary.TryLoad(Library, out _))
            return null;
        var (characters, pattern, match) = (FcCharSetCreate(), FcPatternCreate(), (nint)0);
        try
        {
            FcCharSetAddChar(characters, (uint)character);
            FcPatternAddCharSet(pattern, "charset", characters);
            FcPatternAddString(pattern, "family", "sans-serif");
            FcConfigSubstitute(0, pattern, 0);
            FcDefaultSubstitute(pattern);
            match = FcFontMatch(0, pattern, out _);
            if (match == 0 || FcPatternGetString(match, "file", 0, out var file) != 0)
                return null;
            _ = FcPatternGetInteger(match, "index", 0, out var index);
            // The upper half is a variant of the font.
            return SKTypeface.FromFile(Marshal.PtrToStringUTF8(file), index & 0xFFFF);
        }
        finally
        {
            FcCharSetDestroy(characters);
            FcPatternDestroy(pattern);
            if (match != 0)
                FcPatternDestroy(match);
        }
    }

    [LibraryImport(Library)]
    private static partial nint FcCharSetCreate();

    [LibraryImport(Library)]
    private static partial void FcCharSetAddChar(nint characters, uint character);

    [LibraryImport(Library)]
    private static partial void FcCharSetDestroy(nint characters);

    [LibraryImport(Library)]
    private static partial nint FcPatternCreate();

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial void FcPatternAddCharSet(nint pattern, string name, nint characters);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial void FcPatternAddString(nint pattern, string name, string value);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial int FcPatternGetString(nint pattern, string name, int number, out nint value);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial int FcPatternGetInteger(nint pattern, string name, int number, out int value);

    [LibraryImport(Library)]
    private static partial void FcPatternDestroy(nint pattern);

    [LibraryImport(Library)]
    private static partial void FcConfigSubstitute(nint config, nint pattern, int kind);

    [LibraryImport(Library)]
    private static partial void FcDefaultSubstitute(nint pattern);

    [LibraryImport(Library)]
    private static partial nint FcFontMatch(nint config, nint pattern, out int result);
}
