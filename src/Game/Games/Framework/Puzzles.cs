using ImGuiNET;

namespace Gridwise.Games.Framework;

/// <summary>All game screens by the kind of puzzle they play, the views that draw miniatures, and the header the games share.</summary>
public sealed class Puzzles : Component
{
    private readonly Dictionary<PuzzleType, PuzzleScreen> screens = [];
    private readonly Dictionary<PuzzleType, PuzzleRenderer> miniatures = [];

    public Header? gameScreen_Header { get; set; }

    /// <summary>Registers a game: its screen, the view for its miniatures, and the kinds it plays.</summary>
    public void Add(PuzzleScreen screen, PuzzleRenderer miniature, params ReadOnlySpan<PuzzleType> types)
    {
        foreach (var type in types)
        {
            screen.ScreenHeader = gameScreen_Header;
            screens[type] = screen;
            miniatures[type] = miniature;
        }
    }

    /// <summary>The screen that plays a kind of puzzle, or null.</summary>
    public PuzzleScreen? Find(PuzzleType type) => screens.GetValueOrDefault(type);

    /// <summary>The view that draws a kind's miniatures, or null.</summary>
    public PuzzleRenderer? FindMiniature(PuzzleType type) => miniatures.GetValueOrDefault(type);

    /// <summary>Switches every game on, so that all of them start before their first use.</summary>
    public void ReadyAllScreens()
    {
        foreach (var screen in screens.Values) screen.Node.Active = true;
    }

    public void ReadyComplete()
    {
        foreach (var screen in screens.Values)
        {
            ScreenTransitions.DisableCanvas(screen.Node);
            screen.Node.Active = false;
        }
        TurnOffMenuMorePanel();
    }

    /// <summary>The puzzle that is open, solved without a hand.</summary>
    private void DrawDeveloperPage()
    {
        if (screens.Values.FirstOrDefault(static screen => screen.Node.Active)?.puzzleRenderer is not { } game) return;
        if (ImGui.Button("Solve")) game._Solve(false);
        if (ImGui.Button("Solve all but one move")) game._Solve(true);
        if (ImGui.Button("Show or hide the solution")) game._ShowSolution();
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
        if (ScreenTransitions.instance is { } screens) screens.puzzleGames = this;
    }
}
