using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>The tiers that a prepared player has unlocked in every resource and scale line.</summary>
internal sealed class QuestsShare() : PlayerShare<List<string>>("questTiers")
{
    protected override void Apply(List<string> tierIds, Player player)
    {
        foreach (var line in player.Content.TieredQuests.GetTable<TieredQuestData>().Where(line => line.QuestType != TieredQuestType.Event))
        {
            player.Quests.State.UnlockedState[line.Id!] = [.. tierIds];
        }
    }
}
