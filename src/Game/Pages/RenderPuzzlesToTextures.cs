using System.Diagnostics;
using System.Numerics;

namespace Gridwise.Pages;

/// <summary>Draws the miniatures of the tiles, each into a texture that the tile has borrowed: as many a frame as leave it smooth.</summary>
public sealed class RenderPuzzlesToTextures : Component
{
    public enum TextureRes
    {
        Low = 0,
        Medium = 1,
        High = 2,
    }

    /// <summary>Once a frame has spent so long on miniatures, the next one waits: in milliseconds.</summary>
    private const double LongEnough = 4;

    private static readonly LiveComponent<RenderPuzzlesToTextures> Live = new();

    /// <summary>Where to look for a free texture, by the resolution asked for.</summary>
    private static readonly TextureRes[][] SearchOrder =
        [[TextureRes.Low, TextureRes.Medium], [TextureRes.Medium, TextureRes.Low], [TextureRes.High, TextureRes.Medium, TextureRes.Low]];

    private readonly List<Texture>[] pools = [[], [], []];
    private readonly Dictionary<Texture, Puzzle_Panel> allocatedTextures = [];
    private readonly List<Texture> queuedUpdates = [];
    private Texture? picture;

    public static RenderPuzzlesToTextures? Instance => Live.Value;

    /// <summary>How many textures of each resolution there are at most, and how many pixels wide and high: on the page, and on the wide sheet with its larger tiles.</summary>
    private static readonly (int Count, int Side, int WideSide)[] Pools = [(36, 288, 320), (12, 420, 420), (6, 648, 768)];

    protected override void OnCreated() => Live.Value = this;

    protected override void OnDestroyed()
    {
        foreach (var texture in pools.SelectMany(pool => pool)) texture.Dispose();
        picture?.Dispose();
    }

    /// <summary>Lends a texture to a tile; null when all are lent.</summary>
    public Texture? AllocateTexture(TextureRes resolution, Puzzle_Panel panel)
    {
        foreach (var pool in SearchOrder[(int)resolution])
        {
            if (FindFree((int)pool) is not { } texture) continue;
            allocatedTextures.Add(texture, panel);
            return texture;
        }
        return null;
    }

    /// <summary>Each is made when it is first needed: all together take 30 MB, and a tenth of the time that the game needs to start.</summary>
    private Texture? FindFree(int pool)
    {
        var (textures, side) = (pools[pool], WideSheet.IsShown || World.Longer > 0 ? Pools[pool].WideSide : Pools[pool].Side);
        var free = textures.FindIndex(texture => !allocatedTextures.ContainsKey(texture));
        if (free >= 0 && textures[free].Width == side) return textures[free];
        if (free < 0 && textures.Count == Pools[pool].Count) return null;
        var made = new Texture(side, side);
        if (free < 0) textures.Add(made);
        else
        {
            textures[free].Dispose();
            textures[free] = made;
        }
        return made;
    }

    public void ReleaseTexture(Texture texture) => allocatedTextures.Remove(texture);

    /// <summary>Asks for a lent texture to be drawn anew.</summary>
    public bool UpdatePuzzleTexture(Texture texture)
    {
        if (!allocatedTextures.ContainsKey(texture)) return false;
        if (!queuedUpdates.Contains(texture)) queuedUpdates.Add(texture);
        return true;
    }

    public bool UpdatesCompleted() => queuedUpdates.Count == 0;

    public bool AnyPending() => queuedUpdates.Count > 0;

    public void CancelQueue() => queuedUpdates.Clear();

    protected override void OnFrame()
    {
        if (queuedUpdates.Count == 0) return;
        var began = Stopwatch.GetTimestamp();
        do DrawNext();
        while (queuedUpdates.Count > 0 && Stopwatch.GetElapsedTime(began).TotalMilliseconds < LongEnough);
        if (queuedUpdates.Count == 0 && PuzzleRenderer.CleanupViews) ScreenTransitions.instance?.puzzleGames?.ForgetMiniatures();
    }

    private void DrawNext()
    {
        var texture = queuedUpdates[0];
        queuedUpdates.RemoveAt(0);
        if (!allocatedTextures.TryGetValue(texture, out var panel)) return;
        // A tile whose game is missing shows its kind's icon, and the others don't wait for it.
        if (Draw(panel, texture, World.PixelsPerUnit)) panel.DynamicImageUpdated();
        else panel.DynamicImageFailed();
    }

    /// <summary>Draws a lent texture at once and as finely as it can be, for a popup that shows it larger than its tile.</summary>
    public bool DrawFinely(Texture texture) => allocatedTextures.TryGetValue(texture, out var panel) && Draw(panel, texture, float.PositiveInfinity);

    /// <summary>Takes a picture of a puzzle as it stands, for a screen that shows it large. It lasts until the next one is taken.</summary>
    public Texture? TakePicture(PuzzleType type, int id, float side)
    {
        if (Print(type, id, side) is not { } taken) return null;
        picture?.Dispose();
        return picture = taken;
    }

    /// <summary>The same for whoever keeps his own pictures, and frees them.</summary>
    public static Texture? Print(PuzzleType type, int id, float side)
    {
        if (Lay(type, id, Puzzle_Panel.GridSize.Width2Height2) is not { } view) return null;
        var size = view.SizeForTile(Puzzle_Panel.GridSize.Width2Height2);
        var scale = side / Math.Max(size.X, size.Y);
        var print = new Texture((int)MathF.Round(size.X * scale), (int)MathF.Round(size.Y * scale));
        print.Draw(view.Node, scale);
        return print;
    }

    /// <summary>The tiles of the wide sheet, and of a long page, are larger than drawn.</summary>
    public static float Enlarged => PageGrid.InUse.Scale > 1 ? PageGrid.InUse.Scale * WideSheet.Scale : 1;

    /// <summary>Draws as many pixels as the tile shows in the player's window, so that the smallest digits stay sharp.</summary>
    private static bool Draw(Puzzle_Panel panel, Texture texture, float pixelsPerUnit)
    {
        if (Lay(panel.PuzzleType, panel.PuzzleID, panel.Size) is not { } view) return false;
        var size = view.SizeForTile(panel.Size);
        var room = Vector2.Min(panel.Face.BoardRoom * pixelsPerUnit * Enlarged, new Vector2(texture.Width, texture.Height)) / size;
        var width = MathF.Round(size.X * Math.Min(room.X, room.Y));
        var scale = width / size.X;
        texture.Draw(view.Node, scale);
        panel.ImageArea = new Vector2(width / texture.Width, Math.Min(1, MathF.Round(size.Y * scale) / texture.Height));
        return true;
    }

    /// <summary>Has a kind's view lay a puzzle out; null when there is no such game or puzzle.</summary>
    private static PuzzleRenderer? Lay(PuzzleType type, int id, Puzzle_Panel.GridSize size)
    {
        if (ScreenTransitions.instance?.puzzleGames?.FindMiniature(type) is not { } view) return null;
        (view.puzzleType, view.puzzleID) = (type, id);
        try
        {
            return view.StartRenderingToTexture(size) ? view : null;
        }
        catch (Exception exception)
        {
            World.Log.Error($"Laying out the miniature of {type} {Numbers.OfPuzzle(id)}", exception);
            return null;
        }
    }
}
