using System.Globalization;
using System.Text.RegularExpressions;

namespace Gridwise.Press;

/// <summary>The arguments after a command's name: plain words, and options such as "--count 200" or "--time".</summary>
public sealed class CommandArguments
{
    private readonly Dictionary<string, string> options = [];

    /// <param name="usage">The command's help text, which includes all of its options. Others are rejected.</param>
    public CommandArguments(IReadOnlyList<string> arguments, string usage)
    {
        var words = new List<string>();
        for (var i = 0; i < arguments.Count; i++)
        {
            if (!arguments[i].StartsWith("--", StringComparison.Ordinal))
                words.Add(arguments[i]);
            else if (i + 1 < arguments.Count && !arguments[i + 1].StartsWith("--", StringComparison.Ordinal))
                options[arguments[i][2..]] = arguments[++i];
            else
                options[arguments[i][2..]] = "";
        }
        Words = words;
        if (options.Keys.FirstOrDefault(option => !Regex.IsMatch(usage, $@"--{Regex.Escape(option)}\b")) is { } unknown)
            throw new CommandException($"There is no option --{unknown}.\n{usage}");
    }

    public IReadOnlyList<string> Words { get; }

    public bool Has(string option) => options.ContainsKey(option);

    public string? Text(string option) => options.GetValueOrDefault(option);

    public int Number(string option, int otherwise)
    {
        if (!options.TryGetValue(option, out var text))
            return otherwise;
        return int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new CommandException($"--{option} needs a whole number.");
    }
}
