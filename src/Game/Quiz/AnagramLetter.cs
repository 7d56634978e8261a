using System.Collections;

namespace Gridwise.Quiz;

/// <summary>A letter of an anagram, which can be dragged along its row.</summary>
public sealed class AnagramLetter : Component, IPotentialDrag, IBeginDrag, IDrag, IEndDrag
{
    private const float SlideTime = 0.3f;

    private bool dragged;
    private float left;

    public required Anagram container { get; init; }
    public required CanvasGroup Group { get; init; }
    public required Panel Ground { get; init; }
    public required Text Letter { get; init; }

    public char Character { get; private set; }

    /// <summary>The current position in the row, from 0, and the initial one.</summary>
    public int Location { get; private set; }
    public int StartLocation { get; private set; }

    public void Setup(char character, int location, float place, float width)
    {
        Character = character;
        Location = location;
        StartLocation = location;
        dragged = false;
        Letter.Value = character.ToString();
        Node.Active = true;
        StopRoutines();
        Rect.Width = width;
        Put(place);
        Group.Alpha = 1;
        Ground.ShadowBlur = 0;
        Ground.Color = Theme.PaperShade;
    }

    public void Hide() => Node.Active = false;

    public void MoveToLocation(int location, float place, bool force)
    {
        if (!force && location == Location)
            return;
        Location = location;
        StopRoutines();
        Run(Slide(place));
    }

    /// <summary>Highlights the letter as correct, and fades it out after a delay.</summary>
    public void Settle(float delay)
    {
        Run(Animations.CrossFadeColor(Ground, Theme.Done));
        Run(Animations.FadeOutCanvas(Group, delay, 0.3f));
    }

    public void OnPotentialDrag(PointerEvent pointer) => pointer.DragThreshold = 0;

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (!container.TakesInput)
        {
            pointer.Dragged = null;
            return;
        }
        dragged = true;
        StopRoutines();
        Node.ToFront();
        Ground.ShadowBlur = 30;
        Ground.Color = Theme.Chosen;
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (!dragged)
            return;
        Put(Math.Clamp(container.Rect.ToDrawing(pointer.Position).X, 0, container.Rect.Width) - Rect.Width / 2);
        container.MakeRoom(this, left);
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (!dragged)
            return;
        dragged = false;
        Ground.ShadowBlur = 0;
        Ground.Color = Theme.PaperShade;
        container.EndSlide(this);
    }

    private void Put(float place)
    {
        left = place;
        Rect.Place(left, 0, Rect.Width, container.Rect.Height);
    }

    private IEnumerator Slide(float goal)
    {
        var start = left;
        yield return Animations.Steps(SlideTime, share => Put(float.Lerp(start, goal, Curve.Ease(share))));
    }
}
