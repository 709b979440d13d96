using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// Which colour of the content belongs to what: a dragon's class, a league, a shop's tag. Designers change the colours in
/// content/look/palettes.json; code asks here and never names a colour itself.
/// </summary>
public static partial class Swatches
{
    private static readonly HashSet<string> Missing = [];

    private static Palette Find(string paletteId)
    {
        if (AssetDatabase.PaletteAsset.GetPalette(paletteId) is { } palette)
        {
            return palette;
        }

        Report($"There is no palette \"{paletteId}\".");
        return new Palette(paletteId, []);
    }

    /// <summary>A colour that the content lacks is white, so that what should have it can still be seen.</summary>
    private static PaletteSwatch Pick(this Palette palette, string swatchId)
    {
        var swatch = palette.GetSwatch(swatchId);
        if (swatch.Id != null)
        {
            return swatch;
        }

        Report($"The palette \"{palette.Id}\" has no colour \"{swatchId}\".");
        return new PaletteSwatch(swatchId, Color.White);
    }

    private static void Report(string problem)
    {
        if (Missing.Add(problem))
        {
            Log.Warning($"{problem} Add it to content/look/palettes.json.");
        }
    }
}
