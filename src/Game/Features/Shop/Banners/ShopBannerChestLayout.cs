using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The chests of an offer. A tap on one tells what it may hold.</summary>
public sealed partial class ShopBannerChestLayout : Component
{
    [Authored] private ChestMfx[] _chestAnchors = [];

    /// <summary>How much the chests grow when no dragons stand behind them.</summary>
    [Authored] private float _scaleAlone = 1.7f;

    public void SetupChests(Dictionary<Entity, double> chests, bool isAlone)
    {
        Transform.LocalScale = new Vector3(isAlone ? _scaleAlone : 1);
        foreach (var (stand, chest) in _chestAnchors.Zip(chests.Keys))
        {
            var chestId = chest.GetComponent<RewardTypeData>()!.AdditionalData!;
            stand.GameObject.Active = true;
            stand.GameObject.Active = stand.ShowChest(chestId);
            stand.SetButtonCallback(() => MiscCardUI.OnShowChestTooltip(chestId, chest.Guid!));
        }
    }
}
