using Gridwise.Effort.Readers;
using Gridwise.Player.Content;
using Gridwise.Puzzles.Armada;
using Gridwise.Puzzles.ChargeUp;
using Gridwise.Puzzles.Circuit;
using Gridwise.Puzzles.Codeword;
using Gridwise.Puzzles.CrossOut;
using Gridwise.Puzzles.CrossSum;
using Gridwise.Puzzles.Futoshiki;
using Gridwise.Puzzles.Kakuro;
using Gridwise.Puzzles.Letters;
using Gridwise.Puzzles.LinkWords;
using Gridwise.Puzzles.NoughtsCrosses;
using Gridwise.Puzzles.PictureBlock;
using Gridwise.Puzzles.PictureCross;
using Gridwise.Puzzles.PicturePath;
using Gridwise.Puzzles.PictureSweep;
using Gridwise.Puzzles.Sudoku;
using Gridwise.Puzzles.WordGuess;
using Gridwise.Puzzles.WordSearch;

namespace Gridwise.Effort.Boards;

/// <summary>Converts a puzzle with the player's current progress to a form that the simulated players can solve.</summary>
public static class Riddles
{
    /// <summary>Returns null for sliding puzzles, which have no difficulty.</summary>
    public static Riddle? Of(PuzzleData model) =>
        model switch
        {
            PuzzleData_Sudoku sudoku => DigitRiddles.Of(sudoku),
            PuzzleData_Futoshiki futoshiki => DigitRiddles.Of(futoshiki),
            PuzzleData_Kakuro kakuro => DigitRiddles.Of(kakuro),
            PuzzleData_CrossSum sums => DigitRiddles.Of(sums),
            PuzzleData_NoughtX noughts => GridRiddles.Of(noughts),
            PuzzleData_ChargeUp cars => GridRiddles.Of(cars),
            Puzzles.Bridges.PuzzleData_Bridges bridges => BridgesRiddle.Of(bridges),
            PuzzleData_PictureSweep sweep => PictureRiddles.Of(sweep),
            PuzzleData_PictureCross cross => PictureRiddles.Of(cross),
            PuzzleData_PictureBlock blocks => PictureRiddles.Of(blocks),
            PuzzleData_PicturePath paths => PictureRiddles.Of(paths),
            PuzzleData_Armada sea => GridRiddles.Of(sea),
            PuzzleData_Circuit circuit => GridRiddles.Of(circuit),
            WordPuzzle crossword => WordRiddles.Of(crossword),
            PuzzleData_Codeword codeword => WordRiddles.Of(codeword),
            PuzzleData_CrossOut letters => WordRiddles.Of(letters),
            PuzzleData_LinkWords letters => WordRiddles.Of(letters),
            PuzzleData_WordGuess word => WordRiddles.Of(word),
            PuzzleData_Wordsearch words => WordRiddles.Of(words),
            _ => null,
        };
}
