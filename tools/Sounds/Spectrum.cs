using System.Numerics;

namespace Gridwise.Sounds;

/// <summary>Calculates the spectrum of a sound.</summary>
public static class Spectrum
{
    /// <summary>Transforms samples to frequencies in place (fast Fourier transform). Their number has to be a power of two.</summary>
    public static void Transform(Span<Complex> bins)
    {
        if (bins.Length == 1)
            return;
        var half = bins.Length / 2;
        var even = new Complex[half];
        var odd = new Complex[half];
        for (var i = 0; i < half; i++)
            (even[i], odd[i]) = (bins[2 * i], bins[2 * i + 1]);
        Transform(even);
        Transform(odd);
        for (var i = 0; i < half; i++)
        {
            var turned = Complex.FromPolarCoordinates(1, -Math.PI * i / half) * odd[i];
            (bins[i], bins[i + half]) = (even[i] + turned, even[i] - turned);
        }
    }
}
