/*
 * Looks up the reward of the Standing that the caller sets beforehand, and lists it in the reward
 * box of a generic popup. When the season data is missing or has no entry for that standing, the
 * box is passed over and the title and close button still appear.
 */
using Kelvar.Data;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Shows what one standing earns at the end of a season.</summary>
public sealed class ArenaSeasonRewardsPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public ArenaStanding Standing { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("global_arena_season_rewards");
        if (ArenaDatabase.Get().GetSeasonRewardData()?.Find(entry => entry.Standing == Standing) is { } league)
        {
            List<RewardComponentBlock.BaseReward> rewards = [];
            RewardUtil.SetupForRewardComponent(rewards, league.RewardGuid);
            PopupView.RewardBox.Show(rewards, randomizedRewards: false);
        }

        PopupView.Close.Show();
        base.OnShow();
    }
}
