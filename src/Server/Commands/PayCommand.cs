using System.Globalization;
using Gridwise.Server.Documents;

namespace Gridwise.Server.Commands;

internal sealed class PayCommand : IServerCommand
{
    public string Name => "pay";

    public string Words => "ACCOUNT 50";

    public string Purpose => "pays 50 tokens for an offer; COIN.250 pays coins";

    public async Task Run(string[] words, IServiceProvider services, TextWriter output)
    {
        if (words is not [var account, var amount])
            throw ServerCommands.Misspelt(this);
        if (int.TryParse(amount, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var tokens))
            amount = string.Create(CultureInfo.InvariantCulture, $"TOKEN.{tokens}");
        await services.GetRequiredService<Gifts>().Pay(account, amount);
        await output.WriteLineAsync($"{amount} is paid.");
    }
}
