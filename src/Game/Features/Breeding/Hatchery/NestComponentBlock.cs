using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A nest with its egg, as a popup shows it off.</summary>
public sealed partial class NestComponentBlock : ObjectComponentBlock
{
    [Authored] private NestView _nest;
    [Authored] private Picture _showcase;

    public void Show(HatchSlotType type)
    {
        Show();
        _showcase.Art = _nest.Show(type, NestView.EggState.Resting).Showcase.LoadSync();
    }
}
