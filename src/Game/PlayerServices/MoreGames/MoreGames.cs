using System.Collections;
using Gridwise.Platform.Desktop;

namespace Gridwise.PlayerServices;

/// <summary>The page with the publisher's other games. It lies over the one that the player came from.</summary>
public sealed class MoreGames : Component
{
    /// <summary>How large the first icon is among others, and alone.</summary>
    public const int FirstIcon = 464, OnlyIcon = 640;

    private GameState.STATE cameFrom;
    private IReadOnlyList<OtherGame> shown = [];

    // Set by the scene.
    public Tween Slide { get; set; } = null!;

    /// <summary>Darkens the screen that it lies over, where it leaves some of that in sight.</summary>
    public Tween Backdrop { get; set; } = null!;
    public Header Header { get; set; } = null!;

    /// <summary>Names the page where it lies beside a column, without a header.</summary>
    public Text Title { get; set; } = null!;
    public PanelLayer Place { get; set; } = null!;
    public Action<IReadOnlyList<OtherGame>> Print { get; set; } = null!;

    public bool IsOpen => Node.Active && Slide.IsOpen;

    public void Show(string title, IReadOnlyList<OtherGame> games)
    {
        Node.Active = true;
        cameFrom = GameState.currentState;
        Place.Arrange();
        Slide.Open();
        Backdrop.Open();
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
            Title.Value = Text.Escape(title);
            shown = games;
            Print(games);
        }
    }

    /// <summary>The page has another shape.</summary>
    public void Redraw()
    {
        if (IsOpen && shown.Count > 0) Print(shown);
    }

    public void Clicked_Close()
    {
        Sfx.Play("ButtonBack");
        Close();
    }

    public void Clicked_Game(OtherGame game)
    {
        Sfx.Play("SelectPuzzle");
        if (game.Program is { } program) Run(StartProgram(program, game));
        else Run(ViewInStore(game));
    }

    private static IEnumerator StartProgram(string program, OtherGame game)
    {
        var starting = Task.Run(() => InstalledPrograms.Start(program));
        yield return starting;
        if (!starting.Result) World.Browser.Open(game.Page.AbsoluteUri);
    }

    /// <summary>The publisher learns that somebody looks at his page; whether he hears it doesn't matter.</summary>
    private static IEnumerator ViewInStore(OtherGame game)
    {
        World.Browser.Open(game.Page.AbsoluteUri);
        if (WebBrowser.FindPage(Settings.TrackAddress.Value) is { } address)
            yield return Downloader.Download($"{address.AbsoluteUri.TrimEnd('/')}/track?platform=google&gamefrom={MoreGamesList.GameId}&gameto={Uri.EscapeDataString(game.Id)}", static _ => { });
    }

    protected override void OnCreated() => Slide.CloseDone += () => Node.Active = Backdrop.Node.Active = false;

    /// <summary>Whatever leads the player on, such as the menu, leads away from here too.</summary>
    protected override void OnFrame()
    {
        if (IsOpen && GameState.currentState != cameFrom) Close();
    }

    private void Close()
    {
        Header.HideMorePanel();
        Slide.Close();
        Backdrop.Close();
    }
}
