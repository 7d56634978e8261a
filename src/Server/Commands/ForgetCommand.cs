using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Microsoft.EntityFrameworkCore;

namespace Gridwise.Server.Commands;

internal sealed class ForgetCommand : IServerCommand
{
    public string Name => "forget";

    public string Words => "ACCOUNT";

    public string Purpose => "takes an account away, with its save, letters and all else that it has left";

    public async Task Run(string[] words, IServiceProvider services, TextWriter output)
    {
        if (words is not [var account]) throw ServerCommands.Misspelt(this);
        var magazine = services.GetRequiredService<Magazine>();
        var owner = await magazine.FindOwner(account) ?? throw new Refusal($"There is no account {account}.");
        await magazine.Players.Where(player => player.Id == owner).ExecuteDeleteAsync();
        await magazine.Files.Where(file => !magazine.Issues.Any(issue => issue.Hash == file.Hash)).ExecuteDeleteAsync();
        await output.WriteLineAsync($"Nothing is left of account {account}.");
    }
}
