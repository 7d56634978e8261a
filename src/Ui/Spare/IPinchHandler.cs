namespace Gridwise.Ui.Spare;

/// <summary>Receives two-finger pinches from a <see cref="PinchInputHandler"/> on the same object.</summary>
public interface IPinchHandler
{
    void OnPinchStart();

    void OnPinchEnd();

    /// <param name="gapDelta">The change of the distance between the fingers since the last step, in canvas units.</param>
    void OnPinchZoom(float gapDelta);
}
