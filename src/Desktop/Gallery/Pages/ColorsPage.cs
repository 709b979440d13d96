/*
 * Lists the palettes one below the other, with the id on the left and a tinted chip for each
 * swatch, and keeps a running line number so that long palettes push the next ones down.
 */
namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>All palettes with their colours.</summary>
internal sealed class ColorsPage : GalleryPage
{
    private const int InOneLine = 17;
    private const float Top = 236;
    private const float LineHeight = 46;

    public override string Name => "colors";

    public override string Title => "Palettes";

    public override void Build(Sheet sheet)
    {
        sheet.Picture("ui/card", 576, 1095, 1088, 1810);
        var line = 0;
        foreach (var id in AssetDatabase.PaletteAsset.GetPaletteIds())
        {
            var palette = AssetDatabase.PaletteAsset.GetPalette(id)!;
            var name = sheet.Line(id, "text", 60, Top + (line * LineHeight));
            name.FontSize = 28;
            var swatches = palette.GetSwatchIds();
            for (var i = 0; i < swatches.Count; i++)
            {
                // Swatch 20 wraps to column 3 of the second line, at x 526.
                var chip = sheet.Picture("ui/bar_fill", 400 + (i % InOneLine * 42), Top + ((line + (i / InOneLine)) * LineHeight), 38, 38);
                chip.Color = palette.GetSwatch(swatches[i]!);
            }

            // Adds the lines used: 17 swatches take one, 18 take two, and an empty palette still
            // takes one for its name.
            line += 1 + ((swatches.Count - 1) / InOneLine);
        }
    }
}
