using Kelvar.Engine;

namespace Kelvar;

/// <summary>A box to tick, and what ticking it means. A tap on the words ticks it too.</summary>
public sealed partial class CheckboxComponentBlock : ComponentBlockBase, IPointerClickHandler
{
    [Authored]
    public Toggle Toggle { get; set; }

    [Authored]
    public TextComponentBlock Text { get; set; }

    public void OnPointerClick(PointerEvent pointer) => Toggle.OnPointerClick(pointer);

    public override void ResetState()
    {
    }
}
