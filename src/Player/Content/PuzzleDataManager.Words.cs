using Gridwise.Press.Database;

namespace Gridwise.Player.Content;

/// <summary>Words that a publisher adds to those the game knows by itself.</summary>
public sealed partial class PuzzleDataManager
{
    private readonly List<string> rude_words = [];

    /// <summary>Whether mixed letters show one that no player should read.</summary>
    public bool CheckRudeWords(string letters) => rude_words.Exists(word => letters.Contains(word, StringComparison.Ordinal));

    /// <summary>Whether it may be written as a guess.</summary>
    public bool IsInWordGuessDictionary(string word)
    {
        var list = $"WordGuessDic_{word.Length}";
        return Database?.HasTable(list) == true && Database.Ask($"SELECT COUNT(*) FROM {list} WHERE upper(Word)=?", word) is > 0L;
    }

    private void reloadRude()
    {
        rude_words.Clear();
        if (Database?.HasTable("RudeWords") != true) return;
        Query("SELECT Word FROM RudeWords WHERE length(Word) > 2", row => rude_words.Add(row.Text("Word").ToUpperInvariant()));
    }
}
