using Gridwise.Server.Documents;
using Gridwise.Server.Running;

namespace Gridwise.Server.Commands;

internal sealed class GiftCommand : IServerCommand
{
    public string Name => "gift";

    public string Words => "ACCOUNT GIFT";

    public string Purpose => "gives a player bonus cards, such as \"COIN.250;FH.30\", or the contents of a file";

    public async Task Run(string[] words, IServiceProvider services, TextWriter output)
    {
        if (words is not [var account, var gift])
            throw ServerCommands.Misspelt(this);
        var number = await services.GetRequiredService<Gifts>().Give(account, ReadGift(gift));
        await output.WriteLineAsync($"qvxl://gifting/{number}");
    }

    /// <summary>Reads the gift from a file if there is one with this name. Otherwise, the text itself is the gift.</summary>
    internal static string ReadGift(string gift) =>
        File.Exists(gift) ? File.ReadAllText(gift)
        // The server's user often can't look into the publisher's own folder.
        : gift.EndsWith(".json", StringComparison.OrdinalIgnoreCase) ? throw new RefusedException($"There is no file {gift}, or this user can't read it.")
        : gift;
}
