using System.Numerics;
using ImGuiNET;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>The developer panel: a window drawn over the game with an immediate-mode GUI. F12 or a tap with three fingers shows and hides it.</summary>
public sealed class DeveloperLayer
{
    /// <summary>The groups that pages are sorted into.</summary>
    public const string Common = "Common";
    public const string Game = "Game";
    public const string Services = "Services";

    private const int FingersThatOpen = 3;

    private static readonly Vector2 Margin = new(40);
    private static readonly Vector2 FirstSize = new(1300, 1100);

    private readonly World world;
    private readonly SortedDictionary<string, DeveloperPage> pages = new(StringComparer.Ordinal);
    private DeveloperCanvas? canvas;
    private string front = "";
    private string openGroup = "";
    private float scale;
    private SKRect view;
    private bool holds = true;

    internal DeveloperLayer(World world)
    {
        this.world = world;
        Draw = DrawPanel;
        StockPages.Register(world, this);
    }

    /// <summary>Whether this build includes the panel. If not, it can't be opened and has no pages.</summary>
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
            if (Visible == value || !Included)
                return;
            canvas ??= DeveloperCanvas.Make(world);
            canvas.Node.Active = value;
            world.Clock.Held = value && holds;
            Notify(value ? ControlPanelEvent.Show : ControlPanelEvent.Hide);
        }
    }

    /// <summary>Whether the visible panel holds the game: the game's clock stops, and only the panel receives input.</summary>
    public bool Holds
    {
        get => holds;
        set
        {
            holds = value;
            world.Clock.Held = Visible && holds;
        }
    }

    /// <summary>The name of the selected page.</summary>
    public string Page
    {
        get => front;
        set
        {
            if (front == value)
                return;
            front = value;
            openGroup = pages.GetValueOrDefault(value)?.Group ?? openGroup;
            if (Visible)
                Notify(ControlPanelEvent.ChangePage);
        }
    }

    /// <summary>The names of all pages.</summary>
    public IReadOnlyCollection<string> Pages => pages.Keys;

    /// <summary>Draws the GUI in each frame while the panel is visible. By default, that is a window with all pages. Sizes are in canvas units.</summary>
    internal Action Draw { get; set; }

    /// <summary>Adds a page, or replaces the one with this name. The function draws its controls in each frame.
    /// If it is a component's method, the page is removed together with the component.</summary>
    /// <param name="listener">Notified when the panel is shown or hidden or changes its page, whichever page is selected.</param>
    public void Add(string page, Action draw, string group = Game, Action<ControlPanelEvent>? listener = null)
    {
        if (Included)
            pages[page] = new DeveloperPage(page, group, draw, listener);
    }

    /// <summary>Draws a button for an action on the game's own screens. Pressing it closes the panel.</summary>
    public bool LeavesBy(string button)
    {
        if (!ImGui.Button(button))
            return false;
        Visible = false;
        return true;
    }

    /// <summary>Draws a picture on the page, shrunk if there isn't enough room.</summary>
    public void Show(Texture picture)
    {
        var room = ImGui.GetContentRegionAvail();
        var shrunk = Math.Min(1, Math.Min(room.X / picture.Width, room.Y / 2 / picture.Height));
        ImGui.Image(canvas!.Hold(picture.Image), new Vector2(picture.Width, picture.Height) * shrunk);
    }

    internal void TakeKeys()
    {
        if (world.Input.DeveloperKeyPressed)
            Visible = !Visible;
        else if (
            !Visible
            && world.Input.Pointers.Count > FingersThatOpen
            && world.Input.Pointers.Count(static pointer => pointer is { IsFinger: true, AnyHeld: true }) == FingersThatOpen
        )
            Visible = true;
    }

    internal bool TakeKey(KeyEvent key) => Visible && canvas!.TakeKey(key);

    internal bool TakeText(string text) => Visible && canvas!.TakeText(text);

    /// <summary>Whether the panel covers this point. It can be used there even while the game blocks input.</summary>
    internal bool Covers(Vector2 point) => Visible && world.Pointers.Hit(point) == canvas!.Node;

    /// <summary>The object that would receive a press at this point if the panel weren't there.</summary>
    internal Node? FindBelow(Vector2 point) => world.Pointers.HitAll(point).Find(node => node != canvas?.Node);

    private void Notify(ControlPanelEvent happening)
    {
        foreach (var page in pages.Values.ToArray())
            if (!page.IsOver)
                world.Guard($"{page.Name}, {happening}", () => page.Notify(happening));
    }

    private void DrawPanel()
    {
        Place();
        ImGui.SetNextWindowBgAlpha(1);
        if (ImGui.Begin("Developer", ImGuiWindowFlags.NoCollapse))
        {
            foreach (var over in pages.Values.Where(static page => page.IsOver).ToArray())
                pages.Remove(over.Name);
            if (!pages.ContainsKey(Page))
                Page = pages.Keys.First();
            ImGui.BeginChild("pages", new Vector2(320 * scale, 0), true);
            DrawMenu();
            ImGui.EndChild();
            ImGui.SameLine();
            ImGui.BeginChild("page", default, true);
            // If a page fails, all GUI elements are closed for it, including this window.
            if (!DrawPage(pages[Page]))
                return;
            ImGui.EndChild();
        }
        ImGui.End();
    }

    /// <summary>Places the panel. In a small window, its text is enlarged and the panel fills all of the room.</summary>
    private void Place()
    {
        var changed = scale != canvas!.Scale || view != world.View;
        (scale, view) = (canvas.Scale, world.View);
        ImGui.SetNextWindowPos(Margin, changed ? ImGuiCond.Always : ImGuiCond.FirstUseEver);
        ImGui.SetNextWindowSize(
            Vector2.Min(FirstSize * scale, new Vector2(world.View.Width, world.View.Height) - 2 * Margin),
            changed ? ImGuiCond.Always : ImGuiCond.FirstUseEver
        );
    }

    private void DrawMenu()
    {
        // Use a separate button, as the window's own close button is too small to see in a small window.
        if (ImGui.Button("Hide"))
            Visible = false;
        var runs = !Holds;
        if (ImGui.Checkbox("Game runs", ref runs))
            Holds = !runs;
        foreach (var group in pages.Values.GroupBy(static page => page.Group).OrderBy(static group => group.Key, StringComparer.Ordinal).ToArray())
        {
            ImGui.SetNextItemOpen(group.Key == openGroup);
            var open = ImGui.CollapsingHeader(group.Key);
            if (open != (group.Key == openGroup))
                openGroup = open ? group.Key : "";
            if (!open)
                continue;
            foreach (var page in group)
                if (ImGui.Selectable($"{page.Name}##page", page.Name == Page))
                    Page = page.Name;
        }
    }

    /// <summary>Draws a page. False if it has failed; it then shows the error, and the other pages aren't affected.</summary>
    private bool DrawPage(DeveloperPage page)
    {
        if (page.Trouble is { } trouble)
        {
            CP.Text(trouble);
            if (ImGui.Button("Try again"))
                page.Trouble = null;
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
