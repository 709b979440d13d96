namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>All palettes with their colours.</summary>
internal sealed class ColorsPage : GalleryPage
{
    private const int InOneLine = 20;

    public override string Name => "colors";

    public override string Title => "Palettes";

    public override void Build(Sheet sheet)
    {
        var line = 0;
        foreach (var id in AssetDatabase.PaletteAsset.GetPaletteIds())
        {
            var palette = AssetDatabase.PaletteAsset.GetPalette(id)!;
            var name = sheet.Line(id, "text", 36, 196 + (line * 39));
            name.FontSize = 24;
            var swatches = palette.GetSwatchIds();
            for (var i = 0; i < swatches.Count; i++)
            {
                var chip = sheet.Picture("ui/bar_fill", 330 + (i % InOneLine * 40), 196 + ((line + (i / InOneLine)) * 39), 36, 32);
                chip.Color = palette.GetSwatch(swatches[i]!);
            }

            line += 1 + ((swatches.Count - 1) / InOneLine);
        }
    }
}
