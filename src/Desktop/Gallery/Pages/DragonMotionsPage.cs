using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>One dragon of each species in everything that it does in battle.</summary>
internal sealed class DragonMotionsPage : GalleryPage
{
    private static readonly (string State, float At)[] Motions =
        [("idle_fight", 0), ("glide", 0), ("attack", 0.12f), ("hit", 0), ("exhausted", 0.45f), ("special", 0.28f)];

    private static readonly string[] Kinds =
    [
        "saisw_duskpennant", "ramvo_brandywool", "kitwi_marigust", "vanfo_thicketquill", "tiltu_slateshell",
        "lamsw_twilantern", "foatu_brinebell", "belwi_brassabelle", "twivo_scorchkin", "skyfo_limeboat",
    ];

    public override string Name => "dragon-motions";

    public override string Title => "Dragons in battle";

    public override void Build(Sheet sheet)
    {
        for (var row = 0; row < Kinds.Length; row++)
        {
            for (var column = 0; column < Motions.Length; column++)
            {
                var animator = DragonsPage.Show(sheet, Kinds[row] + "/broadwing", 110 + (186 * column), 280 + (174 * row), 170);
                var (state, at) = Motions[column];
                animator.Play(state, 0, at);
            }
        }
    }
}
