/*
 * Shows the chest that fits a difficulty and the player's membership, and plays its animations.
 * Show changes the chest only when its id differs from the last one, and ties the tap to the
 * reward's tooltip; Open and SetClaimable only choose an animation.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The chest of a difficulty on its stand. A tap tells what is in it.</summary>
public sealed partial class MissionChest : Component
{
    [Authored] private ChestMfx _chestMfx;

    private string? _shownId;

    public void Show(MissionDifficulty difficulty, bool isVip)
    {
        var reward = MissionsModel.GetChestReward(difficulty, isVip);
        // A chest reward is known by its AdditionalData, any other by its Name.
        var id = reward?.GetComponent<RewardTypeData>() is { IsChest: true } head ? head.AdditionalData : reward?.Name;
        if (id != _shownId)
        {
            _chestMfx.ShowChest(_shownId = id);
        }

        if (reward?.Guid is { } guid)
        {
            _chestMfx.SetButtonCallback(() => ApplicationFacade.GetEventBus<TooltipEventBus>().ShowDutiesChestTooltip.Invoke(guid, difficulty));
        }
    }

    public void Open() => _chestMfx.PlayAnimation("Open");

    public void SetClaimable(bool isClaimable) => _chestMfx.PlayAnimation(isClaimable ? "Claimable" : ChestMfx.DefaultAnimName);
}
