namespace Gridwise.Engine;

/// <summary>Receives the mixer's output: the sound device, or a recording.</summary>
internal interface IListener : IDisposable
{
    /// <summary>Runs work in sequence with the mixing, such as reading a sound and starting it.</summary>
    void Order(Action work);

    /// <summary>Reports that something in the mixer has changed.</summary>
    void Wake();
}
