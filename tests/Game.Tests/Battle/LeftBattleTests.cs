using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Arena;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Battles;

/// <summary>The player goes elsewhere in the middle of a battle, past its own ways out.</summary>
public sealed class LeftBattleTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    [Fact]
    public void A_lost_battle_ends_with_its_screen_and_the_next_one_can_begin()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 5, 1, 3, player => player.Game.Dragons.ForEach(dragon => (dragon.Level, dragon.Tier) = (1, Math.Min(dragon.Tier, 1))));
        BattleWalks.Begin(_tourist).Play();
        BattleWalks.WaitForResult<BattleDefeatScreen>(_tourist);

        GoHome();
        _tourist.Tap("play");
        _tourist.WaitForPopup<DefeatRedirectionRosterPopupHandler>();
        _tourist.ClosePopups();
        _tourist.Tap("node3");
        _tourist.WaitFor<BattleInfoView>();
        var energy = Tourist.Player.GetResourceAmount(ResourceType.PuzzleEnergy);
        var next = BattleWalks.Begin(_tourist);
        Assert.Equal(energy - next.Battle.Model.SetupInfo.EnergyCost.Cost, Tourist.Player.GetResourceAmount(ResourceType.PuzzleEnergy));
    }

    [Fact]
    public void A_duel_that_is_left_is_lost_and_the_arena_lets_the_player_into_the_next()
    {
        _tourist.Arrive();
        _tourist.OpenArena();
        Fight();
        GoHome();
        _tourist.Until(() => ApplicationFacade.GetModel<ArenaModel>().BattleState == ArenaBattleState.NotInBattle);
        Assert.False(ArenaModel.Shared.LastOffensiveBattle()!.PlayerWon);

        _tourist.OpenArena();
        Fight();
        Assert.Equal(ArenaBattleState.InBattle, ApplicationFacade.GetModel<ArenaModel>().BattleState);

        void Fight()
        {
            _tourist.Tap("find");
            ArenaWalks.WaitForOpponent(_tourist);
            BattleWalks.Begin(_tourist);
        }
    }

    public void Dispose() => _tourist.Dispose();

    private void GoHome()
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        _tourist.WaitForPopup<FleePopupHandler>();
        _tourist.Tap("button");
        _tourist.WaitFor<HomeView>();
        Assert.False(ApplicationFacade.HasManager<BattleManager>());
        Assert.Empty(_tourist.Game.TakeErrors());
    }
}
