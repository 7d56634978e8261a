namespace Gridwise.Engine;

/// <summary>The clipboard: the system's if there is a window, otherwise one of its own.</summary>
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
