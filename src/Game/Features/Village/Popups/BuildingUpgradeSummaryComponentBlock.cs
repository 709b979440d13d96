/*
 * Builds the block from instances of one authored detail line, each placed under _root and filled
 * according to the building type or for VIP. Lines are only ever added here, so ResetState has to
 * run before the block is filled again, or the earlier lines stay.
 */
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
        // A type without a case adds no line, yet the block is still shown.
        switch (type)
        {
            case BuildingType.Meadery or BuildingType.Fishery:
                AddDetail().ShowProduction(type);
                AddDetail().ShowStorage(type);
                break;
            case BuildingType.Hatchery:
                AddDetail().ShowHatchery();
                break;
            case BuildingType.Breedery:
                AddDetail().ShowBreeding();
                break;
            case BuildingType.Missions:
                AddDetail().ShowMissions();
                break;
        }

        Show();
    }

    public void ShowVip()
    {
        AddDetail().ShowVip();
        Show();
    }

    public override void ResetState() => _root.DestroyChildren();

    private BuildingUpgradeDetail AddDetail() => _detail.Instantiate(_root);
}
