/*
 * Builds the packed dictionary from a folder of word lists. It goes through the levels and
 * spellings, reduces each line to plain letters, and collects the words with their ranks through
 * Add. Lexicon.Pack then writes them to the given file.
 */
using Gridwise.Rules.Words;

if (args is not [var lists, var dictionary])
{
    Console.Error.WriteLine("SCOWL DICTIONARY.br   packs the word lists of Debian's package scowl (/usr/share/dict/scowl)");
    return 2;
}

// The two strings correspond by position, so they must stay equally long: é is at index 8 in the
// first, and index 8 of the second is e.
const string accented = "àáâäãåçèéêëìíîïñòóôöøùúûü";
const string bare = "aaaaaaceeeeiiiinooooouuuu";

// The number in a list's name tells how rare its words are. Each number gets one of our ranks.
(int Level, WordRank Rank)[] levels =
[
    (10, WordRank.Everyday),
    (20, WordRank.Everyday),
    (35, WordRank.Common),
    (40, WordRank.Common),
    (50, WordRank.Common),
    (55, WordRank.Known),
    (60, WordRank.Known),
    (70, WordRank.Rare),
];

// Words in other spellings than ours are accepted from players, but never printed.
(string List, WordRank Best)[] spellings =
[
    ("english", WordRank.Everyday),
    ("american", WordRank.Everyday),
    ("variant_1", WordRank.Known),
    ("variant_2", WordRank.Known),
    ("british", WordRank.Known),
];
var words = new Dictionary<string, WordRank>();
foreach (var (level, rank) in levels)
{
    foreach (var (list, best) in spellings)
    {
        var path = Path.Combine(lists, $"{list}-words.{level}");
        if (!File.Exists(path))
            continue;
        foreach (var line in File.ReadLines(path))
        {
            // "café" becomes "cafe". A word that still contains a capital, an apostrophe or
            // another sign is then left out entirely.
            var plain = string.Concat(line.Select(letter => accented.IndexOf(letter) is >= 0 and var place ? bare[place] : letter));
            if (plain.Length is >= 2 and <= 15 && plain.All(char.IsAsciiLetterLower))
                Add(plain.ToUpperInvariant(), rank > best ? rank : best);
        }
    }
}
// Created after the lists are read, so a failure while reading leaves an existing dictionary
// untouched.
using var file = File.Create(dictionary);
Lexicon.Pack(words, file);
Console.WriteLine(
    $"{words.Count} words: {string.Join(", ", words.GroupBy(word => word.Value).OrderBy(group => group.Key).Select(group => $"{group.Count()} {group.Key}"))}"
);
return 0;

// Keeps the lowest rank of a word found repeatedly, so the order of the lists doesn't matter.
void Add(string word, WordRank rank)
{
    if (!words.TryGetValue(word, out var known) || rank < known)
        words[word] = rank;
}
