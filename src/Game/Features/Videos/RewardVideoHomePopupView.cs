using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The popup of the films at home: some of what the next one may bring, and one button for everything.</summary>
public sealed partial class RewardVideoHomePopupView : GenericPopupViewBase
{
    private const int ShownRewards = 3;

    [Authored] private ShopCardListComponentBlock _potentialRewards;

    [Authored] public TimerComponentBlock TimerComponentBlock { get; set; }

    [Authored] public ConfirmationButtonBlock ConfirmationButtonBlock { get; set; }

    public void ShowPotentialRewards(PlacementCategory placement)
    {
        var reward = RewardsDatabase.Get().GetEntity(OrvaneConfig.GetPlacementById(placement.Value)?.RewardGuid);
        List<string> guids = [.. reward?.GetComponent<WeightedRewardData>()?.RewardGuids?.Keys.ToList() ?? []];
        SortRewardHelper.Sort(guids, new SortRewardVideoRewards(), asc: true);
        _potentialRewards.ShowKinds(guids.Take(ShownRewards));
    }

    protected override void Clear() => _potentialRewards.HideAndReset();
}
