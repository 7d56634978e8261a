using Gridwise.Server.Data;
using Gridwise.Server.Documents;
using Gridwise.Server.Running;

namespace Gridwise.Server.Commands;

internal sealed class BackupsCommand : IServerCommand
{
    private const int LongestValue = 25;

    public string Name => "backups";

    public string Words => "ACCOUNT";

    public string Purpose => "lists a player's backups, which a gift can restore";

    public async Task Run(string[] words, IServiceProvider services, TextWriter output)
    {
        if (words is not [var account])
            throw ServerCommands.Misspelt(this);
        var owner = await services.GetRequiredService<Magazine>().FindOwner(account) ?? throw new RefusedException($"There is no account {account}.");
        if (!await Print(owner, services, output))
            await output.WriteLineAsync("There is no earlier save of this player.");
    }

    /// <summary>Prints the backups of an account. False if there are none.</summary>
    internal static async Task<bool> Print(string account, IServiceProvider services, TextWriter output)
    {
        var saves = await services.GetRequiredService<Backups>().List(account);
        foreach (var save in saves)
            await output.WriteLineAsync(
                $"{Gifts.Restore}.{save.Slot}  played until {Brief(save.Played)}, {Brief(save.Coins)} coins, {Brief(save.Tokens)} tokens"
            );
        return saves.Count > 0;
    }

    private static string Brief(string value) => PlainText.Brief(value, LongestValue);
}
