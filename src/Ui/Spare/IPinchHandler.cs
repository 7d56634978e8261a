namespace Gridwise.Ui.Spare;

/// <summary>Hears from a <see cref="PinchInputHandler"/> on the same object how two fingers come together and move apart.</summary>
public interface IPinchHandler
{
    void OnPinchStart();

    void OnPinchEnd();

    /// <param name="gapDelta">By how much the fingers are further apart than at the last step, in canvas units.</param>
    void OnPinchZoom(float gapDelta);
}
