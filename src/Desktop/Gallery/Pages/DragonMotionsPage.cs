using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>One dragon of each species in everything that it does in battle. Each motion is played again and again.</summary>
internal sealed class DragonMotionsPage : GalleryPage
{
    private static readonly string[] Motions = ["intro", "glide", "attack", "hit", "exhausted", "special"];

    private static readonly string[] Kinds =
    [
        "saisw_duskpennant", "ramvo_brandywool", "kitwi_marigust", "vanfo_thicketquill", "tiltu_slateshell",
        "lamsw_twilantern", "foatu_brinebell", "belwi_brassabelle", "twivo_scorchkin", "skyfo_limeboat",
    ];

    public override string Name => "dragon-motions";

    public override string Title => "Dragons in battle";

    public override float PictureAfter => 3.05f;

    public override void Build(Sheet sheet)
    {
        for (var row = 0; row < Kinds.Length; row++)
        {
            for (var column = 0; column < Motions.Length; column++)
            {
                var (x, y) = (110 + (186 * column), 280 + (174 * row));
                var animator = DragonsPage.Show(sheet, Kinds[row], DragonForm.BroadWing, Motions[column], x, y, 170);
                animator.StartRoutine(Repeat(animator, Motions[column]));
            }
        }
    }

    private static System.Collections.IEnumerator Repeat(Animator animator, string motion)
    {
        while (true)
        {
            yield return new WaitForSeconds(2.6f);
            animator.Play(motion);
        }
    }
}
