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
        var number = await services.GetRequiredService<Gifts>().Give(account, File.Exists(gift) ? await File.ReadAllTextAsync(gift) : gift);
        await output.WriteLineAsync($"qvxl://gifting/{number}");
    }
}
