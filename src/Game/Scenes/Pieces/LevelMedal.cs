namespace Gridwise.Scenes.Pieces;

/// <summary>Builds the small golden medal with the player's level.</summary>
public static class LevelMedal
{
    public static AnimateBarLevelUp Build(Node parent, float left, float top, float side)
    {
        var medal = Node.At("Level", parent, left, top, side, side);
        var sparks = Node.Filling("Sparks", medal)
            .Add<ParticleBurst>(burst =>
            {
                burst.Colors = [Theme.Done, Theme.Paper, Theme.Chosen];
                burst.Speed = 620;
                burst.Gravity = 1100;
                burst.Life = 0.8f;
                burst.PieceSize = 16;
            });
        var shine = Lay.Area(medal, "Shine", side * 0.1f, side * 0.1f, side * 0.8f, side * 0.8f, Theme.Done, side * 0.4f);
        (shine.Shadow, shine.ShadowBlur, shine.TakesHits, shine.Node.Active) = (Theme.GoldOnColour, side / 2, false, false);
        var face = Node.Filling("Face", medal);
        face.Add<Rosette>().TakesHits = false;
        var number = Lay.Words(face, "1", 0, 0, side, side, side / 2, Theme.OnGold, Face.Figtree700, TextAlign.Centre);
        number.ShrinkTo = side / 4;
        return face.Add(
            new AnimateBarLevelUp
            {
                levelText = number,
                Sparks = sparks,
                Shine = shine.Node,
                Enabled = false,
            }
        );
    }
}
