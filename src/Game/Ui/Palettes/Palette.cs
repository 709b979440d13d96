namespace Kelvar;

/// <summary>Colours that belong together, by name.</summary>
public sealed class Palette(string id, IReadOnlyList<PaletteSwatch> swatches)
{
    private readonly Dictionary<string, PaletteSwatch> _swatchCache = [];

    public string Id { get; } = id;

    public List<string?> GetSwatchIds() => [.. swatches.Select(static swatch => swatch.Id)];

    /// <summary>The first swatch of that name, or the empty one.</summary>
    public PaletteSwatch GetSwatch(string swatchId)
    {
        if (!_swatchCache.TryGetValue(swatchId, out var swatch))
        {
            _swatchCache[swatchId] = swatch = swatches.FirstOrDefault(candidate => candidate.Id == swatchId);
        }

        return swatch;
    }
}
