/*
 * Plan, PayContinue and End are the steps of one quest battle, joined by player.State.QuestStake.
 * Plan checks that the battle may be fought and stores the stake; the other two read it, because
 * the board may have replaced the line before the battle is over. A line counts as the same one
 * only while its EndTimestamp equals the stake's LineEnd. If they differ, a victory still gives
 * its reward, but the counts of the newer line stay untouched.
 */
using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Which battle of a quest line the player is in. It pays also when its line ends before it does.</summary>
public sealed record QuestStake(long LineEnd, TieredQuestCompletionState Completion);

/// <summary>The next battle of a tier. The request names the line as its category and the tier as its battle.</summary>
internal sealed class QuestBattles : BattleKind
{
    public override bool Covers(BattleType type) => type == BattleType.TieredQuest;

    public override BattlePlan Plan(Player player, GetBattleRequest request)
    {
        var (content, line) = (player.Content.TieredQuests, player.Quests.FindRunning(request.Category));
        var tier = line.TierStates.Find(tier => tier.TierId == request.BattleId);
        // The tests run in order and bind next, enemies and economy for the code below. An unknown
        // tier, or one without a next completion, is refused before IsUnlocked is asked about it.
        if (!line.Started || tier?.GetNextCompletion() is not { } next || !player.Quests.IsUnlocked(line, tier)
            || player.Content.FindQuestBattles(next.BattleGuid)?.BattleDataList?.ElementAtOrDefault(next.BattleIndex) is not { } enemies
            || content.GetTieredQuestEconomyDataByGuid(next.EconomyGuid) is not { } economy)
        {
            throw QuestBoard.Refuse($"No battle waits in the tier {request.BattleId} of {line.QuestId}.");
        }

        // Only a completion that the content marks as IsVip asks for a subscription; one without
        // completion info passes.
        if (content.GetTieredQuestById(line.QuestId)?.GetCompletionInfo(tier.TierId, next.CompletionId) is { IsVip: true } && !player.Game.SubscriptionData.IsSubscribed())
        {
            throw QuestBoard.Refuse("This battle is for members.");
        }

        // Stored after the last refusal, so a refused request leaves the earlier stake as it was.
        player.State.QuestStake = new QuestStake(line.EndTimestamp, next);
        return new BattlePlan(BattleType.TieredQuest, line.QuestId, tier.TierId, enemies, new BattleModel.BattleEnergyCost(ResourceType.PuzzleEnergy, economy.EnergyCost))
        {
            Promised = player.Content.Rewards.GetEntityByName(economy.RewardId),
        };
    }

    /// <summary>A battle that outlasts its line goes on by that line's terms, and leaves the next one alone.</summary>
    public override void PayContinue(Player player, StartedBattle battle, ContinueBattleResponse answer)
    {
        // A line that ends at 1000 is last open at 999, so a continue at 1200 looks up the rules
        // of 999. Without a stake the end is long.MaxValue, and the present time decides.
        var end = player.State.QuestStake?.LineEnd ?? long.MaxValue;
        var rules = QuestEvent.FindAt(Math.Min(player.Now, end - 1), player, battle.Category);
        if (rules is { CanBeContinued: false })
        {
            throw QuestBoard.Refuse($"A battle of {battle.Category} that is lost is lost.");
        }

        var line = player.Quests.Find(battle.Category) is { } known && known.EndTimestamp == end ? known : null;
        var cost = player.Content.GetContinueCost(line ?? player.Content.TieredQuests.CreateEnded(battle.Category), rules?.ContinueCurveId);
        player.Wallet.Spend(ResourceType.Rune, cost, ErrorType.BattleContinueNotEnoughRunes);
        line?.ContinueCount += 1;
        answer.TieredQuestStateData = player.Quests.State;
    }

    public override RewardPayload End(Player player, StartedBattle battle, BattleEndData result)
    {
        if (!result.IsPlayerVictory || player.State.QuestStake is not var (lineEnd, completion))
        {
            return new RewardPayload();
        }

        // A win counts only if it is the next in order: with a CompletionCount of 1, completion 2
        // raises it to 2, and completion 2 once more would change nothing.
        if (player.Quests.Find(battle.Category) is { } line && line.EndTimestamp == lineEnd
            && line.TierStates.Find(tier => tier.TierId == battle.BattleId) is { } tier && tier.CompletionCount + 1 == completion.CompletionId)
        {
            tier.CompletionCount++;
        }

        // The line may have begun anew meanwhile, but its tiers are opened for good.
        player.Quests.OpenNextTier(battle.Category, battle.BattleId, completion.CompletionId);

        var content = player.Content.TieredQuests;
        var team = battle.Team.OfType<PlayerDragonData>().Select(player.KindOf).ToList();
        var bonus = content.GetChallengeDataByEntityGuid(completion.ChallengeGuid)?.IsMetBy(team) == true
            ? content.GetTieredQuestById(battle.Category)?.GetCompletionInfo(battle.BattleId, completion.CompletionId)?.ChallengeRewardId
            : null;
        player.Rewards.Source = RewardSource.Battle;
        return RewardPayload.Add(player.Rewards.Give(content.GetTieredQuestEconomyDataByGuid(completion.EconomyGuid)?.RewardId), player.Rewards.Give(bonus));
    }

    public override void Describe(Player player, BattleEndResponse answer) => answer.TieredQuestStateData = player.Quests.State;
}
