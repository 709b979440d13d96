using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Battles;
using Kelvar.LocalServices.Features;
using OmbrelNet.Matchmaking;
using Zodireru.Mvc;
using static Kelvar.ArenaMatchmakingState;

namespace Kelvar.Game.Tests.Arena;

/// <summary>The search and the duel while connections break.</summary>
public sealed class ArenaConnectionTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public ArenaConnectionTests()
    {
        _tourist.Arrive();
        _tourist.OpenArena();
        _tourist.Tap("find");
        ArenaWalks.WaitForOpponent(_tourist);
    }

    private static ArenaModel Model => ApplicationFacade.GetModel<ArenaModel>();

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void The_search_ends_with_an_opponent_wherever_a_connection_is_cut()
    {
        Assert.Single(_tourist.World.Online.SidesWith<MatchmakingQueue>());
        foreach (var step in new[] { RerollWaitForMatchmaking, RerollMatchmaking, RequestOpponent })
        {
            RerollAndCutAt(step, ApplicationFacade.GetService<OfflineMatchmaking>()!.Disconnect);
            RerollAndCutAt(step, () => _tourist.Game.KillServices()());
        }
    }

    [Fact]
    public void A_duel_survives_a_new_login_and_is_left_when_the_server_has_counted_it_as_lost()
    {
        var fight = BattleWalks.Begin(_tourist);
        fight.Play(moves: 1);
        var logins = 0;
        ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess.Connect(() => logins++);
        _tourist.Game.KillServices()();
        Await(() => logins > 0);
        fight.Rest();
        fight.Play(moves: 1);
        Assert.Equal((ArenaBattleState.InBattle, 0), (Model.BattleState, ApplicationFacade.GetManager<AuthorityManager>().RollBacks));

        _tourist.World.ChangePlayer(1, player => ArenaClock.SetDeadline(player, player.Now));
        _tourist.World.Due.CatchUp();
        Await(() => Tourist.Screen.CurrentView is ArenaView);
        _tourist.WaitForPopup<ArenaWinStreakUpsellPopupHandler>().OnNoButtonPressed();
        ArenaWalks.Rest(_tourist);
        _tourist.Until(() => Model.MatchmakingState == MatchmakingDone && ArenaModel.Own.MatchmakingData != null);
        Assert.Equal((1845 + ArenaModel.Shared.BattleHistory[0].TrophiesPlayer, 4), (ArenaModel.Trophies, Tourist.Player.GetResourceAmount(ResourceType.PvPEnergy)));
        Assert.True(ArenaModel.Trophies < 1845);
    }

    private void RerollAndCutAt(ArenaMatchmakingState step, Action cut)
    {
        var (events, isCut) = (ApplicationFacade.GetEventBus<ArenaEventBus>(), false);
        events.DisconnectMatchmaking.Invoke();
        Model.MatchmakingStateMachine.OnStateChanged += Watch;
        events.OnMatchmakingReroll.Invoke();
        Await(() => isCut && Model.MatchmakingState == MatchmakingDone);
        Model.MatchmakingStateMachine.OnStateChanged -= Watch;
        _tourist.World.ChangePlayer(1, player => Assert.Equal(player.Arena.Own.MatchmakingData?.OpponentId, ArenaModel.Own.MatchmakingData!.OpponentId));

        void Watch(object? sender, StateMachineEventArgs change)
        {
            if (change.Id == (int)step && !isCut)
            {
                isCut = true;
                cut();
            }
        }
    }

    /// <summary>The player confirms whatever he is told meanwhile.</summary>
    private void Await(Func<bool> condition) => _tourist.Game.RunUntil(() =>
    {
        Tourist.Screen.ContextRoot!.GetComponentsInChildren<ErrorPopupHandler>().Find(popup => popup.IsOpen)?.ClosePopup();
        return condition();
    }, pace: 10);
}
