using System.Numerics;
using System.Runtime.InteropServices;
using ImGuiNET;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Runs the immediate-mode GUI over the whole window, and passes its output to the <see cref="DeveloperPaper"/>.</summary>
internal sealed unsafe class DeveloperCanvas : Graphic, IPointerDown, IDrag, IScroll
{
    private const float FontSize = 30;

    /// <summary>The minimum font size, in pixels of the window.</summary>
    private const float SmallestFont = 13;

    /// <summary>Guards the GUI library: it has one current context for the whole process, but several worlds may run at the same time.</summary>
    private static readonly Lock Gate = new();

    private static readonly PointerButton[] Buttons = [PointerButton.Left, PointerButton.Right, PointerButton.Middle];

    private readonly List<ImGuiKey> pressed = [];
    private readonly Dictionary<nint, SKImage> pictures = [];
    private nint context;
    private SKImage? font;
    private DeveloperPaper paper = null!;
    private ulong looks;
    private bool wantsPointer;
    private bool wantsKeyboard;
    private bool handsStillDown;
    private bool tapped;

    /// <summary>The scale at which the GUI is drawn. It is more than 1 in a small window, to keep the text readable.</summary>
    public float Scale => Math.Clamp(SmallestFont / (FontSize * World.PixelsPerUnit), 1, 3);

    public static DeveloperCanvas Make(World world)
    {
        var node = Node.Filling("Developer layer");
        node.Active = false;
        var canvas = node.Add<DeveloperCanvas>();
        canvas.paper = Node.At("Paper", node, 0, 0, 0, 0).Add<DeveloperPaper>(paper => paper.TakesHits = false);
        world.Show(node);
        return canvas;
    }

    protected internal override void OnCreated()
    {
        lock (Gate)
        {
            context = ImGui.CreateContext();
            ImGui.SetCurrentContext(context);
            var io = ImGui.GetIO();
            io.NativePtr->IniFilename = null;
            io.ConfigInputTrickleEventQueue = false;
            io.Fonts.Flags |= ImFontAtlasFlags.NoMouseCursors;
            var file = Path.Combine(World.Options.AssetFolder, "fonts", "Figtree_500Medium.ttf");
            if (File.Exists(file))
                io.Fonts.AddFontFromFileTTF(file, FontSize);
            ImGui.GetStyle().ScaleAllSizes(2);
            io.Fonts.GetTexDataAsRGBA32(out byte* pixels, out var width, out var height);
            font = SKImage.FromPixelCopy(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul), (nint)pixels);
        }
    }

    /// <summary>Ignore the fingers that have opened the panel until they are lifted.</summary>
    protected internal override void OnEnabled() => handsStillDown = true;

    protected internal override void OnFrame()
    {
        Node.ToFront();
        Rect.Place(World.View.Left, World.View.Top, World.View.Width, World.View.Height);
        lock (Gate)
        {
            ImGui.SetCurrentContext(context);
            var io = ImGui.GetIO();
            io.DisplaySize = new Vector2(World.View.Width, World.View.Height);
            io.DeltaTime = Math.Max(Clock.UnscaledFrameTime, 0.001f);
            io.FontGlobalScale = Scale;
            TakePointer(io);
            pictures.Clear();
            ImGui.NewFrame();
            World.Guard("developer layer", World.Developer.Draw);
            // A page that threw an exception may have left GUI elements open.
            CloseAll(0, 0);
            ImGui.Render();
            wantsPointer = io.WantCaptureMouse;
            wantsKeyboard = io.WantTextInput;
            foreach (var key in pressed)
                io.AddKeyEvent(key, false);
            pressed.Clear();
            Collect(ImGui.GetDrawData());
        }
    }

    /// <summary>Passes on the last finger on the screen, or if there is none, the mouse.</summary>
    private void TakePointer(ImGuiIOPtr io)
    {
        var pointers = World.Input.Pointers;
        var pointer = pointers[^1];
        handsStillDown &= pointers.Any(static pointer => pointer.AnyHeld);
        if (pointer.Inside || pointer.IsFinger)
            io.AddMousePosEvent(pointer.Position.X - World.View.Left, World.Height - pointer.Position.Y - World.View.Top);
        foreach (var button in Buttons)
            io.AddMouseButtonEvent((int)button, !handsStillDown && (pointer.IsHeld(button) || tapped && button == PointerButton.Left));
        tapped = false;
    }

    protected internal override void OnDestroyed()
    {
        lock (Gate)
            ImGui.DestroyContext(context);
        font?.Dispose();
    }

    /// <summary>While the panel holds the game, it receives all pointer events.
    /// Otherwise only those over the GUI's windows, and the rest of the game can be played.</summary>
    protected internal override bool IsHit(Vector2 point, SKSize size) => World.Developer.Holds || wantsPointer || paper.Has(point.X, point.Y);

    /// <summary>Remember a press, as a quick tap may be over before the next frame.</summary>
    public void OnPointerDown(PointerEvent pointer) => tapped = true;

    public void OnDrag(PointerEvent pointer) { }

    public void OnScroll(PointerEvent pointer) => Tell(io => io.AddMouseWheelEvent(pointer.Scroll.X, pointer.Scroll.Y));

    /// <summary>Passes typed text to the GUI. False if the text should go to the game.</summary>
    public bool TakeText(string text)
    {
        if (wantsKeyboard)
            Tell(io => io.AddInputCharactersUTF8(text));
        return wantsKeyboard || World.Developer.Holds;
    }

    /// <summary>Passes a key to the GUI. False if the key should go to the game.</summary>
    public bool TakeKey(KeyEvent key)
    {
        if (!wantsKeyboard || KeyFor(key.Key) is not { } known)
            return World.Developer.Holds;
        if (key is { Control: true, Key: Key.V })
            return TakeText(World.Clipboard.Text);
        if (key.Control)
            Press(ImGuiKey.ImGuiMod_Ctrl);
        if (key.Shift)
            Press(ImGuiKey.ImGuiMod_Shift);
        Press(known);
        return true;
    }

    /// <summary>Presses a key for one frame only, as a key that stays down would affect what is typed next.</summary>
    private void Press(ImGuiKey key)
    {
        pressed.Add(key);
        Tell(io => io.AddKeyEvent(key, true));
    }

    /// <summary>Registers a picture for this frame, and returns the id by which the GUI refers to it.</summary>
    public nint Hold(SKImage picture)
    {
        pictures[(nint)picture.UniqueId] = picture;
        return (nint)picture.UniqueId;
    }

    protected internal override void OnPaint(Painter painter, SKSize size) { }

    private void Tell(Action<ImGuiIOPtr> tell)
    {
        lock (Gate)
        {
            ImGui.SetCurrentContext(context);
            tell(ImGui.GetIO());
        }
    }

    /// <summary>Takes over the GUI's output if it differs from the last frame.</summary>
    private void Collect(ImDrawDataPtr data)
    {
        var hash = new HashCode();
        for (var i = 0; i < data.CmdListsCount; i++)
        {
            var list = data.CmdListsRange[i];
            hash.AddBytes(new ReadOnlySpan<byte>((void*)list.VtxBuffer.Data, list.VtxBuffer.Size * sizeof(ImDrawVert)));
            hash.AddBytes(new ReadOnlySpan<byte>((void*)list.CmdBuffer.Data, list.CmdBuffer.Size * sizeof(ImDrawCmd)));
        }
        var now = (ulong)hash.ToHashCode() + 1;
        if (now == looks)
            return;
        looks = now;
        var drawn = new List<DeveloperPaper.Batch>();
        for (var i = 0; i < data.CmdListsCount; i++)
            Add(data.CmdListsRange[i], drawn);
        paper.Show(drawn);
    }

    private void Add(ImDrawListPtr list, List<DeveloperPaper.Batch> drawn)
    {
        var vertices = new ReadOnlySpan<ImDrawVert>((void*)list.VtxBuffer.Data, list.VtxBuffer.Size);
        var indices = new ReadOnlySpan<ushort>((void*)list.IdxBuffer.Data, list.IdxBuffer.Size);
        var places = new SKPoint[vertices.Length];
        var colours = new SKColor[vertices.Length];
        for (var i = 0; i < vertices.Length; i++)
        {
            var vertex = vertices[i];
            places[i] = new SKPoint(vertex.pos.X, vertex.pos.Y);
            colours[i] = new SKColor((byte)vertex.col, (byte)(vertex.col >> 8), (byte)(vertex.col >> 16), (byte)(vertex.col >> 24));
        }
        var letters = PlacesIn(font!, vertices);
        for (var i = 0; i < list.CmdBuffer.Size; i++)
        {
            var command = list.CmdBuffer[i];
            if (command.ElemCount == 0)
                continue;
            var part = indices.Slice((int)command.IdxOffset, (int)command.ElemCount).ToArray();
            var clip = new SKRect(command.ClipRect.X, command.ClipRect.Y, command.ClipRect.Z, command.ClipRect.W);
            var picture = pictures.GetValueOrDefault(command.TextureId, font!);
            var texture = picture == font ? letters : PlacesIn(picture, vertices);
            var ink = picture.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            drawn.Add(new(SKVertices.CreateCopy(SKVertexMode.Triangles, places, texture, colours, part), ink, clip, BoundsOf(places, part)));
        }
    }

    /// <summary>Converts texture coordinates to pixels. For plain fills, all corners have the same coordinates,
    /// but Skia needs them to differ slightly.</summary>
    private static SKPoint[] PlacesIn(SKImage picture, ReadOnlySpan<ImDrawVert> vertices)
    {
        var places = new SKPoint[vertices.Length];
        for (var i = 0; i < places.Length; i++)
            places[i] = new SKPoint(
                vertices[i].uv.X * picture.Width + vertices[i].pos.X * 1e-4f,
                vertices[i].uv.Y * picture.Height + vertices[i].pos.Y * 1e-4f
            );
        return places;
    }

    private static SKRect BoundsOf(SKPoint[] places, ushort[] indices)
    {
        var bounds = new SKRect(float.MaxValue, float.MaxValue, float.MinValue, float.MinValue);
        foreach (var index in indices)
            bounds.Union(new SKRect(places[index].X, places[index].Y, places[index].X, places[index].Y));
        return bounds;
    }

    private static ImGuiKey? KeyFor(Key key) =>
        key switch
        {
            Key.Left => ImGuiKey.LeftArrow,
            Key.Right => ImGuiKey.RightArrow,
            Key.Up => ImGuiKey.UpArrow,
            Key.Down => ImGuiKey.DownArrow,
            Key.Home => ImGuiKey.Home,
            Key.End => ImGuiKey.End,
            Key.Enter => ImGuiKey.Enter,
            Key.Escape => ImGuiKey.Escape,
            Key.Tab => ImGuiKey.Tab,
            Key.Backspace => ImGuiKey.Backspace,
            Key.Delete => ImGuiKey.Delete,
            >= Key.A and <= Key.Z => ImGuiKey.A + (key - Key.A),
            _ => null,
        };

    [DllImport("cimgui", EntryPoint = "igErrorCheckEndFrameRecover", CallingConvention = CallingConvention.Cdecl)]
    private static extern void CloseAll(nint log, nint data);
}
