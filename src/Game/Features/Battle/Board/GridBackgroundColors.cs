using Kelvar.Engine;

namespace Kelvar;

/// <summary>The two colours of the board's chequerboard.</summary>
public sealed partial class GridBackgroundColors
{
    [Authored] public Color Color1 { get; set; } = Color.Clear;
    [Authored] public Color Color2 { get; set; } = Color.Clear;
}
