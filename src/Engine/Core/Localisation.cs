using System.Runtime.InteropServices;
using SDL;

namespace Gridwise.Engine;

/// <summary>The player's language. The asset folder itself holds English; "languages" in it may have a folder for each other one, whose files take the place of those with the same path.</summary>
public sealed class Localisation(World world)
{
    private const string English = "English", PreferredKey = "Localisation.PreferredLanguage", Folder = "languages";

    /// <summary>The languages by the codes that computers know them by. The game carries no list of the world's cultures.</summary>
    private static readonly Dictionary<string, string> Names = """
        en English, af Afrikaans, ar Arabic, az Azerbaijani, be Belarusian, bg Bulgarian, bn Bengali, bs Bosnian, ca Catalan, cs Czech, cy Welsh, da Danish, de German, el Greek,
        eo Esperanto, es Spanish, et Estonian, eu Basque, fa Persian, fi Finnish, fr French, ga Irish, gl Galician, he Hebrew, hi Hindi, hr Croatian, hu Hungarian, hy Armenian, id Indonesian,
        is Icelandic, it Italian, ja Japanese, ka Georgian, kk Kazakh, ko Korean, lb Luxembourgish, lt Lithuanian, lv Latvian, mk Macedonian, ms Malay, mt Maltese, nb Norwegian, nl Dutch,
        nn Norwegian, no Norwegian, pl Polish, pt Portuguese, ro Romanian, ru Russian, sk Slovak, sl Slovenian, sq Albanian, sr Serbian, sv Swedish, sw Swahili, ta Tamil, th Thai, tr Turkish,
        uk Ukrainian, ur Urdu, vi Vietnamese, zh Chinese
        """.Split(',', StringSplitOptions.TrimEntries).Select(static entry => entry.Split(' ')).ToDictionary(static entry => entry[0], static entry => entry[1]);

    private readonly string assets = world.Options.AssetFolder;
    private string? language;

    /// <summary>The one in use, by its English name: the player's choice, or else that of the computer at the first start, if there are words in it. It stays until the game is started again.</summary>
    public string Language => language ??= Choose();

    public IEnumerable<string> SupportedLanguages =>
        Directory.Exists(Path.Combine(assets, Folder)) ? Directory.EnumerateDirectories(Path.Combine(assets, Folder)).Select(Path.GetFileName).OfType<string>().Prepend(English) : [English];

    /// <summary>The country that the computer is set to, in two capitals; empty when it doesn't tell.</summary>
    public static string Country => Locales().Select(static locale => locale.Country.ToUpperInvariant()).FirstOrDefault(static country => country.Length > 0, "");

    /// <summary>What the computer's user reads best, by its English name if that is known; empty when the computer doesn't tell.</summary>
    public static string LanguageOfSystem => Locales() is [var (language, _), ..] ? Names.GetValueOrDefault(language, language) : "";

    /// <summary>The first language that the computer's user reads and that there are words in.</summary>
    private string DeviceLanguage() => Locales().Select(locale => Names.GetValueOrDefault(locale.Language) is { } name ? Supported(name) : null).FirstOrDefault(static name => name is not null) ?? English;

    /// <summary>What the computer's user has chosen, the best first.</summary>
    private static unsafe List<(string Language, string Country)> Locales()
    {
        int count;
        var locales = SDL3.SDL_GetPreferredLocales(&count);
        List<(string, string)> found = [];
        for (var i = 0; i < count; i++) found.Add((Marshal.PtrToStringUTF8((nint)locales[i]->language) ?? "", Marshal.PtrToStringUTF8((nint)locales[i]->country) ?? ""));
        SDL3.SDL_free(locales);
        return found;
    }

    /// <summary>Speaks this language from the next start on; false if there are no words in it.</summary>
    public bool SetPreferredLanguage(string name)
    {
        if (Supported(name) is not { } found) return false;
        world.Preferences.SetString(PreferredKey, found);
        return true;
    }

    /// <summary>Where files of one sort lie: the language's own folder, if it has one, and then that of all.</summary>
    public IEnumerable<string> Folders(string sort)
    {
        if (Language != English && Path.Combine(assets, Folder, Language, sort) is var own && Directory.Exists(own)) yield return own;
        if (Path.Combine(assets, sort) is var common && Directory.Exists(common)) yield return common;
    }

    /// <summary>The language's own file of this name, or else that of all languages; it may be missing.</summary>
    public string Find(string sort, string name) =>
        Folders(sort).Select(folder => Path.Combine(folder, name)).FirstOrDefault(File.Exists) ?? Path.Combine(assets, sort, name);

    private string Choose()
    {
        if (SupportedLanguages.Count() < 2) return English;
        if (world.Preferences.GetString(PreferredKey) is { Length: > 0 } wanted) return Supported(wanted) ?? English;
        var first = DeviceLanguage();
        // Another thread may have asked.
        world.Post(() => SetPreferredLanguage(first));
        return first;
    }

    private string? Supported(string name) => SupportedLanguages.FirstOrDefault(known => known.Equals(name, StringComparison.OrdinalIgnoreCase));
}
