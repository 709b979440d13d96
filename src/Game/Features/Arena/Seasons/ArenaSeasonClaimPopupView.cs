/*
 * Shows the result of a finished season: the standing comes from the season's trophies and high
 * score, the message from the rank, its bracket and that standing. Show fills in the view from
 * what its caller passes, while the trophies of the new season come from ArenaModel. Entering
 * fires the victory trigger, and leaving resets the rank panel and the rewards.
 */
using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The league and the rank in which a season was ended, over what they have earned.</summary>
public sealed partial class ArenaSeasonClaimPopupView : PopupViewBase
{
    [Authored] private Label _message;

    /// <summary>Says with how many trophies the new season begins, or they would seem to have been lost.</summary>
    [Authored] private Label _restart;
    [Authored] private ArenaLeaderboardPlayerEntryPanel _rankInfo;
    [Authored] private ArenaOpponentLeagueInfo _leagueInfo;

    [Authored, AnimationNeeds(Parameters = ["victory"])]
    private Animator _animator;

    [Authored] public RewardComponentBlock RewardBlock { get; set; }

    [Authored] public Button ClaimButton { get; set; }

    public void Show(int rank, int rankBracket, int trophies, int highScore)
    {
        var road = ArenaDatabase.Get();
        var standing = road.GetArenaStandingDataForSeason(trophies, highScore)?.Standing ?? ArenaStanding.None;
        var paysLeague = road.GetSeasonRewardData()?.Exists(entry => entry.Standing == standing && !string.IsNullOrEmpty(entry.RewardGuid)) == true;
        _leagueInfo.Setup(standing);
        _rankInfo.GameObject.Active = rank >= 1;
        _rankInfo.Init(new(PlayerInfo.GetPlayer(SocialManager.Services.GetAccountId()), trophies, rank), 0, static () => { });
        // The first case that fits wins: rank 7 in a bracket ending at 10 is told top 10, even if
        // the league pays too. The last text is left for a standing without a reward.
        _message.Text = rank == 1 ? Localization.Get("global_arena_reward_champ")
            : rankBracket >= 1 ? Localization.Format("global_arena_reward_top", rankBracket)
            : paysLeague ? Localization.Format("global_arena_reward_bottom", ArenaModel.GetStandingLoc(standing))
            : Localization.Get("global_arena_unclaimed_rewards");
        // With 650 trophies at the end and 400 now, the note shows 400; with an equal or higher
        // count now it stays hidden.
        _restart.GameObject.Active = ArenaModel.Trophies < trophies;
        _restart.Text = Localization.Format("arena_season_restart", ArenaModel.Trophies);
    }

    protected override IEnumerator DoEnterView()
    {
        _animator.SetTrigger("victory");
        return End();
    }

    protected override IEnumerator DoLeaveView()
    {
        _rankInfo.ResetPanel();
        RewardBlock.ResetState();
        return End();
    }
}
