namespace Gridwise.Ui;

/// <summary>Buttons of which one is chosen. The choice goes by the name of its object.</summary>
public sealed class RadioButtons : Component
{
    /// <summary>Set by the scene.</summary>
    public IReadOnlyList<Button> Options { get; set; } = [];

    /// <summary>Empty for the first.</summary>
    public string defaultValue { get; set; } = "";

    public string currentValue { get; private set; } = "";

    /// <summary>The place of the choice among the options, or -1.</summary>
    public int CurrentIndex { get; private set; } = -1;

    /// <summary>Raised when the player has chosen, also the same again.</summary>
    public event Action? onValueChanged;

    /// <summary>Chooses as if the button of this name were pressed.</summary>
    public void ForceToValue(string value)
    {
        Choose(value);
        onValueChanged?.Invoke();
    }

    /// <summary>Shows a choice without telling anybody. A name that no button has gives the default.</summary>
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
        for (var i = 0; i < Options.Count; i++) Options[i].Chosen = i == index;
    }

    protected override void OnCreated()
    {
        foreach (var option in Options)
            option.Clicked += () => ForceToValue(option.Name);
        if (CurrentIndex < 0) Choose(Math.Max(Find(defaultValue), Math.Min(0, Options.Count - 1)));
    }

    private int Find(string name)
    {
        for (var i = 0; i < Options.Count; i++)
            if (Options[i].Name == name) return i;
        return -1;
    }
}
