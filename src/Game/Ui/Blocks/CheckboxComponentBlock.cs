using Kelvar.Engine;

namespace Kelvar;

/// <summary>A box to tick, and what ticking it means.</summary>
public sealed partial class CheckboxComponentBlock : ComponentBlockBase
{
    [Authored]
    public Toggle Toggle { get; set; }

    [Authored]
    public TextComponentBlock Text { get; set; }

    public override void ResetState()
    {
    }
}
