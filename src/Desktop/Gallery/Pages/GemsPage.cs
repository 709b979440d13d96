/*
 * Draws the same grid twice, with the colours as rows and the special kinds as columns: gems alone
 * in the upper panel, gems with halos in the lower.
 */
namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>The gems of the board in all colours: plain and special, and as they light up for a hint.</summary>
internal sealed class GemsPage : GalleryPage
{
    private static readonly string[] Colors = ["blue", "green", "purple", "red", "yellow"];
    /// <summary>
    /// Endings of the art names; the empty one gives the plain gem, as in battle/gem_blue.
    /// </summary>
    private static readonly string[] Specials = ["", "_row", "_column", "_bomb", "_color"];

    public override string Name => "gems";

    public override string Title => "Gems";

    public override void Build(Sheet sheet)
    {
        foreach (var (top, isLit) in new[] { (190, false), (1110, true) })
        {
            sheet.Picture("ui/tooltip", 576, top + 450, 1088, 900);
            foreach (var (row, color) in Colors.Index())
            {
                foreach (var (column, special) in Specials.Index())
                {
                    var (x, y) = (176 + (200 * column), top + 114 + (166 * row));
                    if (isLit)
                    {
                        // Added before the gem at the same point, so that the gem lies over it.
                        sheet.Picture($"battle/halo_{color}{special}", x, y);
                    }

                    sheet.Picture($"battle/gem_{color}{special}", x, y);
                }
            }
        }
    }
}
