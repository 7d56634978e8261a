using ImGuiNET;

namespace Gridwise.Puzzles.Framework;

/// <summary>Manages the screens of all games, the views that draw miniatures, and the header that the games share.</summary>
public sealed class Puzzles : Component
{
    private readonly Dictionary<PuzzleType, PuzzleScreen> screens = [];
    private readonly Dictionary<PuzzleType, PuzzleRenderer> miniatures = [];

    public Header? gameScreen_Header { get; set; }

    /// <summary>The screen for a kind of puzzle, or null. It is only created when first needed, so that the number of kinds doesn't slow down the
    /// start.</summary>
    public PuzzleScreen? Find(PuzzleType type)
    {
        if (screens.TryGetValue(type, out var known) || ModelKinds.Find(type) is not GameKind kind)
            return known;
        var screen = kind.MakeScreen(Node);
        screen.ScreenHeader = gameScreen_Header;
        // Keep the header in front, as its menu opens over the board.
        gameScreen_Header?.Node.ToFront();
        screen.Node.Active = false;
        foreach (var played in kind.Types)
            screens[played] = screen;
        return screen;
    }

    /// <summary>The view that draws a kind's miniatures, or null.</summary>
    public PuzzleRenderer? FindMiniature(PuzzleType type)
    {
        if (miniatures.TryGetValue(type, out var known) || ModelKinds.Find(type) is not GameKind kind)
            return known;
        var miniature = kind.MakeMiniature(Node);
        foreach (var played in kind.Types)
            miniatures[played] = miniature;
        return miniature;
    }

    /// <summary>Destroys the views for miniatures, to free their memory.</summary>
    public void ForgetMiniatures()
    {
        foreach (var miniature in miniatures.Values.Distinct())
            miniature.Node.Destroy();
        miniatures.Clear();
    }

    /// <summary>Draws the developer panel's page for the open puzzle.</summary>
    private void DrawDeveloperPage()
    {
        if (screens.Values.FirstOrDefault(static screen => screen.Node.Active)?.puzzleRenderer is not { } game)
        {
            CP.Text("No puzzle is open.");
            return;
        }
        if (ImGui.Button("Solve"))
            game._Solve(false);
        if (ImGui.Button("Solve all but one move"))
            game._Solve(true);
        if (ImGui.Button("Show or hide the solution"))
            game._ShowSolution();
        game.DrawDeveloperEntries();
    }

    /// <summary>Hides the shared header when no game is visible any more.</summary>
    public void TurnOffMenuMorePanel()
    {
        if (gameScreen_Header is not { } header)
            return;
        header.HideMorePanel();
        header.Node.Active = false;
    }

    protected override void OnStarted()
    {
        World.Developer.Add("Game", DrawDeveloperPage);
        if (IMagazine.Current is { } magazine)
            magazine.puzzleGames = this;
    }
}
