using System.Collections.Concurrent;
using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>One running game: the tree of objects, its clock, routines, timers, input, sound, preferences and the slots of all services.</summary>
public sealed class World : IDisposable
{
    /// <summary>The size of the page, in the canvas's units. The window shows it whole, in the middle of its upper edge, and the canvas goes on around it.</summary>
    public const float Width = 1536, Height = 2048;

    /// <summary>How long a page gets that can use a narrow window: one of 9 to 16.</summary>
    public const float Longest = 2731;

    private static readonly TimeSpan LongestFarewell = TimeSpan.FromSeconds(2);

    private static int slotCount;

    [ThreadStatic] private static World? current;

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
        Root = new Node("Canvas") { Rect = { AnchorMin = default, AnchorMax = default, Pivot = default, SizeOffset = new(Width, Height) } };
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

    /// <summary>The player's language, and where its files lie.</summary>
    public Localisation Localisation { get; }

    /// <summary>The root of all that is drawn: 1536 x 2048 units, its origin at the bottom left. What stands beside it shows as far as the window reaches.</summary>
    public Node Root { get; }

    /// <summary>Runs routines that belong to no object in particular.</summary>
    public Component Runner { get; }

    /// <summary>All that the window shows, in canvas units from the page's top left corner, y downwards.</summary>
    public SKRect View { get; private set; } = new(0, 0, Width, Height);

    /// <summary>How much longer than <see cref="Height"/> a page is in this window: nothing but in a narrow one.</summary>
    public float Longer => Math.Clamp(View.Height, Height, Longest) - Height;

    /// <summary>Lies behind all else, and is always as large as the window.</summary>
    public Node? Surroundings
    {
        get => surroundings;
        set
        {
            surroundings?.Destroy();
            surroundings = value;
            if (value is null) return;
            Show(value).ToBack();
            value.Rect.Place(View.Left, View.Top, View.Width, View.Height);
        }
    }

    public InputState Input { get; }

    /// <summary>Finds what lies under a pointer and tells it what the pointer does.</summary>
    public PointerDispatcher Pointers { get; }

    /// <summary>The control that has the keyboard.</summary>
    public KeyboardFocus Focus { get; }

    public Clipboard Clipboard { get; } = new();

    public WebBrowser Browser { get; } = new();

    /// <summary>The address that the game was opened with last.</summary>
    public string LastLink { get; set; } = "";

    public FolderChooser Folders { get; } = new();

    public WindowSize Window { get; } = new();

    public Sound Sound { get; }

    /// <summary>The pictures and icons of the asset folder, by name.</summary>
    public PictureStore Pictures { get; }

    /// <summary>The panels of those who build the game.</summary>
    public DeveloperLayer Developer { get; }

    /// <summary>How many pixels of the player's window show a canvas unit, for what is drawn ahead of its showing.</summary>
    public float PixelsPerUnit { get; private set; } = 1;

    /// <summary>Goes with every question to the outside: a folder far away, a server. Two seconds after closing has begun nothing waits for an answer any more.</summary>
    public CancellationToken Outside => outside.Token;

    /// <summary>True from the moment the game has been asked to end.</summary>
    public bool QuitRequested { get; private set; }

    /// <summary>The game ends only to begin anew on the same folder, such as for another player.</summary>
    public bool BeginsAnew { get; private set; }

    internal LifeCycle LifeCycle { get; } = new();

    internal RoutineRunner Routines { get; }

    internal TimerList Timers { get; }

    internal LayoutSystem Layout { get; }

    internal ChangeTracker Tracker { get; }

    internal Renderer Renderer { get; }

    /// <summary>Controls whose tint is on its way.</summary>
    internal TintFades Fades { get; } = new();

    /// <summary>Grows with every change to where things stand or whether they show.</summary>
    internal long Changes { get; set; }

    /// <summary>Something moves soon, though nothing may look different yet: the next frame can't wait.</summary>
    internal bool IsStirring { get; private set; }

    /// <summary>Nobody has touched the game for long, and nothing has moved. Code that only polls for news can do so less often.</summary>
    public bool Sleeps { get; internal set; }

    /// <summary>Told on any thread when work has been posted, once for each frame.</summary>
    internal Action? WorkPosted { get; set; }

    /// <summary>Raised when a frame's picture is due.</summary>
    public event Action? Drawing;

    /// <summary>The window has another shape, so that <see cref="View"/> is another one.</summary>
    public event Action? ViewChanged;

    /// <summary>Makes this the current world of the calling thread.</summary>
    public void Enter()
    {
        current = this;
        if (!ReferenceEquals(SynchronizationContext.Current, context)) SynchronizationContext.SetSynchronizationContext(context);
    }

    /// <summary>Runs work from any thread at the start of this world's next frame.</summary>
    public void Post(Action work)
    {
        posted.Enqueue(work);
        if (Interlocked.Exchange(ref isWorkTold, 1) == 0) WorkPosted?.Invoke();
    }

    /// <summary>Keeps a game awake in which nothing else happens. Whatever counts the time until it moves says so in each frame, or its first step would be a leap.</summary>
    public void Stir() => IsStirring = true;

    /// <summary>Lives through one frame. The seconds are what the clock moves by.</summary>
    public void Frame(double seconds, bool rested = false)
    {
        Enter();
        Clock.Advance(seconds, rested);
        IsStirring = false;
        Interlocked.Exchange(ref isWorkTold, 0);
        for (var waiting = posted.Count; waiting > 0 && posted.TryDequeue(out var work); waiting--)
        {
            Stir();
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

    /// <summary>Tells how large the window's picture is, in pixels.</summary>
    public void FitInto(int width, int height)
    {
        if (width <= 0 || height <= 0) return;
        Window.Picture = (width, height);
        var fit = new PageFit(width, height);
        PixelsPerUnit = fit.Scale;
        if (View == fit.View) return;
        Enter();
        View = fit.View;
        surroundings?.Rect.Place(View.Left, View.Top, View.Width, View.Height);
        foreach (var follower in ViewChanged?.GetInvocationList() ?? []) Guard("another shape of the window", (Action)follower);
    }

    /// <summary>Whether the window shows a point of the canvas.</summary>
    public bool Shows(Vector2 point) => View.Contains(point.X, Height - point.Y);

    /// <summary>Runs a step of somebody else's code: an exception ends that step alone and is logged under its name.</summary>
    public void Guard(string name, Action? step)
    {
        if (step is null) return;
        try
        {
            step();
        }
        catch (Exception exception)
        {
            Log.Error(name, exception);
        }
    }

    /// <summary>Brings the layout up to date at once, for what measures or draws within a frame.</summary>
    public void LayOut() => Layout.Update();

    /// <summary>Hands a finished scene to the world: only now do its components live.</summary>
    public Node Show(Node scene, Node? parent = null)
    {
        scene.SetParent(parent ?? Root);
        return scene;
    }

    /// <summary>Loads a scene on top of those that are there; the same name again returns the one that stands.</summary>
    public Node LoadScene(string name)
    {
        if (scenes.TryGetValue(name, out var there) && !there.Destroyed) return there;
        return scenes[name] = Show(SceneList.Build(name));
    }

    /// <summary>Tells every component that the window gained or lost the focus.</summary>
    public void NotifyFocus(bool focused)
    {
        Enter();
        Sound.SetAway(!focused);
        LifeCycle.NotifyAll(this, "focus", component => component.OnFocusChanged(focused));
        if (!focused) Preferences.Save();
    }

    /// <summary>Tells every component that the game pauses or goes on.</summary>
    public void NotifyPause(bool paused)
    {
        Enter();
        LifeCycle.NotifyAll(this, "pause", component => component.OnPauseChanged(paused));
        if (paused) Preferences.Save();
    }

    /// <summary>Asks the game to end after this frame.</summary>
    public void Quit() => QuitRequested = true;

    /// <summary>Asks the game to close after this frame, with all that goes with it, and to begin anew in the same window.</summary>
    public void BeginAnew()
    {
        BeginsAnew = true;
        Quit();
    }

    /// <summary>Ends the game as closing the window does: focus lost, pause, quit, then all is written.</summary>
    public void Close()
    {
        if (quitting) return;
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

    /// <summary>Drops the tree without saving anything more; <see cref="Close"/> first, unless a crash is to be tried out.</summary>
    public void Dispose()
    {
        Enter();
        if (!quitting) outside.Cancel();
        quitting = true;
        Root.Destroy();
        Free();
    }

    /// <summary>Drops everything where it stands, as a power cut does: no component hears of it and nothing is written.</summary>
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
            if (slot is IDisposable disposable) Guard("closing", disposable.Dispose);
        outside.Cancel();
        Log.Dispose();
        slots = [];
        current = null;
        SynchronizationContext.SetSynchronizationContext(null);
    }

    /// <summary>A place that every world keeps one value in.</summary>
    internal static int NewSlot() => Interlocked.Increment(ref slotCount) - 1;

    internal ref object? Slot(int index)
    {
        if (index >= slots.Length) Array.Resize(ref slots, Math.Max(index + 1, slots.Length * 2));
        return ref slots[index];
    }

    private sealed class WorldContext(World world) : SynchronizationContext
    {
        public override void Post(SendOrPostCallback callback, object? state) => world.Post(() => callback(state));
    }

    private sealed class WorldRunner : Component;
}
