using Gridwise.Platform;

namespace Gridwise.Scenes;

/// <summary>Builds the account page. The height differs between its views.</summary>
public static class AccountScene
{
    private const float Width = 1120;
    private const float Padding = Theme.PopupPadding;
    private const float Inner = Width - 2 * Padding;
    private const float Gap = 20;
    private const float Turning = 72;
    private const float Half = (Inner - Gap) / 2;
    private const float Foot = Padding + PushButton.Height;
    private const float WhoTop = 184;
    private const float WhoHeight = 208;
    private const float FormTop = 184;
    private const float EntryHeight = 164;
    private const float Note = 60;
    private const float Step = PushButton.Height + Gap;

    private static readonly Color Warning = Color.Bytes(253, 234, 232);
    private static readonly Color NoFace = Theme.InkFaint;
    private static readonly Color WhoElse = Color.Bytes(76, 88, 118);
    private static readonly Color Calm = Color.Bytes(87, 126, 198);

    public static SignIn_Manager Build(Node layer, Node above)
    {
        var page = PopupFrame.Build<SignIn_Manager>(layer, "Account", 1200, Width);
        page.Print = () => Print(page);
        page.ConfirmSwitch = BuildSwitch(above);
        page.Node.Active = false;
        return page;
    }

    private static void Print(SignIn_Manager page)
    {
        page.Node.DestroyChildren();
        var paper = page.Node.Get<Panel>()!;
        (paper.Color, paper.BorderWidth) = (Theme.Paper, 0);
        if (page.View == AccountView.Status)
        {
            AccountStatusScene.Print(page);
            return;
        }
        Lay.Words(page.Node, StringTable.Get("account_title"), Padding, Padding, 700, 84, Theme.Title, Theme.Ink, Face.Fraunces700);
        page.Turning = AccountStatusScene.BuildTurning(page.Node, Width - 80 - 2 * RoundButton.Side - Turning, 56, Turning, Theme.Action);
        if (page.View != AccountView.Alone)
            RoundButton.Build(page.Node, "help", Width - 56 - 2 * RoundButton.Side, 40, true, color: Theme.PaperShade).Clicked += page.HelpPressed;
        RoundButton.Build(page.Node, "close", Width - 40 - RoundButton.Side, 40, true, color: Theme.PaperShade).Clicked += page.ClosePressed;
        var height = page.View switch
        {
            AccountView.Alone => Alone(page),
            AccountView.Address => Address(page),
            AccountView.Reset => Reset(page),
            AccountView.Player => Player(page),
            AccountView.Deletion or AccountView.DeletionPassword => Deletion(page),
            _ => Form(page, page.View == AccountView.Registration),
        };
        PopupFrame.Place(page, height);
    }

    private static float Alone(SignIn_Manager page)
    {
        Who(page, StringTable.Get("account_player"), StringTable.Get("account_alone"), "computer", NoFace);
        var top = Paragraph(page, StringTable.Get("account_alone.text"), WhoTop + WhoHeight + 36, 54, Theme.Body).Bottom + 48;
        top = Other(page, top);
        Wide(page, "account_privacy", top, Theme.PaperShade).Clicked += page.PrivacyPressed;
        return top + Foot;
    }

    /// <summary>Adds the button that switches to another save on this computer, if there is one. Returns the top of the next part.</summary>
    private static float Other(SignIn_Manager page, float top)
    {
        if (SignIn_Manager.OtherGame is not { } words)
            return top;
        var button = PushButton.Build(page.Node, words, Padding, top, Inner, Theme.PaperShade);
        button.Node.GetBelow<Text>()!.Size = Theme.Caption;
        button.Clicked += page.OtherGamePressed;
        return top + Step;
    }

    private static float Address(SignIn_Manager page)
    {
        Who(page, StringTable.Get("account_signin"), StringTable.Get("account_nobody"), null, NoFace);
        var (isOfAccount, keepsCopy) = (CloudSaveManager.Owners.OpenIsOfAccount, Firebase_FireStoreV2.KeepsCopy);
        var why =
            !Firebase_FireStoreV2.Available ? "account_why.none"
            : isOfAccount ? "account_why.again"
            : keepsCopy ? "account_why"
            : "account_why.alone";
        var top = Paragraph(page, StringTable.Get(why), WhoTop + WhoHeight + 36, 162, Theme.Body).Bottom + 32;
        page.Email = Email(page, top);
        top += EntryHeight + Note;
        page.Submit = Next(page, "button_continue", top);
        top += PushButton.Height;
        if (page.Offers.Providers is { Count: > 0 } providers)
            top = Providers(page, providers, top);
        top = Other(page, top + 36);
        if (isOfAccount || !Firebase_FireStoreV2.Available)
        {
            // There is no backup to offer: this save is never copied to the anonymous account.
            Wide(page, "account_privacy", top, Theme.PaperShade).Clicked += page.PrivacyPressed;
            return top + Foot;
        }
        var copy = PushButton.Build(
            page.Node,
            StringTable.Get(
                page.IsDeletingCopy ? "account_wait"
                : keepsCopy ? "account_copy.delete"
                : "account_copy.keep"
            ),
            Padding,
            top,
            Half,
            Theme.PaperShade
        );
        copy.Interactable = !page.IsDeletingCopy;
        copy.Clicked += page.CopyPressed;
        PushButton.Build(page.Node, StringTable.Get("account_privacy"), Padding + Half + Gap, top, Half, Theme.PaperShade).Clicked += page.PrivacyPressed;
        return top + Foot;
    }

    /// <summary>Adds a button for each other service through which the player can sign in. Returns where the last one ends.</summary>
    private static float Providers(SignIn_Manager page, IReadOnlyList<string> providers, float top)
    {
        Lay.Words(page.Node, StringTable.Get("account_or"), Padding, top + 32, Inner, 44, Theme.Label, Theme.InkSoft, align: TextAlign.Centre);
        top += 100;
        var width = providers.Count > 1 ? Half : Inner;
        for (var i = 0; i < providers.Count; i++)
        {
            if (i > 0 && i % 2 == 0)
                top += Step;
            var provider = providers[i];
            var words = StringTable.Get("account_through", SignIn_Manager.NameOf(provider));
            var button = PushButton.Build(page.Node, words, Padding + i % 2 * (Half + Gap), top, width, Theme.PaperShade);
            button.Node.GetBelow<Text>()!.Size = Theme.Body;
            button.Clicked += () => page.ProviderPressed(provider);
        }
        return top + PushButton.Height;
    }

    /// <summary>Adds the form for signing in, or for creating an account.</summary>
    private static float Form(SignIn_Manager page, bool isNew)
    {
        page.Email = Email(page, FormTop);
        const float secretTop = FormTop + 260;
        var top = secretTop;
        page.Secret = Secret(page, isNew ? "account_password.new" : "account_password", top);
        if (isNew)
        {
            top += EntryHeight + Note;
            page.NameEntry = Entry(page, "account_name", top, page.PlayerName, page.NameChanged, page.NameEdited);
        }
        Eye(page, secretTop);
        top += EntryHeight + Note;
        if (isNew && GameSaveManager.LookAtComputersOwn() is not null)
            top = Paragraph(page, StringTable.Get("account_register.game"), top, 54, 36).Bottom + 32;
        page.Submit = Next(page, isNew ? "account_register" : "account_in", top);
        if (isNew)
            Wide(page, "account_back", top += Step, Theme.PaperShade).Clicked += page.BackPressed;
        else if (page.Offers.Mail)
            Wide(page, "account_forgot", top += Step, Theme.PaperShade).Clicked += page.ForgotPressed;
        return top + Foot;
    }

    private static float Reset(SignIn_Manager page)
    {
        Heading(page, "account_reset", FormTop);
        var top = Paragraph(page, page.ResetMessage, FormTop + 76, 330, Theme.Body).Bottom + 40;
        if (page.CanAskForReset)
        {
            var send = Wide(page, "account_reset.send", top, Theme.Action);
            (send.AnswersEnter, top) = (true, top + Step);
            send.Clicked += page.SendResetPressed;
        }
        var back = Wide(page, page.IsResetSent ? "account_reset.done" : "account_reset.cancel", top, Theme.PaperShade);
        back.AnswersEnter = page.IsResetSent;
        back.Clicked += page.BackPressed;
        return top + Foot;
    }

    private static float Player(SignIn_Manager page)
    {
        var player = Firebase_Auth.Player!;
        var top = WhatIsKept(page, player);
        if (player is { Provider: Account.Mail, Verified: false } && page.Offers.Mail && !Firebase_FireStoreV2.IsRefused)
            top = Paragraph(page, StringTable.Get("account_unverified"), top, 96, 36, Theme.OnActionPale).Bottom + 36;
        var (keeps, on) = (Firebase_FireStoreV2.Available, Firebase_FireStoreV2.Loading_LocallyEnabled);
        if (keeps)
        {
            Heading(page, "account_others", top);
            Choice(page, "account_off", Padding, top + 80, !on).Clicked += () => page.OthersPressed(false);
            Choice(page, "account_on", Padding + Half + Gap, top + 80, on).Clicked += () => page.OthersPressed(true);
            top += 224;
        }
        var state =
            Firebase_FireStoreV2.IsRefused ? "ended"
            : !keeps ? "none"
            : Firebase_FireStoreV2.IsFull ? "full"
            : !on ? "off"
            : CloudSaveManager.IsInUse() ? "on"
            : "lost";
        top = Paragraph(page, StringTable.Get($"account_others.{state}"), top, 96, 36).Bottom + 24;
        var goes =
            state == "ended" ? state
            : state is "none" or "lost" ? "lost"
            : CloudSaveManager.Owners.ComputerHasPlayed ? "back"
            : "new";
        top = Paragraph(page, StringTable.Get($"account_signout.{goes}"), top, 96, 36).Bottom + 48;

        const float narrow = (Inner - 2 * Gap) / 3.4f;
        const float wide = narrow * 1.4f;
        var signOut = PushButton.Build(
            page.Node,
            StringTable.Get(page.IsLeaving ? "account_signout.busy" : "account_signout"),
            Padding,
            top,
            narrow,
            Theme.PaperShade
        );
        signOut.Clicked += page.SignOutPressed;
        signOut.Node.GetBelow<Text>()!.Size = page.IsLeaving ? Theme.Label : 44;
        var delete = PushButton.Build(page.Node, StringTable.Get("account_delete"), Padding + narrow + Gap, top, wide, Theme.PaperShade);
        delete.Clicked += page.DeletePressed;
        PushButton.Build(page.Node, StringTable.Get("account_privacy"), Width - Padding - narrow, top, narrow, Theme.PaperShade).Clicked += page.PrivacyPressed;
        signOut.Interactable = delete.Interactable = !page.IsLeaving;
        return top + Foot;
    }

    private static float Deletion(SignIn_Manager page)
    {
        var top = Firebase_Auth.Player is { } player ? WhatIsKept(page, player) : WhoTop;
        if (page.View == AccountView.DeletionPassword)
        {
            page.Secret = Secret(page, "account_delete.password", top);
            Eye(page, top);
            top += EntryHeight + Note;
        }
        else
        {
            var ground = Lay.Area(page.Node, "Warning", Padding, top, Inner, 242, Warning, Theme.RadiusMedium);
            Lay.Words(ground.Node, StringTable.Get($"account_delete.{page.Deletion}"), 40, 36, Inner - 80, 54, 42, Theme.Ink, Face.Figtree700).ShrinkTo =
                Theme.Label;
            var words = Lay.Words(
                ground.Node,
                StringTable.Get(page.Deletion == "sure" ? "account_delete.text" : $"account_delete.{page.Deletion}.text"),
                40,
                102,
                Inner - 80,
                104,
                38,
                Theme.Ink,
                Face.Figtree500
            );
            words.Wrap = true;
            words.VerticalAlign = TextVerticalAlign.Top;
            words.LineHeight = 1.36f;
            words.ShrinkTo = Theme.Caption;
            top += 242 + 54;
        }
        if (page.Deletion != "sure")
        {
            var back = Wide(page, page.Deletion == "signin" ? "account_delete.abort" : "account_back", top, Theme.PaperShade);
            (back.Interactable, back.AnswersEnter) = (!page.IsDeleting, true);
            back.Clicked += page.AbortPressed;
            return top + Foot;
        }
        PushButton.Build(page.Node, StringTable.Get("account_delete.abort"), Padding, top, Half, Theme.PaperShade).Clicked += page.AbortPressed;
        var yes = PushButton.Build(page.Node, StringTable.Get("account_delete.yes"), Padding + Half + Gap, top, Half, Theme.Wrong);
        if (page.View == AccountView.DeletionPassword)
            (page.Submit = yes).Clicked += page.SubmitPressed;
        else
            yes.Clicked += page.DeleteConfirmed;
        return top + Foot;
    }

    /// <summary>Shows who is signed in, and what is stored where. Returns the top of the next part.</summary>
    private static float WhatIsKept(SignIn_Manager page, Account player)
    {
        var through = player.Provider == Account.Mail ? null : StringTable.Get("account_using", SignIn_Manager.NameOf(player.Provider));
        Who(
            page,
            StringTable.Get("account_hello", player.Name.Length > 0 ? player.Name : StringTable.Get("account_player")),
            through ?? player.Email ?? "",
            through is null ? "mail" : null,
            Theme.Blue
        );
        Heading(page, "account_kept", 432);
        Kept(page, "computer", "here", 512);
        Kept(
            page,
            "cloudon",
            Firebase_FireStoreV2.IsRefused ? "ended"
                : Firebase_FireStoreV2.Available ? "there"
                : "name",
            640
        );
        return 800;
    }

    private static void Who(SignIn_Manager page, string name, string line, string? sign, Color face)
    {
        const float disc = 144;
        const float left = 208;
        const float side = 44;
        var card = Lay.Area(page.Node, "Who", Padding, WhoTop, Inner, WhoHeight, Theme.ActionPale, Theme.RadiusMedium).Node;
        Lay.Glyph(Lay.Area(card, "Face", 32, 32, disc, disc, face, disc / 2).Node, "user", 26, 26, 92, Theme.OnColour);
        var head = Lay.Words(card, name, left, 34, Inner - left - 32, 76, 64, Theme.Ink, Face.Fraunces700);
        if (sign is not null)
            Lay.Glyph(card, sign, left, 122, side, WhoElse);
        var indent = sign is null ? 0 : side + 14;
        var below = Lay.Words(card, line, left + indent, 120, Inner - left - indent - 32, 48, 36, WhoElse);
        // Names can contain any characters, so don't interpret tags.
        head.Tags = false;
        head.Wrap = true;
        head.ShrinkTo = 28;
        below.Tags = false;
        below.ShrinkTo = 24;
    }

    private static void Kept(SignIn_Manager page, string sign, string where, float top)
    {
        Lay.Glyph(page.Node, sign, Padding + 4, top + 18, 76, Theme.Action);
        Lay.Words(page.Node, StringTable.Get($"account_kept.{where}"), Padding + 112, top + 4, Inner - 112, 50, Theme.Body, Theme.Ink, Face.Figtree700);
        Lay.Words(page.Node, StringTable.Get($"account_kept.{where}.text"), Padding + 112, top + 56, Inner - 112, 46, 36, Theme.InkSoft, Face.Figtree500);
    }

    private static void Heading(SignIn_Manager page, string words, float top) =>
        Lay.Words(page.Node, StringTable.Get(words), Padding, top, Inner, 56, 48, Theme.Ink, Face.Fraunces700);

    /// <summary>Adds a text that is as high as necessary. Above the maximum height, it shrinks.</summary>
    private static (Text Words, float Bottom) Paragraph(SignIn_Manager page, string words, float top, float most, float size, Color? color = null)
    {
        var text = Lay.Words(page.Node, words, Padding, top, Inner, most, size, color ?? Theme.InkSoft, Face.Figtree500);
        text.Wrap = true;
        text.VerticalAlign = TextVerticalAlign.Top;
        text.LineHeight = 1.34f;
        text.ShrinkTo = Theme.Caption;
        var height = Math.Min(most, text.PreferredHeight(Inner));
        text.Rect.Place(Padding, top, Inner, height);
        return (text, top + height);
    }

    private static Button Wide(SignIn_Manager page, string words, float top, Color color) =>
        PushButton.Build(page.Node, StringTable.Get(words), Padding, top, Inner, color);

    /// <summary>Adds the main button, which Enter also presses.</summary>
    private static Button Next(SignIn_Manager page, string words, float top)
    {
        var button = Wide(page, words, top, Theme.Action);
        button.AnswersEnter = true;
        button.Clicked += page.SubmitPressed;
        return button;
    }

    private static Button Choice(SignIn_Manager page, string words, float left, float top, bool chosen)
    {
        var button = PushButton.Build(page.Node, StringTable.Get(words), left, top, Half, chosen ? Theme.Chosen : Theme.PaperShade, chosen ? "tick" : null);
        button.Node.Get<Panel>()!.Edge = 0;
        if (chosen)
            button.Node.GetBelow<Icon>()!.Color = Theme.Ink;
        return button;
    }

    private static EntryFrame Email(SignIn_Manager page, float top) =>
        Entry(page, "account_email", top, page.EmailAddress, page.AddressChanged, page.AddressEdited);

    private static EntryFrame Secret(SignIn_Manager page, string label, float top)
    {
        var entry = Entry(page, label, top, page.Password, page.PasswordChanged, page.PasswordEdited);
        entry.Field.Masked = !page.ShowsPassword;
        return entry;
    }

    /// <summary>Adds the button that shows the password. Call it after adding the last field, so that Tab moves from field to field.</summary>
    private static void Eye(SignIn_Manager page, float top)
    {
        const float side = 84;
        var eye = RoundButton.Build(page.Node, "eye", Padding + Inner - side - 14, top + 66, true, side, Theme.Paper);
        (eye.Node.Name, eye.Node.Get<Panel>()!.Edge) = (StringTable.Get("account_password.show"), 0);
        eye.Toggles = true;
        eye.Clicked += page.ToggleShowPassword;
    }

    private static EntryFrame Entry(SignIn_Manager page, string label, float top, string value, Action<string> changed, Action ended)
    {
        const float height = 112;
        var name = StringTable.Get(label);
        Lay.Words(page.Node, name, Padding, top, Inner, 44, Theme.Label, Theme.InkSoft).Node.Name = "Label";
        var paper = Lay.Area(page.Node, name, Padding, top + 52, Inner, height, Theme.Paper, Theme.RadiusMedium);
        paper.BorderWidth = 5;
        var note = Lay.Words(page.Node, "", Padding, top + EntryHeight, Inner, 44, 30, Theme.OnActionPale, Face.Figtree700);
        note.ShrinkTo = 24;
        var field = paper.Node.Add<InputField>(field =>
        {
            field.Padding = 32;
            field.StaysOnEnter = true;
            field.Words.Size = 44;
            field.SetQuietly(value);
        });
        field.Changed += changed;
        field.Ended += _ => ended();
        field.Submitted += _ => page.SubmitPressed();
        field.Cancelled += page.GoBack;
        return paper.Node.Add(
            new EntryFrame
            {
                Paper = paper,
                Field = field,
                Note = note,
            }
        );
    }

    private static ConfirmFirestoreSwitch BuildSwitch(Node layer)
    {
        var panel = PopupFrame.Build<ConfirmFirestoreSwitch>(layer, "Before you switch", 760);
        PopupFrame.Title(panel, StringTable.Get("account_switch")).Color = Calm;
        panel.Message = PopupFrame.Paragraph(panel, "", 160, 390);
        var buttons = PopupFrame.Buttons(
            panel,
            (StringTable.Get("account_switch.cancel"), Theme.PaperShade, panel.CancelPressed),
            (StringTable.Get("account_switch.yes"), Theme.Action, panel.YesPressed)
        );
        panel.Confirm = buttons[1].Node.GetBelow<Text>()!;
        panel.Node.Active = false;
        return panel;
    }
}
