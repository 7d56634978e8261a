using System.Xml;
using System.Xml.Linq;

namespace Gridwise.Engine;

/// <summary>Loads the pictures and icons of the asset folder by name, each only once. A missing one is logged once and replaced by a placeholder.</summary>
public sealed class PictureStore(Localisation places, Log log) : IDisposable
{
    private static readonly string[] Extensions = [".svg", ".png", ".jpg", ".jpeg"];

    private readonly Dictionary<string, Sprite> sprites = new(StringComparer.OrdinalIgnoreCase);
    private readonly Lazy<Dictionary<string, string>> files = new(() => ListFiles(places));
    private readonly Lazy<Dictionary<string, XElement>> symbols = new(() => ListSymbols(places, log));

    public bool Contains(string name) => symbols.Value.ContainsKey(name) || files.Value.ContainsKey(name);

    /// <summary>A drawing from the shared icon sheets, or a file in the icon or picture folder, by its name without extension.</summary>
    public Sprite this[string name]
    {
        get
        {
            if (sprites.TryGetValue(name, out var sprite))
                return sprite;
            try
            {
                sprite = Load(name);
            }
            catch (Exception exception) when (exception is IOException or XmlException or UnauthorizedAccessException)
            {
                log.Warn($"The picture \"{name}\" can't be read: {exception.Message}");
            }
            if (sprite is null)
                log.WarnOnce($"There is no picture named \"{name}\".");
            return sprites[name] = sprite ?? Placeholder(name);
        }
    }

    /// <summary>Lists the available pictures on another thread, so that loading the first one doesn't have to wait for that.</summary>
    public void LookAhead()
    {
        // Choose the language now, on this thread.
        _ = places.Language;
        Task.Run(() => (symbols.Value, files.Value));
    }

    public void Dispose()
    {
        foreach (var sprite in sprites.Values)
            sprite.Texture?.Dispose();
        sprites.Clear();
    }

    private Sprite? Load(string name)
    {
        if (symbols.Value.TryGetValue(name, out var symbol))
            return new Sprite(new VectorDrawing(symbol), name);
        if (!files.Value.TryGetValue(name, out var path))
            return null;
        if (path.EndsWith(".svg", StringComparison.OrdinalIgnoreCase))
            return new Sprite(new VectorDrawing(XElement.Load(path)), name);
        return Texture.FromBytes(File.ReadAllBytes(path)) is { } texture ? new Sprite(texture, name: name) : null;
    }

    private static Dictionary<string, string> ListFiles(Localisation places)
    {
        var found = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (var place in places.Folders("icons").Concat(places.Folders("pictures")))
        {
            foreach (var path in Directory.EnumerateFiles(place, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
                if (Extensions.Contains(Path.GetExtension(path).ToLowerInvariant()))
                    found.TryAdd(Path.GetFileNameWithoutExtension(path), path);
        }
        return found;
    }

    private static Dictionary<string, XElement> ListSymbols(Localisation places, Log log)
    {
        var found = new Dictionary<string, XElement>(StringComparer.OrdinalIgnoreCase);
        foreach (var sheet in new[] { "glyphs.svg", "kinds.svg" })
        {
            try
            {
                foreach (var symbol in XElement.Load(places.Find("icons", sheet)).Elements())
                    if ((string?)symbol.Attribute("id") is { } id)
                        found.TryAdd(id, symbol);
            }
            catch (Exception exception) when (exception is IOException or XmlException)
            {
                log.Error($"The icon sheet {sheet} can't be read", exception);
            }
        }
        return found;
    }

    private static Sprite Placeholder(string name) =>
        new(
            new VectorDrawing(
                XElement.Parse(
                    """
                    <svg viewBox="0 0 24 24">
                        <rect width="24" height="24" fill="#ff00d4"/>
                        <path d="M4 4L20 20M20 4L4 20" stroke="#fff" stroke-width="3"/>
                    </svg>
                    """
                )
            ),
            name
        );
}
