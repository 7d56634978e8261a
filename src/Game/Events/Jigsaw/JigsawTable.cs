using System.Numerics;

namespace Gridwise.Events.Jigsaw;

/// <summary>The pieces won so far, and their places: in the tray, or on the table, single or joined.
/// Positions are measured from the table's top left corner, with y downwards.</summary>
public sealed class JigsawTable(int columns, int rows)
{
    public const int PictureSide = 1024;
    public const int Width = 1440;
    public const int Height = 1448;

    // The saved place of a piece, in 32 bits.
    private const uint LiesInTray = 0x80000000;
    private const uint TraySlot = 0xFFFF;
    private const uint AllLinks = 0x78000000;
    private const uint LinkedTop = 0x40000000;
    private const uint LinkedBottom = 0x20000000;
    private const uint LinkedLeft = 0x10000000;
    private const uint LinkedRight = 0x08000000;
    private const int ShiftX = 13;
    private const int MaskPlace = 0x1FFF;

    private readonly List<JigsawGroup> groups = [];
    private readonly List<int> tray = [];

    public int Columns => columns;

    public int Count => columns * rows;

    /// <summary>The size of a piece without its tabs.</summary>
    public Vector2 Cell { get; } = new(PictureSide / columns, PictureSide / rows);

    /// <summary>The pieces and groups on the table, from bottom to top.</summary>
    public IReadOnlyList<JigsawGroup> Groups => groups;

    public IReadOnlyList<int> Tray => tray;

    /// <summary>Incremented with each change, so that the screen knows when to update.</summary>
    public int Version { get; private set; }

    public bool IsComplete => groups is [var only] && only.Pieces.Count == Count;

    /// <summary>The percentage of pieces that are joined to others. It only reaches 100 when all are in one group.</summary>
    public int PercentageAssembled
    {
        get
        {
            var joined = groups.FindAll(static group => group.Pieces.Count > 1);
            return Math.Max(0, joined.Sum(static group => group.Pieces.Count) * 100 / Count - (joined.Count > 1 ? 1 : 0));
        }
    }

    /// <summary>The maximum distance at which a piece joins its neighbour.</summary>
    private Vector2 Tolerance => Cell / 3.2f;

    /// <summary>The group of a piece on the table, which may consist of it alone; null if it is in the tray.</summary>
    public JigsawGroup? GroupOf(int id) => groups.Find(group => group.Pieces.Contains(id));

    /// <summary>The slot of a piece in the tray; -1 if it is on the table, or not won yet.</summary>
    public int SlotOf(int id) => tray.IndexOf(id);

    /// <summary>The top left corner of a piece's cell in the whole picture.</summary>
    public Vector2 CornerOf(int id) => new Vector2(id % columns, id / columns) * Cell;

    /// <summary>Adds a piece that was won.</summary>
    public void Collect(int id) => PutInTray(id, 0);

    /// <summary>Puts a piece on the table, with its group, and joins it to matching pieces nearby.
    /// The origin is the top left corner of the whole picture.</summary>
    /// <returns>Whether it was joined to others.</returns>
    public bool Lay(int id, Vector2 origin)
    {
        var group = GroupOf(id) ?? new([id]);
        tray.Remove(id);
        groups.Remove(group);
        groups.Add(group);
        group.Origin = Vector2.Round(origin);
        var joined = false;
        // Each joined piece can reach others, and so can a group that had to move back onto the table.
        do
        {
            while (groups.Find(other => other != group && IsNear(group, other)) is { } near)
                (group, joined) = (Join(group, near), true);
        } while (KeepOnTable(group));
        if (group.Pieces.Count >= Count / 4)
        {
            groups.Remove(group);
            groups.Insert(0, group);
        }
        else
            Uncover(group);
        Version++;
        return joined;
    }

    /// <summary>Moves a single piece into this slot of the tray. The rest of its group stays on the table.</summary>
    public void PutInTray(int id, int slot)
    {
        tray.Remove(id);
        tray.Insert(Math.Clamp(slot, 0, tray.Count), id);
        if (GroupOf(id) is { } group)
        {
            var place = groups.IndexOf(group);
            groups.RemoveAt(place);
            var left = group.Pieces.Where(piece => piece != id).ToHashSet();
            while (left.Count > 0)
                groups.Insert(place, new(Connected(left, static (_, _) => true)) { Origin = group.Origin });
        }
        Version++;
    }

    // Saving

    /// <summary>The saved place of a piece: its slot in the tray; or the middle of its cell on the table, and the sides on which it is joined.</summary>
    public uint GetPieceSaveData(int id)
    {
        if (GroupOf(id) is not { } group)
            return LiesInTray | (uint)Math.Max(0, tray.IndexOf(id)) & TraySlot;
        var place = group.Origin + CornerOf(id) + Cell / 2;
        var word = (uint)Math.Clamp((int)place.X, 0, MaskPlace) << ShiftX | (uint)Math.Clamp((int)place.Y, 0, MaskPlace);
        foreach (var (side, neighbour) in Neighbours(id))
            if (group.Pieces.Contains(neighbour))
                word |= side;
        return word;
    }

    /// <summary>Restores all places from a save.</summary>
    /// <param name="words">The saved place of each piece; null for one that isn't won yet.</param>
    public void Restore(IReadOnlyList<uint?> words)
    {
        groups.Clear();
        tray.Clear();
        tray.AddRange(Enumerable.Range(0, Count).Where(id => (words[id] & LiesInTray) > 0).OrderBy(id => words[id] & TraySlot));
        var laid = Enumerable.Range(0, Count).Where(id => (words[id] & LiesInTray) == 0).ToHashSet();
        while (laid.Count > 0)
        {
            // It is enough if one of two joined pieces says so.
            var pieces = Connected(laid, (id, side) => (words[id] & side) > 0);
            var word = words[pieces[0]]!.Value;
            var group = new JigsawGroup(pieces) { Origin = new Vector2(word >> ShiftX & MaskPlace, word & MaskPlace) - Cell / 2 - CornerOf(pieces[0]) };
            KeepOnTable(group);
            groups.Add(group);
        }
        groups.Sort(static (a, b) => b.Pieces.Count.CompareTo(a.Pieces.Count));
        Version++;
    }

    /// <summary>Merges the table of another computer. Pieces that are joined on one of the computers are joined afterwards.</summary>
    /// <returns>Whether anything has changed.</returns>
    public bool Merge(IReadOnlyList<uint?> other)
    {
        var own = Enumerable.Range(0, Count).Select(id => GroupOf(id) is not null || tray.Contains(id) ? GetPieceSaveData(id) : (uint?)null).ToArray();
        var merged = own.Zip(other, static (own, other) => own is null ? other
                : other is null || (other & LiesInTray) > 0 || (own & LiesInTray) == 0 && Links(own) >= Links(other) ? own
                : other | own & AllLinks)
            .ToArray();
        if (merged.SequenceEqual(own))
            return false;
        Restore(merged);
        return true;

        static int Links(uint? word) => BitOperations.PopCount(word!.Value & AllLinks);
    }

    // Groups

    private IEnumerable<(uint Side, int Neighbour)> Neighbours(int id)
    {
        if (id >= columns)
            yield return (LinkedTop, id - columns);
        if (id + columns < Count)
            yield return (LinkedBottom, id + columns);
        if (id % columns > 0)
            yield return (LinkedLeft, id - 1);
        if (id % columns < columns - 1)
            yield return (LinkedRight, id + 1);
    }

    /// <summary>Takes a piece out of a set, with all pieces that are connected to it by joined sides.</summary>
    private List<int> Connected(HashSet<int> from, Func<int, uint, bool> isJoined)
    {
        var found = new List<int> { from.Min() };
        from.Remove(found[0]);
        for (var i = 0; i < found.Count; i++)
        {
            foreach (var (side, neighbour) in Neighbours(found[i]))
            {
                var back = Neighbours(neighbour).First(other => other.Neighbour == found[i]).Side;
                if ((isJoined(found[i], side) || isJoined(neighbour, back)) && from.Remove(neighbour))
                    found.Add(neighbour);
            }
        }
        return found;
    }

    private bool IsNear(JigsawGroup group, JigsawGroup other)
    {
        // Two neighbours match if both put the whole picture in nearly the same place.
        var off = Vector2.Abs(group.Origin - other.Origin);
        return off.X <= Tolerance.X && off.Y <= Tolerance.Y && group.Pieces.Exists(id => Neighbours(id).Any(next => other.Pieces.Contains(next.Neighbour)));
    }

    /// <summary>Joins two groups. The smaller one moves to the larger one, and the result lies as low as the lower of the two.</summary>
    private JigsawGroup Join(JigsawGroup laid, JigsawGroup other)
    {
        var joined = new JigsawGroup([.. laid.Pieces, .. other.Pieces]) { Origin = other.Pieces.Count >= laid.Pieces.Count ? other.Origin : laid.Origin };
        var place = Math.Min(groups.IndexOf(laid), groups.IndexOf(other));
        groups.Remove(laid);
        groups.Remove(other);
        groups.Insert(place, joined);
        return joined;
    }

    /// <summary>Moves a group back if it is too near to the edge of the table. Returns whether that was necessary.</summary>
    private bool KeepOnTable(JigsawGroup group)
    {
        var middles = group.Pieces.ConvertAll(id => group.Origin + CornerOf(id) + Cell / 2);
        var margin = (Cell * 2 + new Vector2(212)) / 4;
        var low = margin - middles.Aggregate(Vector2.Min);
        var high = new Vector2(Width, Height) - margin - middles.Aggregate(Vector2.Max);
        var back = Vector2.Round(new Vector2(low.X > 0 ? low.X : Math.Min(0, high.X), low.Y > 0 ? low.Y : Math.Min(0, high.Y)));
        group.Origin += back;
        return back != Vector2.Zero;
    }

    /// <summary>Moves groups to the top that would be hidden by the one just put down.</summary>
    private void Uncover(JigsawGroup laid)
    {
        var radius = Cell.Length() / 2 * (1 + JigsawGenerator.Tab);
        foreach (var other in groups.ToArray())
        {
            if (
                other == laid
                || !other.Pieces.TrueForAll(id =>
                    laid.Pieces.Exists(over => Vector2.Distance(other.Origin + CornerOf(id), laid.Origin + CornerOf(over)) <= radius)
                )
            )
                continue;
            groups.Remove(other);
            groups.Add(other);
        }
    }
}

/// <summary>A single piece on the table, or several joined ones.</summary>
public sealed class JigsawGroup(IEnumerable<int> pieces)
{
    public List<int> Pieces { get; } = [.. pieces.Order()];

    /// <summary>The position of the whole picture's top left corner.</summary>
    public Vector2 Origin { get; set; }
}
