using System.Numerics;

namespace Gridwise.Scenes.Gallery;

/// <summary>Shows all typefaces, sizes and tags, and how texts are fitted into their places.</summary>
public static class TextScene
{
    private const string Sentence = "A morning paper that is pleasant to hold: printed matter on calm coloured desks, a pencil lying beside it.";

    private const float Left = 60;
    private const float Right = 800;
    private const float Column = 676;

    public static Node Build()
    {
        var scene = Node.Filling("Text");
        PageGround.Build(scene, Theme.Page);
        ShowFaces(scene);
        ShowFitting(scene);
        ShowCharacters(scene);
        ShowFields(scene);
        return scene;
    }

    private static void ShowFaces(Node scene)
    {
        Add(scene, Left, 50, 120, "A page every morning", text => (text.Face, text.Size) = (Face.Fraunces700, Theme.Figure));
        var top = 200f;
        foreach (
            var (face, size) in new[]
            {
                (Face.Fraunces700, Theme.Title),
                (Face.Fraunces600, Theme.Heading),
                (Face.Figtree700, 44),
                (Face.Figtree600, Theme.Label),
                (Face.Figtree500, Theme.Body),
                (Face.Figtree500, Theme.Caption),
                (Face.PatrickHand, Theme.Title),
            }
        )
        {
            Add(scene, Left, top, size * face.LineHeight, "Sphinx 1,250 / 64", text => (text.Face, text.Size) = (face, size));
            top += size * face.LineHeight + Theme.Gap;
        }
        Add(
            scene,
            Left,
            top,
            260,
            "Plain, <b>bold</b>, <i>slanted</i>, <s>struck out</s>, <color=#cc3333>red</color>, "
                + "<size=60>large</size>, <mspace=32>SPACED</mspace>, 5 <sprite name=coin> and 2 <sprite name=token>\n■ a sign no font holds",
            text => text.Wrap = true
        );
        Add(scene, Left, top + 300, 260, "</b><size=28>Date Range<size=44>\n<b>March 1 - 8\n2027<b>\n\n</b><size=28>Total Puzzles<size=44>\n<b>112", _ => { });
    }

    private static void ShowFitting(Node scene)
    {
        var top = 200f;
        void Next(float height, string words, Action<Text> set)
        {
            Node.At("Ground", scene, Right, top, Column, height).Add<Panel>(ground => (ground.Color, ground.Radius) = (Theme.Paper, Theme.RadiusSmall));
            Add(scene, Right, top, height, words, set);
            top += height + Theme.Gap;
        }

        Next(200, Sentence, text => text.Wrap = true);
        Next(100, Sentence, text => (text.Wrap, text.ShrinkTo, text.Align, text.VerticalAlign) = (true, 20, TextAlign.Centre, TextVerticalAlign.Middle));
        Next(60, Sentence, text => (text.ShrinkTo, text.VerticalAlign) = (8, TextVerticalAlign.Middle));
    }

    private static void ShowCharacters(Node scene)
    {
        Add(scene, Right, 640, 90, "Outlined", text =>
        {
            (text.Face, text.Size, text.Color) = (Face.Figtree700, Theme.Title, Theme.Paper);
            (text.Outline, text.OutlineColor) = (5, Theme.Chosen);
        });
        Add(scene, Right, 750, 50, "Typed as far as here, and no further", text => text.VisibleCharacters = 21);
        Add(scene, Right, 820, 80, "Each letter its own", text =>
        {
            text.Size = Theme.Heading;
            for (var i = 0; i < 19; i++)
            {
                text.SetLook(
                    i,
                    new CharacterLook
                    {
                        Offset = new Vector2(0, 10 * MathF.Sin(i * 0.8f)),
                        Rotation = 12 * MathF.Cos(i * 0.8f),
                        Color = Color.Lerp(Theme.Action, Theme.Wrong, i / 18f),
                    }
                );
            }
        });
    }

    private static void ShowFields(Node scene)
    {
        AddField(scene, 950, field => field.Prompt.Value = "Your name");
        AddField(scene, 1080, field => field.Value = "somebody@example.com");
        AddField(scene, 1210, field => (field.Value, field.Masked) = ("not to be read", true));
    }

    private static void Add(Node scene, float left, float top, float height, string words, Action<Text> set) =>
        Node.At(words.Length > 20 ? words[..20] : words, scene, left, top, Column, height)
            .Add<Text>(text =>
            {
                text.Value = words;
                text.Color = Theme.Ink;
                set(text);
            });

    private static void AddField(Node scene, float top, Action<InputField> set)
    {
        var node = Node.At("Field", scene, Right, top, Column, 110);
        node.Add<Panel>(ground => (ground.Color, ground.Radius) = (Theme.Paper, Theme.RadiusMedium));
        node.Add(set);
    }
}
