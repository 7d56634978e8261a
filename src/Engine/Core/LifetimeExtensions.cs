using System.Diagnostics.CodeAnalysis;

namespace Gridwise.Engine;

/// <summary>Checks that something is neither null nor destroyed.</summary>
public static class LifetimeExtensions
{
    public static bool IsAlive([NotNullWhen(true)] this Component? component) => component is { Destroyed: false };

    public static bool IsAlive([NotNullWhen(true)] this Node? node) => node is { Destroyed: false };
}
