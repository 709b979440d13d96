using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The colour that something has for each colour of tiles.</summary>
public sealed partial class TileColorsAssets : Component
{
    public const int TileColorsCount = 5;

    [Authored] private string _id;
    [Authored] private Color[] _associatedColor;

    public string Id => _id;

    public Color GetColor(TileColor tileColor) => _associatedColor[(int)tileColor];
}
