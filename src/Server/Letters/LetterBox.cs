using System.Globalization;
using Gridwise.Platform;
using Gridwise.Server.Data;
using Gridwise.Server.Documents;
using Gridwise.Server.Running;
using Microsoft.EntityFrameworkCore;

namespace Gridwise.Server.Letters;

/// <summary>What players have written, and the publisher's answers. An answer lies below its letter, under the number of the gift that it may bring.</summary>
internal sealed class LetterBox(Magazine magazine, Gifts gifts, TimeProvider time)
{
    /// <summary>It has to find room on a card.</summary>
    public const int LongestAnswer = 2_000;

    /// <summary>The players who wait for an answer, the longest wait first: each with his first letter and how many he has sent, so that nobody floods the list.</summary>
    /// <param name="from">The lowest number that is wanted.</param>
    /// <param name="next">The number to go on from, or null.</param>
    public async Task<(List<(SentLetter Letter, int All)> Found, int? Next)> Waiting(int from, int most)
    {
        await Number();
        var waiting = await magazine.Letters.Where(letter => !letter.Answered && magazine.Documents.Any(document => document.Owner == letter.Owner && document.Path == letter.Path && document.Text != null))
            .GroupBy(static letter => letter.Owner).Select(static all => new { First = all.Min(static letter => letter.Number), All = all.Count() })
            .Where(one => one.First >= from).OrderBy(static one => one.First).Take(most + 1).ToListAsync();
        var all = waiting.Take(most).ToDictionary(static one => one.First, static one => one.All);
        return ([.. (await Find(magazine.Letters.Where(letter => all.Keys.Contains(letter.Number)))).Select(letter => (letter, all[letter.Number]))], waiting.Count > most ? waiting[most].First : null);
    }

    /// <summary>A letter with all that the same player and the publisher have written to each other.</summary>
    public async Task<(SentLetter Letter, List<StoredDocument> All)> Read(int number)
    {
        var letter = (await Find(magazine.Letters.Where(letter => letter.Number == number))).SingleOrDefault() ?? throw NoLetter(number);
        return (letter, await magazine.Documents.Where(document => document.Owner == letter.Owner && document.Path.StartsWith(Letter.Folder) && document.Text != null).OrderBy(static document => document.Written).ToListAsync());
    }

    /// <param name="gift">As for <see cref="Gifts.Read"/>; null for none.</param>
    public async Task Answer(int number, string text, string? gift)
    {
        if (text.Trim().Length == 0) throw new Refusal("There is nothing in this answer.");
        if (text.Length > LongestAnswer) throw new Refusal($"An answer can have {LongestAnswer} letters at most.");
        var record = gift is null ? null : Gifts.Read(gift);
        var letter = await magazine.Letters.AsTracking().SingleOrDefaultAsync(letter => letter.Number == number) ?? throw NoLetter(number);
        await using var change = await magazine.Database.BeginTransactionAsync();
        var (version, id) = (await magazine.RaiseVersionByOne(letter.Owner), Gifts.NewNumber());
        magazine.Documents.Add(new StoredDocument { Owner = letter.Owner, Path = string.Create(CultureInfo.InvariantCulture, $"{letter.Path}/{id}"), Text = text, Written = time.GetUtcNow().Ticks, Version = version });
        if (record is not null)
        {
            record["text"] = text;
            await gifts.Add(letter.Owner, id, record, version);
        }
        letter.Answered = true;
        await magazine.SaveChangesAsync();
        await change.CommitAsync();
    }

    private static Refusal NoLetter(int number) => new($"There is no letter {number}.");

    /// <summary>Gives a number to each letter that has come since the last look.</summary>
    private Task Number() => magazine.Database.ExecuteSqlAsync($"""
        INSERT INTO "Letters" ("Owner", "Path", "Answered") SELECT "Owner", "Path", {false} FROM "Documents" AS document
        WHERE substr("Path", 1, {Letter.Folder.Length}) = {Letter.Folder} AND substr("Path", {Letter.Folder.Length + 1}) NOT LIKE '%/%' AND "Text" IS NOT NULL
            AND NOT EXISTS (SELECT 1 FROM "Letters" AS letter WHERE letter."Owner" = document."Owner" AND letter."Path" = document."Path")
        ORDER BY "Written"
        """);

    private Task<List<SentLetter>> Find(IQueryable<ReceivedLetter> letters) => (
        from letter in letters
        join document in magazine.Documents on new { letter.Owner, letter.Path } equals new { document.Owner, document.Path }
        join player in magazine.Players on letter.Owner equals player.Id
        where document.Text != null
        orderby letter.Number
        select new SentLetter(letter.Number, letter.Owner, player.Name, document.Written, document.Text!)).ToListAsync();
}

/// <param name="Name">What the player is called; a computer that plays by itself has no name.</param>
/// <param name="Written">In ticks, by the clock of whoever wrote it.</param>
/// <param name="Text">The document as it came: anybody can put anything there.</param>
internal sealed record SentLetter(int Number, string Owner, string Name, long Written, string Text);
