using System.Numerics;
using ImGuiNET;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Windows for those who build the game, drawn above it with an immediate-mode GUI. Hidden until asked for; F12 shows and hides it, and so do three fingers.</summary>
public sealed class DeveloperLayer
{
    /// <summary>The groups of pages.</summary>
    public const string Common = "Common", Game = "Game", Services = "Services";

    private const int FingersThatOpen = 3;

    private static readonly Vector2 Margin = new(40), FirstSize = new(1300, 1100);

    private readonly World world;
    private readonly SortedDictionary<string, DeveloperPage> pages = new(StringComparer.Ordinal);
    private DeveloperCanvas? canvas;
    private string front = "", openGroup = "";
    private float scale;
    private SKRect view;
    private bool holds = true;

    internal DeveloperLayer(World world)
    {
        this.world = world;
        Draw = DrawPanel;
        StockPages.Register(world, this);
    }

    /// <summary>False in a build that leaves the panel out: nothing opens it, and it has no pages.</summary>
    public static bool Included =>
#if DEVELOPER_PANEL
        true;
#else
        false;
#endif

    public bool Visible
    {
        get => canvas is { Node.Active: true };
        set
        {
            if (Visible == value || !Included) return;
            canvas ??= DeveloperCanvas.Make(world);
            canvas.Node.Active = value;
            world.Clock.Held = value && holds;
            Tell(value ? ControlPanelEvent.Show : ControlPanelEvent.Hide);
        }
    }

    /// <summary>While the panel shows, the game's time stands still and only the panel hears of keys and presses.</summary>
    public bool Holds
    {
        get => holds;
        set
        {
            holds = value;
            world.Clock.Held = Visible && holds;
        }
    }

    /// <summary>The name of the page in front.</summary>
    public string Page
    {
        get => front;
        set
        {
            if (front == value) return;
            front = value;
            openGroup = pages.GetValueOrDefault(value)?.Group ?? openGroup;
            if (Visible) Tell(ControlPanelEvent.ChangePage);
        }
    }

    /// <summary>All pages, by name.</summary>
    public IReadOnlyCollection<string> Pages => pages.Keys;

    /// <summary>What is drawn in each frame while it shows: a window with all pages. Sizes are canvas units.</summary>
    internal Action Draw { get; set; }

    /// <summary>Offers a page; the function lays out its controls anew in each frame. The same name again replaces it, and it goes with the component whose function it is.</summary>
    /// <param name="listener">Hears of the panel's coming and going, whichever page is in front.</param>
    public void Add(string page, Action draw, string group = Game, Action<ControlPanelEvent>? listener = null)
    {
        if (Included) pages[page] = new DeveloperPage(page, group, draw, listener);
    }

    /// <summary>A button for what happens on the game's own screens: the panel makes way for it.</summary>
    public bool LeavesBy(string button)
    {
        if (!ImGui.Button(button)) return false;
        Visible = false;
        return true;
    }

    /// <summary>Shows a picture on the page, as large as there is room for but not enlarged.</summary>
    public void Show(Texture picture)
    {
        var room = ImGui.GetContentRegionAvail();
        var shrunk = Math.Min(1, Math.Min(room.X / picture.Width, room.Y / 2 / picture.Height));
        ImGui.Image(canvas!.Hold(picture.Image), new Vector2(picture.Width, picture.Height) * shrunk);
    }

    internal void TakeKeys()
    {
        if (world.Input.DeveloperKeyPressed) Visible = !Visible;
        else if (!Visible && world.Input.Pointers.Count > FingersThatOpen && world.Input.Pointers.Count(static pointer => pointer is { IsFinger: true, AnyHeld: true }) == FingersThatOpen) Visible = true;
    }

    internal bool TakeKey(KeyEvent key) => Visible && canvas!.TakeKey(key);

    internal bool TakeText(string text) => Visible && canvas!.TakeText(text);

    /// <summary>Whether the panel lies at this point. There it can be worked while the game keeps the input shut.</summary>
    internal bool Covers(Vector2 point) => Visible && world.Pointers.Hit(point) == canvas!.Node;

    /// <summary>What would take a press at this point if the panel weren't there.</summary>
    internal Node? FindBelow(Vector2 point) => world.Pointers.HitAll(point).Find(node => node != canvas?.Node);

    private void Tell(ControlPanelEvent happening)
    {
        foreach (var page in pages.Values.ToArray())
            if (!page.IsOver) world.Guard($"{page.Name}, {happening}", () => page.Tell(happening));
    }

    private void DrawPanel()
    {
        Place();
        ImGui.SetNextWindowBgAlpha(1);
        if (ImGui.Begin("Developer", ImGuiWindowFlags.NoCollapse))
        {
            foreach (var over in pages.Values.Where(static page => page.IsOver).ToArray()) pages.Remove(over.Name);
            if (!pages.ContainsKey(Page)) Page = pages.Keys.First();
            ImGui.BeginChild("pages", new Vector2(320 * scale, 0), true);
            DrawMenu();
            ImGui.EndChild();
            ImGui.SameLine();
            ImGui.BeginChild("page", default, true);
            // Whatever a broken page has left open is closed behind it, this window too.
            if (!DrawPage(pages[Page])) return;
            ImGui.EndChild();
        }
        ImGui.End();
    }

    /// <summary>In a small window the letters grow, and the panel takes all the room there is.</summary>
    private void Place()
    {
        var changed = scale != canvas!.Scale || view != world.View;
        (scale, view) = (canvas.Scale, world.View);
        ImGui.SetNextWindowPos(Margin, changed ? ImGuiCond.Always : ImGuiCond.FirstUseEver);
        ImGui.SetNextWindowSize(Vector2.Min(FirstSize * scale, new Vector2(world.View.Width, world.View.Height) - 2 * Margin), changed ? ImGuiCond.Always : ImGuiCond.FirstUseEver);
    }

    private void DrawMenu()
    {
        // The window's own cross is a hair's breadth wide, and can't be seen in a small window.
        if (ImGui.Button("Hide")) Visible = false;
        var runs = !Holds;
        if (ImGui.Checkbox("Game runs", ref runs)) Holds = !runs;
        foreach (var group in pages.Values.GroupBy(static page => page.Group).OrderBy(static group => group.Key, StringComparer.Ordinal).ToArray())
        {
            ImGui.SetNextItemOpen(group.Key == openGroup);
            var open = ImGui.CollapsingHeader(group.Key);
            if (open != (group.Key == openGroup)) openGroup = open ? group.Key : "";
            if (!open) continue;
            foreach (var page in group)
                if (ImGui.Selectable($"{page.Name}##page", page.Name == Page)) Page = page.Name;
        }
    }

    /// <summary>False if the page broke off. Then it says why, and the others are as they were.</summary>
    private bool DrawPage(DeveloperPage page)
    {
        if (page.Trouble is { } trouble)
        {
            CP.Text(trouble);
            if (ImGui.Button("Try again")) page.Trouble = null;
            return true;
        }
        try
        {
            page.Draw();
            return true;
        }
        catch (Exception exception)
        {
            world.Log.Error($"developer page {page.Name}", exception);
            page.Trouble = exception.ToString();
            return false;
        }
    }
}
