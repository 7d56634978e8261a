using Gridwise.Press;

try
{
    switch (args.FirstOrDefault())
    {
        case "boards":
            using (var output = new StreamWriter(Console.OpenStandardOutput()))
                BoardsCommand.Run(Read(BoardsCommand.Usage), output, Console.Error);
            return 0;
        case "print":
            PrintCommand.Run(Read(PrintCommand.Usage), Console.Error);
            return 0;
        case "publish":
            PublishCommand.Run(Read(PublishCommand.Usage), Console.Error);
            return 0;
        case "--help" or "-h":
            Console.WriteLine(Usage());
            return 0;
        default:
            Console.Error.WriteLine(Usage());
            return 2;
    }
}
catch (Exception problem) when (problem is CommandException or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine(problem.Message);
    return 2;
}

CommandArguments Read(string usage) => new([.. args.Skip(1)], usage);

static string Usage() => string.Join('\n', BoardsCommand.Usage, PrintCommand.Usage, PublishCommand.Usage);
