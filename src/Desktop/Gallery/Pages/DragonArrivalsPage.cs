/*
 * Fills a table with the same hatching at different moments, one row per newborn and one column
 * per moment. The dragons differ in how late they start, so that a single picture holds the whole
 * course.
 */
using Kelvar.Data;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>How one of each species comes out of its egg, from left to right.</summary>
internal sealed class DragonArrivalsPage : GalleryPage
{
    private static readonly (string Kind, string Way)[] Newborns =
    [
        ("saisw_duskpennant", "Sailwing"), ("ramvo_brandywool", "Ramhorn"), ("kitwi_marigust", "Kitetail"), ("vanfo_thicketquill", "Vanewing"),
        ("tiltu_slateshell", "Tileback"), ("lamsw_twilantern", "Lampmoth"), ("foatu_brinebell", "Foamfin"), ("belwi_brassabelle", "Belfrowl"),
        ("twivo_scorchkin", "Twinwisp"), ("skyfo_limeboat", "Skybuoy"), ("sheep_1", "Sheep"),
    ];

    /// <summary>
    /// No moment may be greater than PictureAfter, or the delay worked out in Build would fall
    /// below zero.
    /// </summary>
    private static readonly float[] Moments = [0.1f, 0.35f, 0.5f, 0.65f, 0.8f, 0.95f, 1.15f, 1.4f];

    public override string Name => "dragon-arrivals";

    public override string Title => "Dragons hatch";

    public override float PictureAfter => 1.5f;

    public override void Build(Sheet sheet)
    {
        foreach (var (column, moment) in Moments.Index())
        {
            foreach (var (row, (kind, way)) in Newborns.Index())
            {
                // For the moment 0.1 the start is 1.4 late, so 0.1 of the motion has passed at
                // 1.5.
                DragonShow.Add(sheet, kind, DragonForm.Baby, way, 110 + (134 * column), 300 + (162 * row), 130, late: PictureAfter - moment);
            }
        }
    }
}
