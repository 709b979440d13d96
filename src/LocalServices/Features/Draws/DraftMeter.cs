using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Counts the runes that are spent on draws, and pays for them when it is full or its time is over. Then the next meter begins, with the runes that were too many.</summary>
public sealed class DraftMeter(Player player)
{
    /// <summary>
    /// The step of a newcomer, who sees no meter. An empty one would only ask him for runes and press him for time, so his points are saved up, and the
    /// first meter comes with the first reward that they have earned.
    /// </summary>
    public const int BeforeFirst = -1;

    public DraftMeterStateData State => player.Draws.State.DraftMeter;

    /// <summary>None while the meter is switched off.</summary>
    public DraftMeterData? Current => GetMeter(State.CurrentCycleStep);

    internal List<string> Cycle => player.Content.Options.DraftConfig?.DraftDispatch ?? [];

    /// <summary>An empty meter has nothing to lose: its time begins anew without a word.</summary>
    public void KeepGoing()
    {
        if (State.CurrentCycleStep != BeforeFirst && (Current == null || (State.DraftMeterPoints == 0 && State.ExtraRewardEndTimestamp <= player.Now)))
        {
            Begin(State.CurrentCycleStep);
        }
    }

    public void Fill(int runes)
    {
        if (State.CurrentCycleStep == BeforeFirst)
        {
            SaveUp(runes);
            return;
        }

        KeepGoing();
        if (Current?.IsBurnt(State, player.Now) == true)
        {
            Begin(State.CurrentCycleStep + 1);
        }

        State.DraftMeterPoints += Current == null ? 0 : runes;
    }

    /// <param name="times">How often each reward is paid.</param>
    public RewardPayload Claim(int times = 1)
    {
        if (Current is not { } meter || !meter.IsClaimable(State, player.Now))
        {
            throw new CommandException("The meter is neither full nor over.", ErrorType.DraftMeterNotReadyToClaim);
        }

        var earned = meter.GetEarnedRewards(State.DraftMeterPoints);
        var surplus = Math.Max(State.DraftMeterPoints - meter.GetTopPoints(), 0);
        Begin(State.CurrentCycleStep + 1);
        State.DraftMeterPoints = surplus;
        player.Rewards.Source = RewardSource.Shop;
        return earned.SelectMany(reward => Enumerable.Repeat(reward, times)).Select(reward => player.Rewards.Give(reward)).Aggregate(new RewardPayload(), RewardPayload.Add);
    }

    private void SaveUp(int runes)
    {
        var saved = State.DraftMeterPoints + runes;
        if (GetMeter(0)?.GetEarnedRewards(saved).Count > 0)
        {
            Begin(0);
        }

        State.DraftMeterPoints = saved;
    }

    private DraftMeterData? GetMeter(int step) => player.Content.Drafts.GetDraftMeterDataById(Cycle.ElementAtOrDefault(step));

    private void Begin(int step)
    {
        (State.CurrentCycleStep, State.DraftMeterPoints) = (step % Math.Max(Cycle.Count, 1), 0);
        State.ExtraRewardEndTimestamp = player.Now + ((Current?.TimerInDays ?? 0) * TimeSpan.MillisecondsPerDay);
    }
}
