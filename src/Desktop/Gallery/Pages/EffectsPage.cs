/*
 * Fills one page with samples of the drawing features, in three blocks from top to bottom: one
 * picture under each material, particle effects in a grid, and a mask, a partly filled ring and
 * tints. The names come from Materials and EffectLibrary, so a new entry there shows up without a
 * change here unless it is filtered out. A Repeat routine for each particle effect in the grid
 * keeps it playing.
 */
using System.Collections;
using System.Numerics;
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>Particle effects, materials, masks and fills.</summary>
internal sealed class EffectsPage : GalleryPage
{
    private const string Dragon = "battle/boss_purple";

    public override string Name => "effects";

    public override string Title => "Effects";

    public override float PictureAfter => 1.2f;

    public override void Build(Sheet sheet)
    {
        sheet.Card("Materials", 32, 190, 1088, 640);
        // The null entry comes first and stands for no material, so the plain picture can be
        // compared with the rest.
        string?[] materials = [null, .. Materials.Names.Except(["Flowing", "Sweep"])];
        for (var i = 0; i < materials.Length; i++)
        {
            var (x, y) = (170 + (270 * (i % 4)), 380 + (260 * (i / 4)));
            var picture = sheet.Picture(Dragon, x, y, 240, 190);
            (picture.KeepsShape, picture.Material) = (true, materials[i] is { } name ? Materials.Find(name) : null);
            sheet.Label(materials[i] ?? "As drawn", "text", x, y + 118);
        }

        sheet.Picture("ui/tooltip", 576, 1220, 1088, 740);
        sheet.Line("Particles", "heading", 60, 896);
        // Confetti has its own place at the end of Build, and names with a slash are left out.
        var effects = EffectLibrary.Names.Where(name => name != "confetti" && !name.Contains('/')).ToList();
        for (var i = 0; i < effects.Count; i++)
        {
            var (x, y) = (156 + (210 * (i % 5)), 1050 + (320 * (i / 5)));
            var particles = sheet.Place(effects[i], x, y, 10, 10).GameObject.AddComponent<Particles>();
            particles.Effect = EffectLibrary.Find(effects[i])!;
            particles.StartRoutine(Repeat(particles));
            sheet.Label(effects[i], "textLight", x, y + 150, 196, 44).SmallestSize = 22;
        }

        sheet.Card("Masks and tints", 32, 1610, 1088, 380);
        var mask = sheet.Place("mask", 190, 1830, 220, 220).GameObject.AddComponent<Mask>();
        mask.Art = Sprites.Get("icons/heart");
        AddInside(mask, "battle/scene_1sky", new Vector2(1152, 862));
        AddInside(mask, Dragon, new Vector2(330, 270));
        var ring = sheet.Picture("icons/kind_yellow", 460, 1830, 200);
        (ring.FillMode, ring.FillAmount) = (PictureFill.Ring, 0.7f);
        sheet.Picture("icons/star", 720, 1830, 180).Color = new Color(0.4f, 0.8f, 1);
        sheet.Picture("icons/star", 950, 1830, 180).Color = Color.White.WithAlpha(0.4f);

        var confetti = sheet.Place("confetti", 576, -40, 10, 10).GameObject.AddComponent<Particles>();
        confetti.Effect = EffectLibrary.Find("confetti")!;
    }

    /// <summary>
    /// The picture is made a child of the mask, so that the mask's art cuts it to shape.
    /// </summary>
    private static void AddInside(Mask mask, string art, Vector2 size)
    {
        var picture = new GameObject(art, mask.Transform).AddComponent<Picture>();
        (picture.Art, picture.Transform.SizeDelta) = (Sprites.Get(art), size);
    }

    private static IEnumerator Repeat(Particles particles)
    {
        // Has no end of its own and runs until the routine is stopped; a pause of a second comes
        // before each Play.
        while (true)
        {
            yield return new WaitForSeconds(1);
            particles.Play();
        }
    }
}
