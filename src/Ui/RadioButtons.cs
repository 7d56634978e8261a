namespace Gridwise.Ui;

/// <summary>A group of buttons, one of which is selected. The value is the name of the button's object.</summary>
public sealed class RadioButtons : Component
{
    /// <summary>Set by the scene.</summary>
    public IReadOnlyList<Button> Options { get; set; } = [];

    /// <summary>The value at the start. Empty for the first button.</summary>
    public string defaultValue { get; set; } = "";

    public string currentValue { get; private set; } = "";

    /// <summary>The index of the selected button, or -1.</summary>
    public int CurrentIndex { get; private set; } = -1;

    /// <summary>Raised when the player has pressed a button, even if it was already selected.</summary>
    public event Action? onValueChanged;

    /// <summary>Selects a value, and raises the event as if the player had pressed its button.</summary>
    public void ForceToValue(string value)
    {
        Choose(value);
        onValueChanged?.Invoke();
    }

    /// <summary>Selects a value without raising the event. If no button has this name, selects the default.</summary>
    public void Choose(string value)
    {
        var index = Find(value);
        if (index < 0)
        {
            World.Log.Warn($"{this} has no button named \"{value}\".");
            index = Math.Max(Find(defaultValue), Math.Min(0, Options.Count - 1));
        }
        Choose(index);
    }

    public void Choose(int index)
    {
        CurrentIndex = index;
        currentValue = index >= 0 ? Options[index].Name : "";
        for (var i = 0; i < Options.Count; i++)
            Options[i].Chosen = i == index;
    }

    protected override void OnCreated()
    {
        foreach (var option in Options)
            option.Clicked += () => ForceToValue(option.Name);
        if (CurrentIndex < 0)
            Choose(Math.Max(Find(defaultValue), Math.Min(0, Options.Count - 1)));
    }

    private int Find(string name)
    {
        for (var i = 0; i < Options.Count; i++)
            if (Options[i].Name == name)
                return i;
        return -1;
    }
}
