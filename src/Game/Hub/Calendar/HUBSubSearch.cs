namespace Gridwise.Hub;

/// <summary>The strip below the month during a search. For each size or variant of the kind, a line counts its puzzles, and can exclude them.</summary>
public sealed class HUBSubSearch : Component
{
    private List<PuzzleType> shownTypes = [];

    /// <summary>The lines, in order; set by the scene.</summary>
    public IReadOnlyList<HUBSearchItem> searchItems { get; set; } = [];

    /// <summary>Shows the lines of a search. They are kept if only their switches or the month have changed.</summary>
    public void Show(Issue issue, int visibleDays, List<PuzzleType> types, List<int> sizes)
    {
        Node.Active = true;
        var going = shownTypes.Count > 0 && (types.Count == 0 || types.TrueForAll(shownTypes.Contains));
        if (!going)
            SetupItems(types, sizes);
        foreach (var item in searchItems)
            item.UpdateStats(issue, visibleDays, !going);
    }

    public void Hide()
    {
        Node.Active = false;
        shownTypes = [];
    }

    private void SetupItems(List<PuzzleType> types, List<int> sizes)
    {
        shownTypes = [.. types];
        var lines = types is [var kind]
            ? Kinds.Find(kind)?.Sizes.Count == 0
                ? [(kind, -1)]
                : sizes.ConvertAll(size => (kind, size))
            : types.ConvertAll(type => (type, -1));
        for (var i = 0; i < searchItems.Count; i++)
        {
            if (i < lines.Count)
                searchItems[i].Show(lines[i].Item1, lines[i].Item2);
            else
                searchItems[i].Hide();
        }
    }
}
