using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>The map battles of the first tutorial. The client begins them without asking and is believed; a node pays once all the same.</summary>
internal sealed class TutorialBattles : MapBattles
{
    public static bool IsInBasicTutorial(Player player) => player.Lessons.IsIn(Lessons.Basic);

    public override bool Covers(BattleType type) => false;

    public override bool BeginsUnannounced(Player player, BattleEndData result) => result.BattleType == BattleType.Exploration && IsInBasicTutorial(player);

    /// <summary>A node's first victory also brings what the next steps need. Dragons come as babies.</summary>
    public override RewardPayload End(Player player, StartedBattle battle, BattleEndData result)
    {
        var before = player.State.Exploration.CurrentNodeState;
        var rewards = base.End(player, battle, result);
        var isFirstVictory = before < NodeState.BattleWon && player.State.Exploration.CurrentNodeState == NodeState.BattleWon;
        if (!isFirstVictory || player.Lessons.GiveFor(battle.BattleId) is not { } gift)
        {
            return rewards;
        }

        gift.PlayerDragonsGiven.FindAll(dragon => player.KindOf(dragon).Species.CanBeTrained()).ForEach(dragon => DragonCare.MakeBaby(dragon));
        return RewardPayload.Add(rewards, gift);
    }
}
