using Gridwise.Server.Letters;
using Gridwise.Server.Running;

namespace Gridwise.Server.Commands;

/// <summary>Answers a letter, and may give something with it: answer 12 "Sorry! This should help." "COIN.250;FH.30".</summary>
internal sealed class AnswerCommand : IServerCommand
{
    public string Name => "answer";

    public async Task Run(string[] words, IServiceProvider services, TextWriter output)
    {
        if (words is not ([_, _] or [_, _, _])) throw new Refusal("answer NUMBER \"text\" \"COIN.250;FH.30\"");
        await services.GetRequiredService<LetterBox>().Answer(LettersCommand.ReadNumber(words[0]), words[1], words.Length > 2 ? GiftCommand.ReadGift(words[2]) : null);
        await output.WriteLineAsync($"Letter {words[0]} is answered.");
    }
}
