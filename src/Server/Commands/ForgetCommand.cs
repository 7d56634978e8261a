using System.Globalization;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Microsoft.EntityFrameworkCore;

namespace Gridwise.Server.Commands;

internal sealed class ForgetCommand : IServerCommand
{
    public string Name => "forget";

    public string Words => "ACCOUNT...";

    public string Purpose => "deletes accounts with everything in them; 12 or 20-630 means the players who wrote these letters";

    public async Task Run(string[] words, IServiceProvider services, TextWriter output)
    {
        if (words.Length == 0)
            throw ServerCommands.Misspelt(this);
        var magazine = services.GetRequiredService<Magazine>();
        // Find all accounts first, so that a misspelt one is refused before any is deleted.
        var owners = new List<string>();
        foreach (var word in words)
            owners.AddRange(await FindOwners(magazine, word));
        foreach (var owner in owners.Distinct())
        {
            await magazine.Players.Where(player => player.Id == owner).ExecuteDeleteAsync();
            await output.WriteLineAsync($"Nothing is left of account {owner}.");
        }
        await magazine.Files.Where(file => !magazine.Issues.Any(issue => issue.Hash == file.Hash)).ExecuteDeleteAsync();
    }

    private static async Task<IReadOnlyList<string>> FindOwners(Magazine magazine, string word)
    {
        var numbers = word.Split('-')
            .Select(static part => int.TryParse(part, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 0)
            .ToList();
        if (numbers.Count > 2 || numbers.Contains(0))
            return [await magazine.FindOwner(word) ?? throw new RefusedException($"There is no account {word}.")];
        var (first, last) = (numbers[0], numbers[^1]);
        var owners = await magazine
            .Letters.Where(letter => letter.Number >= first && letter.Number <= last && (first == last || !letter.Answered))
            .Select(static letter => letter.Owner)
            .Distinct()
            .ToListAsync();
        return owners.Count > 0 ? owners : throw new RefusedException($"There is no letter {word}.");
    }
}
