using System.Diagnostics;
using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine.Testing;

/// <summary>Plays the game without a window, for tests: it creates a world on a data folder, advances its time,
/// simulates the player's input and examines the screen.</summary>
public sealed class Driver : IDisposable
{
    private const double FrameTime = 1.0 / 60;

    /// <summary>How long <see cref="StepUntil"/> waits for work on other threads after the game's own time limit, as the machine may be busy.</summary>
    private static readonly TimeSpan RealTimeLimit = TimeSpan.FromMinutes(2);

    private readonly DriverOptions options;
    private readonly Action<TimeSpan>? awaitOutside = Outside?.Invoke();
    private readonly bool ownsFolder;
    private World? world;
    private DateTime date;

    public Driver(Action<World>? start = null)
        : this(new DriverOptions { Start = start }) { }

    public Driver(DriverOptions options)
    {
        this.options = options;
        ownsFolder = options.DataFolder is null;
        Folder = options.DataFolder ?? Directory.CreateTempSubdirectory("gridwise-").FullName;
        date = options.Date;
        Begin();
    }

    /// <summary>Creates for each driver a function that waits for pending responses, such as a server's, up to a time limit.
    /// Without it, the game's time would pass faster than the responses arrive. Set it once when the program starts.</summary>
    public static Func<Action<TimeSpan>>? Outside { get; set; }

    /// <summary>The data folder. It stays when the game is closed, and is deleted with the driver if that has created it.</summary>
    public string Folder { get; }

    public World World => world ?? throw new InvalidOperationException("The game is closed: Begin it again first.");

    /// <summary>Starts the game again on the same folder after <see cref="Close"/> or <see cref="Kill"/>.
    /// By default, its date continues where it was.</summary>
    public void Begin(DateTime? at = null)
    {
        if (world is not null)
            throw new InvalidOperationException("The game runs already.");
        world = new World(
            new WorldOptions
            {
                DataFolder = Folder,
                Headless = true,
                Date = at ?? date,
                Random = new Random(options.Seed),
                AssetFolder = options.AssetFolder ?? Path.Combine(AppContext.BaseDirectory, "assets"),
            }
        );
        world.FitInto(options.Window.Width, options.Window.Height);
        options.Start?.Invoke(world);
        Step();
    }

    /// <summary>Ends the game like closing its window: everything is saved.</summary>
    public void Close()
    {
        date = World.Clock.Date;
        var log = World.Log;
        var before = log.Errors.Count;
        World.Close();
        World.Dispose();
        world = null;
        if (log.Errors.Count > before)
            throw new InvalidOperationException($"Closing went wrong: {log.Errors[before]}");
    }

    /// <summary>Ends the game like a power cut: no more code runs.</summary>
    public void Kill()
    {
        date = World.Clock.Date;
        World.Abandon();
        world = null;
    }

    public void Dispose()
    {
        world?.Dispose();
        world = null;
        if (ownsFolder && Directory.Exists(Folder))
            Directory.Delete(Folder, true);
    }

    // Time

    public void Step(int frames = 1)
    {
        for (var i = 0; i < frames; i++)
        {
            awaitOutside?.Invoke(TimeSpan.FromSeconds(FrameTime));
            World.Frame(FrameTime);
            if (!World.BeginsAnew)
                continue;
            Close();
            Begin();
        }
    }

    public void StepSeconds(double seconds) => Step(FramesIn(seconds));

    /// <summary>Advances the game until a condition is true. Fails after this many seconds of game time.</summary>
    /// <param name="every">The seconds between two checks, for conditions that take long, such as a request to a server.</param>
    /// <param name="isAtWork">Whether the awaited result is still being produced. If so, the time limit is extended, as the machine may be busy.</param>
    public void StepUntil(Func<bool> condition, double limit = 10, string? what = null, double every = FrameTime, Func<bool>? isAtWork = null)
    {
        var (waited, pause) = (Stopwatch.StartNew(), FramesIn(every));
        for (var frames = 0; !condition(); frames += pause)
        {
            if (frames * FrameTime > limit)
            {
                if (isAtWork?.Invoke() == true)
                    waited.Restart();
                if (waited.Elapsed > RealTimeLimit)
                    throw new TimeoutException($"Waited {limit} s in vain for {what ?? "a condition"}.{Trouble()}");
                Thread.Sleep(1);
            }
            Step(pause);
        }
    }

    // Finding

    /// <summary>The first visible component of this type, optionally with this name.</summary>
    public T Find<T>(string? name = null)
        where T : class =>
        FindAll<T>(name).FirstOrDefault()
        ?? throw new InvalidOperationException($"No {typeof(T).Name}{(name is null ? "" : $" named \"{name}\"")} shows.{Trouble()}");

    /// <summary>All visible components of this type.</summary>
    public IEnumerable<T> FindAll<T>(string? name = null)
        where T : class =>
        World
            .Root.GetAllBelow<T>(inactiveToo: false)
            .Where(found => found is Component component && (name is null || component.Name == name) && Shows(component.Node));

    /// <summary>Finds the visible object with this text or name. If there are several, one that can be pressed comes first.</summary>
    public Node Find(string words) => TryFind(words) ?? throw new InvalidOperationException($"Nothing shows \"{words}\" or has this name.{Trouble()}");

    public Node? TryFind(string words)
    {
        var found = FindAll<IShowsText>().Where(text => text.ShownText.Trim() == words).Select(static text => ((Component)text).Node).ToList();
        if (found.Count == 0)
            CollectNamed(World.Root, words, found);
        return found.Find(node => World.Pointers.IsReachable(TakerOf(node))) ?? found.FirstOrDefault();
    }

    /// <summary>Whether an object with this text or name is visible, and a press would do something.</summary>
    public bool CanPress(string words) =>
        TryFind(words) is { } found && TakerOf(found) is var taker && World.Pointers.IsReachable(taker) && taker.Get<Selectable>() is not { CanReact: false };

    /// <summary>Whether an object is active, and no canvas or group above hides it.</summary>
    public static bool Shows(Node node)
    {
        if (!node.ActiveInTree)
            return false;
        for (var at = node; at is not null; at = at.Parent)
            if (at.Get<Canvas>() is { Enabled: false } || at.Get<CanvasGroup>() is { Enabled: true, Alpha: 0 })
                return false;
        return true;
    }

    /// <summary>All visible texts, in the order of the tree.</summary>
    public IEnumerable<string> Words => FindAll<IShowsText>().Select(static text => text.ShownText).Where(static text => text.Length > 0);

    // Doing

    /// <summary>Presses the object with this text or name. For a button's label, that is the button.</summary>
    public void Press(string words) => Press(Find(words));

    public void Press(Component component) => Press(component.Node);

    /// <summary>Presses the centre of an object. Fails if another object would receive the press.</summary>
    public void Press(Node node, PointerButton button = PointerButton.Left)
    {
        var pressed = TakerOf(node);
        if (!World.Pointers.IsReachable(pressed))
            throw new InvalidOperationException($"{node} can't be pressed: {World.Pointers.Hit(node.Centre)?.Path ?? "nothing"} is there.{Trouble()}");
        Press(node.Centre, button);
    }

    /// <summary>Presses a point. Controls take it for a single click, however soon after the last press.
    /// But if that one has changed what is there, the game ignores this one for half a second, as it does for a player.</summary>
    public void Press(Vector2 point, PointerButton button = PointerButton.Left, int clickCount = 1)
    {
        World.Input.PointerPressed(point, button, clickCount: clickCount);
        Step();
        World.Input.PointerReleased(point, button);
        Step();
    }

    public void RightPress(Node node) => Press(node, PointerButton.Right);

    /// <summary>Presses an object for this many seconds.</summary>
    public void Hold(Node node, double seconds)
    {
        World.Input.PointerPressed(node.Centre);
        StepSeconds(seconds);
        World.Input.PointerReleased(node.Centre);
        Step();
    }

    public void MoveTo(Vector2 point)
    {
        World.Input.PointerMoved(point);
        Step();
    }

    /// <summary>Presses at the first point, moves through the others, and releases at the last.</summary>
    public void Drag(params ReadOnlySpan<Vector2> points) => DragWith(PointerButton.Left, 8, points);

    /// <summary>Drags with this button, with this many frames between two points.</summary>
    public void DragWith(PointerButton button, int frames, params ReadOnlySpan<Vector2> points)
    {
        World.Input.PointerPressed(points[0], button, clickCount: 1);
        Step();
        for (var i = 1; i < points.Length; i++)
        for (var frame = 1; frame <= frames; frame++)
            MoveTo(Vector2.Lerp(points[i - 1], points[i], (float)frame / frames));
        World.Input.PointerReleased(points[^1], button);
        Step();
    }

    public void DragOnto(Node from, Node to) => Drag(from.Centre, to.Centre);

    /// <summary>Turns the wheel over an object. Positive steps scroll up.</summary>
    public void Scroll(Node node, float steps)
    {
        World.Input.Wheel(node.Centre, new Vector2(0, steps));
        Step();
    }

    /// <summary>Types a text like a keyboard: for each letter, a key is pressed, enters the character and is released.</summary>
    public void Type(string text)
    {
        foreach (var letter in text)
        {
            var key = KeyFor(letter);
            if (key != Key.None)
                World.Input.KeyPressed(key);
            World.Input.TextTyped(letter.ToString());
            if (key != Key.None)
                World.Input.KeyReleased(key);
            Step();
        }
    }

    /// <summary>Presses a key while others are held down.</summary>
    public void Press(Key key, params ReadOnlySpan<Key> held)
    {
        foreach (var other in held)
            World.Input.KeyPressed(other);
        World.Input.KeyPressed(key);
        World.Input.KeyReleased(key);
        foreach (var other in held)
            World.Input.KeyReleased(other);
        Step();
    }

    // Looking

    /// <summary>Changes the window's size, like dragging its edge.</summary>
    public void Resize(int width, int height)
    {
        World.FitInto(width, height);
        Step();
    }

    /// <summary>Saves everything that the window shows as a PNG file, with this many pixels per canvas unit.</summary>
    public void Shot(string file, float scale = 0.5f)
    {
        var (width, height) = World.Window.Value;
        var share = scale / World.PixelsPerUnit;
        Snapshot.Save(World, file, (int)(width * share), (int)(height * share));
    }

    /// <summary>Saves a picture of an object and everything below it as a PNG file.</summary>
    public void Shot(Node node, string file, float scale = 0.5f)
    {
        World.LayOut();
        using var bitmap = new SKBitmap((int)MathF.Ceiling(node.Rect.Width * scale), (int)MathF.Ceiling(node.Rect.Height * scale));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(SKColors.White);
            World.Renderer.Paint(canvas, node, scale);
        }
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        using var stream = File.Create(file);
        bitmap.Encode(stream, SKEncodedImageFormat.Png, 100);
    }

    /// <summary>Fails if the log contains errors.</summary>
    public void AssertNoErrors()
    {
        if (World.Log.Errors.Count > 0)
            throw new InvalidOperationException(string.Join('\n', World.Log.Errors));
    }

    /// <summary>The object that receives a press on this one. For a label, that is the button it is on.</summary>
    private Node TakerOf(Node node)
    {
        while (node.Parent is { } below && node.Get<Graphic>() is not { TakesHits: true } && !World.Pointers.IsReachable(node))
            node = below;
        return node;
    }

    private static int FramesIn(double seconds) => (int)Math.Ceiling(seconds / FrameTime - 1e-6);

    private string Trouble() => World.Log.Errors is { Count: > 0 } errors ? $" The last error was: {errors[^1]}" : "";

    private static void CollectNamed(Node node, string name, List<Node> found)
    {
        if (!node.Active)
            return;
        if (node.Name == name && Shows(node))
            found.Add(node);
        foreach (var child in node.Children)
            CollectNamed(child, name, found);
    }

    private static Key KeyFor(char letter) =>
        char.ToUpperInvariant(letter) switch
        {
            >= 'A' and <= 'Z' and var upper => Key.A + (upper - 'A'),
            >= '0' and <= '9' and var digit => Key.D0 + (digit - '0'),
            ' ' => Key.Space,
            _ => Key.None,
        };
}
