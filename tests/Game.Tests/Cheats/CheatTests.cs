/*
 * Sends the cheats for account, roster, village, shops, missions, arena and time to a served game.
 * Ask stands for an order that must succeed and AskInVain for one that must be refused. Results
 * are read from the answer, from the player the server keeps, or, after a restart, from the game's
 * models, which shows that a change was saved. ChangeOnServer prepares states that a cheat is then
 * expected to undo. The constructor allows cheats, and one test withdraws that for a moment.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.LocalServices.Accounts;
using Kelvar.LocalServices.Features;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Cheats;

public sealed class CheatTests : IDisposable
{
    private const string Kind = "vansw_nightvane";

    private readonly ServedGame _served = new();

    public CheatTests() => _served.Game.Services.GameServer.World.AllowsCheats = true;

    private static ICheatBackend Cheats => ApplicationFacade.GetManager<ICheatBackend>();

    /// <summary>
    /// Read from the account at each access, so a check made after a cheat sees the player as the
    /// server has him by then.
    /// </summary>
    private SavedPlayer Kept => _served.Game.Services.GameServer.World.Accounts.Find(1)!.Player!;

    public void Dispose() => _served.Dispose();

    [Fact]
    public void Cheats_need_services_that_allow_them_and_mark_the_account_for_good()
    {
        var world = _served.Game.Services.GameServer.World;
        world.AllowsCheats = false;
        Assert.Contains("--cheats", _served.AskInVain(Cheats.SetPlayerData(Runes(999))).Message);
        world.AllowsCheats = true;
        // Cheats are allowed again, so this refusal is due to the negative amount. Neither of the
        // two refused orders may mark the account, which the next check confirms.
        _served.AskInVain(Cheats.SetPlayerData(Runes(-1)));
        Assert.False(world.Accounts.Find(1)!.IsCheater);

        _served.Ask(Cheats.SetPlayerData(Runes(999)));
        // The restart makes the models load again, so the 999 runes and the mark must come from
        // what was saved.
        _served.Restart();
        Assert.Equal(999, ApplicationFacade.GetModel<PlayerModel>().GetResourceAmount(ResourceType.Rune));
        Assert.True(ApplicationFacade.GetModel<LoginModel>().IsCheater);

        static CheatSetPlayerDataRequest Runes(int amount) => new() { Resources = [new() { Type = ResourceType.Rune, Amount = amount }] };
    }

    [Fact]
    public void Whatever_is_done_to_the_roster_the_player_keeps_a_team_of_his_own_dragons()
    {
        // Taken before the roster changes: ClearDragons below must leave as many dragons as the
        // first team has.
        var team = Kept.Game.TeamState.Teams[0].Dragons.Count;
        // Two refusals, one for a level out of range and one for an unknown dragon, come before
        // the order that is accepted.
        _served.AskInVain(Cheats.AddDragon(new() { Dragons = [new() { Id = Kind, Level = 9999, Tier = 1, AbilityRank = 1 }] }));
        _served.AskInVain(Cheats.AddDragon(new() { Dragons = [new() { Id = "nobody", Level = 1, Tier = 1, AbilityRank = 1 }] }));
        Assert.Contains(_served.Ask(Cheats.AddDragon(new() { Dragons = [new() { Id = Kind, Level = 9, Tier = 1, AbilityRank = 2 }] })).Dragons, dragon => dragon is { Id: Kind, AbilityRank: 2 });
        // Exactly the trust the dragon requires, which earns one more of its kind: one was added
        // above, so two are expected.
        var trust = DragonDatabase.Get().GetDragonById(Kind)!.RequiredTrust;
        Assert.Equal(2, _served.Ask(Cheats.GiveTrust(new() { DragonId = Kind, Amount = trust })).Dragons.Count(dragon => dragon.Id == Kind));

        // Lists the kind as given by the subscription. RemoveVipDragon then takes away both
        // dragons of that kind, including the one earned by trust.
        _served.ChangeOnServer(player => player.Game.SubscriptionData.DragonsGiven.Add(Kind));
        Assert.DoesNotContain(_served.Ask(Cheats.RemoveVipDragon(new())).Dragons, dragon => dragon.Id == Kind);
        Assert.Equal(team, _served.Ask(Cheats.ClearDragons(new())).Dragons.Count);

        // The new roster holds none of the old team's dragons, so the team has to be filled from
        // it. After the restart its single member is the dragon with the uid "only".
        _served.Ask(Cheats.SetDragons(new() { Dragons = [new() { Uid = "only", Id = Kind, Level = 1, Tier = 1, AbilityRank = 1 }] }));
        _served.Restart();
        Assert.Equal("only", ApplicationFacade.GetModel<PlayerModel>().GetTeam(0)!.Dragons.Single().Uid);
    }

    [Fact]
    public void Each_of_the_small_cheats_changes_what_it_names()
    {
        // The two lists belong together by position: the energy at index 0 gets the amount at
        // index 0. Coins are no energy, so the next order is refused.
        Assert.Equal(3, _served.Ask(Cheats.SetEnergy(new() { EnergiesToSet = [(int)ResourceType.PuzzleEnergy], NewAmount = [3] })).UpdatedResources.Single().Amount);
        _served.AskInVain(Cheats.SetEnergy(new() { EnergiesToSet = [(int)ResourceType.Coin], NewAmount = [3] }));
        Assert.Equal(EggRarity.Epic, _served.Ask(Cheats.AddEgg(new() { Rarity = "epic" })).EggData.Rarity);
        Assert.Equal(1, _served.Ask(Cheats.SetBreedingBoost(new())).BreedBoostIncrement);
        Assert.Equal(0, _served.Ask(Cheats.SetBreedingBoost(new() { ResetBreedingBoost = true })).BreedBoostIncrement);
        // A reward named twice is given twice: 5 runes each make 10. The video reward further down
        // names it once and gives 5.
        Assert.Equal(10, _served.Ask(Cheats.GiveRewards(new() { RewardGuids = ["found runes", "found runes"] })).Rewards.RawResourcesGiven[(int)ResourceType.Rune]);
        Assert.Equal(3, _served.Ask(Cheats.SetRunesCollector(new() { SubscriptionLevel = 3 })).SubscriptionData.SubscriptionLevel);

        // Prepares something for the cheats below to change back or use up: a running upgrade,
        // extra storage, a rule and a message already seen, a shop purchase, a tutorial and one
        // video view.
        _served.ChangeOnServer(player =>
        {
            player.Wallet[ResourceType.Coin] = 99_999;
            player.Wallet[ResourceType.Xp] = 5000;
            player.Wallet[ResourceType.VideoRwdHomeView] = 1;
            player.Village.StartUpgrade(BuildingType.Fishery);
            player.Game.CapacityState.ExtraVipRosterStorage = 5;
            player.Game.MiscellaneousData!.AlphaRulesSeen["any"] = true;
            player.State.Mail.Seen.Add("1");
            player.Shop.State.PvpPool.Add(new() { Id = "arena_1a", BuyCount = 1 });
            player.State.Tutorials.Add(new TutorialState { TutorialId = "Other" });
        });
        // The upgrade started above is finished at once and lifts the fishery from level 1 to 2;
        // the reset then brings it back to 1.
        Assert.Equal(2, _served.Ask(Cheats.CompleteBuildingsUpgrades(new())).BuildingsState.BuildingsLevels[BuildingType.Fishery]);
        Assert.Equal(1, _served.Ask(Cheats.ResetBuildings(new())).BuildingsState.BuildingsLevels[BuildingType.Fishery]);
        Assert.Equal(0, _served.Ask(Cheats.RemoveVipExtraStorage(new())).CapacityStorage.ExtraVipRosterStorage);
        Assert.Empty(_served.Ask(Cheats.RestockPvpShop(new())).ShopState.PvpPool);
        // The answer is not looked at here, so the effect is checked on the player the server
        // keeps.
        _served.Ask(Cheats.UnreadMessage(new()));
        Assert.Empty(Kept.Mail.Seen);
        _served.Ask(Cheats.ResetAlphaRules(new()));
        Assert.Empty(Kept.Game.MiscellaneousData!.AlphaRulesSeen);
        // The tutorial added above gives Assert.All something to look at, since it passes on an
        // empty list.
        Assert.All(_served.Ask(Cheats.SetTutorial(new() { NewTutorialState = 2 })).TutorialStateList, state => Assert.Equal(TutorialOverallState.Done, state.OverallState));
        Assert.Equal(
            ErrorType.RewardVideoCheatRewardGuidNotValid,
            _served.AskInVain(Cheats.CheatConsumeRewardVideoResource(new() { PlacementId = "HomeView", RewardGuid = "nothing" })).ErrorType);
        Assert.Equal(5, _served.Ask(Cheats.CheatConsumeRewardVideoResource(new() { PlacementId = "HomeView", RewardGuid = "found runes" })).Rewards!.RawResourcesGiven[(int)ResourceType.Rune]);

        // A copy, because changing the server's own state here would make the last check pass
        // without the cheat doing anything.
        var place = Kept.Exploration.GetCopy();
        place.CurrentNodeIndex = 999;
        _served.AskInVain(Cheats.SetExploration(new() { CheatExplorationState = place }));
        place.CurrentNodeIndex = 2;
        _served.Ask(Cheats.SetExploration(new() { CheatExplorationState = place }));
        Assert.Equal(2, Kept.Exploration.CurrentNodeIndex);

        _served.Ask(ServedGame.Backend.SendRequest(new GetPlayerMissionsRequest()));
        Assert.Equal(MissionType.DragonHatch, _served.Ask(Cheats.SetMission(new() { MissionType = (int)MissionType.DragonHatch })).UpdatedMissions[0].MissionType);
        Assert.NotEqual(MissionType.DragonHatch, _served.Ask(Cheats.RerollMission(new())).UpdatedMissions[0].MissionType);
        // Without FullComplete the mission still can't be claimed; with it the same claim goes
        // through.
        _served.Ask(Cheats.CompleteMissions(new()));
        _served.AskInVain(ServedGame.Backend.SendRequest(new ClaimMissionRequest()));
        _served.Ask(Cheats.CompleteMissions(new() { FullComplete = true }));
        _served.Ask(ServedGame.Backend.SendRequest(new ClaimMissionRequest()));
    }

    [Fact]
    public void The_arenas_cheats_set_a_standing_and_an_opponent_who_can_be_attacked()
    {
        _served.AskInVain(Cheats.SetArenaData(new() { TrophyCount = -1 }));
        _served.AskInVain(Cheats.SetArenaData(new() { ArenaStanding = 99 }));
        var answer = _served.Ask(Cheats.SetArenaData(new() { ArenaStanding = (int)ArenaStanding.Gold1, CurrentWinStreak = 4, ProtectionTimestamp = 5, OverwriteDefenseTeam = true }));
        // The order named a standing and no trophy count, so the server had to choose one. Looking
        // the standing up again by that count must lead back to Gold1, and the season's high score
        // must equal it.
        var trophies = answer.UpdatedResource!.Find(resource => resource.Type == ResourceType.Trophy)!.Amount;
        Assert.Equal(ArenaStanding.Gold1, ArenaDatabase.Get().GetStandingByTrophyCount(trophies));
        Assert.Equal((4, 5, trophies), (answer.ArenaPrivateData.CurrentWinStreak, answer.ArenaRemoteData.ProtectionTimestamp, answer.ArenaRemoteData.HighScoreSeason));
        Assert.NotEmpty(answer.ArenaPrivateData.DefensiveTeam);

        var world = _served.Game.Services.GameServer.World;
        // Neighbours under protection are passed over, so that the opponent is one who can be
        // attacked.
        var rival = world.Neighbours.All.First(neighbour => !Rival.Find(neighbour.Id, world)!.IsProtected);
        Assert.Equal(rival.Id, _served.Ask(Cheats.Matchmaking(new() { AccountId = rival.Id })).PrivateArenaData!.MatchmakingData!.OpponentId);
        // Account 1 is the player himself, who can't be his own opponent.
        _served.AskInVain(Cheats.Matchmaking(new() { AccountId = 1 }));
        Assert.Null(_served.Ask(Cheats.Matchmaking(new() { ActiveBattle = false })).PrivateArenaData!.MatchmakingData);
    }

    [Fact]
    public void Moved_time_is_the_same_for_game_and_server_and_outlives_both()
    {
        // Three days are far more than the tolerances below, so an offset that got lost can't pass
        // for a small difference between clocks.
        const long Offset = 3 * TimeModel.DaysToMsLong;
        _served.Ask(Cheats.SetTimeOffset(new() { TimeOffset = Offset }));
        _served.Restart();

        var world = _served.Game.Services.GameServer.World;
        // Now and ClockTime are read one after the other, so the clock may advance between them; a
        // second is allowed for that.
        Assert.Equal(Offset, world.Now - world.ClockTime, tolerance: 1000.0);
        Assert.Equal(world.Now, ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp, tolerance: 60_000.0);
    }
}
