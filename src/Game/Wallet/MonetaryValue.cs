namespace Gridwise.Wallet;

/// <summary>Shows a balance. New coins or tokens are counted up while they land.</summary>
public sealed class MonetaryValue : Component
{
    private const float Delay = 0.5f;
    private const float CountTime = 0.6f;
    private const float TickTime = 0.01f;

    private int currentValue;
    private int destinationValue;
    private float animateDuration;
    private float animateTime;

    /// <summary>The text that shows the balance.</summary>
    public required Text Label { get; init; }

    public void ChangeValue(bool animate, int newValue)
    {
        if (!animate)
        {
            animateDuration = 0;
            currentValue = destinationValue = newValue;
            Write(newValue);
            return;
        }
        if (currentValue != destinationValue)
            Write(currentValue = destinationValue);
        animateDuration = newValue - currentValue == 1 ? TickTime : CountTime;
        animateTime = -Delay;
        destinationValue = newValue;
    }

    protected override void OnFrame()
    {
        if (animateDuration <= 0)
            return;
        animateTime += Clock.SmoothFrameTime;
        if (animateTime < 0)
            return;
        if (animateTime >= animateDuration)
        {
            animateDuration = 0;
            Write(currentValue = destinationValue);
        }
        else
            Write((int)MathF.Round(float.Lerp(currentValue, destinationValue, animateTime / animateDuration)));
    }

    private void Write(int value) => Label.Value = Numbers.Grouped(value);
}
