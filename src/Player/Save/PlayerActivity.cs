namespace Gridwise.Player.Save;

/// <summary>What the player is doing, for the save and the content, which don't know the screens.
/// The game overrides these members; the defaults mean that nothing is going on.</summary>
public class PlayerActivity
{
    private static readonly WorldLocal<PlayerActivity> Answers = new(static () => new PlayerActivity());

    public static PlayerActivity Current
    {
        get => Answers.Value;
        set => Answers.Value = value;
    }

    /// <summary>Whether the game was played before on this computer.</summary>
    public virtual bool HasPlayedBefore => false;

    /// <summary>Whether the start is far enough for the screens to be notified of changes.</summary>
    public virtual bool IsConfigured => false;

    /// <summary>Whether the start is over.</summary>
    public virtual bool IsPlaying => false;

    /// <summary>Whether the player is idle and not in the middle of anything.</summary>
    public virtual bool IsQuiet => false;

    /// <summary>Seconds since the player's last input.</summary>
    public virtual float Rest => 0;

    /// <summary>Whether the tutorial is running.</summary>
    public virtual bool IsGuided => false;

    /// <summary>Whether the player is still on the first pages, where nothing else is suggested.</summary>
    public virtual bool IsAtFirstPages => false;

    /// <summary>The kind of page that the open puzzle was started from.</summary>
    public virtual TileRecord.PuzType Origin => TileRecord.PuzType.Unknown;

    /// <summary>Whether an issue can be added or replaced in this frame.</summary>
    public virtual bool CanUpdateIssue(int id) => true;

    /// <summary>Runs an action after all flying coins and tokens have arrived.</summary>
    public virtual void AfterLanding(Action then) => then();
}
