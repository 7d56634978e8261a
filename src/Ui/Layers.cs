namespace Gridwise.Ui;

/// <summary>How much a layer blocks the player.</summary>
public enum LayerKind
{
    /// <summary>Home, a page or a game. If nothing covers it, the player is free to do anything.</summary>
    Screen,

    /// <summary>Something that the player can ignore, such as the purse, the notices or a menu.</summary>
    Panel,

    /// <summary>Something that the player has to answer or finish first, such as a popup, a quiz, an event's board or a reward.</summary>
    Question,
}

/// <summary>Something in front of the player that stays until it is closed.</summary>
/// <param name="Place">The component that shows it. Among several layers, the one drawn last is in front.</param>
/// <param name="IsOpen">Whether it is still open. If not, the layer is removed automatically.</param>
/// <param name="GoBack">Called by Escape while no other layer is in front.</param>
public sealed record Layer(LayerKind Kind, Component Place, Func<bool> IsOpen, Action GoBack)
{
    internal bool Stands => Place is { Destroyed: false, Node.ActiveInTree: true } && IsOpen();
}

/// <summary>Keeps track of what is in front. Each layer registers here when it opens.</summary>
public static class Layers
{
    private static readonly WorldLocal<List<Layer>> Opened = new(static () => []);

    /// <summary>The layer in front of all others. Null while screens change.</summary>
    public static Layer? Top
    {
        get
        {
            Layer? top = null;
            foreach (var layer in Opened.Value)
                if (layer.Stands && (top is null || !Covers(top.Place.Node, layer.Place.Node)))
                    top = layer;
            return top;
        }
    }

    /// <summary>Whether the player has to answer something first. Until then, nothing else should open, move or start.</summary>
    public static bool AwaitAnswer => Top is { Kind: LayerKind.Question };

    /// <summary>Whether the player is at home, on a page or in a game, with nothing in front.
    /// False for a solved board, which only stays until the reward appears.</summary>
    public static bool PlayerIsFree => Top is { Kind: LayerKind.Screen } && !World.Current.Input.IsClosed;

    /// <summary>Registers a layer that has opened. It doesn't have to be removed when it closes.</summary>
    public static void Show(LayerKind kind, Component place, Func<bool> isOpen, Action goBack)
    {
        var layers = Opened.Value;
        layers.RemoveAll(layer => !layer.Stands || layer.Place == place && layer.GoBack == goBack);
        layers.Add(new Layer(kind, place, isOpen, goBack));
    }

    /// <summary>Whether an object is drawn over another one, because it is below it in the tree, or later in the order.</summary>
    private static bool Covers(Node node, Node other)
    {
        var (path, others) = (PathTo(node), PathTo(other));
        for (var i = 0; i < path.Count; i++)
        {
            if (i == others.Count)
                return true;
            if (path[i] != others[i])
                return path[i].Index > others[i].Index;
        }
        return false;
    }

    private static List<Node> PathTo(Node node)
    {
        List<Node> path = [];
        for (var at = node; at is not null; at = at.Parent)
            path.Insert(0, at);
        return path;
    }
}
