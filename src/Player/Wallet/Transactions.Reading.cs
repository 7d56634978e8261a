using System.Globalization;

namespace Gridwise.Player.Wallet;

/// <summary>Parses the ledger's entries. Their fields are separated by ";": first a tag, then values that each start with a letter.</summary>
public static partial class Transactions
{
    public enum trans_type
    {
        Unknown = -1,
        Debug_Sync = 0,
        NewDay = 10,
        Added_BonusCard = 11,
        Reward_BonusCard = 12,
        Added_Favorite = 13,
        Used_BonusCard = 14,
        Removed_Favorite = 15,
        Completed_Puzzle = 16,
        Completed_Puzzle_Xtra = 17,
        Unlocked_Puzzle = 18,
        Replay_Puzzle = 19,
        Reward_Puzzle_InGame = 20,
        Used_SpeedPlay = 21,
        Used_Helper = 22,
        Completed_Page = 23,
        Completed_Issue = 24,
        Reward_Achievement = 25,
        Reward_LoyaltyCard = 26,
        Daily_Reward = 28,
        Purchase = 29,
    }

    /// <summary>The fields of an entry by their letters, with a star for any letter.
    /// The tag and the first fields, as many as Identity says, identify the entry; 0 means that the whole text does.</summary>
    private sealed record Form(trans_type Type, string Fields, int Identity, bool Spends = false, bool MayBeLonger = false);

    private static readonly Dictionary<string, Form> Forms = new()
    {
        ["nD"] = new(trans_type.NewDay, " ", 0),
        ["sG"] = new(trans_type.Used_BonusCard, "dm", 0),
        ["rG"] = new(trans_type.Added_BonusCard, "dm", 0),
        ["rP"] = new(trans_type.Completed_Puzzle, "pidtck", 2),
        ["rX"] = new(trans_type.Completed_Puzzle_Xtra, "pitc", 2),
        ["sU"] = new(trans_type.Unlocked_Puzzle, "pits", 2, Spends: true),
        ["sR"] = new(trans_type.Replay_Puzzle, "pit", 2, Spends: true),
        ["rR"] = new(trans_type.Reward_Puzzle_InGame, "pintc", 3),
        ["sSP"] = new(trans_type.Used_SpeedPlay, "pict", 2, Spends: true),
        ["sH"] = new(trans_type.Used_Helper, "hpinc", 4, Spends: true),
        ["rF"] = new(trans_type.Completed_Page, "ptc", 1),
        ["rI"] = new(trans_type.Completed_Issue, "itc", 1),
        ["rA"] = new(trans_type.Reward_Achievement, "pltc", 2),
        ["rD"] = new(trans_type.Daily_Reward, "mtcs", 1),
        ["pI"] = new(trans_type.Purchase, "ditc", 2, MayBeLonger: true),
        // It has no type, as nothing but its coins matters.
        ["rS"] = new(trans_type.Unknown, "dmc", 2),
        // No longer written, but computers that haven't been used for long may still have them.
        ["dS"] = new(trans_type.Debug_Sync, "*", 0, MayBeLonger: true),
        ["rB"] = new(trans_type.Reward_BonusCard, "nd", 1),
        ["aF"] = new(trans_type.Added_Favorite, "im", 0),
        ["xF"] = new(trans_type.Removed_Favorite, "im", 0),
        ["rL"] = new(trans_type.Reward_LoyaltyCard, "m***", 1, MayBeLonger: true),
    };

    /// <summary>A parsed ledger entry. Payments have negative amounts.</summary>
    public sealed class transaction_to_process
    {
        public transaction_to_process(string transaction)
        {
            transactionString = searchString = transaction;
            var fields = transaction.Split(';');
            if (!Forms.TryGetValue(fields[0], out var form))
                return;
            if (fields.Length - 1 < form.Fields.Length || (fields.Length - 1 > form.Fields.Length && !form.MayBeLonger))
            {
                if (form.Type == trans_type.Completed_Puzzle)
                    World.Current.Log.Warn($"Transactions: resolveTransaction - rP; not the correct length: {fields.Length}");
                return;
            }
            try
            {
                for (var i = 0; i < form.Fields.Length; i++)
                    if (form.Fields[i] != '*')
                        Read(form, form.Fields[i], fields[i + 1]);
                if (form.Fields.IndexOf('*') is >= 0 and var free)
                    foreach (var field in fields[(free + 1)..])
                        ReadFree(form, field);
                if (form.Type == trans_type.Used_BonusCard && BonusCard.Read(payload) is { } card)
                    (coins, tokens) = (card.Coins, card.Tokens);
            }
            catch (Exception exception) when (exception is FormatException or OverflowException or ArgumentException)
            {
                World.Current.Log.Error($"FAILED TO DECODE TRANSACTION: {transaction}, error: {exception.Message}");
                (coins, tokens) = (0, 0);
                return;
            }
            type = form.Type;
            if (form.Identity > 0)
                searchString = string.Concat(fields.Take(form.Identity + 1).Select(field => field + ";"));
        }

        public string transactionString { get; }

        /// <summary>Identifies the entry. Another computer's entry about the same thing contains the same text.</summary>
        public string searchString { get; }

        public trans_type type { get; } = trans_type.Unknown;
        public int coins { get; private set; }
        public int tokens { get; private set; }

        /// <summary>The serial number among the entries about one puzzle, or the level of an achievement.</summary>
        public int number { get; private set; }

        public PuzzleType puzzleType { get; private set; }
        public int puzzleID { get; private set; }
        public int puzzleDate { get; private set; }

        /// <summary>How many suggestions the puzzle has completed.</summary>
        public int puzzleTasks { get; private set; }

        public int pageCode { get; private set; }
        public int issueID { get; private set; }

        /// <summary>Days since January 1, 2020.</summary>
        public int dayNumber { get; private set; }

        /// <summary>The bonus card, or the item that was bought.</summary>
        public string payload { get; private set; } = "";

        /// <summary>The time of the entry, as text.</summary>
        public string timeDuration { get; private set; } = "";

        /// <summary>The date in the entry, or the default date.</summary>
        public DateTime date =>
            type switch
            {
                trans_type.NewDay => Day(dayNumber),
                trans_type.Reward_LoyaltyCard => Day(Whole(timeDuration)),
                trans_type.Daily_Reward when timeDuration.Split('.') is [var day, var year] && Whole(year) is > 0 and < 9999 => new DateTime(
                    Whole(year),
                    1,
                    1
                ).AddDays(Math.Clamp(Whole(day), 1, 366) - 1),
                _ => default,
            };

        /// <summary>Describes the entry, for finding out where coins have come from or gone.</summary>
        public override string ToString()
        {
            var (puzzle, gained) = (Line($"{puzzleType}:{puzzleID}"), Line($"rCoins:{Math.Abs(coins)}, rTokens:{Math.Abs(tokens)}"));
            return type switch
            {
                trans_type.Unknown when coins == 0 => "Unknown",
                trans_type.Debug_Sync => "Debug Sync",
                trans_type.NewDay => Line($"New Day: {date:ddd dd-MMM-yy}"),
                trans_type.Added_BonusCard => $"Added Bonus Card: {payload}",
                trans_type.Reward_BonusCard => Line($"Rewarded a Bonus Card: AwardID:{number}, Card:{payload}"),
                trans_type.Added_Favorite => Line($"Added Favorite: {issueID}"),
                trans_type.Removed_Favorite => Line($"Removed Favorite: {issueID}"),
                trans_type.Used_BonusCard => $"Used Bonus Card: {payload}",
                trans_type.Completed_Puzzle => Line($"Completed Puzzle: {puzzle}, {gained}, Tasks:{puzzleTasks}"),
                trans_type.Completed_Puzzle_Xtra => $"Completed Puzzle eXtra: {puzzle}, {gained}",
                trans_type.Reward_Puzzle_InGame => Line($"InPuzzle reward: {puzzle}:{number}, {gained}"),
                trans_type.Unlocked_Puzzle => Line($"Puzzle Unlocked: {puzzle}, sTokens:{-tokens}"),
                trans_type.Replay_Puzzle => Line($"Replay Puzzle: {puzzle}, sTokens:{-tokens}"),
                trans_type.Used_SpeedPlay => Line($"Used Speed Play: {puzzle}, sCoins:{-coins}"),
                trans_type.Used_Helper => Line(
                    $"Used Helper: {puzzle}:{number}, sCoins:{-coins}, {(Enum.TryParse<Helper>(payload, out var helper) ? helper : payload)}"
                ),
                trans_type.Completed_Page => Line($"Completed Page: {pageCode}, {gained}"),
                trans_type.Completed_Issue => Line($"Completed Issue: {issueID}, {gained}"),
                trans_type.Reward_Achievement => Line($"Achievement: {puzzleType}, Level:{number}, {gained}"),
                trans_type.Reward_LoyaltyCard => Line($"Loyalty Reward: {date:ddd dd-MMM-yy}, {gained}, rPoints:{number}"),
                trans_type.Daily_Reward => Line($"DailyReward: {date:ddd dd-MMM-yy}, {gained}"),
                trans_type.Purchase => $"Purchased: {payload}, {gained}",
                _ => $"Unknown:{transactionString}",
            };
        }

        private static DateTime Day(int number) => number is >= 0 and < 1_000_000 ? FirstDay.AddDays(number) : default;

        private static int Whole(string text) => int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : -1;

        private void Read(Form form, char letter, string field)
        {
            switch (letter)
            {
                // If the field has another letter, the amount is 0.
                case 't':
                    tokens = field[..1] == "t" ? Amount(form, field) : 0;
                    break;
                case 'c':
                    coins = field[..1] == "c" ? Amount(form, field) : 0;
                    break;
                case 'k':
                    puzzleTasks = field[..1] == "k" ? Number(field) : 0;
                    break;
                case ' ':
                    dayNumber = Number(" " + field);
                    break;
                case 'p' when form.Type == trans_type.Completed_Page:
                    pageCode = Number(field);
                    break;
                case 'p':
                    puzzleType = (PuzzleType)Number(field);
                    break;
                case 'i' when form.Type is trans_type.Completed_Issue or trans_type.Added_Favorite or trans_type.Removed_Favorite:
                    issueID = Number(field);
                    break;
                case 'i' when form.Type == trans_type.Purchase:
                    timeDuration = field[1..];
                    break;
                case 'i':
                    puzzleID = Number(field);
                    break;
                case 'd' when form.Type == trans_type.Completed_Puzzle:
                    puzzleDate = Number(field);
                    break;
                case 'd':
                    payload = field[1..];
                    break;
                case 'n' or 'l':
                    number = Number(field);
                    break;
                case 'h':
                    payload = field[1..];
                    break;
                case 'm':
                    timeDuration = field[1..];
                    break;
            }
        }

        /// <summary>Reads an optional field, which is identified by its letter. Unknown fields are ignored.</summary>
        private void ReadFree(Form form, string field)
        {
            if (field.StartsWith('b'))
                payload = field[1..];
            else if (field.Length > 0 && (field[0] is 'c' or 't' or 'm' || field[0] == 'n' && form.Type == trans_type.Reward_LoyaltyCard))
                Read(form, field[0], field);
        }

        private static int Amount(Form form, string field) => form.Spends ? -Number(field) : Number(field);

        private static int Number(string field) => int.Parse(field.AsSpan(1), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture);
    }
}
