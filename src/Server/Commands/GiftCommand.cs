using Gridwise.Server.Documents;
using Gridwise.Server.Running;

namespace Gridwise.Server.Commands;

/// <summary>Gives something to a single player: gift ACCOUNT "COIN.250;FH.30", or a file with a whole record in place of the cards.</summary>
internal sealed class GiftCommand : IServerCommand
{
    public string Name => "gift";

    public async Task Run(string[] words, IServiceProvider services, TextWriter output)
    {
        if (words is not [var account, var gift]) throw new Refusal("gift ACCOUNT \"COIN.250;FH.30\"");
        var number = await services.GetRequiredService<Gifts>().Give(account, ReadGift(gift));
        await output.WriteLineAsync($"qvxl://gifting/{number}");
    }

    /// <summary>What a file holds, if there is one of this name.</summary>
    internal static string ReadGift(string gift) => File.Exists(gift) ? File.ReadAllText(gift) : gift;
}
