using Kelvar.Data;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>One dragon of each species in several of its motions. A tap shows the next motion.</summary>
internal sealed class DragonMotionsPage(string name, string title, DragonForm form, string[] motions) : GalleryPage
{
    private static readonly string[] Kinds =
    [
        "saisw_duskpennant", "ramvo_brandywool", "kitwi_marigust", "vanfo_thicketquill", "tiltu_slateshell",
        "lamsw_twilantern", "foatu_brinebell", "belwi_brassabelle", "twivo_scorchkin", "skyfo_limeboat",
    ];

    public override string Name => name;

    public override string Title => title;

    public override float PictureAfter => 3.05f;

    public override void Build(Sheet sheet)
    {
        for (var row = 0; row < Kinds.Length; row++)
        {
            for (var column = 0; column < motions.Length; column++)
            {
                DragonShow.Add(sheet, Kinds[row], form, motions[column], 110 + (186 * column), 280 + (174 * row), 170);
            }
        }
    }
}
