namespace Gridwise.Engine;

/// <summary>Takes what the mixer gives: the computer's loudspeaker, or a recording.</summary>
internal interface IListener : IDisposable
{
    /// <summary>Runs work where mixing can't overtake it, such as reading a sound and starting it.</summary>
    void Order(Action work);

    /// <summary>Says that the mixer has something new.</summary>
    void Wake();
}
