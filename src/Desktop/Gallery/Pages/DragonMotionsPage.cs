/*
 * Builds tables of dragons in motion, with a row for each kind and a column for each motion. Every
 * page in the list gives a form and its motions, each with the time at which it is to be seen.
 * Build delays each dragon so that these times fall together, and FindWay picks the animation that
 * suits the species.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>One dragon of each species in several of its motions, which all reach their height together. A tap shows the next motion.</summary>
internal sealed class DragonMotionsPage(string name, string title, DragonForm form, (string State, string Label, float Height)[] motions) : GalleryPage
{
    private static readonly string[] Kinds =
    [
        "saisw_duskpennant", "ramvo_brandywool", "kitwi_marigust", "vanfo_thicketquill", "tiltu_slateshell",
        "lamsw_twilantern", "foatu_brinebell", "belwi_brassabelle", "twivo_scorchkin", "skyfo_limeboat",
    ];

    /// <summary>
    /// A property, so each reading makes new pages. The same state may stand in several columns
    /// with different times, which shows one motion in steps.
    /// </summary>
    public static IEnumerable<GalleryPage> All =>
    [
        new DragonMotionsPage("dragon-attacks", "Dragons attack", DragonForm.BroadWing,
            [("attack", "Attack", 0.45f), ("cast", "Cast", 0.6f), ("beam", "Beam", 0.8f), ("special", "Special", 1.2f)]),
        new DragonMotionsPage("dragon-strikes", "Each in its own way", DragonForm.BroadWing,
            [("attack", "Prepare", 0.18f), ("attack", "Swing", 0.28f), ("attack", "Strike", 0.36f), ("attack", "Recover", 0.46f), ("attack", "Settle", 0.62f)]),
        new DragonMotionsPage("dragon-motions", "Dragons in battle", DragonForm.BroadWing,
            [("intro", "Arrive", 0.68f), ("glide", "Hover", 0.8f), ("hit", "Hit", 0.1f), ("stunned", "Stunned", 0.3f), ("exhausted", "Exhausted", 1.4f)]),
        new DragonMotionsPage("dragon-care", "Dragons at home", DragonForm.ShortWing,
            [("idle_break", "Stretch", 0.5f), ("petting", "Petted", 0.8f), ("tap_reaction", "Annoyed", 0.25f), ("level_up", "Level up", 0.86f)]),
        new DragonMotionsPage("dragon-wingbeat", "A beat of the wings", DragonForm.BroadWing,
            [(DragonShow.Flight, "Raised", 0.05f), (DragonShow.Flight, "Down", 0.2f), (DragonShow.Flight, "Low", 0.5f), (DragonShow.Flight, "Up", 0.77f)]),
    ];

    public override string Name => name;

    public override string Title => title;

    public override float PictureAfter => 1.5f;

    public override void Build(Sheet sheet)
    {
        foreach (var (column, motion) in motions.Index())
        {
            // The width of 1060 is shared by the motions: four get 265 each, with the first middle
            // at 192.5.
            var x = 60 + (1060f / motions.Length * (column + 0.5f));
            sheet.Label(motion.Label, "value", x, 196);
            foreach (var (row, kind) in Kinds.Index())
            {
                // A motion that peaks at 0.45 starts 1.05 late and so peaks at 1.5. Heights must
                // not go beyond PictureAfter, or the delay turns negative.
                DragonShow.Add(sheet, kind, form, FindWay(kind, motion.State), x, 336 + (178 * row), 180, late: PictureAfter - motion.Height);
            }
        }
    }

    /// <summary>
    /// Looks among the battle animations for one of the species whose name goes with the prefix,
    /// such as "attack_". If there is none, the plain name of the motion is used.
    /// </summary>
    private static string FindWay(string kind, string motion) =>
        SpeciesWays.Find(Animations.Get("dragon/battle"), SampleVillage.Content.Dragons.GetDragonById(kind)!.Species, $"{motion}_") ?? motion;
}
