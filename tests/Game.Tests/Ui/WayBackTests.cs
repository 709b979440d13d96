/*
 * Sends a Tourist through the screens of the game on detours to the shop, the profile, dragon
 * training or quests, and checks where Back leads and what is shown there. A test arrives first,
 * changes the player's data where needed and then taps or raises events as a player's actions
 * would. WaitFor calls hold the walk until the named screen or popup is there, so their order
 * spells out the expected path. Models, event buses and the player are reached through static
 * members, while the Tourist is created anew for each test case and disposed after it.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Arena;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Breeding;
using Kelvar.Game.Tests.Quests;
using Kelvar.Game.Tests.Roster;
using Kelvar.Game.Tests.Village;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Ui;

/// <summary>Whoever makes a detour comes back to where he was, and to what is true by then.</summary>
public sealed class WayBackTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void A_duel_is_fought_by_the_team_that_was_chosen_in_the_profile_meanwhile()
    {
        _tourist.Arrive();
        string[] couple = ["vansw_nightvane", "twivo_scorchkin"];
        // First throws if the account lacks one of the two kinds, so the "veteran" player has to
        // own both. They take positions 0 and 1.
        _tourist.Change(player => player.Game.TeamState.Teams.Add(new PlayerTeamData
        {
            Dragons = [.. couple.Select((kind, place) => new PlayerTeamData.Member { Uid = player.Game.Dragons.First(dragon => dragon.Id == kind).Uid, Position = place })],
        }));
        _tourist.OpenArena();
        _tourist.Tap("find");
        ArenaWalks.WaitForOpponent(_tourist);
        // Without this check the test would also pass if the pair had been the chosen team from
        // the start.
        Assert.NotEqual(couple, ShowTeam());

        _tourist.Tap("ring");
        _tourist.WaitFor<KelvarPlayerProfileView>();
        _tourist.Tap("KelvarPlayerProfileView/team2");
        _tourist.Settle();
        _tourist.Back();
        Assert.Equal(couple, ShowTeam());

        // Looks the team up afresh on each call, as the screen may have been rebuilt. OfType
        // leaves out empty places.
        IEnumerable<string> ShowTeam() => _tourist.FindAll<BattleTeamSelection>().Single().Dragons.OfType<PlayerDragonData>().Select(static dragon => dragon.Id);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_trains_for_a_battle_comes_back_to_it_even_if_a_house_opens_for_his_new_level(bool looksForScalesBefore)
    {
        _tourist.Arrive();
        var uid = "";
        BattleWalks.OpenTeamScreen(_tourist, 1, 1, 4, player =>
        {
            // The uid is handed out through the captured variable, which OpenNurturing needs
            // below, so this change has to run before it.
            var dragon = player.Game.Dragons.First(static dragon => dragon.Id == "vansw_nightvane");
            (dragon.Level, dragon.Tier, uid) = (15, 1, dragon.Uid);
            // Leaves the player one point short of the sum of the first four curve entries, so the
            // experience from one training raises his level. With entries adding up to 100 he
            // would hold 99.
            player.Wallet[ResourceType.Xp] = player.Content.Curves.PlayerXpForLevelUpCurve!.Curve!.Take(4).Sum() - 1;
            // Plenty of everything, so that no cost stands in the way of the training.
            player.Wallet[ResourceType.Coin] = player.Wallet[ResourceType.Fish] = 100_000;
            Enum.GetValues<ResourceType>().Where(static type => type.IsScale()).ToList().ForEach(scale => player.Wallet[scale] = 1000);
        });
        ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing.Invoke(uid, true);
        _tourist.WaitFor<NurturingView>();
        if (looksForScalesBefore)
        {
            LookForScales();
        }

        _tourist.Tap("action");
        _tourist.WaitForPopup<TrainPopupHandler>();
        _tourist.Tap("button");
        _tourist.WaitForPopup<RankUpPopupHandler>();
        _tourist.Tap("button");
        // Proves that the new level really opens a building, the case that could lead the player
        // away from the battle.
        Assert.NotEmpty(_tourist.WaitForPopup<PlayerLevelUpPopupHandler>().LevelUpPayload.UnlockedBuildings);
        _tourist.Tap("button");
        _tourist.Settle();
        _tourist.Back();
        _tourist.WaitFor<BattleInfoView>();
    }

    [Fact]
    public void Who_looks_for_scales_in_the_quests_comes_back_to_the_battle_that_they_are_for()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 2, 1, 2);
        var enemies = ApplicationFacade.GetModel<BattleModel>().SetupInfo.BattleId;
        ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing.Invoke(Tourist.Player.Dragons.TrainableDragons.First().Uid, true);
        _tourist.WaitFor<NurturingView>();
        // Going twice shows that repeated detours do not pile up on the way back.
        LookForScales();
        LookForScales();

        // A quest for which he raises another one is only a part of the way.
        TieredQuestView.TryOpen();
        _tourist.WaitFor<TieredQuestView>();
        _tourist.Settle();
        _tourist.Choose("quest_xp", 0);
        // Takes the last dragon where the first was taken above, so that the training screen
        // changes its dragon in the middle of the walk.
        ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing.Invoke(Tourist.Player.Dragons.TrainableDragons.Last().Uid, true);
        _tourist.WaitFor<NurturingView>();
        _tourist.Settle();
        LookForScales();

        // A single step back has to pass over both training screens and the quests and land at the
        // battle.
        _tourist.Back();
        _tourist.WaitFor<BattleInfoView>();
        Assert.Equal(enemies, ApplicationFacade.GetModel<BattleModel>().SetupInfo.BattleId);
        _tourist.Settle();
        // The next step leads to the map, so none of the detours is left behind the battle screen.
        _tourist.Back();
        _tourist.WaitFor<RootExplorationView>();
    }

    [Fact]
    public void Who_trains_after_a_defeat_comes_back_to_the_battle_that_he_lost()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 5, 1, 2, static player =>
        {
            // Takes 24 levels from each dragon but stops at 1: level 30 becomes 6, level 10
            // becomes 1.
            player.Game.Dragons.ForEach(static dragon => dragon.Level = Math.Max(dragon.Level - 24, 1));
            Enumerable.Range(0, 10).ToList().ForEach(_ => player.Rewards.GiveDragon("sheep_5", 1, 1));
        });
        var battle = ApplicationFacade.GetModel<BattleModel>();
        _tourist.Back();
        _tourist.WaitFor<RootExplorationView>();
        // No battle is fought. The defeat is put together from the model, which must still hold
        // the battle after its screen was left, and the callback is the way back to it.
        DefeatAdvice.Offer(
            new LostBattle([.. Tourist.Player.Dragons.TrainableDragons.Take(PlayerTeamData.TeamSize)])
            {
                EnemyPower = battle.SetupInfo.EnemyTeamPower,
                Rehearsal = new(battle.Content, battle.Data.RawData!),
            },
            static () => ApplicationFacade.GetManager<KelvarNavigationManager>().AddView<BattleInfoView>());
        var plan = _tourist.WaitForPopup<DefeatRedirectionRosterPopupHandler>().Plan!;
        _tourist.Settle();
        _tourist.Pass(0.4f);
        _tourist.Tap("MultiVerticalButtonsBlock/first");
        _tourist.WaitFor<NurturingView>();
        _tourist.Settle();
        _tourist.Back();
        // Checked without waiting, so the battle screen has to be current as soon as Back returns.
        Assert.IsType<BattleInfoView>(Tourist.Screen.CurrentView);
        BattleWalks.WaitForOutlook(_tourist);
        BattleWalks.WaitForAdvice(_tourist);
        // The one hint on the battle screen has to repeat a step of the plan that the popup
        // offered.
        Assert.Contains(VillageGame.Read(_tourist.FindAll<GrowthHint>().Single().GameObject), plan.Steps.Select(static step => step.Text));
    }

    /// <summary>A hand points at it from the fourth visit on.</summary>
    [Fact]
    public void Who_comes_back_to_the_advice_from_another_screen_has_not_left_it_alone()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 5, 1, 3, BattleWalks.Weaken);
        BattleWalks.WaitForAdvice(_tourist);
        for (var i = 0; i < 3; i++)
        {
            ApplicationFacade.GetManager<KelvarNavigationManager>().AddView<ShopView>();
            _tourist.WaitFor<ShopView>();
            _tourist.Back();
            _tourist.WaitFor<BattleInfoView>();
        }

        // Three returns from the shop must not count as visits, otherwise the hand would be here
        // already. The first entry is one visit, and the three from the map below make four.
        Assert.Empty(_tourist.FindAll("growthHand"));
        for (var i = 0; i < 3; i++)
        {
            _tourist.Back();
            _tourist.WaitFor<RootExplorationView>();
            _tourist.Tap("node3");
            _tourist.WaitFor<BattleInfoView>();
            BattleWalks.WaitForAdvice(_tourist);
        }

        Assert.Single(_tourist.FindAll("growthHand"));
    }

    [Fact]
    public void A_team_that_is_not_saved_yet_is_not_lost_to_a_full_store()
    {
        _tourist.Arrive();
        // Fish is set to exactly what the store can hold, so the tap on it meets a full store.
        _tourist.Change(static player => player.Wallet[ResourceType.Fish] = Tourist.Player.GetStorage(ResourceType.Fish));
        BookOfDragonsView.OpenTeams();
        _tourist.WaitFor<BookOfDragonsView>();
        _tourist.Tap("fish");
        _tourist.Settle();
        Assert.IsType<BookOfDragonsView>(Tourist.Screen.CurrentView);
    }

    [Fact]
    public void Parents_are_still_chosen_after_a_look_into_the_shop()
    {
        _tourist.Arrive();
        _tourist.EnterBreedery();
        _tourist.Pick("twivo_scorchkin");
        _tourist.Pick("saisw_duskpennant");
        var pair = ShowPair();
        _tourist.Tap("runes/more");
        _tourist.WaitFor<ShopView>();
        _tourist.Back();
        Assert.Equal(pair, ShowPair());
        // Two empty pairs would be equal as well, so both ids must be filled in.
        Assert.DoesNotContain(pair, string.IsNullOrEmpty);

        // The var pattern just gives the spot a name, so both ids come from one lookup.
        static string[] ShowPair() => Tourist.Player.BreedSpots[BreedingController.BreedSpotId] is var spot ? [spot.CurrentDragonAId!, spot.CurrentDragonBId!] : [];
    }

    /// <summary>
    /// Expects the training screen to be open and ends there again, so that calls can follow one
    /// another.
    /// </summary>
    private void LookForScales()
    {
        TieredQuestView.TryOpen();
        _tourist.WaitFor<TieredQuestView>();
        _tourist.Settle();
        _tourist.Back();
        _tourist.WaitFor<NurturingView>();
        _tourist.Settle();
    }
}
