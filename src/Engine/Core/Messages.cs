using System.Collections.Concurrent;
using System.Reflection;

namespace Gridwise.Engine;

/// <summary>Calls a method on components by its name.</summary>
internal static class Messages
{
    private static readonly ConcurrentDictionary<(Type, string), Handler?> Handlers = new();

    public static void Send(Node node, string message, object? argument)
    {
        for (var i = 0; i < node.Components.Count; i++)
        {
            var component = node.Components[i];
            if (Handlers.GetOrAdd((component.GetType(), message), static key => Find(key.Item1, key.Item2)) is not { } handler)
                continue;
            try
            {
                if (handler.TakesArgument)
                    handler.Invoker.Invoke(component, argument);
                else
                    handler.Invoker.Invoke(component);
            }
            catch (Exception exception)
            {
                World.Current.Log.Error($"{component}, {message}", exception);
            }
        }
    }

    private static Handler? Find(Type type, string name)
    {
        for (var at = type; at is not null && at != typeof(Component); at = at.BaseType)
        {
            foreach (var method in at.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                if (method.Name == name && method.GetParameters().Length <= 1)
                    return new Handler(MethodInvoker.Create(method), method.GetParameters().Length == 1);
            }
        }
        return null;
    }

    private sealed record Handler(MethodInvoker Invoker, bool TakesArgument);
}
