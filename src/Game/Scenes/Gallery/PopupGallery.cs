namespace Gridwise.Scenes.Gallery;

/// <summary>Shows each popup on its own.</summary>
public static class PopupGallery
{
    public static void Register()
    {
        AddPopups();
        AddPrivacySheets();
        AddHelp();
        AddLetters();
        AddSurveys();
        AddPuzzlePopups();
        AddMessages();
        SceneList.Add("Notices", NoticeCentre);
        SceneList.Add("Trouble", () => TroubleScene.Build(StringTable.Get("trouble_full"), StringTable.Get("trouble_end", "/home/ann/.local/share/gridwise")));
    }

    private static void AddPopups()
    {
        Add(
            "Popup.DailyReward",
            popups =>
            {
                Transactions.Awarded_Daily(0, 14, CreditTime.WithDay);
                popups.ShowNewDay(3, 0, 14, 5);
            },
            true
        );
        Add("Popup.Welcome", popups => popups.ShowWelcome(), true);
        Add("Popup.Restart", popups => popups.ShowConfirmRestart());
        Add("Popup.OutOfCoins", popups => popups.ShowOutOfCoins(640));
        Add("Popup.Level", popups => popups.Display(new Popup(PopupController.WhichPopup.SelectDifficultyLevel)));
        Add("Popup.Errors", popups => popups.ShowPuzzleErrors(PuzzleType.Sudoku));
        Add("Popup.NewLevel", popups =>
        {
            World.Current.LoadScene("Puzzle Data");
            PuzzleDataManager.instance!.LoadData();
            GameSaveManager.Stats.completedPage(1, 1032027, 1, out var award, out _, false);
            popups.ShowAwardReceived(award!);
        });
        Add("Popup.Reminders", popups => popups.ShowAllowNotifications());
        Add("Popup.SignIn", popups => popups.ShowProfileSignInCloudSwitch());
        Add("Popup.Review", popups => popups.ShowAskForReview());
        Add("Popup.NewerVersion", popups => popups.ShowNewerVersion("1.3"));
        Add("Popup.News", popups => popups.ShowNewVersion(50, 1));
        Add("Popup.Help", popups => popups.ShowPictureCrossHelpAvailable());
        Add("Settings", popups =>
        {
            var settings = SettingsScene.Build(popups.Node);
            popups.ShowCustomPopup(settings);
        });
    }

    private static void AddPrivacySheets()
    {
        AddPrivacy("Privacy.Policy", static () => PolicyPopup.instance!.ShowPrivacyPolicyPopup(), true);
        AddPrivacy("Privacy.View", static () => PolicyPopup.instance!.ShowViewPopup(), true);
        AddPrivacy("Privacy", static () => PrivacySheet.instance!.Show());
        AddPrivacy(
            "Privacy.Choices",
            static () =>
            {
                PrivacyFlow.Instance!.Choose(Purpose.AdsThatSuit, true);
                PrivacySheet.instance!.Show();
            },
            true
        );
        AddPrivacy("Privacy.End", static () => PrivacySheet.instance!.Question.Show(Purpose.HowYouPlay));
        AddPrivacy("Privacy.Ask", static () => AskPurposes.instance!.Show([Purpose.HowYouPlay]));
        AddPrivacy(
            "Privacy.AskBoth",
            static () =>
            {
                AskPurposes.instance!.Show(Enum.GetValues<Purpose>());
                AskPurposes.instance.Ticks[Purpose.HowYouPlay].On = true;
            },
            true
        );
    }

    private static void AddHelp()
    {
        foreach (var page in new[] { "privacy", "privacy-server", "terms" })
        {
            Add(
                $"Help.{page}",
                popups =>
                {
                    if (page.EndsWith("server", StringComparison.Ordinal))
                        Firebase_App.Address = "https://magazine.example.org";
                    HelpScene.Build(popups.Node);
                    HelpPages.instance!.Show(page);
                },
                true
            );
        }
        foreach (var served in new[] { false, true })
        {
            Add(served ? "Account.Server" : "Account", popups =>
            {
                if (served)
                    Firebase_App.Address = "https://magazine.example.org";
                AccountScene.Build(popups.Node, PopupsScene.BuildSecond(popups.Node.Parent!).Node).Show();
            });
        }
        foreach (var kind in PuzzleKinds.Playable)
        {
            Add(
                $"Help.{kind}",
                popups =>
                {
                    HelpScene.Build(popups.Node);
                    GetHelp.ShowInPuzzle(kind, 0);
                },
                true
            );
        }
        foreach (var page in new[] { "", "cloud", "cloud-data", "cloud-conflict", "sign-in" })
        {
            Add(
                $"Help.{(page.Length > 0 ? page : "List")}",
                popups =>
                {
                    HelpScene.Build(popups.Node);
                    Help.Show(page.Length > 0 ? page : null);
                },
                true
            );
        }
    }

    /// <summary>Adds a letter to the help desk, and the presents with which it can answer.</summary>
    private static void AddLetters()
    {
        Add(
            "Letter",
            popups =>
            {
                var sheet = LetterScene.Build(popups.Node);
                popups.Node.Add<HSX>();
                for (var i = 0; i < 12; i++)
                    HSX.Instance!.LogEvent(HSX.BalanceKey, $"c={1200 + i} t=64");
                sheet.Show((PuzzleType.Sudoku, 0, 5017));
                sheet.Words.Value = "I solved today's Sudoku, but the page still shows it as open. I had closed the window while the <b>coins</b> were flying.";
            },
            true
        );
        Gift(
            "Gift",
            new()
            {
                addCoins = 250,
                addTokens = 30,
                bonusCards = ["FH.30", "DR.15"],
                text = "Your Sudoku of March 7 was missing a digit. It's fixed now. Thank you for telling us, and for your patience!",
            }
        );
        Gift("Gift.Card", new() { bonusCards = ["FH.30"] });
        Gift(
            "Gift.All",
            new()
            {
                addCoins = 250,
                bonusCards = ["FH.30", "DR.15", "COIN.500", "HH.60"],
                unlockIssues = [3],
                disableBanners = true,
                recomputeAchievements = true,
                text = string.Concat(Enumerable.Repeat("A <b>long</b> letter has many words. ", 20)),
            }
        );
        Gift(
            "Gift.Restore",
            new()
            {
                restoreBackupSaveFile = "1",
                restoreBackupSlot = "B",
                text = "Sorry that your game was spoiled! This one is from Tuesday evening, when all was well.",
            }
        );
        Add("Popup.Restore", popups =>
        {
            var panel = GiftScene.BuildRestore(popups.Node);
            panel.Show(new HelpshiftAttachmentObject { number = 1 });
        });
    }

    private static void AddSurveys()
    {
        const string pays = """ "Title":"Two minutes for your magazine", "Pays":"TOKEN.20" """;
        const string questions = $$"""
            {
              {{pays}},
              "Questions":[
                {"Ask":"What would you like more of?", "Answers":["Sudoku","Crosswords","Word puzzles","Picture puzzles"]},
                {"Ask":"What do you miss?"}
              ]
            }
            """;
        Survey("Survey", questions, static sheet => sheet.AnswerPressed("Word puzzles"));
        Survey("Survey.Line", questions, static sheet =>
        {
            sheet.NextPressed();
            sheet.AnswerWritten("More crosswords for a rainy Sunday, please!");
            sheet.Print();
        });
        Survey("Survey.Thanks", questions, static sheet =>
        {
            sheet.NextPressed();
            sheet.NextPressed();
        });
        Survey(
            "Survey.Long",
            $$"""
            {
              {{pays}},
              "Questions":[{
                "Ask":"Which of these kinds of puzzle do you leave half-way more often than any <other>?",
                "Answers":["Sudoku","Killer Sudoku","Crosswords","Kakuro","Bridges","Circuits","Futoshiki","Codeword"]
              }]
            }
            """
        );
        Survey("Survey.Invitation", questions, static sheet => sheet.Invite(sheet.Offer));
        Survey("Survey.Page", $$"""{ {{pays}}, "Page":"https://example.org"}""", static sheet => sheet.Invite(sheet.Offer));
    }

    /// <summary>Adds what is asked before a puzzle opens.</summary>
    private static void AddPuzzlePopups()
    {
        Add("Popup.Unlock", popups => popups.ShowUnlockPuzzle(10, 4, PuzzleType.Sudoku, 0, 17, true, null, default));
        Add("Popup.Enough", popups => popups.ShowUnlockPuzzle(10, 0, PuzzleType.Sudoku, 0, 17, true, null, default));
        Add("Popup.Difficulty", popups => popups.ShowPuzzleDifficulty(PuzzleType.Sudoku, 0, 17));
        Add("Popup.Difficulty.TooFewCoins", popups =>
        {
            World.Current.LoadScene("Puzzle Data");
            PuzzleDataManager.instance!.LoadData();
            GameSaveManager.UsedDifficulty(PuzzleType.Sudoku, PuzzleDifficulty.Easy);
            GameSaveManager.spend_Coins(GameSaveManager.Coins - 3);
            popups.ShowPuzzleDifficulty(PuzzleType.Sudoku, 0, 17);
            popups.Panel<PayForPuzzle>(PopupController.WhichPopup.PayForPuzzle)!.DifficultyEasyPressed();
        });
    }

    /// <summary>Adds short notices, and news and questions about the save.</summary>
    private static void AddMessages()
    {
        Add("Notice.Solved", popups => ToastScene.BuildPlaque(popups.Node.Parent!).Show());
        Add("Notice.OtherComputer", popups =>
        {
            ToastScene.BuildPuzzleUpdated(popups.Node.Parent!).ShowMessage(Popup_CloudSavePuzzleUpdated.MessageType.Update_UndoAvailable);
            foreach (var purse in Purse.All)
                purse.CloudSign.Active = true;
        });
        Add("Notice.Updating", popups => ToastScene.BuildIssueUpdating(popups.Node.Parent!).Show(StringTable.Get("page_updating.special")));
        Add("Notice.Difficulty", popups => ToastScene.BuildWipe(popups.Node.Parent!).Show(PuzzleDifficulty.Easy, () => { }));
        Add(
            "Popup.TwoSaves",
            popups =>
            {
                World.Current.LoadScene("Puzzle Data");
                SaveChoiceScene.Build(popups.Node).Show(GameSaveManager.instance!);
            },
            true
        );
        Add("Popup.WhoseGame", static popups => SaveChoiceScene.BuildOwner(popups.Node).Ask(("24.12.2026.18.5", 1234, 56)).Unattended(), true);
        Add("Popup.OtherComputer", popups => SaveChoiceScene.BuildNews(popups.Node).Show());
        Add("Popup.Message", popups =>
            popups.ShowMessage("About your puzzles", "The puzzle pages were damaged, so we have printed them again. Everything you have solved is still there.")
        );
    }

    private static Node NoticeCentre()
    {
        var scene = Node.Filling("Notices");
        PageGround.Build(scene, Theme.Page);
        HeaderScene.Build(scene, Header.BarMode.HUB);
        var notices = NoticeCentreScene.Build(Node.Filling("Layer", scene));
        scene.Add<ShowAtStart>(start =>
            start.Show = () =>
            {
                notices.AddPushNotification(
                    "A present for you",
                    "Thank you for playing every day this month.",
                    new Dictionary<string, string> { ["gift.currency"] = "coin.50" }
                );
                notices.AddIntroNotice(
                    1,
                    1,
                    StringTable.Get("notices_kinds"),
                    StringTable.Get("notices_kinds.text"),
                    470,
                    StringTable.Get("notices_look"),
                    "[open.news:1]"
                );
                notices.AddInGameTip(1, 0, "Running low on tokens?", "Some come back while you rest.", 440, "Show me", "open.store.tokens");
                notices.AddAnswer(1_000_000_001, "Sorry! This should help.\nYour Sudoku was missing a <digit>, and is whole again.", "{}");
                notices.AddGift(1_000_000_002, null, "{}");
                EventNotice.Add(notices, 0, "Secret of the Sea", GameSaveManager.TimeNow().AddDays(5), StringTable.Get("event_notice.PHRASE"));
                notices.Show();
            }
        );
        return scene;
    }

    private static void Gift(string name, HelpshiftAttachmentObject gift) => Add($"Popup.{name}", popups =>
        {
            var popup = GiftScene.Build(popups.Node);
            popup.Lay(gift);
            popups.ShowCustomPopup(popup);
        });

    private static void Survey(string name, string json, Action<SurveySheet>? then = null) => Add($"Popup.{name}", popups =>
        {
            World.Current.LoadScene("Puzzle Data");
            var sheet = SurveyScene.Build(popups.Node);
            sheet.Show(PublishedOffer.Read(name, json, out _)!);
            then?.Invoke(sheet);
        });

    /// <param name="served">Whether to simulate a game with a server, which includes targeted adverts.</param>
    private static void AddPrivacy(string name, Action show, bool served = false) => Add(name, popups =>
        {
            if (served)
                Firebase_App.Address = "https://magazine.example.org";
            World.Current.LoadScene("Puzzle Data");
            World.Current.LoadScene("Services");
            PrivacyFlow.Instance!.TargetedAdsSettingIsExposed = served;
            PrivacyScene.Build(popups.Node, PopupsScene.BuildSecond(popups.Node.Parent!).Node);
            show();
        });

    private static void Add(string name, Action<PopupController> show, bool second = false) => SceneList.Add(name, () =>
        {
            var scene = Node.Filling(name);
            WideSheet.Build(scene, Theme.DeepBlue, hasPage: false);
            PageGround.Build(scene, Theme.Page);
            HeaderScene.Build(scene, Header.BarMode.HUB);
            var popups = second ? PopupsScene.BuildSecond(scene) : PopupsScene.BuildFirst(scene);
            scene.Add<ShowAtStart>(start => start.Show = () => show(popups));
            return scene;
        });
}
