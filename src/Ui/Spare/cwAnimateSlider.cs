using System.Collections;
using System.Globalization;

namespace Gridwise.Ui.Spare;

/// <summary>Sets the value of the slider on this object or below it, and shows it in a text.</summary>
public sealed class cwAnimateSlider : Component
{
    public void SetToValue(float value, Text? text = null, string textFormat = "{0}")
    {
        if (Node.GetBelow<Slider>() is not { } slider)
            return;
        slider.Value = value;
        if (text is not null)
            text.Value = string.Format(CultureInfo.InvariantCulture, textFormat.Length > 0 ? textFormat : "{0}", (int)slider.Value);
    }

    public void AnimationToValue(float value, float duration, float delay = 0, Text? text = null, string textFormat = "{0}")
    {
        StopRoutines();
        Run(Move());

        IEnumerator Move()
        {
            if (delay > 0)
                yield return Wait.Seconds(delay);
            var start = Node.GetBelow<Slider>()?.Value ?? 0;
            yield return Animations.Steps(duration, share => SetToValue(float.Lerp(start, value, Curve.Ease(share)), text, textFormat));
        }
    }
}
