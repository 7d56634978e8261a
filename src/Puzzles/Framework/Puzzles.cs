using ImGuiNET;

namespace Gridwise.Puzzles.Framework;

/// <summary>All game screens by the kind of puzzle they play, the views that draw miniatures, and the header the games share.</summary>
public sealed class Puzzles : Component
{
    private readonly Dictionary<PuzzleType, PuzzleScreen> screens = [];
    private readonly Dictionary<PuzzleType, PuzzleRenderer> miniatures = [];

    public Header? gameScreen_Header { get; set; }

    /// <summary>The screen that plays a kind of puzzle, or null. It is built when it is first asked for, so that the game starts as fast with all kinds as with one.</summary>
    public PuzzleScreen? Find(PuzzleType type)
    {
        if (screens.TryGetValue(type, out var known) || ModelKinds.Find(type) is not GameKind kind) return known;
        var screen = kind.MakeScreen(Node);
        screen.ScreenHeader = gameScreen_Header;
        // Its menu drops down over the boards.
        gameScreen_Header?.Node.ToFront();
        screen.Node.Active = false;
        foreach (var played in kind.Types) screens[played] = screen;
        return screen;
    }

    /// <summary>The view that draws a kind's miniatures, or null.</summary>
    public PuzzleRenderer? FindMiniature(PuzzleType type)
    {
        if (miniatures.TryGetValue(type, out var known) || ModelKinds.Find(type) is not GameKind kind) return known;
        var miniature = kind.MakeMiniature(Node);
        foreach (var played in kind.Types) miniatures[played] = miniature;
        return miniature;
    }

    /// <summary>Frees the memory of the views that draw miniatures.</summary>
    public void ForgetMiniatures()
    {
        foreach (var miniature in miniatures.Values.Distinct()) miniature.Node.Destroy();
        miniatures.Clear();
    }

    /// <summary>The puzzle that is open, solved without a hand.</summary>
    private void DrawDeveloperPage()
    {
        if (screens.Values.FirstOrDefault(static screen => screen.Node.Active)?.puzzleRenderer is not { } game)
        {
            CP.Text("No puzzle is open.");
            return;
        }
        if (ImGui.Button("Solve")) game._Solve(false);
        if (ImGui.Button("Solve all but one move")) game._Solve(true);
        if (ImGui.Button("Show or hide the solution")) game._ShowSolution();
        game.DrawDeveloperEntries();
    }

    /// <summary>No game shows any more, so that the header they share goes too.</summary>
    public void TurnOffMenuMorePanel()
    {
        if (gameScreen_Header is not { } header) return;
        header.HideMorePanel();
        header.Node.Active = false;
    }

    protected override void OnStarted()
    {
        World.Developer.Add("Game", DrawDeveloperPage);
        if (IMagazine.Current is { } magazine) magazine.puzzleGames = this;
    }
}
