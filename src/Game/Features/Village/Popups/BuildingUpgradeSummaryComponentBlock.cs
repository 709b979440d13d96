using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A line for everything that an upgrade has improved.</summary>
public sealed partial class BuildingUpgradeSummaryComponentBlock : ComponentBlockBase
{
    [Authored] private BuildingUpgradeDetail _detail;
    [Authored] private RectTransform _root;

    public void Show(BuildingType type)
    {
        if (type is BuildingType.Meadery or BuildingType.Fishery)
        {
            _detail.Instantiate(_root).ShowProduction(type);
            _detail.Instantiate(_root).ShowStorage(type);
        }

        Show();
    }

    public override void ResetState() => _root.DestroyChildren();
}
