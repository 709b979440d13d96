/*
 * Fills a generic popup with the title, the two reward lists and the close button; a list that the
 * arena database doesn't have becomes an empty one, because the block counts and walks both.
 */
using Kelvar.Data;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Lists all that the end of a season can bring.</summary>
public sealed class ArenaLeaderboardRewardsPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public override bool CanBackOut => true;

    public override void OnShow()
    {
        var road = ArenaDatabase.Get();
        PopupView.Title.ShowWithLocalization("global_arena_season_rewards");
        PopupView.ArenaLeaderboardRewards.Show(road.GetLeaderboardRewardData() ?? [], road.GetSeasonRewardData() ?? []);
        PopupView.Close.Show();
        base.OnShow();
    }
}
