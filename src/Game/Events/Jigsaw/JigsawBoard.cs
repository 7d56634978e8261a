using System.Collections;
using System.Numerics;

namespace Gridwise.Events.Jigsaw;

/// <summary>The screen on which a jigsaw is assembled, by mouse, touch or keyboard. Pieces are joined on the table; the others wait in the tray.</summary>
public sealed class JigsawBoard(EventScreenParts parts) : EventScreen(parts), IKeyDown
{
    private const float RiseTime = 0.2f;
    private const float RiseHeight = 140;
    private const float SettleTime = 0.1f;
    private const float TapTime = 0.2f;
    private const float SecondTapTime = 0.3f;
    private const float KeyStep = 32;
    private const float LookingTime = 5;

    private readonly List<JigsawSlab> slabs = [];
    private JigsawPicture? picture;
    private JigsawSlab? inHand;
    private Routine? settling;
    private Routine? rising;
    private Vector2 finger;
    private Vector2 grip;
    private Vector2 raisedGrip;
    private float risen;
    private bool revealing;
    private Vector2 handOnTable;
    private bool smallInTray;
    private int shownVersion;
    private int marked = -1;
    private int lastTapped = -1;
    private double pressedAt;
    private double lastTappedAt;

    // Set by the scene.

    /// <summary>The wooden table for the pieces.</summary>
    public Node container { get; set; } = null!;
    public ScrollView tray { get; set; } = null!;

    /// <summary>The layer above table and tray, for the piece being dragged.</summary>
    public Node Hand { get; set; } = null!;
    public Text piecesAppearHere { get; set; } = null!;
    public RawImage completedImage { get; set; } = null!;

    private JigsawEvent Held => (JigsawEvent)ActiveEvent!;

    private JigsawTable Table => Held.Table;

    /// <summary>Whether released pieces are still moving to their places.</summary>
    private bool IsSettling => settling is { Done: false };

    private TrayGrid Grid => WideSheet.IsShown ? TrayGrid.InColumn(Table.Cell, smallInTray) : TrayGrid.OnPage(Table.Cell);

    /// <summary>The scale of a piece in the tray, relative to the table.</summary>
    private float TrayScale => Grid.Scale;

    protected override bool MayClose
    {
        get
        {
            if (inHand is null)
                return true;
            LetGo();
            return false;
        }
    }

    protected override void OnShow()
    {
        revealing = false;
        marked = -1;
        lastTapped = -1;
        picture = Held.Picture;
        smallInTray = false;
        completedImage.Node.Active = false;
        gameView.Rect.Scale = Vector2.One;
        tray.Position = default;
        Settle();
        if (Table.IsComplete)
            Finish();
    }

    protected override void OnHide() => LetGo();

    protected override void OnDisabled()
    {
        foreach (var slab in slabs)
            slab.Node.Destroy();
        slabs.Clear();
        picture?.Forget();
    }

    protected override void OnFrame()
    {
        if (ActiveEvent is null || revealing)
            return;
        if (World.Focus.Current is null)
            World.Focus.Current = Node;
        // Release the piece, as another computer has changed the table.
        if (Table.Version != shownVersion)
            LetGo();
        if (Table.IsComplete)
            Finish();
        else if (Held.Completed)
            Clicked_Close();
    }

    // Dragging

    /// <summary>Lifts the piece or group that was pressed.</summary>
    private void Press(JigsawSlab slab, TouchData touch)
    {
        if (inHand is not null || revealing || touch.button != PointerButton.Left)
            return;
        if (IsSettling)
            Settle();
        if (slab.Destroyed)
            return;
        Mark(-1);
        pressedAt = Clock.RealNow;
        Lift(slab, touch.position, new(0, touch.byFinger ? RiseHeight : 0));
    }

    /// <param name="slab">The piece or group to lift.</param>
    /// <param name="by">The position of the pointer, or the one from which the keyboard moves it.</param>
    /// <param name="away">The offset from that position at which a piece from the tray is held.</param>
    private void Lift(JigsawSlab slab, Vector2 by, Vector2 away)
    {
        inHand = slab;
        finger = by;
        grip = slab.Rect.WorldPosition - by;
        raisedGrip = away;
        risen = 0;
        handOnTable = container.Rect.ToDrawing(slab.Rect.WorldPosition);
        slab.Node.SetParent(Hand, true);
        slab.Raised = true;
        Sfx.Play("JigsawLift");
        if (Table.GroupOf(slab.Pieces[0]) is null)
            rising = Run(Rise());

        IEnumerator Rise()
        {
            slab.Growing = true;
            yield return Animations.Steps(RiseTime, share =>
            {
                risen = Curve.Ease(share);
                slab.Rect.Scale = new Vector2(float.Lerp(TrayScale, 1, risen));
                Follow();
            });
            slab.Growing = false;
        }
    }

    private void Move(JigsawSlab slab, Vector2 to)
    {
        if (slab != inHand)
            return;
        finger = to;
        Follow();
    }

    /// <summary>Moves the lifted piece with the pointer. A piece from the tray is held above the finger that would cover it,
    /// or right under the mouse.</summary>
    private void Follow()
    {
        inHand!.Rect.WorldPosition = Vector2.Round(finger + Vector2.Lerp(grip, raisedGrip, risen));
        handOnTable = container.Rect.ToDrawing(inHand.Rect.WorldPosition);
    }

    /// <summary>Keeps everything in its place on the table when the sheet changes, including the lifted piece.</summary>
    public void SheetTurned()
    {
        // Scale the lifted piece like those on the table.
        Hand.Rect.Scale = container.Rect.Scale;
        if (ActiveEvent is null)
            return;
        Settle();
        if (inHand is null)
            return;
        finger =
            container.Rect.FromDrawing(Vector2.Clamp(handOnTable, Vector2.Zero, new(JigsawTable.Width, JigsawTable.Height)))
            - Vector2.Lerp(grip, raisedGrip, risen);
        Follow();
    }

    /// <summary>Whether a position is over the table, and not over the tray below or beside it.</summary>
    private bool IsOverTable(Vector2 place) => WideSheet.IsShown ? tray.Rect.ToDrawing(place).X < 0 : container.Rect.ToDrawing(place).Y < JigsawTable.Height;

    /// <summary>Puts the lifted piece down where it is: on the table, or in the tray if it is a single piece.</summary>
    private void Drop()
    {
        if (inHand is not { } slab)
            return;
        var (id, middle) = (slab.Pieces[0], slab.Rect.WorldPosition);
        // Positions outside the table count as its edge, as the piece may belong to a picture that lies there.
        var laid = slab.Pieces.Count > 1 || IsOverTable(middle);
        if (laid)
        {
            var corner = slab.Pieces.Select(Table.CornerOf).Aggregate(Vector2.Min);
            var joined = Table.Lay(id, container.Rect.ToDrawing(middle) - slab.Rect.Size / 2 - corner);
            Sfx.Play(joined ? "JigsawJoin" : "JigsawLay");
        }
        else
        {
            if (Table.GroupOf(id) is not null)
                Table.PutInTray(id, NearestSlot(middle));
            Sfx.Play("JigsawLay");
        }
        Dropped();
    }

    private void Dropped()
    {
        Held.TableChanged();
        shownVersion = Table.Version;
        EndHold();
        settling = Run(Glide());
        if (Table.IsComplete)
            Finish();
    }

    /// <summary>Returns the lifted piece to where it was.</summary>
    private void LetGo()
    {
        EndHold();
        Settle();
    }

    private void EndHold()
    {
        rising?.Stop();
        (rising, inHand) = (null, null);
    }

    private void Release(JigsawSlab slab, TouchData touch)
    {
        if (slab != inHand)
            return;
        var piece = slab.PieceAt(touch.localPosition);
        var now = Clock.RealNow;
        var isTap = now - pressedAt <= TapTime;
        if (isTap && piece >= 0 && piece == lastTapped && now - lastTappedAt <= SecondTapTime && Table.GroupOf(piece) is not null)
        {
            lastTapped = -1;
            PutBack(piece);
            return;
        }
        (lastTapped, lastTappedAt) = (isTap ? piece : -1, now);
        Drop();
    }

    /// <summary>Moves a piece from the table to the tray, and out of its group if it has one.</summary>
    private void PutBack(int piece)
    {
        Table.PutInTray(piece, 0);
        Sfx.Play("JigsawLay");
        Held.TableChanged();
        LetGo();
    }

    // Keyboard

    public void OnKeyDown(KeyEvent key)
    {
        key.Passed = ActiveEvent is null || revealing || !World.Pointers.IsReachable(gameView) || !Take(key);
    }

    private bool Take(KeyEvent key)
    {
        var way = key.Key switch
        {
            Key.Left => new Vector2(-1, 0),
            Key.Right => new(1, 0),
            Key.Up => new(0, 1),
            Key.Down => new(0, -1),
            _ => default,
        };
        if (inHand is not null)
        {
            if (key.Key == Key.Escape)
                return false;
            if (way != default)
                Move(inHand, finger + way * KeyStep);
            else if (key.Key is Key.Enter or Key.Space)
                Drop();
            return true;
        }
        if (way != default || key.Key == Key.Tab)
            return Walk(key.Key is Key.Left or Key.Up || key.Key == Key.Tab && key.Shift ? -1 : 1);
        if (World.Focus.Current != Node || slabs.Find(slab => slab.Pieces.Contains(marked)) is not { } chosen)
            return false;
        if (key.Key is Key.Enter or Key.Space)
            LiftByKey(chosen);
        else if (key.Key is Key.Backspace or Key.Delete && chosen.Pieces.Count == 1)
            PutBack(marked);
        else
            return false;
        return true;
    }

    /// <summary>Selects the next piece. After the last one, the focus moves on to the buttons.</summary>
    private bool Walk(int step)
    {
        Settle();
        var at = World.Focus.Current == Node ? slabs.FindIndex(slab => slab.Pieces.Contains(marked)) : -1;
        var next = at < 0 && step < 0 ? slabs.Count - 1 : at + step;
        if (next < 0 || next >= slabs.Count)
        {
            Mark(-1);
            return false;
        }
        World.Focus.Current = Node;
        Mark(slabs[next].Pieces[0]);
        if (Table.GroupOf(marked) is null)
            tray.Reveal(slabs[next].Node, 24);
        return true;
    }

    private void LiftByKey(JigsawSlab slab)
    {
        Settle();
        var place = slab.Rect.WorldPosition;
        // Lift it from the tray to the nearest edge of the table.
        var edge = container.Rect.FromDrawing(
            new Vector2(JigsawTable.Width, JigsawTable.Height) - (WideSheet.IsShown ? Table.Cell with { Y = 0 } : Table.Cell with { X = 0 })
        );
        Lift(slab, place, WideSheet.IsShown ? new(edge.X - place.X, 0) : new(0, edge.Y - place.Y));
    }

    private void Mark(int piece)
    {
        marked = piece;
        foreach (var slab in slabs)
            slab.Marked = piece >= 0 && slab.Pieces.Contains(piece);
    }

    // Display

    /// <summary>Moves all pieces to their places with an animation.</summary>
    private IEnumerator Glide()
    {
        var moves = slabs.ConvertAll(slab =>
            (
                Slab: slab,
                From: slab.Rect.WorldPosition,
                To: PlaceOf(slab.Pieces),
                Size: slab.Rect.Scale.X,
                ToSize: Table.GroupOf(slab.Pieces[0]) is null ? TrayScale : 1
            )
        );
        moves.RemoveAll(static move => Vector2.Distance(move.From, move.To) < 1 && move.Size == move.ToSize);
        if (moves.Count > 0)
        {
            foreach (var move in moves)
                move.Slab.Growing = move.Size != move.ToSize;
            yield return Animations.Steps(SettleTime, share =>
            {
                foreach (var (slab, from, to, size, toSize) in moves)
                {
                    slab.Rect.WorldPosition = Vector2.Lerp(from, to, Curve.Ease(share));
                    slab.Rect.Scale = new Vector2(float.Lerp(size, toSize, Curve.Ease(share)));
                }
            });
        }
        settling = null;
        Settle();
    }

    /// <summary>Puts all pieces in their places at once.</summary>
    private void Settle()
    {
        settling?.Stop();
        settling = null;
        shownVersion = Table.Version;
        smallInTray |= Table.Tray.Count > TrayGrid.MostLarge;
        tray.Content!.Rect.Size = new(tray.Rect.Width, Grid.HeightOf(Table.Tray.Count, tray.Rect.Height));
        var before = slabs.ToList();
        slabs.Clear();
        for (var i = 0; i < Table.Groups.Count; i++)
            Put(container, i, Table.Groups[i].Pieces, 1);
        for (var i = 0; i < Table.Tray.Count; i++)
            Put(tray.Content!, i, [Table.Tray[i]], TrayScale * container.Rect.Scale.X);
        foreach (var slab in before)
            slab.Node.Destroy();
        piecesAppearHere.Node.Active = Table.Tray.Count == 0;
        piecesAppearHere.Value = StringTable.Get(
            Table.IsComplete ? "event_jigsaw.completed"
            : Held.Pieces.Exists(static piece => !piece.Collected) ? "event_jigsaw.here"
            : "event_jigsaw.found"
        );

        // Reuse what is already in its place, so that it isn't repainted.
        void Put(Node area, int order, IReadOnlyList<int> pieces, float scale)
        {
            var slab = before.Find(slab => slab.Pieces.SequenceEqual(pieces)) ?? Make(pieces);
            before.Remove(slab);
            slabs.Add(slab);
            if (slab == inHand)
                return;
            slab.Node.SetParent(area);
            slab.Node.Index = order;
            (slab.Rect.Scale, slab.Raised, slab.Growing, slab.Marked) = (new Vector2(scale), false, false, pieces.Contains(marked));
            if (Vector2.Distance(slab.Rect.WorldPosition, PlaceOf(pieces)) > 0.01f)
                slab.Rect.WorldPosition = PlaceOf(pieces);
        }
    }

    private JigsawSlab Make(IReadOnlyList<int> pieces)
    {
        var node = new Node($"Piece {pieces[0]}", container);
        node.Add<Canvas>();
        var slab = node.Add<JigsawSlab>();
        slab.Show(Held.Picture, Table, pieces);
        var touch = node.Add<TouchBox>();
        touch.onTouchBegan += touched => Press(slab, touched);
        touch.onTouchMoved += touched => Move(slab, touched.position);
        touch.onTouchEnded += touched => Release(slab, touched);
        touch.onTouchAborted += _ =>
        {
            if (slab == inHand && ActiveEvent is not null)
                LetGo();
        };
        return slab;
    }

    /// <summary>The middle of a piece or a group on the canvas.</summary>
    private Vector2 PlaceOf(IReadOnlyList<int> pieces)
    {
        if (Table.GroupOf(pieces[0]) is not { } group)
            return PlaceOfSlot(Table.SlotOf(pieces[0]));
        var corners = pieces.Select(Table.CornerOf).ToArray();
        return container.Rect.FromDrawing(group.Origin + (corners.Aggregate(Vector2.Min) + corners.Aggregate(Vector2.Max) + Table.Cell) / 2);
    }

    private Vector2 PlaceOfSlot(int slot) => tray.Content!.Rect.FromDrawing(Grid.PlaceOf(slot, tray.Rect.Size));

    /// <summary>The tray slot nearest to a position. Vertical distances count twice.</summary>
    private int NearestSlot(Vector2 place) =>
        Enumerable.Range(0, Table.Tray.Count).OrderBy(slot => ((PlaceOfSlot(slot) - place) * new Vector2(1, 2)).Length()).FirstOrDefault(Table.Tray.Count);

    // Completion

    private void Finish()
    {
        if (revealing)
            return;
        revealing = true;
        EndPlay();
        // Save, as the last piece may have been joined on another computer.
        Held.TableChanged();
        Run(DoReveal());
    }

    /// <summary>Shows the finished picture without its cuts for a while. A click continues.</summary>
    private IEnumerator DoReveal()
    {
        yield return Wait.While(() => IsSettling);
        Sfx.Play("PuzzleCompleteJingle");
        completedImage.Texture = Held.Picture.Photo;
        completedImage.Node.ToFront();
        completedImage.Node.Active = true;
        var origin = Table.Groups[0].Origin;
        completedImage.Rect.Place(origin.X, origin.Y, JigsawTable.PictureSide, JigsawTable.PictureSide);
        yield return Animations.Steps(0.5f, share => completedImage.Alpha = Curve.Ease(share));
        var until = Clock.Now + LookingTime;
        yield return Wait.Until(() =>
            Clock.Now >= until
            || World.Input.Pointers.Any(static pointer => pointer.WasPressed)
            || World.Input.WasPressed(Key.Enter)
            || World.Input.WasPressed(Key.Space)
        );
        ShowReward(Held.Picture.Photo);
    }
}
