/*
 * Builds a still picture of a battle with much in motion, to load the drawing as a real one would.
 * Build adds the parts from back to front, since what is added later lies over what came before:
 * scenery, enemies, board, tiles, team, effects, texts. No game logic runs; places, colours and
 * numbers come from the loop counters, so the page looks alike at each start. Swaying keeps tiles
 * and some of the texts moving.
 */
using System.Numerics;
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>As much as a battle shows at its wildest: scenery, a moving board, eight dragons, three hundred particles and thirty texts.</summary>
internal sealed class BattlePage : GalleryPage
{
    private const int Columns = 7;
    private const int Rows = 5;
    private const float Pitch = 161;

    private static readonly string[] Colors = ["blue", "green", "purple", "red", "yellow"];
    private static readonly string[] Specials = ["", "", "", "", "", "_row", "_bomb", "_color"];

    public override string Name => "battle";

    public override string Title => "Battle";

    public override bool HasHeading => false;

    public override float PictureAfter => 1.5f;

    public override void Build(Sheet sheet)
    {
        AddScenery(sheet);
        AddEnemies(sheet);
        sheet.Picture("battle/board", 576, 1284);
        AddTiles(sheet);
        AddTeam(sheet);
        AddEffects(sheet);
        AddTexts(sheet);
    }

    internal static void AddScenery(Sheet sheet)
    {
        // From the farthest layer to the nearest; another order would hide some of them.
        foreach (var layer in (string[])["1sky", "2far", "3village", "4ground", "5front"])
        {
            sheet.Picture("battle/scene_" + layer, 576, 450);
        }
    }

    private static void AddEnemies(Sheet sheet)
    {
        var places = (Vector2[])[new(240, 420), new(570, 300), new(930, 440)];
        for (var i = 0; i < places.Length; i++)
        {
            DragonsPage.ShowAny(sheet, i, places[i].X, places[i].Y, 400);
            sheet.Picture("battle/plate", places[i].X, places[i].Y + 180);
            sheet.Picture("battle/badge_count", places[i].X - 110, places[i].Y + 180);
            sheet.Label($"{i + 1}", "value", places[i].X - 110, places[i].Y + 178);
        }
    }

    private static void AddTiles(Sheet sheet)
    {
        for (var i = 0; i < Columns * Rows; i++)
        {
            // Counts row by row: tile 8 is in the second column and the second row, at 254,
            // 1123.5.
            var (x, y) = (93 + (Pitch * (i % Columns)), 962.5f + (Pitch * (i / Columns)));
            // The factors only scatter the tiles without a random number. Tile 1 takes colour 7 /
            // 3 = 2 and special 5, which gives "battle/gem_purple_row". As 5 and 8 share no
            // divisor, eight tiles in a row reach all eight specials.
            var art = $"battle/gem_{Colors[(i * 7 / 3) % Colors.Length]}{Specials[i * 5 % Specials.Length]}";
            sheet.Picture(art, x, y).GameObject.AddComponent<Swaying>().Phase = i;
        }
    }

    private static void AddTeam(Sheet sheet)
    {
        sheet.Picture("battle/dock", 576, 1876);
        for (var i = 0; i < Colors.Length; i++)
        {
            var (left, top) = (24 + (224 * i), 1740);
            sheet.Picture($"battle/card_{Colors[i]}_back", left + 104, top + 148);
            // The dragon lies between the back and the front of its card, so the window must be
            // added between the two. It is drawn 420 wide, and the clip cuts it down to the window
            // of 182 by 200.
            var window = sheet.Place("window", left + 104, top + 80, 182, 200);
            window.GameObject.AddComponent<Clip>().Radius = 12;
            DragonsPage.ShowAny(new Sheet(window), i + 5, 170, 170, 420);
            sheet.Picture($"battle/card_{Colors[i]}_front", left + 104, top + 148);
        }
    }

    private static void AddEffects(Sheet sheet)
    {
        foreach (var (x, y, name) in new[] { (576f, 300f, "battle_sparks"), (300f, 1100f, "battle_sparks"), (850f, 1300f, "battle_sparks") })
        {
            var particles = sheet.Place(name, x, y, 10, 10).GameObject.AddComponent<Particles>();
            particles.Effect = EffectLibrary.Find(name)!;
            // Runs the effect ahead, so that sparks are already in the air when the page opens.
            particles.Simulate(2);
        }
    }

    private static void AddTexts(Sheet sheet)
    {
        sheet.Picture("battle/wave", 576, 95);
        sheet.Label("Wave 2/3", "value", 576, 84);
        sheet.Label("386", "damage", 330, 190);
        sheet.Label("Critical!", "number", 350, 262);
        sheet.Label("x4", "damage", 1040, 800);
        sheet.Label("Great!", "heading", 1040, 730);
        for (var i = 0; i < Colors.Length; i++)
        {
            sheet.Label($"{240 + (i * 37)}", "badge", 128 + (224 * i), 1965);
            sheet.Label($"{10 + (i * 7)}", "badge", 128 + (224 * i), 2000);
        }

        for (var i = 0; i < 12; i++)
        {
            // The remainder spreads the texts over the board without chance: text 6 stands at 610,
            // 986, as 786 % 700 is 86.
            sheet.Label($"+{i * 13}", "number", 100 + (i * 85), 900 + (i * 131 % 700)).GameObject.AddComponent<Swaying>().Phase = i;
        }
    }

    /// <summary>Breathes and sways a little, each in its own time.</summary>
    private sealed class Swaying : Component
    {
        /// <summary>
        /// Shifts the swing in radians. Neighbours get successive numbers, so they don't move
        /// together.
        /// </summary>
        public float Phase { get; set; }

        protected override void OnFrame()
        {
            // One swing takes about 2.1 seconds. Sine and cosine are a quarter apart, so width and
            // height don't peak together; both stay between 0.95 and 1.05, and the tilt within 5
            // degrees.
            var (sin, cos) = MathF.SinCos((float)FrameTime.GameTime * 3 + Phase);
            Transform.LocalScale = new Vector3(1 + (0.05f * sin), 1 + (0.05f * cos), 1);
            Transform.LocalEulerAngles = new Vector3(0, 0, 5 * sin);
        }
    }
}
