using System.Diagnostics;
using System.Numerics;

namespace Gridwise.Pages;

/// <summary>Draws the tiles' miniatures into textures from a pool. It draws as many per frame as possible without making the game stutter.</summary>
public sealed class RenderPuzzlesToTextures : Component
{
    public enum TextureRes
    {
        Low = 0,
        Medium = 1,
        High = 2,
    }

    /// <summary>The time in milliseconds after which the remaining miniatures wait for the next frame.</summary>
    private const double LongEnough = 4;

    private static readonly LiveComponent<RenderPuzzlesToTextures> Live = new();

    /// <summary>The pools in which to look for a free texture, by the requested resolution.</summary>
    private static readonly TextureRes[][] SearchOrder =
    [
        [TextureRes.Low, TextureRes.Medium],
        [TextureRes.Medium, TextureRes.Low],
        [TextureRes.High, TextureRes.Medium, TextureRes.Low],
    ];

    private readonly List<Texture>[] pools =
    [
        [],
        [],
        [],
    ];
    private readonly Dictionary<Texture, Puzzle_Panel> allocatedTextures = [];
    private readonly List<Texture> queuedUpdates = [];
    private Texture? picture;

    public static RenderPuzzlesToTextures? Instance => Live.Value;

    /// <summary>For each resolution, the maximum number of textures and their size in pixels: in tall windows,
    /// and on the wide sheet with its larger tiles. Windows with more than one pixel per unit need larger ones.</summary>
    private static readonly (int Count, int Side, int WideSide)[] Pools = [(36, 288, 320), (12, 420, 420), (6, 648, 768)];

    protected override void OnCreated() => Live.Value = this;

    protected override void OnDestroyed()
    {
        foreach (var texture in pools.SelectMany(pool => pool))
            texture.Dispose();
        picture?.Dispose();
    }

    /// <summary>Assigns a texture to a tile. Null if all are in use.</summary>
    public Texture? AllocateTexture(TextureRes resolution, Puzzle_Panel panel)
    {
        foreach (var pool in SearchOrder[(int)resolution])
        {
            if (FindFree((int)pool) is not { } texture)
                continue;
            allocatedTextures.Add(texture, panel);
            return texture;
        }
        return null;
    }

    /// <summary>Textures are created when first needed: all together take 30 MB, or 75 MB on a 4K screen, and a tenth of the time to start the game.</summary>
    private Texture? FindFree(int pool)
    {
        var (textures, side) = (pools[pool], WideSheet.IsShown || World.Longer > 0 ? Pools[pool].WideSide : Pools[pool].Side);
        side = (int)(side * Math.Max(1, WideSheet.PixelsPerUnit));
        var free = textures.FindIndex(texture => !allocatedTextures.ContainsKey(texture));
        if (free >= 0 && textures[free].Width == side)
            return textures[free];
        if (free < 0 && textures.Count == Pools[pool].Count)
            return null;
        var made = new Texture(side, side);
        if (free < 0)
            textures.Add(made);
        else
        {
            textures[free].Dispose();
            textures[free] = made;
        }
        return made;
    }

    public void ReleaseTexture(Texture texture) => allocatedTextures.Remove(texture);

    /// <summary>Requests that an assigned texture is drawn again.</summary>
    public bool UpdatePuzzleTexture(Texture texture)
    {
        if (!allocatedTextures.ContainsKey(texture))
            return false;
        if (!queuedUpdates.Contains(texture))
            queuedUpdates.Add(texture);
        return true;
    }

    public bool UpdatesCompleted() => queuedUpdates.Count == 0;

    public bool AnyPending() => queuedUpdates.Count > 0;

    public void CancelQueue() => queuedUpdates.Clear();

    protected override void OnFrame()
    {
        if (queuedUpdates.Count == 0)
            return;
        var began = Stopwatch.GetTimestamp();
        do DrawNext();
        while (queuedUpdates.Count > 0 && Stopwatch.GetElapsedTime(began).TotalMilliseconds < LongEnough);
        if (queuedUpdates.Count == 0 && PuzzleRenderer.CleanupViews)
            ScreenTransitions.instance?.puzzleGames?.ForgetMiniatures();
    }

    private void DrawNext()
    {
        var texture = queuedUpdates[0];
        queuedUpdates.RemoveAt(0);
        if (!allocatedTextures.TryGetValue(texture, out var panel))
            return;
        // If a game is missing, its tile shows the kind's icon, and the other tiles are still drawn.
        if (Draw(panel, texture, World.PixelsPerUnit))
            panel.DynamicImageUpdated();
        else
            panel.DynamicImageFailed();
    }

    /// <summary>Draws a texture at once and in the highest resolution, for a popup that shows it larger than the tile.</summary>
    public bool DrawFinely(Texture texture) => allocatedTextures.TryGetValue(texture, out var panel) && Draw(panel, texture, float.PositiveInfinity);

    /// <summary>Draws a large picture of a puzzle's current state. It is valid until the next call.</summary>
    public Texture? TakePicture(PuzzleType type, int id, float side)
    {
        if (Print(type, id, side) is not { } taken)
            return null;
        picture?.Dispose();
        return picture = taken;
    }

    /// <summary>Like <see cref="TakePicture"/>, but the caller keeps the picture and has to dispose of it.</summary>
    public static Texture? Print(PuzzleType type, int id, float side)
    {
        if (Lay(type, id, Puzzle_Panel.GridSize.Width2Height2) is not { } view)
            return null;
        var size = view.SizeForTile(Puzzle_Panel.GridSize.Width2Height2);
        var scale = side / Math.Max(size.X, size.Y);
        var print = new Texture((int)MathF.Round(size.X * scale), (int)MathF.Round(size.Y * scale));
        print.Draw(view.Node, scale);
        return print;
    }

    /// <summary>The scale of the tiles, which are enlarged on the wide sheet and in tall windows.</summary>
    public static float Enlarged => PageGrid.InUse.Scale > 1 ? PageGrid.InUse.Scale * WideSheet.Scale : 1;

    /// <summary>Draws the miniature in the exact size of the tile in pixels, so that small digits stay sharp.</summary>
    private static bool Draw(Puzzle_Panel panel, Texture texture, float pixelsPerUnit)
    {
        if (Lay(panel.PuzzleType, panel.PuzzleID, panel.Size) is not { } view)
            return false;
        var size = view.SizeForTile(panel.Size);
        var room = Vector2.Min(panel.Face.BoardRoom * pixelsPerUnit * Enlarged, new Vector2(texture.Width, texture.Height)) / size;
        var width = MathF.Round(size.X * Math.Min(room.X, room.Y));
        var scale = width / size.X;
        texture.Draw(view.Node, scale);
        panel.ImageArea = new Vector2(width / texture.Width, Math.Min(1, MathF.Round(size.Y * scale) / texture.Height));
        return true;
    }

    /// <summary>Lets the game's view lay out a puzzle. Null if there is no such game or puzzle.</summary>
    private static PuzzleRenderer? Lay(PuzzleType type, int id, Puzzle_Panel.GridSize size)
    {
        if (ScreenTransitions.instance?.puzzleGames?.FindMiniature(type) is not { } view)
            return null;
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
