using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>Builds the currency panel below the header, and the coins and tokens that fly above everything.</summary>
public static class WalletScene
{
    private const float Width = 880;
    private const float Height = 800;
    private const float Top = 186;
    private const float BandHeight = 184;
    private const float SignSide = 140;
    private const float OfferTop = 416;
    private const float OfferStep = 140;
    private const float AloneTop = Height - BandHeight - Theme.PopupPadding - PushButton.Height;
    private const float Foot = 60;

    public static CurrencyPanel Build(Node layer)
    {
        var dim = Node.Beyond("Backdrop", layer);
        dim.Add<Panel>(panel => panel.Color = Theme.Backdrop);
        var outside = dim.Add<Button>(button => (button.Tints, button.TakesFocus) = (Tints.None, false));
        // Use a dark background, so that no white is visible at the band's corners.
        var sheet = Lay.Area(WidePlace.Layer(layer), "Wallet", World.Width - Theme.Margin - Width, Top, Width, Height, Theme.Ink, Theme.RadiusLarge);
        (sheet.Shadow, sheet.ShadowBlur, sheet.ShadowOffset) = (Theme.PopupShadow, 90, new Vector2(0, -30));
        sheet.Rect.Pivot = Vector2.One;
        sheet.Rect.Place(World.Width - Theme.Margin - Width, Top, Width, Height);
        var inside = Node.Filling("Inside", sheet.Node);
        inside.Add<Mask>().Radius = Theme.RadiusLarge;
        Lay.Area(inside, "Page", 0, 0, 10, 10, Theme.Paper).Rect.Fill(top: BandHeight - 2);
        var band = Lay.Area(inside, "Band", 0, 0, Width, BandHeight, Theme.DeepBlue);

        var panel = layer.Add<CurrencyPanel>(wallet =>
        {
            wallet.Sheet = sheet.Node;
            wallet.Band = band;
            wallet.Opening = sheet.Node.Add<Tween>(tween =>
            {
                tween.Duration = Theme.PanelTime;
                tween.CloseDuration = Theme.Fade;
                tween.ClosedScale = new Vector2(0.5f);
                tween.ClosedAlpha = 0;
            });
            wallet.Backdrop = dim.Add<Tween>(tween => (tween.Duration, tween.ClosedAlpha) = (Theme.Fade, 0));
            (wallet.CoinsTab, wallet.Coins) = Tab(band.Node, "coin", 0);
            (wallet.TokensTab, wallet.Tokens) = Tab(band.Node, "token", 1);
            wallet.TokensContent = Page("Tokens");
            wallet.CoinsContent = Page("Coins");
            wallet.Countdown = FillTokens(wallet.TokensContent.Node);
            FillCoins(wallet.CoinsContent.Node);
            wallet.storePanel = inside.Add<StorePanel>(store =>
            {
                store.Coins = Offers(wallet, wallet.CoinsContent.Node, "coin", store.watchVideo_Coins, isSurvey => store.ShowOffer(store.Coins, isSurvey));
                store.Tokens = Offers(wallet, wallet.TokensContent.Node, "token", store.watchVideo_Tokens, isSurvey => store.ShowOffer(store.Tokens, isSurvey));
                store.Arrange = () =>
                {
                    foreach (var (content, page) in new[] { (wallet.CoinsContent, store.Coins), (wallet.TokensContent, store.Tokens) })
                    {
                        var height = Arrange(page);
                        if (content.IsOpen)
                            sheet.Rect.Height = height;
                    }
                };
            });
        });
        sheet.Node.Add(
            new WidePlace
            {
                OnPage = new(World.Width - Theme.Margin, Top),
                OnSheet = WideSheet.BelowHead,
                Head = () => panel.coinLocation,
            }
        );
        outside.Clicked += panel.Close;
        panel.CoinsTab.Clicked += panel.Clicked_Coins;
        panel.TokensTab.Clicked += panel.Clicked_Tokens;
        return panel;

        Tween Page(string name)
        {
            var page = Node.At(name, inside, 0, BandHeight, Width, Height - BandHeight);
            page.Add<CanvasGroup>();
            return page.Add<Tween>(static page => (page.Duration, page.ClosedAlpha) = (Theme.PanelTime, 0));
        }
    }

    private static StorePage Offers(CurrencyPanel wallet, Node page, string currency, Action watch, Action<bool> see)
    {
        return new StorePage(
            Earn("purse_show", "video", watch),
            Earn("purse_survey", "pencil", () => see(true), Theme.ActionPale),
            Earn("purse_offer", "external", () => see(false), Theme.ActionPale),
            (Suggest(Theme.Action), Suggest(Theme.PaperShade))
        );

        StoreItem Earn(string words, string sign, Action pressed, Color? color = null)
        {
            var item = EarnButton.Build(page, StringTable.Get(words), Theme.PopupPadding, OfferTop, Width - 2 * Theme.PopupPadding, sign, currency, color);
            item.Button.Clicked += pressed;
            return item;
        }

        Node Suggest(Color color)
        {
            var button = PushButton.Build(page, StringTable.Get("purse_suggestions"), Theme.PopupPadding, AloneTop, Width - 2 * Theme.PopupPadding, color);
            button.Clicked += wallet.Clicked_Suggestions;
            return button.Node;
        }
    }

    /// <summary>Places the available offers below each other. Returns the height that the sheet needs.</summary>
    private static float Arrange(StorePage page)
    {
        var top = OfferTop;
        foreach (var item in new[] { page.Show, page.Survey, page.Offer }.Where(static item => item.IsOffered))
        {
            PlaceAt(item.Node);
            top += OfferStep;
        }
        var isAlone = top == OfferTop;
        if (isAlone)
            top = AloneTop;
        PlaceAt(page.Suggestions.Eager);
        PlaceAt(page.Suggestions.Quiet);
        (page.Suggestions.Eager.Active, page.Suggestions.Quiet.Active) = (!page.Show.IsOffered, page.Show.IsOffered);
        return isAlone ? Height : BandHeight + top + PushButton.Height + Foot;

        void PlaceAt(Node button) => button.Rect.Place(Theme.PopupPadding, top, Width - 2 * Theme.PopupPadding, PushButton.Height);
    }

    /// <summary>Builds the flying coins and tokens. Call it last, so that nothing covers them.</summary>
    public static RewardController BuildFlights(Node scene)
    {
        var layer = Node.Filling("Flying coins", scene);
        var overlay = layer.Add<Canvas>();
        layer.Add<CanvasGroup>().BlocksHits = false;
        return layer.Add(
            new RewardController
            {
                Coins = Signs("coin"),
                Tokens = Signs("token"),
                Overlay = overlay,
            }
        );

        AutoFlyAmount[] Signs(string name) =>
            [
                .. Enumerable
                    .Range(0, 20)
                    .Select(_ => Lay.Glyph(layer, name, 0, 0, SignSide).Node.Add<AutoFlyAmount>(sign => (sign.TakeOffSize, sign.LandingSize) = (1.5f, 0.4f))),
            ];
    }

    /// <summary>Builds a countdown that fades in and out together with its line.</summary>
    public static FreeTokenProgress Counting(Node line, Text time)
    {
        line.Active = false;
        return line.Add(new FreeTokenProgress { Time = time, Fading = line.Add<Tween>(tween => (tween.Duration, tween.ClosedAlpha) = (Theme.PanelTime, 0)) });
    }

    /// <summary>Builds one of the two balances, which also selects its page.</summary>
    private static (Button Tab, MonetaryValue Amount) Tab(Node band, string sign, int place)
    {
        const float gap = 20;
        const float height = 112;
        const float width = (Width - 2 * Theme.Margin - gap) / 2;
        var tab = Lay.Area(band, sign, Theme.Margin + place * (width + gap), (BandHeight - height) / 2, width, height, Color.White, height / 2);
        Lay.Glyph(tab.Node, sign, 20, 20, 72);
        var amount = Lay.Words(tab.Node, "0", 112, 0, width - 150, height, 56, Theme.OnColour, Face.Figtree700);
        amount.ShrinkTo = Theme.Label;
        var button = tab.Node.Add<Button>(button => (button.Target, button.Tints) = (tab, Tints.Of(Theme.Veil, Theme.Chosen)));
        button.StateShown += state => amount.Color = state == ControlState.Chosen ? Theme.Ink : Theme.OnColour;
        return (button, amount.Node.Add(new MonetaryValue { Label = amount }));
    }

    private static FreeTokenProgress FillTokens(Node page)
    {
        var waiting = Node.At("Next free token", page, 0, 0, Width, 280);
        Lay.Words(waiting, StringTable.Get("purse_token"), 0, 52, Width, 50, Theme.Body, Theme.InkSoft, Face.Figtree500, TextAlign.Centre);
        var time = Lay.Words(waiting, "", 0, 108, Width, 140, 128, Theme.Ink, Face.Figtree700, TextAlign.Centre);
        var countdown = Counting(waiting, time);
        var full = Node.At("Enough", page, 0, 0, Width, 280);
        Lay.Glyph(full, "token", (Width - 120) / 2, 48, 120);
        Lay.Words(full, StringTable.Get("purse_token.enough"), 0, 190, Width, 50, Theme.Label, Theme.InkSoft, Face.Figtree500, TextAlign.Centre);
        (countdown.Otherwise, countdown.Swelling) = (full, time.Node);
        Say(page, StringTable.Get("purse_tokens"));
        return countdown;
    }

    private static void FillCoins(Node page)
    {
        Lay.Glyph(page, "coin", (Width - 160) / 2, 60, 160);
        Say(page, StringTable.Get("purse_coins"));
    }

    private static void Say(Node page, string sentence)
    {
        var text = Lay.Words(
            page,
            sentence,
            Theme.PopupPadding + 20,
            268,
            Width - 2 * Theme.PopupPadding - 40,
            140,
            Theme.Body,
            Theme.Ink,
            Face.Figtree500,
            TextAlign.Centre
        );
        (text.Wrap, text.LineHeight) = (true, 1.35f);
    }
}
