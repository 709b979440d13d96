using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Roster;
using Kelvar.Game.Tests.Shop;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Quests;

public sealed class LateQuestAnswerTests : IDisposable
{
    private const string Lantern = "lantern_night";

    private readonly Tourist _tourist = new("veteran");

    private static TieredQuestsModel Quests => ApplicationFacade.GetModel<TieredQuestsModel>();

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void A_line_that_begins_anew_late_takes_no_battle_of_another_line_away()
    {
        _tourist.Arrive();
        _tourist.Restart(meanwhile: static player =>
        {
            player.Quests.Start(Lantern);
            player.Quests.Find(Lantern)!.TierStates[0].CompletionCount = 1;
        });
        _tourist.OpenQuests();
        var answers = new TaskCompletionSource();
        _tourist.World.Doorkeeper = command =>
        {
            if (command == "n.tieredquests.reset")
            {
                answers.Task.Wait(TimeSpan.FromMinutes(1));
            }
        };
        var (events, coins) = (ApplicationFacade.GetEventBus<TieredQuestsEventBus>(), Quests.GetTieredQuestStateById("quest_coins")!);
        events.ResetEventProgress.Invoke(Quests.GetTieredQuestStateById(Lantern)!);
        _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
        _tourist.Stage.Run(seconds: 1);
        events.GoToQuestBattle.Invoke(coins, coins.TierStates[0].TierId, 1);
        _tourist.Until(() => Tourist.Screen.CurrentView is BattleInfoView);
        _tourist.Stage.Run(seconds: 1);
        _tourist.Tap("action");
        answers.SetResult();

        new Fight(_tourist).Play();
        BattleWalks.WaitForResult<BattleVictoryScreen>(_tourist);
        Assert.Equal(0, Quests.GetTieredQuestStateById(Lantern)!.TierStates[0].CompletionCount);
    }

    [Fact]
    public void A_line_that_begins_anew_after_a_trip_for_runes_is_seen_to()
    {
        _tourist.Arrive();
        _tourist.Restart(meanwhile: static player =>
        {
            player.Quests.Start(Lantern);
            player.Quests.Find(Lantern)!.TierStates[0].CompletionCount = 1;
            player.Wallet[ResourceType.Rune] = 0;
        });
        _tourist.OpenQuests();
        _tourist.Tap("lines/reset");
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        _tourist.Tap("button");
        _tourist.WaitForPopup<UpsellPopupHandler>();
        _tourist.Tap("buy");
        _tourist.Pay();
        _tourist.SeeRewards();
        _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();

        _tourist.Until(() => _tourist.FindAll("lines/reset").Count == 0);
    }

    [Fact]
    public void A_refresh_that_is_late_keeps_no_line_from_being_started()
    {
        _tourist.Arrive();
        _tourist.OpenQuests();
        var (answers, isAsked) = (new TaskCompletionSource(), false);
        _tourist.World.Doorkeeper = command =>
        {
            if (command == "n.tieredquests.get")
            {
                isAsked = true;
                answers.Task.Wait(TimeSpan.FromMinutes(1));
            }
        };
        ApplicationFacade.GetModel<GameSyncModel>().ForceSync(GameSyncType.TieredQuests);
        _tourist.Until(() => isAsked);
        _tourist.Tap("lines/start");
        answers.SetResult();

        _tourist.Until(static () => Quests.GetTieredQuestStateById(Lantern)!.Started);
    }
}
