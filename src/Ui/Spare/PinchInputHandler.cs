using System.Globalization;
using System.Numerics;

namespace Gridwise.Ui.Spare;

/// <summary>Detects two fingers pinching an object. All other input goes to the objects above it.</summary>
public sealed class PinchInputHandler : Component, IPointerDown, IPointerUp, IBeginDrag, IDrag, IEndDrag
{
    private const int None = -1;

    private IPinchHandler? needsUs;
    private int currentFirstFinger = None;
    private int currentSecondFinger = None;
    private int kountFingersDown;
    private bool pinching;
    private Vector2 positionFirst;
    private Vector2 positionSecond;
    private float previousDistance;
    private float delta;

    public void OnPointerDown(PointerEvent pointer)
    {
        kountFingersDown++;
        if (currentFirstFinger == None && kountFingersDown == 1)
            (currentFirstFinger, positionFirst) = (pointer.Id, pointer.Position);
        else if (currentFirstFinger != None && currentSecondFinger == None && kountFingersDown == 2)
        {
            (currentSecondFinger, positionSecond) = (pointer.Id, pointer.Position);
            FigureDelta();
            pinching = true;
            World.Log.Info("ON PUNCH START");
            needsUs?.OnPinchStart();
            return;
        }
        DoForParents<IPointerDown>(handler => handler.OnPointerDown(pointer));
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (kountFingersDown == 0)
            return;
        kountFingersDown--;
        var ours = pointer.Id == currentFirstFinger || pointer.Id == currentSecondFinger;
        if (pointer.Id == currentFirstFinger)
            currentFirstFinger = None;
        if (pointer.Id == currentSecondFinger)
            currentSecondFinger = None;
        if (ours && pinching)
            EndPinch();
        else
            DoForParents<IPointerUp>(handler => handler.OnPointerUp(pointer));
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (IsPinching(pointer))
            return;
        var kept = false;
        DoForParents<IBeginDrag>(handler =>
        {
            if (kept)
                return;
            pointer.Passed = false;
            handler.OnBeginDrag(pointer);
            kept = !pointer.Passed;
        });
        // Keep receiving this finger's events, as a second finger may follow.
        pointer.Passed = false;
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer.Id == currentFirstFinger)
            positionFirst = pointer.Position;
        else if (pointer.Id == currentSecondFinger)
            positionSecond = pointer.Position;
        if (!IsPinching(pointer))
        {
            DoForParents<IDrag>(handler => handler.OnDrag(pointer));
            return;
        }
        FigureDelta();
        if (kountFingersDown != 2)
            return;
        World.Log.Info(string.Create(CultureInfo.InvariantCulture, $"ON PUNCHING {delta}"));
        needsUs?.OnPinchZoom(delta);
    }

    public void OnEndDrag(PointerEvent pointer) => DoForParents<IEndDrag>(handler => handler.OnEndDrag(pointer));

    protected override void OnStarted() => needsUs = Get<IPinchHandler>();

    /// <summary>Forgets the fingers that were touching the object.</summary>
    protected override void OnDisabled()
    {
        if (pinching)
            EndPinch();
        (kountFingersDown, currentFirstFinger) = (0, None);
    }

    private bool IsPinching(PointerEvent pointer) => pinching && (pointer.Id == currentFirstFinger || pointer.Id == currentSecondFinger);

    private void EndPinch()
    {
        pinching = false;
        kountFingersDown = 0;
        currentFirstFinger = currentSecondFinger = None;
        World.Log.Info("ON PUNCH END");
        needsUs?.OnPinchEnd();
    }

    private void FigureDelta()
    {
        var distance = Vector2.Distance(positionFirst, positionSecond);
        (delta, previousDistance) = (distance - previousDistance, distance);
    }

    private void DoForParents<T>(Action<T> action)
        where T : class
    {
        for (var node = Node.Parent; node is not null; node = node.Parent)
            foreach (var component in node.Components.ToArray())
                if (component is T handler)
                    action(handler);
    }
}
