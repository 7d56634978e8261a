using System.Numerics;

namespace Gridwise.Ui.Motion;

/// <summary>Moves an object slightly, like a pointing hand that can't stay perfectly still.</summary>
public sealed class cwAutoHandWobble : Component
{
    private Vector2 rootPosition;
    private Vector2 currentPos;
    private Vector2 destinationPos;
    private Vector2 speed;
    private float rootAngle;
    private float currentAngle;
    private float destinationAngle;
    private float turnSpeed;
    private float nextMoveTime;
    private float nextRotateTime;
    private float shakeSpeed = 1;
    private float rotateSpeed = 1;

    public float leftRotationAngle { get; set; } = -3;
    public float rightRotationAngle { get; set; } = 3;

    /// <summary>The limits of the movement, relative to the object's position.</summary>
    public Vector2 BoundsMin { get; set; } = new(-6);
    public Vector2 BoundsMax { get; set; } = new(6);

    /// <summary>The approximate seconds for one movement and for one rotation.</summary>
    public float moveSpeed { get; set; } = 0.5f;
    public float twistSpeed { get; set; } = 0.5f;

    /// <summary>Starts the movement. Higher speeds change direction more often, and 0 turns that part off.</summary>
    public void StartShaking(float ShakeSpeed = 1, float RotateSpeed = 1)
    {
        (shakeSpeed, rotateSpeed) = (ShakeSpeed, RotateSpeed);
        Enabled = true;
    }

    /// <summary>Stops the movement: either immediately, or by returning smoothly to the original position.</summary>
    public void StopShaking(bool instantly)
    {
        shakeSpeed = rotateSpeed = 0;
        if (instantly)
            Enabled = false;
    }

    protected override void OnCreated() => (rootPosition, rootAngle) = (Rect.AnchoredPosition, Rect.Rotation);

    protected override void OnFrame()
    {
        var seconds = Clock.FrameTime;
        if (shakeSpeed <= 0)
            destinationPos = default;
        else if ((nextMoveTime -= seconds) <= 0)
        {
            destinationPos = BoundsMin + (BoundsMax - BoundsMin) * new Vector2(World.Random.NextSingle(), World.Random.NextSingle());
            nextMoveTime = float.Lerp(0.1f, 0.5f, World.Random.NextSingle());
        }
        if (rotateSpeed <= 0)
            destinationAngle = 0;
        else if ((nextRotateTime -= seconds) <= 0)
        {
            destinationAngle = float.Lerp(leftRotationAngle, rightRotationAngle, World.Random.NextSingle());
            nextRotateTime = Math.Min(1, float.Lerp(0.01f, 0.5f / rotateSpeed, World.Random.NextSingle()));
        }
        currentPos = SmoothDamp.Step(currentPos, destinationPos, ref speed, moveSpeed, seconds);
        currentAngle = SmoothDamp.Step(currentAngle, destinationAngle, ref turnSpeed, twistSpeed, seconds);
        (Rect.AnchoredPosition, Rect.Rotation) = (rootPosition + currentPos, rootAngle + currentAngle);
        if (shakeSpeed <= 0 && rotateSpeed <= 0 && currentPos.LengthSquared() < 1 && Math.Abs(currentAngle) < 0.1f)
            Enabled = false;
    }
}
