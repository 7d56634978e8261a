namespace Gridwise.Engine;

/// <summary>Lets a key press the control on the same object, unless something covers the control.</summary>
public sealed class Shortcut : Component
{
    /// <summary>The key, identified by its position on the keyboard.</summary>
    public Key Key { get; set; }

    /// <summary>Whether Control must be held with the key.</summary>
    public bool WithControl { get; set; }

    /// <summary>Whether Shift must be held with the key.</summary>
    public bool WithShift { get; set; }

    /// <summary>The typed character that presses the control, in upper or lower case.</summary>
    public char Character { get; set; }

    protected internal override void OnFrame()
    {
        var input = World.Input;
        var called =
            Key != Key.None && input.WasPressed(Key) && (WithControl, WithShift) == (input.WithControl, input.WithShift)
            || Character != 0 && input.Typed.Contains(Character, StringComparison.OrdinalIgnoreCase);
        if (called && World.Pointers.IsReachable(Node))
            Node.Get<ISubmit>()?.OnSubmit();
    }
}
