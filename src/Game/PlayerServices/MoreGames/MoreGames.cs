namespace Gridwise.PlayerServices;

/// <summary>The page with the publisher's other games. It lies over the one that the player came from.</summary>
public sealed class MoreGames : Component
{
    /// <summary>How large the first icon is among others, and alone.</summary>
    public const int FirstIcon = 464, OnlyIcon = 640;

    private GameState.STATE cameFrom;

    // Set by the scene.
    public Tween Slide { get; set; } = null!;
    public Header Header { get; set; } = null!;
    public Action<IReadOnlyList<OtherGame>> Print { get; set; } = null!;

    public bool IsOpen => Node.Active && Slide.IsOpen;

    public void Show(string title, IReadOnlyList<OtherGame> games)
    {
        Node.Active = true;
        cameFrom = GameState.currentState;
        Slide.Open();
        Layers.Show(LayerKind.Panel, this, () => IsOpen, Clicked_Close);
        Update(title, games);
    }

    /// <summary>The list has changed. Nobody stays on an empty page.</summary>
    public void Update(string title, IReadOnlyList<OtherGame> games)
    {
        if (!IsOpen) return;
        if (games.Count == 0) Close();
        else
        {
            Header.SetDate(Text.Escape(title));
            Print(games);
        }
    }

    public void Clicked_Close()
    {
        Sfx.Play("ButtonBack");
        Close();
    }

    public void Clicked_Game(OtherGame game)
    {
        Sfx.Play("SelectPuzzle");
        World.Browser.Open(game.Page.AbsoluteUri);
    }

    protected override void OnCreated() => Slide.CloseDone += () => Node.Active = false;

    /// <summary>Whatever leads the player on, such as the menu, leads away from here too.</summary>
    protected override void OnFrame()
    {
        if (IsOpen && GameState.currentState != cameFrom) Close();
    }

    private void Close()
    {
        Header.HideMorePanel();
        Slide.Close();
    }
}
