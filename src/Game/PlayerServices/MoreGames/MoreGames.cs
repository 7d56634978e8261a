using System.Collections;
using Gridwise.Platform.Desktop;

namespace Gridwise.PlayerServices;

/// <summary>The page with the publisher's other games. It opens on top of the current screen.</summary>
public sealed class MoreGames : Component
{
    /// <summary>The size of the first icon when there are several games, and when there is only one.</summary>
    public const int FirstIcon = 464;
    public const int OnlyIcon = 640;

    private GameState.STATE cameFrom;
    private IReadOnlyList<OtherGame> shown = [];

    // Set by the scene.
    public required Tween Slide { get; init; }

    /// <summary>Darkens the part of the screen that the page doesn't cover.</summary>
    public required Tween Backdrop { get; init; }
    public Header Header { get; set; } = null!;

    /// <summary>The page's title, used where it opens beside a column and has no header.</summary>
    public required Text Title { get; init; }
    public required PanelLayer Place { get; init; }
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

    /// <summary>Shows a changed list. If it is empty, the page closes.</summary>
    public void Update(string title, IReadOnlyList<OtherGame> games)
    {
        if (!IsOpen)
            return;
        if (games.Count == 0)
            Close();
        else
        {
            Header.SetDate(Text.Escape(title));
            Title.Value = Text.Escape(title);
            shown = games;
            Print(games);
        }
    }

    /// <summary>Redraws the page after its size has changed.</summary>
    public void Redraw()
    {
        if (IsOpen && shown.Count > 0)
            Print(shown);
    }

    public void Clicked_Close()
    {
        Sfx.Play("ButtonBack");
        Close();
    }

    public void Clicked_Game(OtherGame game)
    {
        Sfx.Play("SelectPuzzle");
        if (game.Program is { } program)
            Run(StartProgram(program, game));
        else
            Run(ViewInStore(game));
    }

    private static IEnumerator StartProgram(string program, OtherGame game)
    {
        var starting = Task.Run(() => InstalledPrograms.Start(program));
        yield return starting;
        if (!starting.Result)
            World.Browser.Open(game.Page.AbsoluteUri);
    }

    /// <summary>Opens the game's web page, and reports the click to the publisher. A failed report is ignored.</summary>
    private static IEnumerator ViewInStore(OtherGame game)
    {
        World.Browser.Open(game.Page.AbsoluteUri);
        if (WebBrowser.FindPage(Settings.TrackAddress.Value) is { } address)
            yield return Downloader.Download(
                $"{address.AbsoluteUri.TrimEnd('/')}/track?platform=google&gamefrom={MoreGamesList.GameId}&gameto={Uri.EscapeDataString(game.Id)}",
                static _ => { }
            );
    }

    protected override void OnCreated() => Slide.CloseDone += () => Node.Active = Backdrop.Node.Active = false;

    /// <summary>Closes the page when the player goes to another screen, for example through the menu.</summary>
    protected override void OnFrame()
    {
        if (IsOpen && GameState.currentState != cameFrom)
            Close();
    }

    private void Close()
    {
        Header.HideMorePanel();
        Slide.Close();
        Backdrop.Close();
    }
}
