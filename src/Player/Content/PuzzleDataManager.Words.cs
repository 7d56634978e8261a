using Gridwise.Press.Database;

namespace Gridwise.Player.Content;

/// <summary>Word lists from the publisher, in addition to the game's own.</summary>
public sealed partial class PuzzleDataManager
{
    private readonly List<string> rude_words = [];

    /// <summary>Whether a row of random letters contains a rude word.</summary>
    public bool CheckRudeWords(string letters) => rude_words.Exists(word => letters.Contains(word, StringComparison.Ordinal));

    /// <summary>Whether the publisher's lists allow this word as a guess.</summary>
    public bool IsInWordGuessDictionary(string word)
    {
        var list = $"WordGuessDic_{word.Length}";
        return Database?.HasTable(list) == true && Database.Ask($"SELECT COUNT(*) FROM {list} WHERE upper(Word)=?", word) is > 0L;
    }

    private void reloadRude()
    {
        rude_words.Clear();
        if (Database?.HasTable("RudeWords") != true)
            return;
        Query("SELECT Word FROM RudeWords WHERE length(Word) > 1", row => rude_words.Add(row.Text("Word").ToUpperInvariant()));
    }
}
