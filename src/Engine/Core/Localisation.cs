using System.Runtime.InteropServices;
using SDL;

namespace Gridwise.Engine;

/// <summary>The player's language. The asset folder contains the English files.
/// Its subfolder "languages" can have a folder for each other language, whose files replace those with the same path.</summary>
public sealed class Localisation(World world)
{
    private const string English = "English";
    private const string PreferredKey = "Localisation.PreferredLanguage";
    private const string Folder = "languages";

    /// <summary>The languages' names by their ISO codes. A list of its own, as the game is built without the system's culture data.</summary>
    private static readonly Dictionary<string, string> Names = """
        en English, af Afrikaans, ar Arabic, az Azerbaijani, be Belarusian, bg Bulgarian, bn Bengali, bs Bosnian, ca Catalan,
        cs Czech, cy Welsh, da Danish, de German, el Greek, eo Esperanto, es Spanish, et Estonian, eu Basque, fa Persian,
        fi Finnish, fr French, ga Irish, gl Galician, he Hebrew, hi Hindi, hr Croatian, hu Hungarian, hy Armenian, id Indonesian,
        is Icelandic, it Italian, ja Japanese, ka Georgian, kk Kazakh, ko Korean, lb Luxembourgish, lt Lithuanian, lv Latvian,
        mk Macedonian, ms Malay, mt Maltese, nb Norwegian, nl Dutch, nn Norwegian, no Norwegian, pl Polish, pt Portuguese,
        ro Romanian, ru Russian, sk Slovak, sl Slovenian, sq Albanian, sr Serbian, sv Swedish, sw Swahili, ta Tamil, th Thai,
        tr Turkish, uk Ukrainian, ur Urdu, vi Vietnamese, zh Chinese
        """.Split(',', StringSplitOptions.TrimEntries).Select(static entry => entry.Split(' ')).ToDictionary(
        static entry => entry[0],
        static entry => entry[1]
    );

    private readonly string assets = world.Options.AssetFolder;
    private string? language;

    /// <summary>The current language, by its English name: the player's choice, or else the computer's language at the first start,
    /// if the game has texts in it. It only changes at the next start.</summary>
    public string Language => language ??= Choose();

    public IEnumerable<string> SupportedLanguages =>
        Directory.Exists(Path.Combine(assets, Folder))
            ? Directory.EnumerateDirectories(Path.Combine(assets, Folder)).Select(Path.GetFileName).OfType<string>().Prepend(English)
            : [English];

    /// <summary>The country in the computer's settings, as two capital letters. Empty if unknown.</summary>
    public static string Country =>
        Locales().Select(static locale => locale.Country.ToUpperInvariant()).FirstOrDefault(static country => country.Length > 0, "");

    /// <summary>The preferred language in the computer's settings, by its English name if that is known. Empty if unknown.</summary>
    public static string LanguageOfSystem => Locales() is [var (language, _), ..] ? Names.GetValueOrDefault(language, language) : "";

    /// <summary>The first language in the computer's settings that the game has texts in.</summary>
    private string DeviceLanguage() =>
        Locales()
            .Select(locale => Names.GetValueOrDefault(locale.Language) is { } name ? Supported(name) : null)
            .FirstOrDefault(static name => name is not null)
        ?? English;

    /// <summary>The languages and countries in the computer's settings, the preferred one first.</summary>
    private static unsafe List<(string Language, string Country)> Locales()
    {
        int count;
        var locales = SDL3.SDL_GetPreferredLocales(&count);
        List<(string, string)> found = [];
        for (var i = 0; i < count; i++)
            found.Add((Marshal.PtrToStringUTF8((nint)locales[i]->language) ?? "", Marshal.PtrToStringUTF8((nint)locales[i]->country) ?? ""));
        SDL3.SDL_free(locales);
        return found;
    }

    /// <summary>Changes the language from the next start on. False if the game has no texts in it.</summary>
    public bool SetPreferredLanguage(string name)
    {
        if (Supported(name) is not { } found)
            return false;
        world.Preferences.SetString(PreferredKey, found);
        return true;
    }

    /// <summary>The folders with files of one sort: first the current language's own, if there is one, then the common one.</summary>
    public IEnumerable<string> Folders(string sort)
    {
        if (Language != English && Path.Combine(assets, Folder, Language, sort) is var own && Directory.Exists(own))
            yield return own;
        if (Path.Combine(assets, sort) is var common && Directory.Exists(common))
            yield return common;
    }

    /// <summary>The path of a file: in the current language if there is one, otherwise the common one. The file may not exist.</summary>
    public string Find(string sort, string name) =>
        Folders(sort).Select(folder => Path.Combine(folder, name)).FirstOrDefault(File.Exists) ?? Path.Combine(assets, sort, name);

    private string Choose()
    {
        if (SupportedLanguages.Count() < 2)
            return English;
        if (world.Preferences.GetString(PreferredKey) is { Length: > 0 } wanted)
            return Supported(wanted) ?? English;
        var first = DeviceLanguage();
        // Post it, as another thread may have asked.
        world.Post(() => SetPreferredLanguage(first));
        return first;
    }

    private string? Supported(string name) => SupportedLanguages.FirstOrDefault(known => known.Equals(name, StringComparison.OrdinalIgnoreCase));
}
