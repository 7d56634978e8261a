using Gridwise.Puzzles.Letters;

namespace Gridwise.Puzzles.Codeword;

/// <summary>The game of codewords. The player selects a number, which highlights all its cells, and assigns a letter to it.</summary>
public sealed class CodewordGame : LetterGame<PuzzleData_Codeword>
{
    private CrosswordLetter[] letters = [];

    /// <summary>The selected number; 0 for none.</summary>
    private int activeCellNumber;

    /// <summary>The cell where the last letter was typed. If that was in use and has led to its number, Backspace leads back.</summary>
    private int ledFrom = Nothing;

    public required CrosswordBoard Board { get; init; }

    // Set by the scene. Views for miniatures don't have these.
    public HelpButton? revealCell { get; set; }
    public HelpButton? checkForErrors { get; set; }

    protected override CellBoard Grid => Board;

    protected override bool HasSelection => activeCellNumber > 0;

    private IEnumerable<CodewordLetterButton> Buttons => Keys.Keys.Cast<CodewordLetterButton>();

    protected override void ShowBoard(PuzzleData_Codeword model)
    {
        activeCellNumber = 0;
        letters = new CrosswordLetter[model.Width * model.Height];
        for (var cell = 0; cell < letters.Length; cell++)
        {
            letters[cell] = new();
            if (model.GetCellNumber(cell) is > 0 and var number)
                letters[cell].SetNumber(number);
            else
                letters[cell].MakeBlank(false);
        }
        Board.ShowGrid(letters, model.Width, model.Height);
        if (!RenderingForTexture)
            Keys.Show(string.Concat(Enumerable.Range('A', 26).Select(static letter => (char)letter).Where(model.IsLetterUsed)), 3);
    }

    protected override void ShowModel(PuzzleData_Codeword model)
    {
        activeCellNumber = 0;
        EachCell(
            (cell, index) =>
            {
                cell.SetPlayerLetterImage(model.LetterOf(index), FormOf(model, index));
                cell.Settle(model.IsSettled(index));
                cell.HideError();
            }
        );
        Board.Repaint();
        if (!RenderingForTexture)
            UpdateLetterButtons(model);
    }

    /// <summary>Selects the number of a cell. A tap outside the grid, or on a number that is already certain, clears the selection.</summary>
    public void Clicked_Cell(int cell)
    {
        ledFrom = Nothing;
        if (Model is not { } model || announcedCompleted && cell >= 0)
            return;
        var number = cell < 0 ? 0 : model.GetCellNumber(cell);
        if (number > 0 || activeCellNumber > 0)
            SoundChosen();
        if (number > 0 && !model.IsSettled(number - 1))
            LastCell = cell;
        else
            number = 0;
        Choose(model, number);
    }

    /// <summary>Assigns a letter to the selected number, or removes it if it is already assigned.
    /// If another number has the letter, selects that number instead.</summary>
    public void Clicked_Letter(char letter)
    {
        if (Model is not { } model || announcedCompleted)
            return;
        var owner = model.IsAssigned(letter);
        if (activeCellNumber == 0 || owner > 0 && owner != activeCellNumber)
        {
            if (owner > 0 && !model.IsSettled(owner - 1))
            {
                Sfx.Play("SelectLetter");
                // The keyboard goes on from there, too.
                LastCell = Enumerable.Range(0, letters.Length).Where(cell => letters[cell].Number == owner).MinBy(cell => Board.Distance(cell, LastCell));
                Choose(model, owner);
                Typing.Enter(letter);
            }
            else
            {
                // Refuse the letter: no number is selected, or the letter already belongs to another one for certain.
                Refuse();
                if (activeCellNumber == 0)
                    NextWord(false);
            }
            return;
        }
        Sfx.Play("SelectLetter");
        Typing.Enter(letter);
        Write(model, owner == 0 ? letter : '\0');
    }

    private void Write(PuzzleData_Codeword model, char letter)
    {
        var index = activeCellNumber - 1;
        model.SetPlayer(index, letter);
        ShowLetter(model, index);
    }

    private void ShowLetter(PuzzleData_Codeword model, int index)
    {
        EachCell(
            (cell, of) =>
            {
                if (of != index)
                    return;
                cell.HideError();
                cell.SetLetterAnim(model.LetterOf(index), FormOf(model, index));
            }
        );
        UpdateLetterButtons(model);
        AfterMove(LastCell);
    }

    private void Choose(PuzzleData_Codeword model, int number)
    {
        activeCellNumber = number;
        EachCell((cell, index) => cell.Hilight(index == number - 1 ? CrosswordLetter.Next : CrosswordLetter.Unlit, true));
        UpdateLetterButtons(model);
        UpdateHelperButtons();
    }

    private void UpdateLetterButtons(PuzzleData_Codeword model)
    {
        foreach (var key in Buttons)
        {
            if (!key.IsActive())
                continue;
            var number = model.IsAssigned(key.SelectedLetter);
            key.SetNumber(number, number > 0 && model.IsSettled(number - 1));
            key.Highlighted = number > 0 && number == activeCellNumber;
        }
    }

    private void EachCell(Action<CrosswordLetter, int> act)
    {
        foreach (var cell in letters)
            if (cell.Number > 0)
                act(cell, cell.Number - 1);
    }

    private static LetterForm FormOf(PuzzleData_Codeword model, int index) =>
        model.IsGiven(index) ? LetterForm.Printed
        : model.IsSettled(index) ? LetterForm.Revealed
        : LetterForm.Written;

    protected override void ClearSelection()
    {
        if (activeCellNumber > 0)
            Choose(Model!, 0);
    }

    /// <summary>Keeps the number selected, as the player often types another letter for it after undo.</summary>
    public override void RedoUndoDone()
    {
        var number = activeCellNumber;
        base.RedoUndoDone();
        if (Model is { } model && !announcedCompleted && number > 0 && !model.IsSettled(number - 1))
            Choose(model, number);
    }

    // Pointer input

    protected override void CellTapped(int cell, TouchData touch)
    {
        base.CellTapped(cell, touch);
        Clicked_Cell(cell);
    }

    protected override bool CanStandOn(int cell) => Model is { } model && model.GetCellNumber(cell) is > 0 and var number && !model.IsSettled(number - 1);

    protected override int SelectedCell => HasSelection ? LastCell : Nothing;

    protected override void CursorMoved(int cell) => Clicked_Cell(cell);

    protected override void LetterTyped(char letter)
    {
        // Whoever writes a word square by square also types the letters that are already there.
        if (activeCellNumber > 0 && Model?.IsAssigned(letter) == activeCellNumber)
            return;
        ledFrom = HasSelection ? LastCell : Nothing;
        if (Array.Find([.. Buttons], key => key.IsActive() && key.isInteractable && key.SelectedLetter == letter) is { } key)
            key.Button.OnSubmit();
        else
            Refuse();
    }

    protected override void TakeBack()
    {
        if (ledFrom >= 0 && ledFrom != LastCell)
            Clicked_Cell(ledFrom);
        else if (Model is { } model && activeCellNumber > 0 && model.IsSolved(activeCellNumber - 1))
            Write(model, '\0');
    }

    /// <summary>Selects the next cell whose number has no letter yet.</summary>
    protected override void NextWord(bool backwards)
    {
        if (Model is not { } model)
            return;
        var cell = LastCell;
        for (var steps = 0; steps < letters.Length; steps++)
        {
            cell = (cell + (backwards ? letters.Length - 1 : 1)) % letters.Length;
            if (model.GetCellNumber(cell) is not (> 0 and var number) || number == activeCellNumber || model.IsSolved(number - 1))
                continue;
            Clicked_Cell(cell);
            return;
        }
    }

    // Paid helpers

    protected override bool CanHelp(HelpButton helper) => helper == revealCell ? activeCellNumber > 0 : Model?.IsAnyWritten() == true;

    protected override bool IsFull(PuzzleData_Codeword model) => model.IsFull();

    protected override IEnumerable<int> WrongCells(PuzzleData_Codeword model) =>
        Enumerable.Range(0, letters.Length).Where(cell => letters[cell].Number > 0 && model.IsWrong(letters[cell].Number - 1));

    /// <summary>All cells of a wrong number show the error at the same time.</summary>
    protected override float ErrorDelay(int place, int count) => 0.1f;

    public void Clicked_SolveCell()
    {
        if (activeCellNumber > 0)
            HelpOn(revealCell!, Clicked_CheckForErrors, Solve);
    }

    private bool Solve(PuzzleData_Codeword model)
    {
        var index = activeCellNumber - 1;
        model.Solve(index);
        Choose(model, 0);
        EachCell(
            (cell, of) =>
            {
                if (of == index)
                    cell.Settle(true);
            }
        );
        ShowLetter(model, index);
        return true;
    }

    public void Clicked_CheckForErrors() => CheckForErrors(checkForErrors!);
}
