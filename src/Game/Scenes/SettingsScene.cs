using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>Builds the sheet with the player's settings.</summary>
public static class SettingsScene
{
    private const float Width = 1120;
    private const float Height = 1526;
    private const float Padding = Theme.PopupPadding;
    private const float Inner = Width - 2 * Padding;

    /// <summary>The space between two parts of the sheet, and from the top of a heading to what is below it.</summary>
    private const float Gap = 48;
    private const float HeadingHeight = 76;

    private const float VolumeHeight = 104;

    private static readonly (string Name, string Digit)[] Inks =
    [
        ("settings_ink_black", "2"),
        ("settings_ink_blue", "5"),
        ("settings_ink_purple", "3"),
        ("settings_ink_red", "8"),
        ("settings_ink_green", "7"),
    ];

    public static SettingsPanel Build(Node layer)
    {
        var panel = PopupFrame.Build<SettingsPanel>(layer, "Settings", Height, Width);
        Lay.Words(panel.Node, StringTable.Get("settings_title"), Padding, Padding, 700, 78, Theme.Title, Theme.Ink, Face.Fraunces700);
        Lay.Words(
            panel.Node,
            $"{App.version} ({VCSRevision.Value})",
            Width - 580,
            Padding,
            580 - 70 - RoundButton.Side,
            78,
            Theme.Label,
            Theme.InkSoft,
            Face.Figtree500,
            TextAlign.Right
        );
        var close = RoundButton.Build(panel.Node, "close", Width - 40 - RoundButton.Side, 40, true, color: Theme.PaperShade);
        close.Clicked += panel.ClosePressed;

        // Each part returns the position of its bottom.
        var bottom = Volumes(panel, 182);
        bottom = Colours(panel, bottom + Gap);
        bottom = Sample(panel, bottom + 28);
        Sharing(panel, bottom + Gap);
        Foot(panel);
        panel.Node.Active = false;
        return panel;
    }

    private static float Volumes(SettingsPanel panel, float top)
    {
        Heading(panel.Node, StringTable.Get("settings_volume"), top);
        top += HeadingHeight;
        panel.Music = Volume(panel.Node, "music", StringTable.Get("settings_music"), top, GameSaveManager.UsualMusicVolume);
        panel.Music.Changed += panel.MusicChanged;
        top += VolumeHeight;
        panel.Effects = Volume(panel.Node, "sound", StringTable.Get("settings_sound"), top, GameSaveManager.UsualSfxVolume);
        panel.Effects.Changed += panel.EffectsChanged;
        panel.Effects.Chosen += panel.EffectsChosen;
        return top + VolumeHeight;
    }

    private static void Heading(Node sheet, string words, float top) => Lay.Words(sheet, words, Padding, top, Inner, 52, 48, Theme.Ink, Face.Fraunces700);

    private static VolumeControl Volume(Node sheet, string sign, string words, float top, float usual)
    {
        const float height = VolumeHeight;
        const float trackLeft = 290;
        const float trackHeight = 20;
        const float knob = 72;
        const float side = 84;
        var row = Node.At(words, sheet, Padding, top, Inner, height);
        var control = row.Add<VolumeControl>(control => (control.Picture, control.Usual) = (sign, usual));
        var button = RoundButton.Build(row, sign, 0, (height - side) / 2, true, side, Theme.PaperShade);
        button.Toggles = true;
        button.Clicked += control.Switch;
        control.Sign = button.Node.GetBelow<Icon>()!;
        Lay.Words(row, words, side + 20, 0, 180, height, Theme.Body, Theme.Ink);
        var width = Inner - trackLeft - 128;
        var track = Lay.Area(row, "Track", trackLeft, (height - trackHeight) / 2, width, trackHeight, Theme.Track, trackHeight / 2);
        track.TakesHits = false;
        var fill = Node.Filling("Fill", track.Node)
            .Add<Panel>(panel =>
            {
                panel.Color = Theme.Action;
                panel.Radius = trackHeight / 2;
                panel.TakesHits = false;
            });
        var handle = Lay.Area(track.Node, "Knob", 0, 0, knob, knob, Theme.Paper, knob / 2);
        handle.Rect.AnchoredPosition = Vector2.Zero;
        handle.Border = Theme.Action;
        handle.BorderWidth = 10;
        handle.Edge = 5;
        handle.EdgeColor = Theme.PaperEdge;
        handle.TakesHits = false;
        var slide = Node.At("Slider", row, trackLeft, 0, width, height);
        slide.Add<HitArea>();
        control.Slider = slide.Add<Slider>(slider =>
        {
            slider.Fill = fill.Node;
            slider.Handle = handle.Node;
        });
        control.Slider.Changed += control.Slide;
        control.Slider.Released += control.Choose;
        control.Share = Lay.Words(row, "", Inner - 128, 0, 128, height, Theme.Body, Theme.InkSoft, align: TextAlign.Right);
        return control;
    }

    private static float Colours(SettingsPanel panel, float top)
    {
        const float width = 185.6f;
        const float height = 236;
        const float gap = 20;
        Heading(panel.Node, StringTable.Get("settings_ink"), top);
        top += HeadingHeight;
        var inks = new Button[Inks.Length];
        for (var i = 0; i < inks.Length; i++)
        {
            var name = StringTable.Get(Inks[i].Name);
            var card = Lay.Area(panel.Node, name, Padding + i * (width + gap), top, width, height, Color.White, Theme.RadiusMedium);
            var paper = Lay.Area(card.Node, "Paper", 14, 14, width - 28, 152, Theme.Paper, Theme.RadiusSmall).Node;
            Lay.Words(paper, Inks[i].Digit, 0, 0, width - 28, 152, 128, GameSaveManager.InkColors[i], Face.PatrickHand, TextAlign.Centre);
            Lay.Words(card.Node, name, 0, 176, width, 44, Theme.Label, Theme.Ink, align: TextAlign.Centre);
            inks[i] = card.Node.Add<Button>(button => (button.Target, button.Tints) = (card, Tints.Of(Theme.PaperShade, Theme.Chosen)));
        }
        panel.Inks = panel.Node.Add<RadioButtons>(choice => choice.Options = inks);
        panel.Inks.onValueChanged += panel.InkChosen;
        return top + height;
    }

    /// <summary>Adds a sample row of a Sudoku, with printed digits and the player's own.</summary>
    private static float Sample(SettingsPanel panel, float top)
    {
        const string digits = "576392418";
        const string printed = "001101010";
        const float height = 112;
        const float cell = Inner / 9;
        var row = Lay.Area(panel.Node, "Sample", Padding, top, Inner, height, Theme.Paper);
        row.Border = Theme.Ink;
        row.BorderWidth = 5;
        var written = new List<Text>();
        for (var i = 0; i < digits.Length; i++)
        {
            var own = printed[i] == '0';
            var digit = Lay.Words(
                row.Node,
                digits[i].ToString(),
                i * cell,
                0,
                cell,
                height,
                own ? 84 : 68,
                Theme.Ink,
                own ? Face.PatrickHand : Face.Figtree600,
                TextAlign.Centre
            );
            if (own)
                written.Add(digit);
            if (i == 8)
                continue;
            var thick = i % 3 == 2;
            Lay.Area(row.Node, "Line", (i + 1) * cell - (thick ? 2.5f : 1), 5, thick ? 5 : 2, height - 10, thick ? Theme.Ink : Theme.InkFaint);
        }
        panel.Sample = written;
        return top + height;
    }

    /// <summary>Adds the setting for the folder through which the player's computers share the save.</summary>
    private static void Sharing(SettingsPanel panel, float top)
    {
        const float height = 92;
        const float account = 270;
        const float choose = 420;
        const float stop = 200;
        Heading(panel.Node, StringTable.Get("settings_share"), top);
        var state = Lay.Words(panel.Node, "", Padding, top + 60, Inner, 100, Theme.Label, Theme.InkSoft, Face.Figtree500);
        state.Wrap = true;
        state.ShrinkTo = Theme.Caption;
        state.LineHeight = 1.25f;
        panel.cloud_PlayerName = state;
        var buttons = Node.At("Buttons", panel.Node, Padding, top + 176, Inner, height);
        buttons.Add<HorizontalGroup>(row => row.Spacing = 20);
        panel.cloud_SignIn = PushButton.Build(buttons, StringTable.Get("account_title"), 0, 0, account, Theme.PaperShade, height: height);
        panel.cloud_SignIn.Clicked += panel.AccountPressed;
        panel.cloud_Restore = PushButton.Build(buttons, StringTable.Get("account_restore"), 0, 0, account, Theme.PaperShade, height: height);
        panel.cloud_Restore.Clicked += panel.RestorePressed;
        panel.cloud_Folder = PushButton.Build(buttons, StringTable.Get("settings_share.choose"), 0, 0, choose, Theme.PaperShade, height: height);
        panel.cloud_Folder.Clicked += panel.ChooseFolderPressed;
        panel.cloud_SignOut = PushButton.Build(buttons, StringTable.Get("settings_share.stop"), 0, 0, stop, Theme.PaperShade, height: height);
        panel.cloud_SignOut.Clicked += panel.StopSharingPressed;
    }

    private static void Foot(SettingsPanel panel)
    {
        const float gap = 20;
        const float help = 216;
        const float privacy = 292;
        const float top = Height - 64 - PushButton.Height;
        const float about = Padding + help + privacy + 2 * gap;
        PushButton.Build(panel.Node, StringTable.Get("settings_help"), Padding, top, help, Theme.PaperShade, "help").Clicked += panel.HelpPressed;
        PushButton.Build(panel.Node, StringTable.Get("privacy_title"), Padding + help + gap, top, privacy, Theme.PaperShade, "shield").Clicked +=
            panel.PrivacyPressed;
        PushButton.Build(panel.Node, StringTable.Get("settings_about"), about, top, Width - Padding - about, Theme.PaperShade, "info").Clicked +=
            panel.AboutPressed;
    }
}
