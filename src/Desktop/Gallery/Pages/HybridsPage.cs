/*
 * Spreads DragonsPage.Rarities over pages of up to seven kinds, a row for each kind and a column
 * for each form.
 */
using Kelvar.Data;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>The hybrids and the loners, each in all growth forms.</summary>
internal sealed class HybridsPage(int number, string[] kinds) : GalleryPage
{
    private const int Rows = 7;

    /// <summary>
    /// Sixteen kinds would give pages 1 to 3 with 7, 7 and 2 rows.
    /// </summary>
    public static IEnumerable<HybridsPage> All => DragonsPage.Rarities.Chunk(Rows).Select((kinds, index) => new HybridsPage(index + 1, kinds));

    public override string Name => $"dragons-hybrids-{number}";

    public override string Title => $"Hybrids and loners {number}";

    public override void Build(Sheet sheet)
    {
        foreach (var (row, kind) in kinds.Index())
        {
            foreach (var form in Enum.GetValues<DragonForm>())
            {
                // The form's numeric value is its column, so value 2 stands at x 700.
                DragonShow.Add(sheet, kind, form, DragonShow.Idle, 140 + (280 * (int)form), 320 + (260 * row), 280);
            }
        }
    }
}
