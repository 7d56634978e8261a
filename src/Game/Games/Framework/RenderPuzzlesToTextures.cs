using System.Numerics;

namespace Gridwise.Games.Framework;

/// <summary>Draws the miniatures of the tiles: one a frame, each into a texture that the tile has borrowed.</summary>
public sealed class RenderPuzzlesToTextures : Component
{
    public enum TextureRes
    {
        Low = 0,
        Medium = 1,
        High = 2,
    }

    private static readonly WorldLocal<RenderPuzzlesToTextures?> Live = new();

    /// <summary>Where to look for a free texture, by the resolution asked for.</summary>
    private static readonly TextureRes[][] SearchOrder =
        [[TextureRes.Low, TextureRes.Medium], [TextureRes.Medium, TextureRes.Low], [TextureRes.High, TextureRes.Medium, TextureRes.Low]];

    private readonly List<Texture>[] pools = [[], [], []];
    private readonly Dictionary<Texture, Puzzle_Panel> allocatedTextures = [];
    private readonly List<Texture> queuedUpdates = [];

    public static RenderPuzzlesToTextures? Instance => Live.Value is { Destroyed: false } live ? live : null;

    /// <summary>How many textures of each resolution there are, and how many pixels wide and high; set by the scene.</summary>
    public (int Count, int Side)[] Pools { get; set; } = [(36, 288), (12, 420), (6, 648)];

    protected override void OnCreated()
    {
        Live.Value = this;
        for (var resolution = 0; resolution < pools.Length; resolution++)
            for (var i = 0; i < Pools[resolution].Count; i++) pools[resolution].Add(new Texture(Pools[resolution].Side, Pools[resolution].Side));
    }

    protected override void OnDestroyed()
    {
        foreach (var texture in pools.SelectMany(pool => pool)) texture.Dispose();
    }

    /// <summary>Lends a texture to a tile; null when all are lent.</summary>
    public Texture? AllocateTexture(TextureRes resolution, Puzzle_Panel panel)
    {
        foreach (var pool in SearchOrder[(int)resolution])
        {
            foreach (var texture in pools[(int)pool])
            {
                if (!allocatedTextures.TryAdd(texture, panel)) continue;
                return texture;
            }
        }
        return null;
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
        var texture = queuedUpdates[0];
        queuedUpdates.RemoveAt(0);
        if (!allocatedTextures.TryGetValue(texture, out var panel)) return;
        // A tile whose game is missing shows its kind's icon, and the others don't wait for it.
        if (Draw(panel, texture, World.PixelsPerUnit)) panel.DynamicImageUpdated();
        else panel.DynamicImageFailed();
    }

    /// <summary>Draws a lent texture at once and as finely as it can be, for a popup that shows it larger than its tile.</summary>
    public bool DrawFinely(Texture texture) => allocatedTextures.TryGetValue(texture, out var panel) && Draw(panel, texture, float.PositiveInfinity);

    /// <summary>Draws as many pixels as the tile shows in the player's window, so that the smallest digits stay sharp.</summary>
    private static bool Draw(Puzzle_Panel panel, Texture texture, float pixelsPerUnit)
    {
        if (ScreenTransitions.instance?.puzzleGames?.FindMiniature(panel.PuzzleType) is not { } view) return false;
        view.puzzleType = panel.PuzzleType;
        view.puzzleID = panel.PuzzleID;
        try
        {
            if (!view.StartRenderingToTexture(panel.Size)) return false;
            var size = view.SizeForTile(panel.Size);
            var room = Vector2.Min(panel.Face.BoardRoom * pixelsPerUnit, new Vector2(texture.Width, texture.Height)) / size;
            var width = MathF.Round(size.X * Math.Min(room.X, room.Y));
            var scale = width / size.X;
            texture.Draw(view.Node, scale);
            panel.ImageArea = new Vector2(width / texture.Width, Math.Min(1, MathF.Round(size.Y * scale) / texture.Height));
            return true;
        }
        catch (Exception exception)
        {
            World.Log.Error($"Drawing the miniature of {panel.PuzzleType} {panel.PuzzleID}", exception);
            return false;
        }
    }
}
