using System.Globalization;
using Gridwise.Platform;
using Gridwise.Server.Data;
using Gridwise.Server.Documents;
using Gridwise.Server.Running;
using Microsoft.EntityFrameworkCore;

namespace Gridwise.Server.Letters;

/// <summary>Manages players' letters and the publisher's answers.
/// The path of an answer is below that of its letter, and ends with the number of the gift that may be included.</summary>
internal sealed class LetterBox(Magazine magazine, Gifts gifts, TimeProvider time)
{
    /// <summary>The maximum length of an answer, which has to fit on a card.</summary>
    public const int LongestAnswer = 2_000;

    /// <summary>The players who are waiting for an answer, the longest wait first.
    /// Each is listed once, with his first letter and the number of letters, so that nobody can flood the list.</summary>
    /// <param name="from">The first letter number to include.</param>
    /// <returns>The players, and the number at which the next page starts, or null.</returns>
    public async Task<(List<(SentLetter Letter, int All)> Found, int? Next)> Waiting(int from, int most)
    {
        await Number();
        var waiting = await magazine
            .Letters.Where(letter =>
                !letter.Answered && magazine.Documents.Any(document => document.Owner == letter.Owner && document.Path == letter.Path && document.Text != null)
            )
            .GroupBy(static letter => letter.Owner)
            .Select(static all => new { First = all.Min(static letter => letter.Number), All = all.Count() })
            .Where(one => one.First >= from)
            .OrderBy(static one => one.First)
            .Take(most + 1)
            .ToListAsync();
        var all = waiting.Take(most).ToDictionary(static one => one.First, static one => one.All);
        return (
            [.. (await Find(magazine.Letters.Where(letter => all.Keys.Contains(letter.Number)))).Select(letter => (letter, all[letter.Number]))],
            waiting.Count > most ? waiting[most].First : null
        );
    }

    /// <summary>Reads a letter, together with everything else that its player and the publisher have written to each other.</summary>
    public async Task<(SentLetter Letter, List<StoredDocument> All)> Read(int number)
    {
        var letter = (await Find(magazine.Letters.Where(letter => letter.Number == number))).SingleOrDefault() ?? throw NoLetter(number);
        return (
            letter,
            await magazine
                .Documents.Where(document => document.Owner == letter.Owner && document.Path.StartsWith(Letter.Folder) && document.Text != null)
                .OrderBy(static document => document.Written)
                .ToListAsync()
        );
    }

    /// <param name="gift">A gift in the format of <see cref="Gifts.Read"/>, or null.</param>
    public async Task Answer(int number, string text, string? gift)
    {
        if (text.Trim().Length == 0)
            throw new RefusedException("There is nothing in this answer.");
        if (text.Length > LongestAnswer)
            throw new RefusedException($"An answer can have {LongestAnswer} letters at most.");
        var record = gift is null ? null : Gifts.Read(gift);
        var letter = await magazine.Letters.AsTracking().SingleOrDefaultAsync(letter => letter.Number == number) ?? throw NoLetter(number);
        await using var change = await magazine.Database.BeginTransactionAsync();
        var (version, id) = (await magazine.RaiseVersionByOne(letter.Owner), Gifts.NewNumber());
        magazine.Documents.Add(
            new StoredDocument
            {
                Owner = letter.Owner,
                Path = string.Create(CultureInfo.InvariantCulture, $"{letter.Path}/{id}"),
                Text = text,
                Written = time.GetUtcNow().Ticks,
                Version = version,
            }
        );
        if (record is not null)
        {
            record["text"] = text;
            await gifts.Add(letter.Owner, id, record, version);
        }
        letter.Answered = true;
        await magazine.SaveChangesAsync();
        await change.CommitAsync();
    }

    private static RefusedException NoLetter(int number) => new($"There is no letter {number}.");

    /// <summary>Assigns a number to each letter that has arrived since the last call.</summary>
    private Task Number() =>
        magazine.Database.ExecuteSqlAsync(
            $"""
            INSERT INTO "Letters" ("Owner", "Path", "Answered") SELECT "Owner", "Path", {false} FROM "Documents" AS document
            WHERE substr("Path", 1, {Letter.Folder.Length}) = {Letter.Folder} AND substr("Path", {Letter.Folder.Length
                + 1}) NOT LIKE '%/%' AND "Text" IS NOT NULL
                AND NOT EXISTS (SELECT 1 FROM "Letters" AS letter WHERE letter."Owner" = document."Owner" AND letter."Path" = document."Path")
            ORDER BY "Written"
            """
        );

    private Task<List<SentLetter>> Find(IQueryable<ReceivedLetter> letters) =>
        (
            from letter in letters
            join document in magazine.Documents on new { letter.Owner, letter.Path } equals new { document.Owner, document.Path }
            join player in magazine.Players on letter.Owner equals player.Id
            where document.Text != null
            orderby letter.Number
            select new SentLetter(letter.Number, letter.Owner, player.Name, document.Written, document.Text!)
        ).ToListAsync();
}

/// <param name="Name">The player's name. Empty for a computer's own account.</param>
/// <param name="Written">The time in ticks, by the writer's clock.</param>
/// <param name="Text">The unchanged document, which can contain anything.</param>
internal sealed record SentLetter(int Number, string Owner, string Name, long Written, string Text);
