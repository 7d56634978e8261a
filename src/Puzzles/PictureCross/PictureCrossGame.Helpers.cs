using Gridwise.Rules.PictureCross;

namespace Gridwise.Puzzles.PictureCross;

public sealed partial class PictureCrossGame
{
    private bool checkForCompletionEnabled = true;

    /// <summary>The line whose next step has been paid for, but not drawn yet.</summary>
    private ClueStrip? hinted;

    // Set by the scene.
    public HelpButton? helpButton_HelpMe { get; set; }
    public HelpButton? helpButton_RevealErrors { get; set; }
    public PictureCrossHelperMessage? HelperMessage { get; set; }

    /// <summary>The help button. If there are errors, sells the check for errors.
    /// Otherwise, offers the steps that are already highlighted, or sells the next one.</summary>
    public void Clicked_HelpMe()
    {
        if (Model is not { } model || helpButton_HelpMe is not { } helper)
            return;
        if (HasToMend(model, Clicked_CheckForErrors))
            return;
        if (HighlighterHelpers_Active(out _) > 0)
        {
            Analytics.Record_PuzzleHelperUsed(AnalyticsKind, puzzleID, "helpme.available", 0);
            Ask(PopupController.Instance?.ShowPictureCrossHelpAvailable());
        }
        else if (CanPay(helper, out var cost) && FindHint() is { } hint)
        {
            model.Notes.Add((PuzzleNote.LineExplained, (byte)Columns.Concat(Rows).ToList().IndexOf(hint.Strip)));
            model.ForceSave();
            Charge(helper.Kind, "helpme.advanced", cost);
            Explain(hint.Strip, hint.Step);
        }
    }

    public void Clicked_CheckForErrors()
    {
        EndStroke();
        if (helpButton_RevealErrors is { } helper)
            CheckForErrors(helper);
    }

    /// <summary>Draws one step on every highlighted line.</summary>
    public void Clicked_UseAllHelpers()
    {
        if (Model is not { } model || announcedCompleted)
            return;
        Draw(model, hinted is not null, () =>
        {
            checkForCompletionEnabled = false;
            foreach (var strip in Columns.Concat(Rows))
                if (strip.HelperLevel > 0)
                    PerformStep(strip);
            DeactiveHelpers();
            checkForCompletionEnabled = true;
            CheckBoard();
        });
    }

    /// <summary>Called when a highlighted strip is tapped. Draws everything that can be deduced on its line, step by step.</summary>
    public void ClickedValues(ClueStrip strip)
    {
        if (Model is not { } model || announcedCompleted || strip.HelperLevel == 0)
            return;
        Draw(model, strip.HelperLevel > 1, () =>
        {
            for (var steps = 0; steps < Side * 2 && !announcedCompleted && PerformStep(strip); steps++)
                CheckBoard();
            strip.EnableClick(0);
            if (!announcedCompleted)
                HighlightHelpers_Free();
        });
    }

    /// <summary>Draws highlighted steps. Undo takes back free ones, but nothing that was paid for.</summary>
    private void Draw(PuzzleData_PictureCross model, bool isPaid, Action work)
    {
        Sfx.Play("SelectPuzzle");
        // Another finger may be on the board, and would change what was paid for.
        EndStroke();
        if (isPaid)
        {
            model.TakeHelp(() =>
            {
                work();
                return true;
            });
            return;
        }
        model.AddUndo(false);
        work();
    }

    /// <summary>The number of lines with a highlighted step, and whether all of these steps are free.</summary>
    public int HighlighterHelpers_Active(out bool allFree)
    {
        var lit = Columns.Concat(Rows).Count(static strip => strip.HelperLevel > 0);
        allFree = !Columns.Concat(Rows).Any(static strip => strip.HelperLevel > 1);
        return lit;
    }

    protected override bool AnyErrors(PuzzleData_PictureCross model) => countErrors() > 0;

    protected override bool CanHelp(HelpButton helper) => helper != helpButton_RevealErrors || Model?.IsBlank() == false;

    protected override void ShowErrors(PuzzleData_PictureCross model)
    {
        var step = 1f / (Side * Side);
        var found = 0;
        for (var row = 0; row < Side; row++)
        {
            for (var column = 0; column < Side; column++)
            {
                if (!PictureCrossCell.IsMistake(model.Pixels[row, column], model.ColorPuzzle))
                    continue;
                pixels[row, column].ShowError(++found * step);
                Grid.Follow(pixels[row, column]);
            }
        }
    }

    protected override IEnumerable<int> FindMarkedErrors(PuzzleData_PictureCross model) =>
        Enumerable.Range(0, pixels.Length).Where(cell => pixels[cell / Side, cell % Side].ShowsError);

    protected override void MarkErrorsAgain(PuzzleData_PictureCross model, IReadOnlyCollection<int> places)
    {
        foreach (var (row, column) in places.Where(cell => cell < pixels.Length).Select(cell => (cell / Side, cell % Side)))
        {
            if (!PictureCrossCell.IsMistake(model.Pixels[row, column], model.ColorPuzzle))
                continue;
            pixels[row, column].ShowError(0);
            Grid.Follow(pixels[row, column]);
        }
    }

    public override void HandlePopupButton_Continue(PopupController.WhichPopup type)
    {
        if (type == PopupController.WhichPopup.PictureCrossHelpAvailable)
            Clicked_UseAllHelpers();
        else
            base.HandlePopupButton_Continue(type);
    }

    private int countErrors()
    {
        var errors = 0;
        foreach (var cell in Model!.Pixels)
            if (PictureCrossCell.IsMistake(cell, Model.ColorPuzzle))
                errors++;
        return errors;
    }

    /// <summary>Highlights all lines with a free step. A paid hint stays highlighted as long as its line has a step.</summary>
    private void HighlightHelpers_Free()
    {
        foreach (var strip in Columns.Concat(Rows))
            strip.EnableClick(strip.Line.FindStep(strip.HelperLevel > 1).Grade);
        if (hinted is { HelperLevel: < 2 })
            EndHint();
    }

    private void DeactiveHelpers()
    {
        foreach (var strip in Columns.Concat(Rows))
            strip.EnableClick(0);
        EndHint();
    }

    /// <summary>Shows the explanation again that the player had paid for before he left.</summary>
    private void ResumeHint()
    {
        foreach (var (place, strip) in Columns.Concat(Rows).Index())
            if (Model!.Notes.Contains((PuzzleNote.LineExplained, (byte)place)) && strip.Line.FindStep(true) is { Grade: > 1 } step)
                Explain(strip, step);
    }

    private void Explain(ClueStrip strip, Deduction step)
    {
        hinted = strip;
        strip.EnableClick(step.Grade);
        HelperMessage?.SetMessage($"{strip.Name}\n<size=32>{StringTable.Get($"PictureCross_hint.{step.Reasoning}")}</size>", () => ClickedValues(strip));
        HelperMessage?.Show();
    }

    private void EndHint()
    {
        Model?.Notes.RemoveWhere(static note => note.Note == PuzzleNote.LineExplained);
        HideHint();
    }

    private void HideHint()
    {
        hinted = null;
        HelperMessage?.Hide();
    }

    private bool PerformStep(ClueStrip strip) => strip.Line.Perform(strip.HelperLevel > 1, Grid.Follow);

    /// <summary>A random line with a paid step, preferably a column.</summary>
    private (ClueStrip Strip, Deduction Step)? FindHint()
    {
        foreach (var axis in new[] { Columns, Rows })
        {
            var candidates = axis.Select(static strip => (Strip: strip, Step: strip.Line.FindStep(true))).Where(static line => line.Step.Grade > 1).ToList();
            if (candidates.Count > 0)
                return candidates[World.Random.Next(candidates.Count)];
        }
        return null;
    }
}
