namespace Gridwise.Engine.Testing;

/// <summary>Hears a game that no device plays: frame by frame, what would come out of the loudspeakers.</summary>
internal sealed class Recording : IListener
{
    private readonly World world;
    private readonly Action<ReadOnlySpan<float>> hear;
    private Mixer mixer = null!;
    private float[] block = [];
    private long heard;

    /// <param name="hear">Takes pairs of samples at the mixer's rate.</param>
    /// <param name="started">Told of every effect and tune that begins, by its file, and how many seconds into itself.</param>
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
        if (block.Length < pairs * 2) block = new float[pairs * 2];
        var filled = block.AsSpan(0, pairs * 2);
        mixer.Mix(filled);
        hear(filled);
    }
}
