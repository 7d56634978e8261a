namespace Gridwise.Player.Configuration;

/// <summary>Assigns every player permanently to one of up to ten groups for tests, by the time of the first start.</summary>
public sealed class SegmentTesting : Singleton<SegmentTesting>
{
    private GameSaveData data = new();
    private bool isChosen;

    /// <summary>One of two groups, independent of the numbered ones.</summary>
    public bool isA => data.minute % 2 == 0;

    public bool isB => !isA;

    /// <summary>The player's group, from 1, when players are split into 2, 3, 4, 5 or 10 groups.</summary>
    public int Of(int groups) => data.second % groups + 1;

    protected override void OnCreated()
    {
        base.OnCreated();
        data = GameSave_Cloud.PrepareObject<GameSaveData>("SegmentTesting", out isChosen);
        AppHistory.BeganElsewhere.Listen(this, () => isChosen |= GameSave_Cloud.TakeTheirs(data));
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (isChosen)
            return;
        (data.second, data.minute) = (World.Clock.Date.Second, World.Clock.Date.Minute);
        GameSave_Cloud.Save(data);
    }

    private sealed class GameSaveData : GameSaveObject
    {
        public int second;
        public int minute;
    }
}
