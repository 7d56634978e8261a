using System.Collections.Concurrent;
using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>One running game: the tree of objects, its clock, routines, timers, input, sound, preferences and all services.</summary>
public sealed class World : IDisposable
{
    /// <summary>The size of the page in canvas units. The window shows the whole page, centred at its upper edge, and the canvas continues around it.</summary>
    public const float Width = 1536;
    public const float Height = 2048;

    /// <summary>The maximum height of a page in a narrow window. It is reached at an aspect ratio of 9 to 16.</summary>
    public const float Longest = 2731;

    private static readonly TimeSpan LongestFarewell = TimeSpan.FromSeconds(2);

    private static int slotCount;

    [ThreadStatic]
    private static World? current;

    private readonly ConcurrentQueue<Action> posted = new();
    private readonly Dictionary<string, Node> scenes = [];
    private readonly WorldContext context;
    private readonly CancellationTokenSource outside = new();
    private Node? surroundings;
    private object?[] slots = new object?[64];
    private int isWorkTold;
    private bool quitting;

    public World(WorldOptions options)
    {
        Options = options;
        Directory.CreateDirectory(options.DataFolder);
        context = new WorldContext(this);
        Enter();
        Log = new Log(options.DataFolder);
        Clock = new Clock(options.Headless, options.Date);
        Preferences = new Preferences(Path.Combine(options.DataFolder, "preferences.json"), Log);
        Routines = new RoutineRunner(this);
        Timers = new TimerList(this);
        Localisation = new Localisation(this);
        Pictures = new PictureStore(Localisation, Log);
        Tracker = new ChangeTracker(this);
        Renderer = new Renderer(this);
        Input = new InputState(this);
        Pointers = new PointerDispatcher(this);
        Focus = new KeyboardFocus(this);
        Layout = new LayoutSystem(this);
        Sound = new Sound(this);
        Root = new Node("Canvas")
        {
            Rect =
            {
                AnchorMin = default,
                AnchorMax = default,
                Pivot = default,
                SizeOffset = new(Width, Height),
            },
        };
        Root.Wake(this);
        Runner = Root.Add<WorldRunner>();
        Developer = new DeveloperLayer(this);
    }

    /// <summary>The world that runs on this thread.</summary>
    public static World Current => current ?? throw new InvalidOperationException("No world runs on this thread.");

    /// <summary>The world that runs on this thread, or null.</summary>
    public static World? CurrentOrNull => current;

    public WorldOptions Options { get; }

    public Log Log { get; }

    public Clock Clock { get; }

    public Random Random => Options.Random;

    public Preferences Preferences { get; }

    /// <summary>The player's language, and the paths of its files.</summary>
    public Localisation Localisation { get; }

    /// <summary>The root of everything that is drawn. It has 1536 x 2048 units, and its origin is at the bottom left.
    /// Objects beside it are visible as far as the window reaches.</summary>
    public Node Root { get; }

    /// <summary>Runs routines that belong to no particular object.</summary>
    public Component Runner { get; }

    /// <summary>The area of the canvas that the window shows, measured from the page's top left corner, y downwards.</summary>
    public SKRect View { get; private set; } = new(0, 0, Width, Height);

    /// <summary>How much higher than <see cref="Height"/> the page is in this window. 0 except in a narrow one.</summary>
    public float Longer => Math.Clamp(View.Height, Height, Longest) - Height;

    /// <summary>The background behind everything else. It always fills the window.</summary>
    public Node? Background
    {
        get => surroundings;
        set
        {
            surroundings?.Destroy();
            surroundings = value;
            if (value is null)
                return;
            Show(value).ToBack();
            value.Rect.Place(View.Left, View.Top, View.Width, View.Height);
        }
    }

    public InputState Input { get; }

    /// <summary>Finds the objects under each pointer and sends them its events.</summary>
    public PointerDispatcher Pointers { get; }

    /// <summary>Tracks which control has the keyboard focus.</summary>
    public KeyboardFocus Focus { get; }

    public Clipboard Clipboard { get; } = new();

    public WebBrowser Browser { get; } = new();

    /// <summary>The web address with which the game was opened last.</summary>
    public string LastLink { get; set; } = "";

    public FolderChooser Folders { get; } = new();

    public WindowSize Window { get; } = new();

    public Sound Sound { get; }

    /// <summary>The pictures and icons of the asset folder, by name.</summary>
    public PictureStore Pictures { get; }

    /// <summary>The developer panel.</summary>
    public DeveloperLayer Developer { get; }

    /// <summary>How many pixels of the window correspond to one canvas unit. Used for pictures that are drawn in advance.</summary>
    public float PixelsPerUnit { get; private set; } = 1;

    /// <summary>The cancellation token for all calls to folders and servers. It is cancelled two seconds after the game starts to close.</summary>
    public CancellationToken Outside => outside.Token;

    /// <summary>Whether the game was asked to end.</summary>
    public bool QuitRequested { get; private set; }

    /// <summary>Whether the game will start again in the same window after it has closed, for example for another player.</summary>
    public bool BeginsAnew { get; private set; }

    internal LifeCycle LifeCycle { get; } = new();

    internal RoutineRunner Routines { get; }

    internal TimerList Timers { get; }

    internal LayoutSystem Layout { get; }

    internal ChangeTracker Tracker { get; }

    internal Renderer Renderer { get; }

    /// <summary>The controls whose tint is changing.</summary>
    internal TintFades Fades { get; } = new();

    /// <summary>Increases whenever an object moves, is shown or is hidden.</summary>
    internal long Changes { get; set; }

    /// <summary>Whether something will move soon, although nothing looks different yet. The window then doesn't slow down its frames.</summary>
    internal bool KeepsFrameRate { get; private set; }

    /// <summary>Whether the player has done nothing and nothing has moved for long. Code that polls can then do so less often.</summary>
    public bool Sleeps { get; internal set; }

    /// <summary>Called once per frame when work has been posted, on the thread that posted it.</summary>
    internal Action? WorkPosted { get; set; }

    /// <summary>Raised when it is time to draw the frame.</summary>
    public event Action? Drawing;

    /// <summary>Raised when the window's shape and so <see cref="View"/> have changed.</summary>
    public event Action? ViewChanged;

    /// <summary>Makes this the current world of the calling thread.</summary>
    public void Enter()
    {
        current = this;
        if (!ReferenceEquals(SynchronizationContext.Current, context))
            SynchronizationContext.SetSynchronizationContext(context);
    }

    /// <summary>Runs work at the start of this world's next frame. Can be called on any thread.</summary>
    public void Post(Action work)
    {
        posted.Enqueue(work);
        if (Interlocked.Exchange(ref isWorkTold, 1) == 0)
            WorkPosted?.Invoke();
    }

    /// <summary>Keeps the frame rate up while nothing is visibly moving.
    /// Code that counts the time until a movement has to call it in each frame, as otherwise the first step would be too large.</summary>
    public void KeepFrameRate() => KeepsFrameRate = true;

    /// <summary>Runs one frame, and advances the clock by these seconds.</summary>
    public void Frame(double seconds, bool rested = false)
    {
        Enter();
        Clock.Advance(seconds, rested);
        KeepsFrameRate = false;
        Interlocked.Exchange(ref isWorkTold, 0);
        for (var waiting = posted.Count; waiting > 0 && posted.TryDequeue(out var work); waiting--)
        {
            KeepFrameRate();
            Guard("posted work", work);
        }
        Input.Take();
        Developer.TakeKeys();
        LifeCycle.StartNew(this);
        LifeCycle.StepAll(this);
        Timers.RunDue();
        Routines.RunDue();
        LifeCycle.StartNew(this);
        Fades.Step(Clock.UnscaledFrameTime);
        LayOut();
        Focus.ShowRing();
        Guard("drawing", Drawing);
        Routines.RunEndOfFrame();
    }

    /// <summary>Sets the size of the window's picture in pixels.</summary>
    public void FitInto(int width, int height)
    {
        if (width <= 0 || height <= 0)
            return;
        Window.Picture = (width, height);
        var fit = new PageFit(width, height);
        PixelsPerUnit = fit.Scale;
        if (View == fit.View)
            return;
        Enter();
        View = fit.View;
        surroundings?.Rect.Place(View.Left, View.Top, View.Width, View.Height);
        foreach (var follower in ViewChanged?.GetInvocationList() ?? [])
            Guard("another shape of the window", (Action)follower);
    }

    /// <summary>Whether a point of the canvas is visible in the window.</summary>
    public bool Shows(Vector2 point) => View.Contains(point.X, Height - point.Y);

    /// <summary>Runs a step, catches its exceptions, and logs them under this name.</summary>
    public void Guard(string name, Action? step)
    {
        if (step is null)
            return;
        try
        {
            step();
        }
        catch (Exception exception)
        {
            Log.Error(name, exception);
        }
    }

    /// <summary>Updates the layout immediately, for code that measures or draws during a frame.</summary>
    public void LayOut() => Layout.Update();

    /// <summary>Adds a finished scene to the world, which activates its components.</summary>
    public Node Show(Node scene, Node? parent = null)
    {
        scene.SetParent(parent ?? Root);
        return scene;
    }

    /// <summary>Loads a scene on top of the existing ones. If it is already loaded, returns that one.</summary>
    public Node LoadScene(string name)
    {
        if (scenes.TryGetValue(name, out var there) && !there.Destroyed)
            return there;
        return scenes[name] = Show(SceneList.Build(name));
    }

    /// <summary>Notifies every component that the window has gained or lost the focus.</summary>
    public void NotifyFocus(bool focused)
    {
        Enter();
        Sound.SetAway(!focused);
        LifeCycle.NotifyAll(this, "focus", component => component.OnFocusChanged(focused));
        if (!focused)
            Preferences.Save();
    }

    /// <summary>Notifies every component that the game has paused or resumed.</summary>
    public void NotifyPause(bool paused)
    {
        Enter();
        LifeCycle.NotifyAll(this, "pause", component => component.OnPauseChanged(paused));
        if (paused)
            Preferences.Save();
    }

    /// <summary>Ends the game after this frame.</summary>
    public void Quit() => QuitRequested = true;

    /// <summary>Closes the game after this frame, as usual, and then starts it again in the same window.</summary>
    public void BeginAnew()
    {
        BeginsAnew = true;
        Quit();
    }

    /// <summary>Ends the game in the same way as closing the window: notifies the components of focus loss, pause and quitting,
    /// and then saves everything.</summary>
    public void Close()
    {
        if (quitting)
            return;
        quitting = true;
        QuitRequested = true;
        outside.CancelAfter(LongestFarewell);
        NotifyFocus(false);
        NotifyPause(true);
        LifeCycle.NotifyAll(this, "quit", component => component.OnQuit());
        Preferences.Save();
        Preferences.Finish();
        Log.Info(Log.Closed);
    }

    /// <summary>Destroys all objects without saving. Call <see cref="Close"/> before, except to simulate a crash.</summary>
    public void Dispose()
    {
        Enter();
        if (!quitting)
            outside.Cancel();
        quitting = true;
        Root.Destroy();
        Free();
    }

    /// <summary>Stops at once, to simulate a power cut: no component is notified, and nothing is saved.</summary>
    public void Abandon()
    {
        Enter();
        outside.Cancel();
        quitting = true;
        Free();
    }

    private void Free()
    {
        Preferences.Finish();
        Sound.Dispose();
        Pictures.Dispose();
        Renderer.Dispose();
        foreach (var slot in slots)
            if (slot is IDisposable disposable)
                Guard("closing", disposable.Dispose);
        outside.Cancel();
        Log.Dispose();
        slots = [];
        current = null;
        SynchronizationContext.SetSynchronizationContext(null);
    }

    /// <summary>Reserves an index under which every world stores one value.</summary>
    internal static int NewSlot() => Interlocked.Increment(ref slotCount) - 1;

    internal ref object? Slot(int index)
    {
        if (index >= slots.Length)
            Array.Resize(ref slots, Math.Max(index + 1, slots.Length * 2));
        return ref slots[index];
    }

    private sealed class WorldContext(World world) : SynchronizationContext
    {
        public override void Post(SendOrPostCallback callback, object? state) => world.Post(() => callback(state));
    }

    private sealed class WorldRunner : Component;
}
