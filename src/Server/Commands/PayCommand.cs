using System.Globalization;
using Gridwise.Server.Documents;
using Gridwise.Server.Running;

namespace Gridwise.Server.Commands;

/// <summary>Pays a player for an offer elsewhere: pay ACCOUNT 50 for tokens, or pay ACCOUNT COIN.250.</summary>
internal sealed class PayCommand : IServerCommand
{
    public string Name => "pay";

    public async Task Run(string[] words, IServiceProvider services, TextWriter output)
    {
        if (words is not [var account, var amount]) throw new Refusal("pay ACCOUNT 50, or pay ACCOUNT COIN.250");
        if (int.TryParse(amount, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var tokens)) amount = string.Create(CultureInfo.InvariantCulture, $"TOKEN.{tokens}");
        await services.GetRequiredService<Gifts>().Pay(account, amount);
        await output.WriteLineAsync($"{amount} is paid.");
    }
}
