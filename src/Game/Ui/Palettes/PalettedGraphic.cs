using Kelvar.Engine;

namespace Kelvar;

/// <summary>Gives the graphic beside it a colour of a palette. Code changes the names and fetches the colour again.</summary>
public sealed partial class PalettedGraphic : Component
{
    private Graphic? _graphic;

    [Authored]
    public string PaletteId { get; set; } = "";

    [Authored]
    public string SwatchId { get; set; } = "";

    public Palette? Palette { get; set; }

    public PaletteSwatch? Swatch { get; set; }

    /// <summary>An unknown palette gives white, an unknown swatch of a known one is transparent.</summary>
    public void FetchColor()
    {
        if (_graphic != null && PaletteId.Length > 0)
        {
            Palette = AssetDatabase.PaletteAsset.GetPalette(PaletteId);
            Swatch = Palette?.GetSwatch(SwatchId);
            _graphic.Color = Swatch ?? Color.White;
        }
    }

    protected override void OnCreated() => _graphic = GetComponent<Graphic>();

    protected override void OnEnabled()
    {
        if (_graphic == null)
        {
            Enabled = false;
        }
        else
        {
            FetchColor();
        }
    }
}
