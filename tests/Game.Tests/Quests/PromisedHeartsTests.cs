using Kelvar.Data;
using Kelvar.LocalServices.Features;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Quests;

public sealed class PromisedHeartsTests : IDisposable
{
    private const string Lantern = "lantern_night";
    private const string Dragon = "twisw_gloamtail";

    private readonly Tourist _tourist = new("veteran");

    public void Dispose() => _tourist.Dispose();

    /// <summary>Battles for members bring some, too.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_quest_holds_the_hearts_that_this_player_can_win(bool isMember)
    {
        _tourist.Arrive();
        _tourist.Change(player =>
        {
            player.Game.SubscriptionData.State = isMember ? 1 : 0;
            player.Quests.State.EarlyAccessList.Add(player.Quests.Find(Lantern)!.QuestId);
            player.Quests.Start(Lantern);
        });
        var promised = ApplicationFacade.GetModel<TieredQuestsModel>().GetHeartsToCome(Dragon);

        Assert.True(promised > 0);
        _tourist.Change(player => Assert.Equal(promised, FindOpenBattles(player).Sum(battle => Win(player, battle))));
    }

    private static IEnumerable<TieredQuestCompletionInfo> FindOpenBattles(KeptPlayer player) =>
        from tier in player.Quests.Find(Lantern)!.TierStates
        from battle in tier.CompletionStates
        let info = player.Content.TieredQuests.GetTieredQuestById(Lantern)!.GetCompletionInfo(tier.TierId, battle.CompletionId)
        where !info.IsVip || player.Game.SubscriptionData.IsSubscribed()
        select info;

    /// <returns>The hearts that it brings.</returns>
    private static int Win(KeptPlayer player, TieredQuestCompletionInfo battle) => player.Rewards
        .Give(player.Content.Rewards.GetEntityByName(player.Content.TieredQuests.GetTieredQuestEconomyById(battle.TieredQuestEconomyId)!.RewardId)!)
        .RawTrustsGiven.GetValueOrDefault(Dragon);
}
