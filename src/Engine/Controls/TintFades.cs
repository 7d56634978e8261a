namespace Gridwise.Engine;

/// <summary>Advances the controls whose tint is changing, so that all others cost nothing.</summary>
internal sealed class TintFades
{
    private readonly List<Selectable> fading = [];

    public void Add(Selectable control)
    {
        if (!fading.Contains(control))
            fading.Add(control);
    }

    public void Step(float seconds)
    {
        for (var i = fading.Count - 1; i >= 0; i--)
            if (fading[i].Destroyed || !fading[i].Fade(seconds))
                fading.RemoveAt(i);
    }
}
