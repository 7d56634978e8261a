namespace Gridwise.Ui;

/// <summary>The colours, sizes and times that all screens share. Their names are those of the design.</summary>
public static class Theme
{
    // Backgrounds
    public static readonly Color Blue = Color.Bytes(96, 125, 193);
    public static readonly Color DeepBlue = Color.Bytes(62, 92, 144);
    public static readonly Color LightBlue = Color.Bytes(81, 116, 183);
    public static readonly Color RewardBlue = Color.Bytes(86, 126, 198);
    public static readonly Color Green = Color.Bytes(103, 198, 87);
    public static readonly Color DeepGreen = Color.Bytes(39, 84, 41);
    public static readonly Color Page = Color.Bytes(226, 231, 243);

    /// <summary>The colours of the icon that is embossed in a game's background.</summary>
    public static readonly Color PressedLine = Color.Bytes(208, 216, 234);
    public static readonly Color PressedPart = Color.Bytes(218, 225, 240);

    public static readonly Color PageSpecial = Color.Bytes(235, 243, 226);

    /// <summary>The background beside a page while it is turned.</summary>
    public static readonly Color PageDesk = Color.Black;

    /// <summary>The thin lines between a page's columns.</summary>
    public static readonly Color Rule = Color.Bytes(196, 205, 226);
    public static readonly Color RuleSpecial = Color.Bytes(200, 219, 184);

    /// <summary>A little darker than other headers, because of the small date.</summary>
    public static readonly Color HomeHeader = Color.Bytes(89, 116, 180);
    public static readonly Color GameHeader = Color.Bytes(240, 240, 240);
    public static readonly Color Paper = Color.White;
    public static readonly Color PaperShade = Color.Bytes(244, 246, 251);

    /// <summary>The empty part of sliders and bars on white backgrounds.</summary>
    public static readonly Color Track = Color.Bytes(220, 226, 238);

    // Text
    public static readonly Color Ink = Color.Bytes(33, 43, 66);
    public static readonly Color InkSoft = Color.Bytes(98, 110, 138);
    public static readonly Color InkFaint = Color.Bytes(176, 184, 203);
    public static readonly Color OnColour = Color.White;
    public static readonly Color OnGreen = Color.Bytes(16, 50, 24);

    /// <summary>Text on medals and golden backgrounds.</summary>
    public static readonly Color OnGold = Color.Bytes(122, 78, 16);
    public static readonly Color OnColourSoft = Color.White.Fade(0.72f);

    /// <summary>Amounts won, on coloured backgrounds.</summary>
    public static readonly Color GoldOnColour = Color.Bytes(255, 226, 142);

    /// <summary>Cards on a coloured panel, and the empty part of bars on them.</summary>
    public static readonly Color OnColourDark = Color.Bytes(20, 32, 62).Fade(0.34f);
    public static readonly Color TrackOnColour = Color.Bytes(12, 22, 50).Fade(0.42f);

    // Colours with a meaning
    public static readonly Color Action = Color.Bytes(0, 136, 204);
    public static readonly Color Chosen = Color.Bytes(251, 171, 43);
    public static readonly Color Done = Color.Bytes(244, 190, 66);
    public static readonly Color Going = Color.Bytes(10, 196, 164);
    public static readonly Color Right = Color.Bytes(85, 175, 30);
    public static readonly Color Collect = Color.Bytes(62, 142, 24);
    public static readonly Color Wrong = Color.Bytes(204, 51, 51);
    public static readonly Color Weekend = Color.Bytes(0, 205, 255);
    public static readonly Color Backdrop = Color.Bytes(18, 28, 56).Fade(0.62f);

    // Secondary buttons and their labels
    public static readonly Color ActionPale = Color.Bytes(232, 238, 249);
    public static readonly Color OnActionPale = Color.Bytes(0, 98, 156);

    // Suggestions, by their reason
    public static readonly Color DailyTask = Color.Bytes(20, 112, 184);
    public static readonly Color SpecialTask = Color.Bytes(58, 128, 62);
    public static readonly Color NewTask = Color.Bytes(0, 128, 132);
    public static readonly Color LevelTask = Color.Bytes(176, 118, 20);
    public static readonly Color BegunTask = Color.Bytes(208, 92, 40);
    public static readonly Color FavouriteTask = Color.Bytes(196, 62, 98);
    public static readonly Color Event = Color.Bytes(126, 82, 178);

    // Light and shadow
    public static readonly Color PaperShadow = Color.Bytes(24, 36, 66).Fade(0.16f);
    public static readonly Color PaperEdge = Color.Bytes(24, 36, 66).Fade(0.10f);
    public static readonly Color ButtonEdge = Color.Black.Fade(0.16f);
    public static readonly Color PopupShadow = Color.Bytes(12, 20, 44).Fade(0.45f);

    /// <summary>Semi-transparent elements on a coloured background, such as round buttons.</summary>
    public static readonly Color Veil = Color.White.Fade(0.18f);

    /// <summary>The background of the numbers in the purse.</summary>
    public static readonly Color Purse = Color.Bytes(20, 32, 62).Fade(0.28f);
    public static readonly Color LitPurse = Color.Bytes(40, 56, 95);

    // Font sizes
    public const float Caption = 28;
    public const float Label = 34;
    public const float Body = 40;
    public const float Heading = 52;
    public const float Title = 72;
    public const float Figure = 112;

    // Corners and distances
    public const float RadiusSmall = 12;
    public const float RadiusMedium = 24;
    public const float RadiusLarge = 36;
    public const float Gap = 16;
    public const float Margin = 40;
    public const float PopupPadding = 56;
    public const float HeaderHeight = 202;

    // Durations in seconds
    public const float Press = 0.1f;
    public const float Fade = 0.2f;
    public const float PanelTime = 0.3f;
    public const float ScreenTime = 0.4f;
}
