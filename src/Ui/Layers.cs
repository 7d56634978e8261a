namespace Gridwise.Ui;

/// <summary>What a layer means for the player's way on.</summary>
public enum LayerKind
{
    /// <summary>Home, a page or a game. With nothing over it, the player is free.</summary>
    Screen,

    /// <summary>Something to look at, which can be left lying: the purse, the notices, a menu.</summary>
    Panel,

    /// <summary>Wants to be answered or finished first: a popup, a quiz, an event's board, the reward.</summary>
    Question,
}

/// <summary>Something that lies before the player until it is closed.</summary>
/// <param name="Place">The component that shows it. What is drawn later lies in front.</param>
/// <param name="IsOpen">Whether it is still there; one that is not drops out by itself.</param>
/// <param name="GoBack">What Escape does while nothing lies over it.</param>
public sealed record Layer(LayerKind Kind, Component Place, Func<bool> IsOpen, Action GoBack)
{
    internal bool Stands => Place is { Destroyed: false, Node.ActiveInTree: true } && IsOpen();
}

/// <summary>The one place that knows what lies in front. Each layer names itself here as it opens.</summary>
public static class Layers
{
    private static readonly WorldLocal<List<Layer>> Opened = new(static () => []);

    /// <summary>What lies in front of all others; null while screens change.</summary>
    public static Layer? Top
    {
        get
        {
            Layer? top = null;
            foreach (var layer in Opened.Value)
                if (layer.Stands && (top is null || !Covers(top.Place.Node, layer.Place.Node))) top = layer;
            return top;
        }
    }

    /// <summary>Something in front wants to be answered first: nothing else comes up, turns or runs until then.</summary>
    public static bool AwaitAnswer => Top is { Kind: LayerKind.Question };

    /// <summary>The player is at home, on a page or in a game, and nothing lies over it. A solved board only stands there until its reward comes.</summary>
    public static bool PlayerIsFree => Top is { Kind: LayerKind.Screen } && !World.Current.Input.IsClosed;

    /// <summary>A layer has opened. It needs no word when it closes.</summary>
    public static void Show(LayerKind kind, Component place, Func<bool> isOpen, Action goBack)
    {
        var layers = Opened.Value;
        layers.RemoveAll(layer => !layer.Stands || layer.Place == place && layer.GoBack == goBack);
        layers.Add(new Layer(kind, place, isOpen, goBack));
    }

    /// <summary>Whether an object is drawn over another one: what stands below another in the tree, or later beside it.</summary>
    private static bool Covers(Node node, Node other)
    {
        var (path, others) = (PathTo(node), PathTo(other));
        for (var i = 0; i < path.Count; i++)
        {
            if (i == others.Count) return true;
            if (path[i] != others[i]) return path[i].Index > others[i].Index;
        }
        return false;
    }

    private static List<Node> PathTo(Node node)
    {
        List<Node> path = [];
        for (var at = node; at is not null; at = at.Parent) path.Insert(0, at);
        return path;
    }
}
