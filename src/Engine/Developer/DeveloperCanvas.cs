using System.Numerics;
using ImGuiNET;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Runs the immediate-mode GUI over the whole canvas and paints what it makes.</summary>
internal sealed unsafe class DeveloperCanvas : Graphic, IPointerDown, IDrag, IScroll, IKeyDown, ITextTyped
{
    private const float FontSize = 30;

    /// <summary>The GUI's library has one current context for the whole process, and worlds may run side by side.</summary>
    private static readonly Lock Gate = new();

    private static readonly PointerButton[] Buttons = [PointerButton.Left, PointerButton.Right, PointerButton.Middle];

    private readonly List<Batch> shown = [];
    private readonly List<ImGuiKey> pressed = [];
    private nint context;
    private SKImage? font;
    private SKShader? ink;
    private ulong looks;
    private bool wantsPointer, wantsKeyboard;

    public static DeveloperCanvas Make(World world)
    {
        var node = Node.Filling("Developer layer");
        node.Active = false;
        var canvas = node.Add<DeveloperCanvas>();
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
            if (File.Exists(file)) io.Fonts.AddFontFromFileTTF(file, FontSize);
            ImGui.GetStyle().ScaleAllSizes(2);
            io.Fonts.GetTexDataAsRGBA32(out byte* pixels, out var width, out var height);
            font = SKImage.FromPixelCopy(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul), (nint)pixels);
            ink = font.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear));
        }
    }

    protected internal override void OnFrame()
    {
        Node.ToFront();
        lock (Gate)
        {
            ImGui.SetCurrentContext(context);
            var io = ImGui.GetIO();
            io.DisplaySize = Rect.Size;
            io.DeltaTime = Math.Max(Clock.UnscaledFrameTime, 0.001f);
            var mouse = World.Input.Mouse;
            if (mouse.Inside) io.AddMousePosEvent(mouse.Position.X, Rect.Size.Y - mouse.Position.Y);
            foreach (var button in Buttons) io.AddMouseButtonEvent((int)button, mouse.IsHeld(button));
            ImGui.NewFrame();
            World.Guard("developer layer", World.Developer.Draw);
            ImGui.Render();
            wantsPointer = io.WantCaptureMouse;
            foreach (var key in pressed) io.AddKeyEvent(key, false);
            pressed.Clear();
            Collect(ImGui.GetDrawData());
            if (wantsKeyboard != io.WantTextInput)
            {
                wantsKeyboard = io.WantTextInput;
                if (wantsKeyboard) World.Focus.Current = Node;
                else if (World.Focus.Current == Node) World.Focus.Current = null;
            }
        }
    }

    protected internal override void OnDestroyed()
    {
        lock (Gate) ImGui.DestroyContext(context);
        Clear(shown);
        ink?.Dispose();
        font?.Dispose();
    }

    /// <summary>Only the GUI's windows are touched; beside them the game can be played.</summary>
    protected internal override bool IsHit(Vector2 point, SKSize size)
    {
        if (wantsPointer) return true;
        foreach (var batch in shown)
            if (batch.Clip.Contains(point.X, point.Y) && batch.Bounds.Contains(point.X, point.Y)) return true;
        return false;
    }

    public void OnPointerDown(PointerEvent pointer) { }

    public void OnDrag(PointerEvent pointer) { }

    public void OnScroll(PointerEvent pointer) => Tell(io => io.AddMouseWheelEvent(pointer.Scroll.X, pointer.Scroll.Y));

    public void OnTextTyped(string text) => Tell(io => io.AddInputCharactersUTF8(text));

    public void OnKeyDown(KeyEvent key)
    {
        if (KeyFor(key.Key) is not { } known)
        {
            key.Passed = true;
            return;
        }
        pressed.Add(known);
        Tell(io =>
        {
            io.AddKeyEvent(ImGuiKey.ImGuiMod_Ctrl, key.Control);
            io.AddKeyEvent(ImGuiKey.ImGuiMod_Shift, key.Shift);
            io.AddKeyEvent(known, true);
        });
    }

    protected internal override void OnPaint(Painter painter, SKSize size)
    {
        using var paint = new SKPaint { Shader = ink, IsAntialias = false };
        foreach (var batch in shown)
        {
            painter.Canvas.Save();
            painter.Canvas.ClipRect(batch.Clip);
            painter.Canvas.DrawVertices(batch.Vertices, SKBlendMode.Modulate, paint);
            painter.Canvas.Restore();
        }
    }

    private void Tell(Action<ImGuiIOPtr> tell)
    {
        lock (Gate)
        {
            ImGui.SetCurrentContext(context);
            tell(ImGui.GetIO());
        }
    }

    /// <summary>Takes over what the GUI has drawn, if it looks different from the last time.</summary>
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
        if (now == looks) return;
        looks = now;
        Clear(shown);
        for (var i = 0; i < data.CmdListsCount; i++) Add(data.CmdListsRange[i]);
        Repaint();
    }

    private void Add(ImDrawListPtr list)
    {
        var vertices = new ReadOnlySpan<ImDrawVert>((void*)list.VtxBuffer.Data, list.VtxBuffer.Size);
        var indices = new ReadOnlySpan<ushort>((void*)list.IdxBuffer.Data, list.IdxBuffer.Size);
        var places = new SKPoint[vertices.Length];
        var texture = new SKPoint[vertices.Length];
        var colours = new SKColor[vertices.Length];
        for (var i = 0; i < vertices.Length; i++)
        {
            var vertex = vertices[i];
            places[i] = new SKPoint(vertex.pos.X, vertex.pos.Y);
            // Plain fills take one white point of the font's picture for all corners; Skia wants them a hair apart.
            texture[i] = new SKPoint(vertex.uv.X * font!.Width + vertex.pos.X * 1e-4f, vertex.uv.Y * font.Height + vertex.pos.Y * 1e-4f);
            colours[i] = new SKColor((byte)vertex.col, (byte)(vertex.col >> 8), (byte)(vertex.col >> 16), (byte)(vertex.col >> 24));
        }
        for (var i = 0; i < list.CmdBuffer.Size; i++)
        {
            var command = list.CmdBuffer[i];
            if (command.ElemCount == 0) continue;
            var part = indices.Slice((int)command.IdxOffset, (int)command.ElemCount).ToArray();
            var clip = new SKRect(command.ClipRect.X, command.ClipRect.Y, command.ClipRect.Z, command.ClipRect.W);
            shown.Add(new Batch(SKVertices.CreateCopy(SKVertexMode.Triangles, places, texture, colours, part), clip, BoundsOf(places, part)));
        }
    }

    private static SKRect BoundsOf(SKPoint[] places, ushort[] indices)
    {
        var bounds = new SKRect(float.MaxValue, float.MaxValue, float.MinValue, float.MinValue);
        foreach (var index in indices) bounds.Union(new SKRect(places[index].X, places[index].Y, places[index].X, places[index].Y));
        return bounds;
    }

    private static void Clear(List<Batch> old)
    {
        foreach (var batch in old) batch.Vertices.Dispose();
        old.Clear();
    }

    private static ImGuiKey? KeyFor(Key key) => key switch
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

    private readonly record struct Batch(SKVertices Vertices, SKRect Clip, SKRect Bounds);
}
