namespace Gridwise.Engine;

/// <summary>What was copied: the system's clipboard behind a window, one of its own without.</summary>
public sealed class Clipboard
{
    private string kept = "";

    internal Func<string>? Read { get; set; }

    internal Action<string>? Write { get; set; }

    public string Text
    {
        get => Read is null ? kept : Read();
        set
        {
            kept = value;
            Write?.Invoke(value);
        }
    }
}
