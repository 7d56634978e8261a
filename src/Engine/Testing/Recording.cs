namespace Gridwise.Engine.Testing;

/// <summary>Records the sound of a game without a sound device, frame by frame.</summary>
internal sealed class Recording : IListener
{
    private readonly World world;
    private readonly Action<ReadOnlySpan<float>> hear;
    private Mixer mixer = null!;
    private float[] block = [];
    private long heard;

    /// <param name="hear">Receives sample pairs at the mixer's rate.</param>
    /// <param name="started">Called for each effect and tune that starts, with its file and the position in seconds.</param>
    public Recording(World world, Action<ReadOnlySpan<float>> hear, Action<string, double>? started = null)
    {
        this.world = world;
        this.hear = hear;
        heard = Due;
        world.Sound.Started += started;
        world.Sound.Open(from =>
        {
            mixer = from;
            return this;
        });
        world.Drawing += Hear;
    }

    private long Due => (long)Math.Round(world.Clock.UnscaledNow * Mixer.Rate);

    public void Order(Action work) => work();

    public void Wake() { }

    public void Dispose() => world.Drawing -= Hear;

    private void Hear()
    {
        var pairs = (int)(Due - heard);
        heard += pairs;
        if (block.Length < pairs * 2)
            block = new float[pairs * 2];
        var filled = block.AsSpan(0, pairs * 2);
        mixer.Mix(filled);
        hear(filled);
    }
}
