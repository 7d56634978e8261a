using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Microsoft.AspNetCore.Identity;

namespace Gridwise.Server.Commands;

internal sealed class SignOutCommand : IServerCommand
{
    public string Name => "signout";

    public string Words => "ACCOUNT";

    public string Purpose => "signs a player out on all computers, for example if one was stolen";

    public async Task Run(string[] words, IServiceProvider services, TextWriter output)
    {
        if (words is not [var account])
            throw ServerCommands.Misspelt(this);
        var players = services.GetRequiredService<UserManager<Player>>();
        var player = await services.GetRequiredService<Magazine>().FindOwner(account) is { } owner ? await players.FindByIdAsync(owner) : null;
        RefusedException.Unless(await players.UpdateSecurityStampAsync(player ?? throw new RefusedException($"There is no account {account}.")));
        await output.WriteLineAsync($"Account {account} has to sign in again everywhere.");
    }
}
