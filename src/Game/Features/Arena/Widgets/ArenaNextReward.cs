using Kelvar.Data;
using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>How far it is to the next reward of the trophy road, so that every duel brings the player visibly nearer.</summary>
public sealed partial class ArenaNextReward : Component
{
    [Authored] private Slider _way;
    [Authored] private Label _missing;
    [Authored] private RewardIconUI _reward;
    [Authored] private Label _league;

    private int _start;
    private int _goal;

    /// <param name="best">The most trophies that the player has had in this season: no reward comes twice.</param>
    public void Aim(int best)
    {
        var steps = ArenaDatabase.Get().GetStandings() ?? [];
        var next = steps.LastOrDefault(step => step.TrophyCount > best);
        GameObject.Active = next != null;
        if (next == null)
        {
            return;
        }

        _start = steps.Find(step => step.TrophyCount <= best)?.TrophyCount ?? 0;
        _goal = next.TrophyCount;
        _way.MaxValue = _goal - _start;
        ShowReward(next);
    }

    /// <summary>The league is the next for what the player has now: unlike the reward, it comes again after defeats.</summary>
    public void Show(int trophies)
    {
        _way.Value = Math.Max(trophies - _start, 0);

        // The bar begins at the last reward, so beside the goal itself it would look far too empty.
        _missing.Text = trophies < _goal ? Localization.Format("arena_next_reward", _goal - trophies) : "";
        _league.Text = ArenaModel.GetNextStanding(trophies) is { } league ? Tell(league, trophies) : "";
    }

    /// <summary>While a league is being celebrated, the next one would be taken for it.</summary>
    public void Welcome(ArenaStanding league) => _league.Text = Localization.Format("arena_new_league", ArenaModel.GetStandingLoc(league));

    /// <summary>One that comes at another number than the reward needs its own, or the reward's would be taken for it.</summary>
    private string Tell(ArenaStandingData league, int trophies)
    {
        var name = ArenaModel.GetStandingLoc(league.Standing);
        return league.TrophyCount == _goal ? Localization.Format("arena_next_league", name) : Localization.Format("arena_league_in", name, league.TrophyCount - trophies);
    }

    private void ShowReward(ArenaStandingData step)
    {
        _reward.ResetImage();
        if (ArenaUtil.GetChest(step) is { } chest)
        {
            _reward.SetupChest(chest.AdditionalData, step.RewardGuid!);
        }
        else if (RewardsDatabase.Get().FlattenRewards(step.RewardGuid).Keys.FirstOrDefault()?.GetComponent<ResourceRewardData>() is { } resource)
        {
            _reward.SetupResource(resource.ResourceType);
        }
    }
}
