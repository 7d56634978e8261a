using SkiaSharp;

namespace Gridwise.Scenes;

/// <summary>Builds the card with the large ring of a day, which rises above the sea like the sun.</summary>
public static class OpenDayScene
{
    private const float Width = 1440;
    private const float Height = 796;
    private const float X = 424;
    private const float Y = 403;
    private const float Radius = 356;
    private const float SunRadius = 196;

    private static readonly Morning Ground = new()
    {
        Size = new(Width, Height),
        Sky = Gradient.Down(
            (0, Color.Bytes(0, 112, 186)),
            (0.36f, Color.Bytes(0, 136, 204)),
            (0.6f, Color.Bytes(112, 196, 230)),
            (0.8f, Color.Bytes(255, 236, 206))
        ),
        Sun = new(X, Y),
        Glow = 640,
        Rays = (36, Radius + 20, Radius + 56, Radius + 38, 9),
        Waves =
        [
            "M0 590C180 540 330 560 560 600S980 640 1160 590S1360 540 1440 548V820H0Z",
            "M0 640C240 600 420 600 680 650S1180 670 1440 610V820H0Z",
            "M0 700C300 640 760 730 1440 672V820H0Z",
        ],
    };

    public static OpenDay Build(Node paper, HUBScrollableCalendar calendar)
    {
        const float textLeft = 800;
        const float textWidth = 616;
        const float buttonWidth = 420;
        const float buttonHeight = 136;
        var card = Node.At("Play Today", paper, 48, 48, Width, Height);
        card.Add<ArrowList>();
        var ground = card.Add<Shape>(static shape => (shape.Paint, shape.Reach) = (Ground.Paint, 60));
        var sun = Node.Filling("Sun", card);
        sun.Add<Shape>(static shape => (shape.Paint, shape.TakesHits) = (PaintSun, false));
        var wheel = Node.At("Wheel", sun, X - Radius, Y - Radius, 2 * Radius, 2 * Radius)
            .Add<HUBDay_Titles>(static wheel => (wheel.LiesOpen, wheel.NotBegun) = (true, Theme.OnColour));
        var title = Lay.Words(card, "", textLeft, 96, textWidth, 300, 136, Theme.OnColour, Face.Fraunces700, TextAlign.Centre);
        (title.LineHeight, title.Wrap) = (0.985f, true);
        var play = PushButton.Build(card, StringTable.Get("button_play"), 898, 434, buttonWidth, Theme.Paper, "play", buttonHeight);
        play.AnswersEnter = true;
        var day = card.Add(
            new OpenDay
            {
                Wheel = wheel,
                Day = Node.At("Day", sun, X, Y, 1, 1).Add<HUBDay>(static day => (day.Enabled, day.TakesHits) = (false, false)),
                Weekday = Line(-130, 60, 44, Face.Figtree600),
                Number = Line(-90, 180, 180, Face.Figtree700),
                Month = Line(82, 60, 44, Face.Figtree600),
                Title = title,
                Play = play,
                Sun = sun,
            }
        );
        // All figures are equally wide, which leaves gaps at this size.
        const float closer = 10;
        (day.Number.LetterSpacing, day.Number.Rect.X) = (-closer, day.Number.Rect.X - closer / 2);
        card.Add<Button>(button => (button.Target, button.TakesFocus) = (ground, false)).Clicked += () => calendar.Clicked_OpenDay(null);
        play.Clicked += () => calendar.Clicked_OpenDay(null);
        wheel.Chosen += calendar.Clicked_OpenDay;
        return day;

        Text Line(float top, float height, float size, Face face) =>
            Lay.Words(sun, "", X - SunRadius, Y + top, 2 * SunRadius, height, size, Theme.OnColour, face, TextAlign.Centre);
    }

    private static void PaintSun(Painter painter, SKSize size)
    {
        var canvas = painter.Canvas;
        canvas.DrawCircle(X, Y, Radius + 8, painter.Fill(DayLook.PlayToday.Ground));
        canvas.Save();
        canvas.Translate(X - SunRadius, Y - SunRadius);
        canvas.DrawCircle(SunRadius, SunRadius, SunRadius, painter.Fill(HUBDay.SunShine, new SKSize(2 * SunRadius, 2 * SunRadius)));
        canvas.Restore();
    }
}
