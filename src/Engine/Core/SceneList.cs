using System.Collections.Concurrent;

namespace Gridwise.Engine;

/// <summary>The program's scenes by name. Each is a function that builds a tree of objects, which is inactive until it is added to the world.</summary>
public static class SceneList
{
    private static readonly ConcurrentDictionary<string, Func<Node>> Builders = new(StringComparer.OrdinalIgnoreCase);

    public static IEnumerable<string> Names => Builders.Keys.Order(StringComparer.OrdinalIgnoreCase);

    public static void Add(string name, Func<Node> build) => Builders[name] = build;

    public static bool Contains(string name) => Builders.ContainsKey(name);

    public static Node Build(string name) =>
        Builders.TryGetValue(name, out var build) ? build() : throw new ArgumentException($"There is no scene named \"{name}\".");
}
