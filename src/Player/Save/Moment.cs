namespace Gridwise.Player.Save;

/// <summary>What the player is doing now, for saves and content, which don't know the screens. These override it; by default nothing is under way.</summary>
public class Moment
{
    private static readonly WorldLocal<Moment> Answers = new(static () => new Moment());

    public static Moment Now { get => Answers.Value; set => Answers.Value = value; }

    /// <summary>The game was played before on this computer.</summary>
    public virtual bool HasPlayedBefore => false;

    /// <summary>The start is far enough that what shows the issues can be told of them.</summary>
    public virtual bool IsConfigured => false;

    /// <summary>The start is over.</summary>
    public virtual bool IsPlaying => false;

    /// <summary>The player's hands rest, and he is in the middle of nothing.</summary>
    public virtual bool IsQuiet => false;

    /// <summary>Seconds since the player last pressed anything.</summary>
    public virtual float Rest => 0;

    /// <summary>The player is still being shown around.</summary>
    public virtual bool IsGuided => false;

    /// <summary>He is at the first pages, where nothing else is suggested.</summary>
    public virtual bool IsAtFirstPages => false;

    /// <summary>What kind of page the open puzzle was started from.</summary>
    public virtual TileRecord.PuzType Origin => TileRecord.PuzType.Unknown;

    /// <summary>Whether an issue may be replaced: never the one before the player's eyes.</summary>
    public virtual bool CanUpdateIssue(int id) => true;

    /// <summary>Does something once all coins and tokens that fly have landed.</summary>
    public virtual void AfterLanding(Action then) => then();
}
