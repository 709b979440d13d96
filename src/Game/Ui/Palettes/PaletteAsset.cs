using Kelvar.Engine;

namespace Kelvar;

/// <summary>All palettes of the game.</summary>
public sealed class PaletteAsset(IReadOnlyList<Palette> palettes)
{
    private readonly Dictionary<string, Palette?> _paletteCache = [];

    /// <summary>The palettes of the content.</summary>
    public static PaletteAsset Load() => new([.. NamedColors.All.Select(static palette =>
        new Palette(palette.Key, [.. palette.Value.Select(static swatch => new PaletteSwatch(swatch.Key, swatch.Value))]))]);

    public List<string> GetPaletteIds() => [.. palettes.Select(static palette => palette.Id)];

    public Palette? GetPalette(string paletteId)
    {
        if (!_paletteCache.TryGetValue(paletteId, out var palette))
        {
            _paletteCache[paletteId] = palette = palettes.FirstOrDefault(candidate => candidate.Id == paletteId);
        }

        return palette;
    }

    /// <summary>The first swatch of that name, or the empty one.</summary>
    public PaletteSwatch GetSwatch(string paletteId, string swatchId) => GetPalette(paletteId)?.GetSwatch(swatchId) ?? default;
}
