namespace Gridwise.Player.Configuration;

/// <summary>Assigns every player permanently to one of two groups, for A/B tests.</summary>
public sealed class ABTesting : Singleton<ABTesting>
{
    private GameSaveData data = new();
    private bool isChosen;

    public bool isA => data.isA;

    public bool isB => !isA;

    /// <summary>Changes the group, for developers.</summary>
    public void Set(bool a)
    {
        data.isA = a;
        GameSave_Cloud.Save(data);
    }

    /// <summary>Deletes the assignment. The next start assigns a group again.</summary>
    public void Clear() => GameSave_Cloud.DeleteKey(data);

    protected override void OnCreated()
    {
        base.OnCreated();
        data = GameSave_Cloud.PrepareObject<GameSaveData>("ABTesting.1", out isChosen);
        AppHistory.BeganElsewhere.Listen(this, () => isChosen |= GameSave_Cloud.TakeTheirs(data));
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (!isChosen)
            Set(World.Clock.Date.Second % 2 == 0);
    }

    private sealed class GameSaveData : GameSaveObject
    {
        public bool isA = true;
    }
}
