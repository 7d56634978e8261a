using System.Collections.Concurrent;

namespace Gridwise.Engine;

/// <summary>The scenes of the program by name; each is a function that builds a sleeping tree.</summary>
public static class SceneList
{
    private static readonly ConcurrentDictionary<string, Func<Node>> Builders = new(StringComparer.OrdinalIgnoreCase);

    public static IEnumerable<string> Names => Builders.Keys.Order(StringComparer.OrdinalIgnoreCase);

    public static void Add(string name, Func<Node> build) => Builders[name] = build;

    public static bool Contains(string name) => Builders.ContainsKey(name);

    public static Node Build(string name) =>
        Builders.TryGetValue(name, out var build) ? build() : throw new ArgumentException($"There is no scene named \"{name}\".");
}
