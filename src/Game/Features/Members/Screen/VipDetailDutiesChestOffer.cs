using Kelvar.Engine;

namespace Kelvar;

/// <summary>The chest that members get for their missions.</summary>
public sealed partial class VipDetailDutiesChestOffer : Component
{
    private const string ChestId = "Rwd_DailyChestVIP3";

    [Authored] private ChestMfx _chest;

    protected override void OnEnabled()
    {
        _chest.ShowChest(ChestId);
        _chest.SetButtonActive(false);
    }
}
