using System.Text.Json;
using Gridwise.Platform;

namespace Gridwise.PlayerServices;

/// <summary>What the publisher has given to this account alone. It lies among the account's documents until it is paid.</summary>
public static class AccountGifts
{
    /// <summary>Smaller numbers are codes that everybody can use.</summary>
    public const int FirstNumber = 1_000_000_001;

    private const string Folder = "Gifting/";

    /// <summary>Pays a gift and then takes it away; false when the server can't be asked now.</summary>
    public static async Task<bool> Take(int number)
    {
        var world = World.Current;
        try
        {
            var gift = (await Firebase_App.Server!.Read(0, world.Outside))?.Documents.FirstOrDefault(document => document.Path == $"{Folder}{number}");
            if (gift?.Text is not { } text)
            {
                world.Log.WarnOnce($"This account has no gift {number}.");
                return true;
            }
            if (Read(text) is { } record) Gifts.Pay($"account{number}", record.bonusCards ?? [], record.addCoins, record.addTokens);
            // Killed from here on, the game finds it again and knows that it is paid.
            GameSaveManager.instance?.CloudPerformSave();
            await Firebase_App.Server.Write([gift with { Text = null, Written = gift.Written + 1 }], world.Outside);
            return true;
        }
        catch (Exception problem) when (problem is ServerException or OperationCanceledException)
        {
            return false;
        }
    }

    private static Record? Read(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<Record>(text);
        }
        catch (JsonException problem)
        {
            World.Current.Log.Warn($"A gift can't be read. {JsonTrouble.Tell(problem)}");
            return null;
        }
    }

    private sealed record Record(int addCoins, int addTokens, List<string>? bonusCards);
}
