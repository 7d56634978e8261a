using System.Collections;
using System.Numerics;

namespace Gridwise.Events.PhotoAlbum;

/// <summary>Lets the player take a photograph: the camera focuses, the player presses the shutter, and the print appears.</summary>
public sealed class TakePhoto : Component
{
    private const float PatienceTime = 10;
    private const float Open = 10;
    private const float Shut = 0.52f;
    private const float LiftedFinger = -5;
    private const float PressedShutter = 0.6f;
    private static readonly Vector2 CameraLeavesBy = new(1000, -2200);

    private Action? completedAction;
    private float autoTakePhoto;
    private bool collectedPhoto;

    public required RawImage sceneRI { get; init; }

    /// <summary>The picture in the viewfinder, and its blurred version while the camera focuses.</summary>
    public required RawImage campicRI { get; init; }
    public required RawImage campicLRRI { get; init; }
    public required Node Camera { get; init; }

    /// <summary>The part of the hand behind the camera, with the finger that presses the shutter.</summary>
    public required RectTransform Finger { get; init; }
    public required cwAutoHandWobble handWobble { get; init; }
    public required RectTransform shutterTop { get; init; }
    public required RectTransform shutterBottom { get; init; }
    public required CanvasGroup whiteOut { get; init; }
    public required Button shutterButton { get; init; }
    public required Node photoSnap { get; init; }
    public required CanvasGroup photoSnapCG { get; init; }
    public required RawImage Print { get; init; }
    public required Text descriptionText { get; init; }

    /// <summary>Writes the caption with a pen. The animator controls the progress.</summary>
    public required cwAnimateTeletypeText teletypeText { get; init; }
    public required cwAnimator animateHandwriting { get; init; }

    public void Show(Photo photo, Action done)
    {
        completedAction = done;
        Node.Active = true;
        StopRoutines();
        sceneRI.Texture = campicRI.Texture = Print.Texture = photo.LargeTexture;
        campicLRRI.Texture = photo.SmallTexture;
        descriptionText.Value = Text.Escape(photo.Description);
        animateHandwriting.SetToStart();
        teletypeText.SetPenOffScreen();
        Camera.Active = true;
        photoSnap.Active = false;
        Camera.Rect.Shift = default;
        TurnFinger(LiftedFinger);
        campicLRRI.Node.Active = false;
        photoSnap.Rect.Rotation = 0;
        photoSnap.Rect.Scale = Vector2.One;
        photoSnap.Rect.AnchoredPosition = Vector2.Zero;
        photoSnapCG.Alpha = 1;
        shutterButton.Interactable = collectedPhoto = false;
        campicLRRI.Alpha = 0;
        autoTakePhoto = PatienceTime;
        SetBlades(0);
        Run(Flash());

        IEnumerator Flash()
        {
            whiteOut.Alpha = 1;
            yield return Wait.Seconds(0.1f);
            handWobble.StartShaking(2);
            yield return Animations.Steps(0.3f, share => whiteOut.Alpha = 1 - Curve.Ease(share));
            shutterButton.Interactable = true;
        }
    }

    /// <summary>Takes the picture when the shutter is pressed. After a while, the camera does so by itself.</summary>
    public void TakeSnapshot()
    {
        if (!shutterButton.Interactable)
            return;
        autoTakePhoto = 0;
        shutterButton.Interactable = false;
        Run(Snapshot());
    }

    /// <summary>A click anywhere takes the picture. Once its caption is written, the next one puts it away.</summary>
    public void Clicked()
    {
        if (shutterButton.Interactable)
            TakeSnapshot();
        else if (photoSnap.Active && animateHandwriting.IsOpen)
            collectedPhoto = true;
    }

    protected override void OnFrame()
    {
        if (autoTakePhoto > 0 && (autoTakePhoto -= Clock.FrameTime) <= 0)
            TakeSnapshot();
    }

    private IEnumerator Snapshot()
    {
        handWobble.StopShaking(false);
        yield return MoveFinger(LiftedFinger, 0);
        Sfx.Play("FocusBeep");
        campicLRRI.Node.Active = true;
        for (var hunt = 0; hunt < 2; hunt++)
        {
            var (from, to, zoom) = (campicLRRI.Alpha, 0.2f + 0.8f * World.Random.NextSingle(), 0.06f * World.Random.NextSingle());
            yield return Animations.Steps(0.2f, share =>
            {
                var moved = Curve.Ease(share) * zoom;
                campicLRRI.Uv = new(moved, moved, 1 - 2 * moved, 1 - 2 * moved);
                campicLRRI.Alpha = float.Lerp(from, to, Curve.Ease(share));
            });
        }
        (campicLRRI.Alpha, campicLRRI.Uv) = (1, new(0, 0, 1, 1));
        yield return null;
        yield return Animations.Steps(0.2f, share => campicLRRI.Alpha = 1 - Curve.Ease(share));
        campicLRRI.Node.Active = false;
        Sfx.Play("CameraShutter");
        yield return Animations.Steps(0.15f, share => SetBlades(Curve.Ease(share)));
        yield return Wait.Seconds(0.1f);
        handWobble.StartShaking(2);
        yield return MoveFinger(0, LiftedFinger);
        yield return Animations.Steps(0.15f, share => SetBlades(1 - Curve.Ease(share)));
        handWobble.StopShaking(false);
        yield return Wait.Seconds(0.25f);
        handWobble.StopShaking(true);
        // The hand takes the camera away, and leaves the print.
        photoSnap.Active = true;
        yield return Animations.Steps(0.6f, share => Camera.Rect.Shift = CameraLeavesBy * Curve.Ease(share));
        Camera.Active = false;
        animateHandwriting.Open();
        yield return Wait.Until(() => collectedPhoto);
        animateHandwriting.SetToEnd();
        teletypeText.SetPenOffScreen();
        yield return Animations.Steps(1.5f, share =>
        {
            var left = 1 - Curve.Ease(share);
            photoSnapCG.Alpha = left;
            photoSnap.Rect.Scale = new Vector2(left);
            photoSnap.Rect.Rotation = 720 * left;
            photoSnap.Rect.AnchoredPosition = new Vector2(0, 300 * (1 - left));
        });
        Node.Active = false;
        sceneRI.Texture = campicRI.Texture = campicLRRI.Texture = Print.Texture = null;
        completedAction?.Invoke();
    }

    private IEnumerator MoveFinger(float from, float to) => Animations.Steps(0.1f, share => TurnFinger(float.Lerp(from, to, Curve.Ease(share))));

    /// <summary>Turns the finger at its knuckle. The shutter sinks under it.</summary>
    private void TurnFinger(float angle) =>
        (Finger.Rotation, shutterButton.Rect.Scale) = (angle, new Vector2(1, float.Lerp(PressedShutter, 1, angle / LiftedFinger)));

    private void SetBlades(float shut)
    {
        var height = float.Lerp(Open, shutterTop.Node.Parent!.Rect.Height * Shut, shut);
        shutterTop.Height = shutterBottom.Height = height;
    }
}
