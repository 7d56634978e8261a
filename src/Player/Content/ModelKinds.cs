using System.Collections.Concurrent;

namespace Gridwise.Player.Content;

/// <summary>The registry of puzzle kinds. The program registers them at the start, like its scenes.</summary>
public static class ModelKinds
{
    private static readonly ConcurrentDictionary<PuzzleType, ModelKind> Known = [];

    public static void Add(ModelKind kind)
    {
        foreach (var type in kind.Types)
            Known[type] = kind;
    }

    public static ModelKind? Find(PuzzleType type) => Known.GetValueOrDefault(type);
}
