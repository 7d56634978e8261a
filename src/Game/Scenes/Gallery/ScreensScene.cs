using System.Globalization;
using System.Numerics;
using Gridwise.Ui.Spare;

namespace Gridwise.Scenes.Gallery;

/// <summary>Shows a screen that slides in, with a popup on it.</summary>
public static class ScreensScene
{
    private const float Width = 1100;
    private const float Height = 900;
    private const float Side = 700;

    public static Node Build()
    {
        var scene = Node.Filling("Screens");
        PageGround.Build(scene, Theme.Page);
        var open = PushButton.Build(scene, "Slide it in", (World.Width - 400) / 2, 200, 400, Theme.Action);

        var sheet = Lay.Area(scene, "Screen", 0, 0, Width, Height, Theme.Paper, Theme.RadiusLarge).Node;
        sheet.Rect.Attach(new Vector2(0.5f), new Vector2(0.5f), new Vector2(World.Width, 0), new Vector2(Width, Height));
        var screen = sheet.Add<UIScreen>();
        var answer = Lay.Words(sheet, "", 0, 120, Width, 80, Theme.Heading, Theme.Ink, Face.Fraunces700, TextAlign.Centre);
        var ask = PushButton.Build(sheet, "Ask me", 150, 640, 380, Theme.Chosen);
        var star = Lay.Glyph(sheet, "star", Width - 180, 24, 150, Theme.Chosen).Node;
        star.Add<cwAnimateScale>(part => part.endScale = Vector2.One);
        var popIn = star.Add<UIPopIn>(pop => pop.Animator = star.Add<cwAnimator>(animator => animator.OpenDuration = 0.4f));
        screen.onShowScreen += _ => popIn.Animator!.Open();
        var back = PushButton.Build(sheet, "Back", 570, 640, 380, Theme.PaperShade);

        var popup = Node.Filling("Popup", scene);
        var beside = PageGround.Build(popup, Theme.Backdrop);
        var content = Lay.Area(popup, "Content", (World.Width - Side) / 2, 760, Side, 540, Theme.Paper, Theme.RadiusLarge);
        var question = popup.Add(new UIPopup { Content = content.Node });
        content.Node.Add<Button>(button => button.Tints = Tints.None);
        popup.Add<Button>(button => (button.Target, button.Tints) = (beside, Tints.None)).Clicked += () => question.InvokeAction(UIPopup.CLOSE);
        Lay.Words(content.Node, "One or two?", 0, 70, Side, 80, Theme.Heading, Theme.Ink, Face.Fraunces700, TextAlign.Centre);
        for (var number = 1; number <= 2; number++)
        {
            var result = number;
            PushButton.Build(content.Node, number.ToString(CultureInfo.InvariantCulture), 60 + 300 * (number - 1), 220, 280, Theme.Action).Clicked += () =>
                question.InvokeAction(result);
        }
        var never = PushButton.Build(content.Node, "Never", 60, 360, 580, Theme.PaperShade);
        never.Node.Add<UIButton>().Interactable = false;
        question.Answered = result =>
        {
            answer.Value = result == UIPopup.CLOSE ? "No answer" : string.Create(CultureInfo.InvariantCulture, $"The answer was {result}");
            question.Hide();
        };
        open.Clicked += () => screen.Show(true);
        back.Clicked += () => screen.Hide(true);
        ask.Clicked += question.Show;
        scene.Add<ShowAtStart>(start =>
            start.Show = () =>
            {
                screen.Show(true);
                question.Show();
            }
        );
        return scene;
    }
}
