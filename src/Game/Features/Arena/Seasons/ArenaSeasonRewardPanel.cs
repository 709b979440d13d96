/*
 * Fills one reward row for either a standing or a bracket of ranks. Both Initialize overloads go
 * through Show, which sets the text, picks the league badge or the trophy, stores the test for the
 * player and draws the rewards. Refresh runs that test again, so a row can follow a change of rank
 * or standing without being filled anew.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What some ranks or a standing earn at the end of a season. The row that applies to the player is gold.</summary>
public sealed partial class ArenaSeasonRewardPanel : Component
{
    private static readonly string[] PodiumKeys = ["global_arena_rank_champ", "global_arena_rank_second", "global_arena_rank_third"];

    [Authored] private RewardIconUI _rewardIconFirst;
    [Authored] private RewardIconUI _rewardIconSecond;
    [Authored] private GameObject _trophyIcon;
    [Authored] private ArenaOpponentLeagueInfo _leagueInfo;
    [Authored] private Picture _background;
    [Authored] private Sprite _plainRow;
    [Authored] private Sprite _goldRow;
    [Authored] private Label _rankText;

    private Func<bool> _applies = static () => false;

    public bool Highlighted { get; private set; }

    public void Initialize(ArenaSeasonRewardData data)
    {
        _leagueInfo.Setup(data.Standing);
        Show(ArenaModel.GetStandingLoc(data.Standing), data.RewardGuid, isLeague: true, () => ArenaModel.Standing == data.Standing);
    }

    /// <param name="prevRank">The last rank of the row above; 0 for the first.</param>
    public void Initialize(ArenaLeaderboardData data, int prevRank)
    {
        // A Rank of 2 takes the second podium key. Rank 10 after a row that ended at 3 is no
        // podium place, so it reads as the range from 4 to 10.
        var text = PodiumKeys.ElementAtOrDefault(data.Rank - 1) is { } key ? Localization.Get(key)
            : prevRank < PodiumKeys.Length ? ArenaUtil.Number(data.Rank)
            : Numbers.Range(prevRank + 1, data.Rank);
        // The lower bound is exclusive: after 3, a bracket up to 10 holds ranks 4 to 10. With a
        // prevRank of 0, a rank of 0 or less doesn't fit either.
        Show(text, data.RewardGuid, isLeague: false, () =>
            ApplicationFacade.GetModel<PlayerModel>().GetPlayerRankInLeaderboard() is var rank && rank > prevRank && rank <= data.Rank);
    }

    public void Refresh() => HighlightPanel(_applies());

    private void HighlightPanel(bool highlighted)
    {
        Highlighted = highlighted;
        _background.Art = highlighted ? _goldRow : _plainRow;
    }

    private void Show(string text, string? rewardGuid, bool isLeague, Func<bool> applies)
    {
        _rankText.Text = text;
        _leagueInfo.GameObject.Active = isLeague;
        _trophyIcon.Active = !isLeague;
        _applies = applies;
        SetRewards(rewardGuid);
        Refresh();
    }

    private void SetRewards(string? rewardGuid)
    {
        var rewards = RewardsDatabase.Get();
        _rewardIconFirst.GameObject.Active = _rewardIconSecond.GameObject.Active = false;
        // A chest is shown as itself, and its contents are not listed.
        if (rewards.GetEntity(rewardGuid) is { } entity && RewardsDatabase.GetRewardTypeData(entity) is { IsChest: true } chest)
        {
            Reveal(_rewardIconSecond).SetupChest(chest.AdditionalData, entity.Guid!);
            return;
        }

        // There is one icon for resources and one for sheep, so a later reward of a kind replaces
        // an earlier one. Going backwards leaves the first of each kind in view.
        foreach (var (reward, amount) in rewards.FlattenRewards(rewardGuid).Reverse())
        {
            if (reward.GetComponent<ResourceRewardData>() is { } resource)
            {
                Reveal(_rewardIconSecond).SetupResource(resource.ResourceType, (long)amount, showAmount: true);
            }
            else if (reward.GetComponent<SheepRewardData>() is { } sheep && DragonDatabase.Get().GetDragonByGuid(sheep.SheepGuid) is { } kind)
            {
                Reveal(_rewardIconFirst).SetupRandomSheep(kind.Rarity, (int)amount);
            }
        }

        static RewardIconUI Reveal(RewardIconUI icon)
        {
            icon.GameObject.Active = true;
            return icon;
        }
    }
}
