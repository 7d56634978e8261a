using Gridwise.Server.Letters;

namespace Gridwise.Server.Commands;

internal sealed class AnswerCommand : IServerCommand
{
    public string Name => "answer";

    public string Words => "NUMBER \"text\" [GIFT]";

    public string Purpose => "answers a letter, with a gift if you like";

    public async Task Run(string[] words, IServiceProvider services, TextWriter output)
    {
        if (words is not ([_, _] or [_, _, _]))
            throw ServerCommands.Misspelt(this);
        await services
            .GetRequiredService<LetterBox>()
            .Answer(LettersCommand.ReadNumber(words[0]), words[1], words.Length > 2 ? GiftCommand.ReadGift(words[2]) : null);
        await output.WriteLineAsync($"Letter {words[0]} is answered.");
    }
}
