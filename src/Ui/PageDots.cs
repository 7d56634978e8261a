namespace Gridwise.Ui;

/// <summary>A row of dots that shows the current page. Pages are counted from 1.</summary>
public sealed class PageDots : Component
{
    private const float FadeTime = 0.15f;

    /// <summary>Set by the scene.</summary>
    public IReadOnlyList<Graphic> Dots { get; set; } = [];

    public Color On { get; set; } = Theme.Action;
    public Color Off { get; set; } = Theme.InkFaint;

    public int CurrentPage { get; private set; } = 1;

    public bool IsNext => CurrentPage < Dots.Count;

    public bool IsPrevious => CurrentPage > 1;

    public void SetPage(int page)
    {
        CurrentPage = Math.Clamp(page, 1, Math.Max(1, Dots.Count));
        for (var i = 0; i < Dots.Count; i++)
            Dots[i].GlideTo(i == CurrentPage - 1 ? On : Off, FadeTime);
    }

    public void NextPage() => SetPage(CurrentPage + 1);

    public void PreviousPage() => SetPage(CurrentPage - 1);

    protected override void OnCreated() => SetPage(CurrentPage);
}
