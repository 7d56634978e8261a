/*
 * Turns text names into constants the compiler checks, for StringTable.Get, which calls ToString
 * on the key and looks the result up in a dictionary filled from the language's JSON file. The
 * member's name is therefore the data key, and it is compared ordinally, so case counts. Renaming
 * a member without its JSON entry still compiles, but the lookup then fails and a placeholder
 * shows.
 */
namespace Gridwise.Ui;

/// <summary>The texts that screens ask for by name. Each has its words in the file of the language.</summary>
public enum LocalizedTextKey
{
    /// <summary>
    /// The values follow the order, from puzzle_codeword = 0 to puzzle_crossword_standard = 8 on
    /// this line, so default(LocalizedTextKey) is puzzle_codeword and not an empty key.
    /// </summary>
    puzzle_codeword, puzzle_small, puzzle_medium, puzzle_large, puzzle_crosssum, puzzle_crossword, puzzle_oneclue, puzzle_diamond, puzzle_crossword_standard,
    puzzle_challenger, puzzle_kakuro, puzzle_sudoku, puzzle_small_4, puzzle_medium_6, puzzle_large_9, puzzle_picturecross, puzzle_picturepath, puzzle_wordsearch,
    /// <summary>
    /// The loader flattens the groups of the JSON file into one dictionary, so a name has to be
    /// unique across groups; of two equal names, the later entry wins.
    /// </summary>
    issues_title, menu_options, menu_help, overview_title, overview_quest_title, overview_quest_desc, overview_achieve_title, overview_achieve_desc, overview_stats_title,
    overview_stats_desc, overview_info_title, overview_info_velmora, overview_info_legal, dailypage_progress_title, helper_revealletter, helper_checkerrors,
    helper_noerrors_letters, helper_solvecell_letter, helper_showpencil, helper_checkerrors_pen, helper_noerrors_pen, helper_removewrong_letters, helper_solve_number,
    helper_help_picpath, helper_checkerrors_picture, helper_noerrors_paths, helper_help_picx, helper_noerrors_picx, helper_revealend, helper_revealword,
    helper_hideunused_letters, menu_undo, menu_redo, menu_restart, footer_title, quest_cometomorrow, settings_music, settings_sound, settings_help, settings_ink,
    settings_title, settings_description, welcome_day1_message, welcome_day1_header, welcome_day2_message, welcome_day2_header, welcome_day3_message, welcome_day3_header,
    button_start, daily_thankyou, daily_reward, button_continue, issues_hilite_button, issues_hilite_desc, pop_complete_title, pop_complete_message, button_yes,
    button_no, pop_outcoins_title, pop_outcoins_message, pop_out_morereq, pop_outtokens_title, pop_outtokens_message, pop_out_visit, pop_replay_title, pop_replay_message,
    pop_replay_notokens, pop_out_watchad, pop_out_watchreplay, pop_achievement_title, pop_achievementup_title, pop_quest_title, pop_unlock_title, pop_watch_play,
    /// <summary>
    /// Not each id is listed: DifficultyChoice passes "button_free" and "pop_show.price" as
    /// strings, and the dot in the latter can't stand in a member name.
    /// </summary>
    button_instructions, pop_difficulty_title, pop_difficulty_message, button_easy, button_medium, button_hard, pop_error_title, pop_error_message, pop_error_continue,
    pop_error_picx, pop_helpavail_title, pop_helpavail_message, pop_helpavail_message2, pop_helpavail_message3, pop_helpavail_continue, popup_pagecomp_title,
    popup_pagecomp_achupdate, game_crossword_touch, game_crossword_numacross, game_crossword_numdown, game_crossword_across, game_crossword_down, game_crossword_clues,
    /// <summary>
    /// With no words for reward_tokens, Get(reward_tokens, 5) gives "[reward_tokens] [5]" and logs
    /// a warning once.
    /// </summary>
    button_collect, pop_social_tell, pop_social_share, pop_achievement_new, achievement_max, reward_tokens, reward_coins, reward_and, reward_tokens_free,
    reward_coins_free, pop_more_token, pop_more_tokens, pop_more_coin, pop_more_coins, achievement_complete_more, pop_cost_token, pop_cost_coin, pop_cost_tokens,
    pop_cost_coins, pop_toplay_puzzle, pop_quest_completed, pop_quests_completed, pop_replay_puzzle, button_ok, button_na, settings_ink_black, settings_ink_blue,
    settings_ink_purple, settings_ink_red, settings_ink_green, touch_play, pop_askreview_title, pop_askreview_whynot, pop_askreview_choose, button_review,
    button_asklater, store_coin_free, store_token_free, store_token_tapjoy, more_info_title, more_info_version, more_info_features, quest_complete_challenger,
    quest_complete_codeword, quest_complete_crosssum, quest_complete_crossword, quest_complete_diamond, quest_complete_kakuro, quest_complete_oneclue,
    /// <summary>
    /// Looked up letter for letter, so quest_complete_wordseach needs an entry with exactly this
    /// spelling.
    /// </summary>
    quest_complete_picturecross, quest_complete_picturepath, quest_complete_sudoku, quest_complete_wordseach, quest_complete_any3, quest_complete_3consec,
    quest_complete_7sec, quest_complete_today, quest_skip, button_watchvideo, button_extracoins, dailypage_progress_seeover, dailypage_progress_complete,
    welcome_day4_message, welcome_day4_header, welcome_day5_message, welcome_day5_header, welcome_day6_message, welcome_day6_header, welcome_day7_message,
    welcome_day7_header, daily_consec_days, daily_consec_days_max, daily_new_day, button_next, button_previous, quest_complete_futoshiki, quest_complete_noughtx,
    puzzle_futoshiki, puzzle_wordslide, quest_complete_wordslide, puzzle_picturesweep, puzzle_quoteslide, quest_complete_picturesweep, quest_complete_quoteslide,
    /// <summary>
    /// A name added at the end leaves the earlier numbers as they are. It needs its JSON entry too:
    /// loading doesn't compare the two, so a gap shows only when the text is asked for.
    /// </summary>
    puzzle_color, cloud_signin, cloud_signout, cloud_signin_ios, a_quote_by, puzzle_killersudoku, quest_complete_killersudoku, quest_complete_wordsnake, test,
}
