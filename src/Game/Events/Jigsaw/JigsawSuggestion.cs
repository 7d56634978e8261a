using System.Collections;
using System.Numerics;

namespace Gridwise.Events.Jigsaw;

/// <summary>The card of a jigsaw, with three of its pieces and the progress.</summary>
public sealed class JigsawSuggestion : EventCard
{
    private const float FadeOut = 0.25f;
    private const float FlyIn = 1.5f;
    private const float Look = 0.5f;
    private const float FadeIn = 0.35f;
    private const float FarSize = 5;
    private const float NearSize = 1.4f;
    private const float Turn = 700;

    // Set by the scene.

    /// <summary>The pieces drawn on the small card and on the large one.</summary>
    public IReadOnlyList<JigsawPieceImage> Art { get; set; } = [];

    /// <summary>The new piece, which flies to the others.</summary>
    public JigsawPieceImage awardedPiece { get; set; } = null!;

    private JigsawEvent Held => (JigsawEvent)Event;

    /// <summary>Shows the event as it was before this piece was won.</summary>
    public void SetAwardedPiece(int id)
    {
        awardedPiece.Show(Held, id, true);
        AwaitPiece();
    }

    /// <summary>Lets the new piece spin in, and then counts it.</summary>
    public void ShowAwardedPiece(Action completedAction) => Run(Fly(completedAction));

    protected override void ShowPieces()
    {
        var won = PieceIsComing ? 1 : 0;
        var assembled = StringTable.Get("event_jigsaw.assembled", Held.Table.PercentageAssembled);
        Lines.Value = $"{assembled}\n{StringTable.Count("event_jigsaw.tray", Held.Table.Tray.Count - won)}";
        // Show won pieces first, with their part of the picture.
        var shown = Held.Pieces.OrderByDescending(IsShown).ThenBy(piece => piece.Index * 7 % Held.Pieces.Count).ToArray();
        for (var i = 0; i < Art.Count; i++)
        {
            var piece = shown[i % 3 % shown.Length];
            Art[i].Color = JigsawPieceTile.ColorOf(Held.Table, piece.Index);
            Art[i].Show(Held, piece.Index, IsShown(piece));
        }
    }

    private bool IsShown(EventPiece piece) => piece.Collected && !(PieceIsComing && piece.Index == Held.Awarded);

    private IEnumerator Fly(Action completedAction)
    {
        var flying = awardedPiece;
        // Don't clip at the card's edge, as the piece comes from outside.
        Node.Get<Mask>()!.Enabled = false;
        yield return Animations.Steps(FadeOut, share => Lines.Alpha = 1 - Curve.Ease(share));
        flying.Node.Active = true;
        yield return Animations.Steps(FlyIn, share =>
        {
            var eased = Curve.Ease(share);
            flying.Alpha = Math.Min(3 * eased, 1);
            flying.Rect.Scale = new Vector2(float.Lerp(FarSize, NearSize, eased));
            flying.Rect.Rotation = Turn * (1 - eased);
        });
        yield return Wait.Seconds(Look);
        Settle();
        yield return Animations.Steps(FadeIn, share => Lines.Alpha = Curve.Ease(share));
        completedAction();
    }

    private void Settle()
    {
        awardedPiece.Node.Active = false;
        PieceHasCome();
    }
}
