using Gridwise.Press;

try
{
    var arguments = new CommandArguments(args.Skip(1).ToArray());
    switch (args.FirstOrDefault())
    {
        case "boards":
            using (var output = new StreamWriter(Console.OpenStandardOutput())) BoardsCommand.Run(arguments, output, Console.Error);
            return 0;
        case "print":
            PrintCommand.Run(arguments, Console.Error);
            return 0;
        case "publish":
            PublishCommand.Run(arguments, Console.Error);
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

static string Usage() => string.Join('\n', BoardsCommand.Usage, PrintCommand.Usage, PublishCommand.Usage);
