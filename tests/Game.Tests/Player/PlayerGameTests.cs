/*
 * Boots the game against a served backend and checks that the client's models and the server's
 * state agree. Most tests follow one pattern: change the server's player or send a request, fetch
 * or let time run, then read the models. State that arrives unasked is awaited with RunUntil, time
 * that must pass is skipped with Leap, and what has to be kept is checked after Restart. A few
 * tests set the models directly to try out their rules on seasons, offers and battles.
 */
using System.Text.Json;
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

    /// <summary>
    /// Looked up on each access, so that after a restart it gives the model then in use and not one
    /// from before.
    /// </summary>
    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public void Dispose() => _served.Dispose();

    [Fact]
    public void The_boot_fills_the_player_from_the_server()
    {
        Assert.Equal(5, Player.Dragons.Count);
        Assert.All(Player.Dragons.AllDragons, dragon => Assert.True(dragon.GetPowerRating() > 0 && dragon.MaxHp > 0));
        // Compares the order too: the selected team holds all the dragons in the order of the
        // roster.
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
        // Starting a battle costs energy, which makes the room that the time then fills again.
        ServedBattles.Start(_served);
        var left = Player.GetResourceAmount(ResourceType.PuzzleEnergy);
        Assert.True(left < full);

        // Six minutes bring back exactly one. The whole day that follows is far more than is
        // needed and shows that the refill ends at the full amount.
        _served.Leap(TimeSpan.FromMinutes(6));
        _served.Game.RunUntil(() => Player.GetResourceAmount(ResourceType.PuzzleEnergy) == left + 1);
        _served.Leap(TimeSpan.FromDays(1));
        _served.Game.RunUntil(() => Player.GetResourceAmount(ResourceType.PuzzleEnergy) == full);
    }

    [Fact]
    public void Energy_that_came_during_a_sleep_which_the_system_does_not_count_is_there_before_anybody_buys_it()
    {
        var full = Player.GetResourceAmount(ResourceType.PuzzleEnergy);
        ServedBattles.Start(_served);
        var clock = _served.Game.Stage.Clock;
        clock.Set(TimeSpan.FromDays(1));
        // Taken after the jump, so the range below measures only how long the game needs to notice
        // it once awake. At most 15 seconds are allowed.
        var awake = clock.GetTimestamp();

        _served.Game.RunUntil(() => Player.GetResourceAmount(ResourceType.PuzzleEnergy) == full);

        Assert.InRange(clock.GetElapsedTime(awake).TotalSeconds, 0, 15);
    }

    [Fact]
    public void Nothing_is_lost_when_both_sides_start_again()
    {
        // A won battle moves the player away from the state of a new account, which a restart
        // could restore without having kept anything.
        ServedBattles.Win(_served);
        var pair = new PlayerTeamData { Dragons = [.. Player.GetTeam(0).Dragons.Take(2)] };
        _served.Ask(ServedGame.Backend.SaveTeam(new SaveDragonTeamsRequest { Teams = [Player.GetTeam(0), pair] }));
        _served.Ask(ServedGame.Backend.UpsellBuyExtraStorage(new UpsellBuyExtraStorageRequest { StorageType = "egg", Amount = 2 }));
        _served.ChangeOnServer(player =>
        {
            player.Game.TrustPoints.Add(new TrustPointsData { DragonId = "saiwi_goldstay", Points = 7 });
            player.Game.Breeding.BreedingBoostIncrement = 3;
            player.Game.DraftsStateData!.DraftMeter.DraftMeterPoints = 9;
            player.Videos.End(PlacementCategory.HomeView.Value);
        });
        // Brings the changes made on the server into the models. Without it the description taken
        // before the restart would lack them and differ from the one after.
        _served.Ask(ServedGame.FetchPlayer());
        var before = Describe();

        _served.Restart();

        // Both are JSON texts, so the comparison goes through the contents and does not depend on
        // the objects being the same.
        Assert.Equal(before, Describe());
        Assert.Equal((2, 2, 7), (Player.GetTeam(1).Dragons.Count, Player.CapacityState!.ExtraEggStorage, Player.GetTrustPoints("saiwi_goldstay")));
        Assert.Equal(3, ApplicationFacade.GetModel<BreedingModel>().GetLatestBoostState().BreedingOddsBoost);
        Assert.Equal(9, ApplicationFacade.GetModel<DraftsModel>().DraftsStateData!.DraftMeter.DraftMeterPoints);
        // Follows from the call to Videos.End above: a video that was watched but not collected is
        // still there to collect.
        Assert.Equal(RewardVideoPlacementState.ReadyToCollect, ApplicationFacade.GetModel<RewardVideoModel>().GetStateForPlacement(PlacementCategory.HomeView));

        static string Describe() => JsonSerializer.Serialize(new object?[]
        {
            Player.Dragons.AllDragons, Player.Dragons.OwnedDragons, Player.CaptureResources(), Player.GetTeams(), Player.BuildingsState,
            Player.Buildings, Player.ShopState, ApplicationFacade.GetModel<AccountModel>(),
        });
    }

    [Fact]
    public void The_teams_of_the_first_tutorial_outlast_a_full_state()
    {
        ApplicationFacade.GetModel<TutorialsModel>().UpdateTutorialStates(
            [new TutorialState { TutorialId = TutorialsModel.BasicTutorialId, OverallState = TutorialOverallState.Started }]);
        // Empties the team on the client only; the server still has all five dragons in it.
        Player.SetTeam(new PlayerTeamData(), 0);

        _served.Ask(ServedGame.FetchPlayer());

        // The full state must not overwrite the client's team while the basic tutorial runs. What
        // the server sent is kept apart in ServerTeams.
        Assert.Equal((0, 5), (Player.GetTeam(0).Dragons.Count, Player.ServerTeams[0].Dragons.Count));
    }

    [Fact]
    public void A_dragon_that_leaves_a_team_leaves_it_on_the_server_too()
    {
        _served.Ask(ServedGame.FetchPlayer());
        var team = Player.GetTeam(0).Dragons;
        // SaveTeams takes no arguments, so the change has to be made in the very list that the
        // model gives out.
        team.RemoveAt(0);

        ApplicationFacade.GetEventBus<ZazAvadadEventBus>().SaveTeams.Invoke();
        // Lets the save reach the server first. A fetch that overtook it would bring back the old
        // team.
        _served.CatchUp();
        _served.Ask(ServedGame.FetchPlayer());

        Assert.Equal(team.Select(member => member.Uid), Player.GetTeam(0).Dragons.Select(member => member.Uid));
    }

    [Fact]
    public void A_new_level_arrives_unasked_with_its_gift_and_its_tutorials()
    {
        var runes = Player.GetResourceAmount(ResourceType.Rune);
        _served.ChangeOnServer(player =>
        {
            // One point short of level 2, so whatever experience the win gives is enough to cross
            // the line.
            player.Wallet[ResourceType.Xp] = PlayerModel.GetXpForLevel(2) - 1;
            player.Lessons.Set(TutorialsModel.HatcheryTutorialId, TutorialOverallState.NotStarted);
        });

        ServedBattles.Win(_served);
        // No fetch is made after the win, so the new level has to come by itself.
        _served.Game.RunUntil(() => Player.GetCurrentLevel() == 2);

        Assert.True(Player.GetResourceAmount(ResourceType.Rune) > runes);
        Assert.Equal(5, Player.GetTeam(0).Dragons.Count);
        Assert.True(ApplicationFacade.GetModel<TutorialsModel>().IsTutorialDue());
    }

    [Fact]
    public void Rerolls_of_the_arena_come_back_with_time()
    {
        // The limit is raised on the client and on the server alike, as each has its own copy of
        // the options.
        OrvaneConfig.LoadedConfig!.ArenaConfig!.MaxRerollCapacity = 3;
        _served.ChangeOnServer(player =>
        {
            player.Content.Options.ArenaConfig!.MaxRerollCapacity = 3;
            player.Game.ArenaPrivateData = new ArenaData.PrivateData();
        });
        _served.Ask(ServedGame.FetchPlayer());
        // The countdown must have begun before the leap, or the time skipped would count for
        // nothing.
        _served.Game.RunUntil(() => Player.ArenaData.Private?.RerollTimestamp > 0);

        // These 125 minutes bring two rerolls. The limit is three, so the number comes from the
        // time passed and not from the cap.
        _served.Leap(TimeSpan.FromMinutes(125));
        _served.Game.RunUntil(() => Player.GetResourceAmount(ResourceType.ArenaReroll) == 2);
    }

    [Fact]
    public void The_rank_in_the_arena_is_that_of_the_last_season_until_its_end_is_confirmed()
    {
        var (arena, now) = (ApplicationFacade.GetModel<ArenaModel>(), ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp);
        // No season is known yet, and -1 stands for having no rank.
        Assert.Equal(-1, Player.GetPlayerRankInLeaderboard());
        // The player is second in the season that has just ended and first in the new one, so the
        // rank tells which list was used.
        arena.PreviousSeasonData = new() { SeasonEnd = now - 1, TopPlayers = [new() { Id = 5 }, new() { Id = 1 }] };
        arena.SeasonData = new() { SeasonStart = now, SeasonDownTime = now + TimeModel.DaysToMsLong, SeasonEnd = long.MaxValue, TopPlayers = [new() { Id = 1 }] };
        Assert.Equal((ArenaSeasonState.Unclaimed, 2), (arena.GetSeasonState(), Player.GetPlayerRankInLeaderboard()));

        // Matches the end of the previous season exactly, which confirms it and lets the new
        // season count.
        Player.ArenaData.Private = new() { ClaimedSeasonEnd = now - 1 };
        Assert.Equal((ArenaSeasonState.Active, 1), (arena.GetSeasonState(), Player.GetPlayerRankInLeaderboard()));
        // One millisecond decides: with the down time just ahead the season is pending, and once
        // it is reached the season is unclaimed. The rank stays 1, since the earlier season has
        // been confirmed.
        arena.SeasonData.SeasonDownTime = now + 1;
        Assert.Equal(ArenaSeasonState.Pending, arena.GetSeasonState());
        arena.SeasonData.SeasonDownTime = now;
        Assert.Equal((ArenaSeasonState.Unclaimed, 1), (arena.GetSeasonState(), Player.GetPlayerRankInLeaderboard()));
    }

    [Fact]
    public void An_offer_that_comes_up_is_new_once_and_lasts_for_its_hours()
    {
        // The cooldown is in hours. Activated two hours ago the offer is over and gives null;
        // activated one hour ago it has 1.5 - 1 = 0.5 hours left, the 30 minutes below.
        var offer = new DynamicOfferData { Offer = new Offer { Id = "welcome", HasCooldown = true, Cooldown = 1.5 } };
        var now = ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;
        Assert.Null(Player.GetRemainingTime(offer));

        ComeUp(hoursAgo: 2);
        Assert.Null(Player.GetRemainingTime(offer));
        ComeUp(hoursAgo: 1);
        ComeUp(hoursAgo: 1);

        Assert.Equal(TimeSpan.FromMinutes(30), Player.GetRemainingTime(offer));
        // Three states came in, but with only two activation times between them, and the offer is
        // listed twice. The same activation sent again is not new.
        Assert.Equal(["welcome", "welcome"], Player.ConsumeNewOffers());

        void ComeUp(int hoursAgo) => Player.ShopState =
            new ShopStateData { DynamicOffers = [new() { OfferID = "welcome", ActivationTime = now - (hoursAgo * TimeModel.HoursToMsLong) }] };
    }

    [Fact]
    public void The_account_counts_its_days_and_its_prompts()
    {
        _served.ChangeOnServer(player =>
        {
            long DaysAgo(double days) => player.Now - (long)(days * TimeModel.DaysToMs);
            // An age of 1.5 days counts as 1. Of the three prompts, the one 365 days old is just
            // outside the year, so 2 remain.
            player.Game.AccountData = new AccountData { CreationTime = DaysAgo(1.5), RatePromptTimestamps = [DaysAgo(365), DaysAgo(364.9), DaysAgo(10)] };
            player.Game.SystemPromptTrackingDatas = new() { Ios14IDFAData = new() { AutopromptCount = 1 } };
        });
        _served.Ask(ServedGame.FetchPlayer());
        var account = ApplicationFacade.GetModel<AccountModel>();

        Assert.Equal((1, 2), (account.GetAccountAgeInDays(), account.GetRatePromptCountInLastYear()));
        // The last prompt was ten days ago, which is no longer within ten days but still within
        // eleven.
        Assert.Equal((false, true), (account.GetRatePromptedInLastDays(10), account.GetRatePromptedInLastDays(11)));

        var sent = SystemPromptTrackingRequest.CreateSetSettingRequest(SystemPromptFlow.IDFAPrompt, SystemSettingStatus.Denied, incrementPromptCount: true).Data;
        // The stored count of 1 is raised to 2 in the request, and the answer just given starts
        // the cooldown. The pre-prompt was not touched, so it stays at 0 with no cooldown running.
        Assert.Equal((2, 2, false), (sent.Ios14IDFAData!.AutopromptCount, sent.Ios14IDFAData.CurrentStatus, sent.Ios14IDFAData.CooldownOver()));
        Assert.Equal((0, true), (sent.Ios14IDFAPrePromptData!.AutopromptCount, sent.Ios14IDFAPrePromptData.CooldownOver()));
        Assert.True(SystemPromptTrackingRequest.CreateSetMonthAgoRequest().Data.Ios14IDFAData!.CooldownOver());
    }

    [Fact]
    public void A_reward_sequence_that_is_tapped_through_ends_once_and_lets_the_counters_go()
    {
        var (events, navigation) = (new List<string>(), ApplicationFacade.GetEventBus<NavigationEventBus>());
        var sequence = ApplicationFacade.GetEventBus<RewardSequenceEventBus>();
        navigation.SetTopBarResourcesLocked.Connect(isLocked => events.Add($"locked {isLocked}"));
        ApplicationFacade.GetEventBus<ShopEventBus>().MoveSequence.Connect(() => events.Add("moved"));
        var rewards = new RewardPayload(new Dictionary<ResourceType, int> { [ResourceType.Coin] = 5 }, Player.Dragons.AllDragons, null, null);

        // Opens the view before there is anything to show; the second call brings the rewards to
        // the sequence already on screen.
        sequence.Play.Invoke(null, RewardSequenceStep.ShowView);
        sequence.Play.Invoke(new RewardSequencePayload(rewards, null, Player.CaptureTrust()), RewardSequenceStep.PlayAllSteps);
        sequence.SequenceDone.Connect(() => events.Add("done"));
        // Taps on each poll, also after the last card, so an end that could be triggered twice
        // would show up in the list.
        _served.Game.RunUntil(() =>
        {
            (ServedGame.Navigation.Model.CurrentView as RewardSequenceView)?.OnTap();
            return events.Contains("moved");
        });

        // The whole list is compared, so it fixes the order as well as the number: the counters
        // are released before the end is announced, and the shop moves on last.
        Assert.Equal(["locked True", "locked False", "done", "moved"], events);
        Assert.False(ApplicationFacade.GetModel<RewardSequenceModel>().SequenceWillPlay);
    }

    [Fact]
    public void Missing_energy_is_sold_until_it_is_full()
    {
        var full = Player.GetResourceAmount(ResourceType.PuzzleEnergy);
        ServedBattles.Start(_served);
        var left = Player.GetResourceAmount(ResourceType.PuzzleEnergy);
        var goesOn = false;

        // Asks for one more than is there, the smallest amount that must lead to an offer.
        Spend.Some(ResourceType.PuzzleEnergy, left + 1).Then(() => goesOn = true);
        var offer = _served.WaitForPopup<UpsellPopupHandler>();
        // The offer fills the energy up to the limit and does not sell just the one that is
        // missing.
        Assert.Equal(full - left, offer.ResourceList[ResourceType.PuzzleEnergy]);
        offer.OnConfirm();
        _served.Game.RunUntil(() => goesOn);

        // Still full after the question went on: Spend.Some clears the way for spending but takes
        // nothing itself.
        Assert.Equal(full, Player.GetResourceAmount(ResourceType.PuzzleEnergy));
    }

    [Fact]
    public void The_rules_of_an_alpha_are_shown_once_for_good()
    {
        Assert.False(Player.IsAlphaRuleSeen(DragonSpecies.Tidewarden));
        var answer = _served.Ask(ServedGame.Backend.AlphaRuleSeen(new AlphaRuleSeenRequest { AlphaSpecies = (int)DragonSpecies.Tidewarden }));
        Assert.Equal([nameof(DragonSpecies.Tidewarden)], answer.AlphaRulesSeen.Keys);
        // The server must turn this species down, and the refusal must leave what was seen before
        // as it is.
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
        // Puts a counter in the place of the refresh, with a condition that always holds, so only
        // the battle can keep it from running.
        sync.GameSyncData[GameSyncType.GuildInfo].Install(() => refreshes++, () => true);
        var battle = new BattleInstanceData(new Ombrel.Match3Engine.Random(1));
        ApplicationFacade.GetModel<BattleModel>().BattleInstanceData = battle;

        battle.Begin();
        sync.ForceSync(GameSyncType.GuildInfo);
        _served.Game.Stage.Run(seconds: 1);
        _served.Game.Stage.Run(seconds: 1);
        Assert.Equal(0, refreshes);

        battle.End(isVictory: true, alphaDamage: 0);
        // The sync forced during the battle was put off and not dropped: it comes once the battle
        // has ended, without being asked for again.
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
        // Exactly the free room is wanted, so the question is answered within the call and no
        // popup comes up.
        checks.CheckHasEnoughCapacity.Invoke(storage, room, new Question().Then(() => goesOn++));
        Assert.Equal(1, goesOn);

        // Two more than fit, so two places are sold. The player first accepts the offer and then
        // confirms its price in runes.
        checks.CheckHasEnoughCapacity.Invoke(storage, room + 2, new Question().Then(() => goesOn++));
        _served.WaitForPopup<UpsellPopupHandler>().OnConfirm();
        _served.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
        _served.Game.RunUntil(() => goesOn == 2);
        Assert.Equal(room + 2, GetRoom());
        Assert.Equal(runes - (2 * OrvaneConfig.GetCostForExtraStorage(storage)), Player.GetResourceAmount(ResourceType.Rune));

        // Two of the places that can be bought are used up by now. One more than the rest can
        // never be sold, so a plain notice comes instead of an offer, and closing it refuses the
        // question.
        var left = OrvaneConfig.GetMaxExtraStorage(storage) - 2;
        var extension = new Question();
        checks.CheckHasEnoughCapacity.Invoke(storage, GetRoom() + left + 1, extension);
        _served.WaitForPopup<ConfirmationPopupHandler>().OnConfirm();
        Assert.Equal(Hindrance.Refused, extension.FailReason);
        // The server keeps the same limit on its own, also when a request gets past the client's
        // check.
        _served.AskInVain(ServedGame.Backend.UpsellBuyExtraStorage(new UpsellBuyExtraStorageRequest { StorageType = storage, Amount = left + 1 }));
    }
}
