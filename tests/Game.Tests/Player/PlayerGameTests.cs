using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Game.Tests.Backend;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Player;

/// <summary>The player's game over the real wire, with the real content.</summary>
public sealed class PlayerGameTests : IDisposable
{
    private readonly ServedGame _served = new();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public void Dispose() => _served.Dispose();

    [Fact]
    public void The_boot_fills_the_player_from_the_server()
    {
        Assert.Equal(5, Player.Dragons.Count);
        Assert.All(Player.Dragons.AllDragons, dragon => Assert.True(dragon.GetPowerRating() > 0 && dragon.MaxHp > 0));
        Assert.Equal(Player.Dragons.AllDragonUids, Player.GetCurrentlySelectedTeam().Dragons.Select(member => member.Uid));
        Assert.Equal(1, Player.GetCurrentLevel());
        Assert.True(Player.GetResourceAmount(ResourceType.Coin) > 0);
        Assert.Equal(Player.GetEnergyCapacity(ResourceType.PuzzleEnergy), Player.GetResourceAmount(ResourceType.PuzzleEnergy));
        Assert.True(Player.GetEggCapacity() > 0 && Player.GetRosterCapacity() >= Player.Dragons.Count);
        Assert.True(PostLoginHandler.PlayerConnectedToGame);
    }

    [Fact]
    public void Energy_comes_back_with_time_without_anybody_asking()
    {
        var full = Player.GetResourceAmount(ResourceType.PuzzleEnergy);
        StartBattle();
        var left = Player.GetResourceAmount(ResourceType.PuzzleEnergy);
        Assert.True(left < full);

        _served.Game.Stage.Clock.Advance(TimeSpan.FromMinutes(6));
        _served.Game.RunUntil(() => Player.GetResourceAmount(ResourceType.PuzzleEnergy) == left + 1);
        _served.Game.Stage.Clock.Advance(TimeSpan.FromDays(1));
        _served.Game.RunUntil(() => Player.GetResourceAmount(ResourceType.PuzzleEnergy) == full);
    }

    [Fact]
    public void Nothing_is_lost_when_both_sides_start_again()
    {
        StartBattle();
        _served.Ask(ServedGame.Backend.BattleEnd(Victory()));
        PlayerController.UpdatePlayerGame(_served.Ask(ServedGame.Backend.GetPlayerGame(new GetPlayerGameRequest())).Data);
        var (dragons, resources) = (Player.Dragons.AllDragonUids.ToList(), Player.CaptureResources());

        _served.Restart();

        Assert.Equal(dragons, Player.Dragons.AllDragonUids);
        Assert.Equal(resources, Player.CaptureResources());
    }

    [Fact]
    public void Missing_energy_is_sold_until_it_is_full()
    {
        var full = Player.GetResourceAmount(ResourceType.PuzzleEnergy);
        StartBattle();
        var left = Player.GetResourceAmount(ResourceType.PuzzleEnergy);
        var goesOn = false;

        ApplicationFacade.GetEventBus<UpsellEventBus>().CheckHasEnoughResources.Invoke(ResourceType.PuzzleEnergy, left + 1, () => goesOn = true, null);
        var offer = _served.WaitForPopup<UpsellPopupHandler>();
        Assert.Equal(full - left, offer.ResourceList[ResourceType.PuzzleEnergy]);
        offer.OnConfirm();
        _served.Game.RunUntil(() => goesOn);

        Assert.Equal(full, Player.GetResourceAmount(ResourceType.PuzzleEnergy));
    }

    [Fact]
    public void The_rules_of_an_alpha_are_shown_once_for_good()
    {
        Assert.False(Player.IsAlphaRuleSeen(DragonSpecies.Tidewarden));
        var answer = _served.Ask(ServedGame.Backend.AlphaRuleSeen(new AlphaRuleSeenRequest { AlphaSpecies = (int)DragonSpecies.Tidewarden }));
        Assert.Equal([nameof(DragonSpecies.Tidewarden)], answer.AlphaRulesSeen.Keys);
        _served.AskInVain(ServedGame.Backend.AlphaRuleSeen(new AlphaRuleSeenRequest { AlphaSpecies = 1 }));

        _served.Restart();

        Assert.True(Player.IsAlphaRuleSeen(DragonSpecies.Tidewarden));
        Assert.False(Player.IsAlphaRuleSeen(DragonSpecies.Stormcrown));
    }

    [Fact]
    public void Nothing_is_refreshed_during_a_battle()
    {
        var refreshes = 0;
        var sync = ApplicationFacade.GetModel<GameSyncModel>();
        sync.GameSyncData[GameSyncType.GuildInfo].Install(() => refreshes++);
        var battle = new BattleInstanceData(new Ombrel.Match3Engine.Random(1));
        ApplicationFacade.RegisterModel(new BattleModel(null!) { BattleInstanceData = battle });

        battle.Begin();
        sync.ForceSync(GameSyncType.GuildInfo);
        _served.Game.Stage.Run(seconds: 1);
        _served.Game.Stage.Run(seconds: 1);
        Assert.Equal(0, refreshes);

        battle.End(isVictory: true, alphaDamage: 0);
        _served.Game.RunUntil(() => refreshes == 1);
    }

    [Theory]
    [InlineData("egg")]
    [InlineData("roster")]
    public void Missing_room_is_sold_up_to_its_limit(string storage)
    {
        int GetRoom() => storage == "egg" ? Player.GetEggCapacity() - Player.GetResourceAmount(ResourceType.Egg) : Player.GetRosterCapacity() - Player.Dragons.Count;
        var checks = ApplicationFacade.GetEventBus<UpsellEventBus>();
        var (room, runes, goesOn) = (GetRoom(), Player.GetResourceAmount(ResourceType.Rune), 0);
        checks.CheckHasEnoughCapacity.Invoke(storage, room, () => goesOn++, null);
        Assert.Equal(1, goesOn);

        checks.CheckHasEnoughCapacity.Invoke(storage, room + 2, () => goesOn++, null);
        _served.WaitForPopup<UpsellPopupHandler>().OnConfirm();
        _served.Game.RunUntil(() => goesOn == 2);
        Assert.Equal(room + 2, GetRoom());
        Assert.Equal(runes - (2 * OrvaneConfig.GetCostForExtraStorage(storage)), Player.GetResourceAmount(ResourceType.Rune));

        var left = OrvaneConfig.GetMaxExtraStorage(storage) - 2;
        var isCanceled = false;
        checks.CheckHasEnoughCapacity.Invoke(storage, GetRoom() + left + 1, null, () => isCanceled = true);
        _served.WaitForPopup<ConfirmationPopupHandler>().OnConfirm();
        Assert.True(isCanceled);
        _served.AskInVain(ServedGame.Backend.UpsellBuyExtraStorage(new UpsellBuyExtraStorageRequest { StorageType = storage, Amount = left + 1 }));
    }

    private static BattleEndRequest Victory() =>
        new(new BattleEndData { BattleType = BattleType.Exploration, BattleId = "R1C1N1", IsPlayerVictory = true });

    private void StartBattle()
    {
        var battle = _served.Ask(ServedGame.Backend.GetBattle(new GetBattleRequest { Category = "1", BattleId = "R1C1N1" }));
        ApplicationFacade.GetEventBus<RefillEventBus>().UpdateBattleEnergies.Invoke(battle.UpdatedResources);
    }
}
