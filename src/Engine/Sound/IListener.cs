namespace Gridwise.Engine;

/// <summary>Takes what the mixer gives: the computer's loudspeaker, or a recording.</summary>
internal interface IListener : IDisposable
{
    /// <summary>False once it is known that nobody will ever hear anything.</summary>
    bool Works { get; }

    /// <summary>Runs work where mixing can't overtake it, such as reading a sound and starting it.</summary>
    void Order(Action work);

    /// <summary>Says that the mixer has something new.</summary>
    void Wake();
}
