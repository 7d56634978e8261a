/*
 * Checks the event log that a game writes against a table of permitted events. HasTold waits for
 * pending writes, then Check parses each line as JSON and walks its parameters alongside the entry
 * in Events, while IsOfKind tests the values. Order counts: a required parameter that is missing,
 * an extra one or one out of place fails the test. Check returns the names it met, and HasTold
 * compares them with those the caller demands.
 */
using System.Text.Json;
using Gridwise.Engine.Testing;
using Gridwise.PlayerServices;
using Gridwise.Rules;

namespace Gridwise.Tour;

/// <summary>The measured events and their parameters, which publishers query by name. Every line that a game writes is checked against them.</summary>
internal static class Vocabulary
{
    /// <summary>The parameters in their order: text, integers (#), other numbers (~) and Booleans (!). Those marked ? are optional.</summary>
    private static readonly Dictionary<string, string> Events = new()
    {
        ["tutorial_begin"] = "",
        ["tutorial_complete"] = "",
        ["SIGNIN_REQUESTED"] = "",
        ["SIGNEDIN_REQUESTED"] = "Times#",
        ["ABTEST"] = "name",
        ["INTERSTITIAL"] = "type result?",
        ["NOTIFICATION"] = "message#",
        ["screen_view"] = "screen_name screen_class",
        ["earn_virtual_currency"] = "virtual_currency_name value#",
        ["spend_virtual_currency"] = "item_name virtual_currency_name value#",
        ["puzzle_unlock"] = "origin puzzle_type puzzle_id# cost_tokens#? is_sponsored?",
        ["puzzle_start"] = "origin puzzle_type puzzle_id# difficulty price_difficulty",
        ["puzzle_replay"] = "origin puzzle_type puzzle_id# difficulty price_difficulty",
        ["puzzle_resume"] = "origin puzzle_type puzzle_id# difficulty",
        ["puzzle_completed"] = "origin puzzle_type puzzle_id#",
        ["puzzle_rewarded"] = "origin puzzle_type puzzle_id# coins# tokens# achievements?",
        ["puzzle_quit"] = "origin puzzle_type puzzle_id# difficulty filled~ errors~",
        ["puzzle_helper"] = "name puzzle_type puzzle_id# cost_coins#",
        ["INTRO"] = "action data puzzleType puzzleNum",
        ["SUGGESTION"] = "action type#",
        ["get_bonus_card"] = "name",
        ["use_bonus_card"] = "type",
        ["page_completed"] = "type name",
        ["issue_completed"] = "type name",
        ["achievement"] = "puzzle_type name",
        ["event_start"] = "eventId daysElapsed",
        ["event_startFailed"] = "eventId reason",
        ["event_ended"] = "eventId percentCompleted#",
        ["event_completed"] = "eventId days#",
        ["app_quit"] = "game_state total_time_played~ total_puzzles_completed# puzzle_type puzzle_difficulty puzzle_id# tutorial",
        ["ad_impression"] = "ad_platform ad_source ad_unit_name ad_format value~ currency inGameSpot",
        ["init"] = "platform",
        ["external_id_update"] = "id type",
        ["client_init"] =
            "advertising_tracking_enabled! bundle_id client_game_version client_module_version device_architecture device_display_height~ device_display_width~ device_language device_nr_cores# device_ram# os_version platform timezone",
        ["af_puzzle_complete"] = "af_type",
        ["Puzzles_completed"] = "Completed",
        ["af_puzzles_"] = "af_coins af_tokens af_pages af_rewvideos",
        ["af_rewvideos_"] = "af_coins af_tokens af_puzzles af_pages",
    };

    /// <summary>Checks all measured events, and that these are among them.</summary>
    public static void HasTold(Driver game, params string[] events)
    {
        // The log is written in the background. Reading it before that work ends could miss the
        // latest events.
        Firebase_Analytics.Instance!.File.Working.Wait();
        // Except leaves the demanded names that were not logged. They are compared in full, so a
        // milestone is demanded with its number, such as "af_puzzles_25". With no names given, the
        // log is still checked.
        Assert.Empty(events.Except(Check(Path.Combine(game.Folder, Firebase_Analytics.FileName))));
    }

    private static List<string> Check(string file)
    {
        // ToList parses the whole file first, so a line that isn't valid JSON throws before any
        // event is checked.
        var lines = File.ReadAllLines(file).Select(static line => JsonDocument.Parse(line).RootElement).ToList();
        foreach (var line in lines)
        {
            // For example, "af_puzzles_25" loses its digits and finds "af_puzzles_". "SUDOKU" has
            // no entry, but matches a PuzzleType regardless of case and gets "action data?".
            var name = line.GetProperty("name").GetString()!;
            // The names of milestones end in a number. A restarted puzzle is measured by the name of its kind, such as "SUDOKU".
            var parameters = Events.GetValueOrDefault(name.TrimEnd([.. "0123456789"]))
                ?? (Enum.TryParse<PuzzleType>(name, true, out _) ? "action data?" : null);
            // Null means an unknown event. An event without parameters has an empty text instead,
            // and passes here.
            Assert.True(parameters is not null, $"Nobody knows {name}.");
            using var told = line.GetProperty("parameters").EnumerateObject().GetEnumerator();
            // Tells whether told.Current holds a logged parameter that has not been matched yet.
            var more = told.MoveNext();
            foreach (var wanted in parameters.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                // The question mark stands last, so it is trimmed first: "cost_tokens#?" becomes
                // "cost_tokens#" and then "cost_tokens".
                var fits = more && told.Current.Name == wanted.TrimEnd('?').TrimEnd('#', '~', '!');
                Assert.True(fits || wanted.EndsWith('?'), $"{line} has no {wanted}.");
                // An absent optional parameter uses up its entry but not the logged parameter. If
                // puzzle_unlock has is_sponsored without cost_tokens, is_sponsored is kept and
                // fits the next entry.
                if (!fits)
                    continue;
                Assert.True(IsOfKind(told.Current.Value, wanted), $"{wanted} in {line}");
                more = told.MoveNext();
            }
            // Whatever is left matched no remaining entry: it is unknown, repeated or out of
            // order. If is_sponsored comes before cost_tokens, cost_tokens is left over here.
            Assert.False(more, $"{line} says too much.");
        }
        return lines.ConvertAll(static line => line.GetProperty("name").GetString()!);
    }

    /// <summary>
    /// A parameter without a mark must be text, and the question mark plays no part. For integers,
    /// 2.5 gives false, while a value that is no number at all makes TryGetInt64 throw.
    /// </summary>
    private static bool IsOfKind(JsonElement value, string wanted) =>
        wanted.Contains('#') ? value.TryGetInt64(out _)
        : wanted.Contains('!') ? value.ValueKind is JsonValueKind.True or JsonValueKind.False
        : value.ValueKind == (wanted.Contains('~') ? JsonValueKind.Number : JsonValueKind.String);
}
