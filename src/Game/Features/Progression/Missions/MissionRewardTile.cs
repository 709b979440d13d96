/*
 * Fills one reward slot of a mission. ShowReward looks the reward up by its guid and shows either
 * the tick or an icon with a count. An unclaimed reward that is no resource, or isn't found, hides
 * the whole tile.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>One of the two things that a mission gives, or the tick that it has been given.</summary>
public sealed partial class MissionRewardTile : Component
{
    [Authored] private Picture _iconImage;
    [Authored] private Label _countText;
    [Authored] private InspectableResource _inspectableResource;
    [Authored] private GameObject _checkmark;

    /// <summary>Only resources can be shown.</summary>
    public void ShowReward(string? rewardGuid, bool isClaimed)
    {
        var reward = RewardsDatabase.Get().GetEntity(rewardGuid);
        var (head, resource) = (reward?.GetComponent<RewardTypeData>(), reward?.GetComponent<ResourceRewardData>());
        GameObject.Active = isClaimed || resource != null;
        _checkmark.Active = isClaimed;
        _iconImage.GameObject.Active = _countText.GameObject.Active = !isClaimed;
        // Cleared first, so that a tile used again doesn't keep the resource of its earlier
        // reward.
        _inspectableResource.Clear();
        if (!isClaimed && resource != null && head?.Amount is { } amount)
        {
            // Curves are read at the level minus 1, so a player at level 1 gets the value at 0.
            // Other amounts show their minimum.
            var count = amount.AmountType == AmountType.Curve
                ? CurvesDatabase.Get().GetIntCurve(amount.AmountCurveGuid).Nearest(ApplicationFacade.GetModel<PlayerModel>().GetCurrentLevel() - 1)
                : amount.MinAmount;
            _iconImage.Art = AssetDatabase.ResourceIcons.GetIcon(resource.ResourceType)?.Icon;
            (_countText.Text, _inspectableResource.ResourceType) = ($"{count}", resource.ResourceType);
        }
    }
}
