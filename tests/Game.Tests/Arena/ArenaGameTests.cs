/*
 * Plays the arena as a tourist who taps and waits like a player, and compares screens and client
 * models with what the server's world keeps. Tests prepare the stored player either while the game
 * runs or between two visits, by the meanwhile step of Restart, and move the clock by Leap or
 * Restart. List order, reasons for a hard duel and team power are calculated directly, without a
 * screen. FindOpponentBeforeSeasonEnds stops one hour before the end of a season, and Ask turns
 * the promise of a cheat into a value or null.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Missions;
using Kelvar.Game.Tests.Roster;
using Kelvar.LocalServices.Features;
using Social;
using Zodireru.Mvc;
using Zodireru.Toolbox;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Arena;

public sealed class ArenaGameTests : IDisposable
{
    /// <summary>
    /// xUnit creates the class anew for each test case, so no case sees the trophies, streak or
    /// clock of another.
    /// </summary>
    private readonly Tourist _tourist = new("veteran");

    public void Dispose() => _tourist.Dispose();

    /// <summary>
    /// On an empty list he is entered at once. With 99 he stays off a list that ends at 100, and
    /// with 200 he goes above b, who has as many. Who is on the list already is moved, not entered
    /// twice, and keeps a place even with 0.
    /// </summary>
    [Theory]
    [InlineData("", 50, "me 50")]
    [InlineData("a 300, b 200, c 100", 99, "a 300, b 200, c 100")]
    [InlineData("a 300, b 200, c 100", 200, "a 300, me 200, b 200, c 100")]
    [InlineData("a 300, me 200, c 100", 400, "me 400, a 300, c 100")]
    [InlineData("a 300, me 200, c 100", 0, "a 300, c 100, me 0")]
    public void The_player_stands_on_the_list_where_his_trophies_put_him(string before, int trophies, string after)
    {
        string[] names = ["me", "a", "b", "c"];
        // The place in names serves as the id, so "me" has 0, the id given as the player's below.
        // "b 200" in second place becomes id 2, score 200, rank 2.
        var entries = before.Split(", ", StringSplitOptions.RemoveEmptyEntries).Select(entry => entry.Split(' '))
            .Select((entry, place) => new ArenaLeaderboardEntryData { Id = Array.IndexOf(names, entry[0]), Score = int.Parse(entry[1]), Rank = place + 1 }).ToList();

        var shown = ArenaUtil.InsertPlayerIntoLeaderboard(entries, 0, trophies);

        Assert.Equal(after, string.Join(", ", shown.Select(entry => $"{names[entry.Id]} {entry.Score}")));
        // The ranks must be numbered anew from 1 without gaps or repeats, also for those whom the
        // player has pushed down.
        Assert.Equal(shown.Select((_, place) => place + 1), shown.Select(entry => (int)entry.Rank));
    }

    [Fact]
    public void The_log_of_a_prepared_player_leads_up_to_his_trophies()
    {
        _tourist.Arrive();
        var log = ArenaModel.Shared.BattleHistory.OrderBy(static row => row.EndTimestamp).ToList();

        // A row holds the trophies before its battle and the change by it. A row of 1,800 with +20
        // must therefore be followed by one of 1,820, and the last sum must be what the player has
        // now.
        Assert.Equal([.. log.Skip(1).Select(static row => row.TotalPlayerTrophies), ArenaModel.Trophies], log.Select(static row => row.TotalPlayerTrophies + row.TrophiesPlayer));
    }

    /// <summary>Gold begins at 1,600 trophies, and nobody falls out of it for a defeat. Whoever falls out of a part of it wins no second reward there.</summary>
    [Theory]
    [InlineData(1590, 1590, "Next league: Gold I")]
    [InlineData(1590, 1610, "Next league: Gold II")]
    [InlineData(1790, 1810, "Gold II: <sprite=41>10 more")]
    public void The_next_league_is_none_that_the_player_is_still_in(int trophies, int best, string next)
    {
        _tourist.Arrive();
        _tourist.Change(player =>
        {
            // The best of the season decides which part he is still in. With 1,590 after 1,610 he
            // remains in Gold I, so Gold II comes next. With 1,790 after 1,810 he remains in Gold
            // II, whose start at 1,800 is 10 away.
            player.Arena.Shared.HighScoreSeason = best;
            player.Arena.SetTrophies(trophies);
        });
        _tourist.OpenArena();
        Assert.Equal(next, _tourist.Read("nextLeague"));
    }

    [Fact]
    public void One_place_of_the_arena_calls_at_a_time_and_rewards_keep_a_quiet_mark()
    {
        _tourist.Arrive();
        // Gives the arena two things to call for: a reward of the road that can be claimed, and a
        // gap in the defence.
        _tourist.Change(static player =>
        {
            player.Arena.Own.ClaimedSeasonRewards.Remove(1800);
            player.Arena.Own.DefensiveTeam.RemoveAt(0);
        });
        _tourist.OpenArena();
        // Only the road is red. The defence has its mark too, but a quiet one as long as another
        // place calls.
        Assert.Equal(["defenseBadge: ui/dot_quiet", "road: ui/dot_red"], ReadMarks());

        _tourist.Tap("road");
        _tourist.WaitFor<PathOfGloryView>();
        _tourist.Tap("collect");
        _tourist.Until(() => Tourist.Player.GetClaimablePathOfGloryRewardsCount() == 0);
        _tourist.Back();
        _tourist.WaitFor<ArenaView>();
        _tourist.Settle();
        // With the reward taken, the call passes on to the log and still not to the defence.
        Assert.Equal(["defenseBadge: ui/dot_quiet", "log: ui/dot_red"], ReadMarks());

        // What time changes shows while the screen is open.
        SocialManager.Services.SetPreference(ArenaModel.LastLogSeenTimestamp, long.MaxValue);
        // No row of the log can be newer than the largest timestamp, so the log falls silent and
        // the defence is next. The event makes the open screen look at its marks again.
        ApplicationFacade.GetEventBus<RefillEventBus>().EnergiesUpdated.Invoke();
        Assert.Equal(["defenseBadge: ui/dot_red"], ReadMarks());

        // Lists only the marks in sight, as place and picture. A mark that is simply called
        // "badge" is named after its parent, such as "road", and others go by their own name.
        // Sorting makes the result independent of the order on the screen.
        List<string> ReadMarks() =>
        [
            .. from badge in _tourist.FindAll<ArenaView>().Single().GetComponentsInChildren<CountBadge>()
               where badge.GameObject.ActiveInHierarchy
               let place = badge.GameObject.Name == "badge" ? badge.Transform.Parent!.GameObject : badge.GameObject
               orderby place.Name
               select $"{place.Name}: {badge.GetComponentInChildren<Picture>()!.Art!.Name}",
        ];
    }

    [Fact]
    public void Neighbours_attack_only_while_the_player_is_away()
    {
        _tourist.Arrive();
        var known = CountDefences();
        // The player is away for 36 hours here and present for 36 hours in the loop below. The
        // time is the same, so only his presence can explain the difference.
        _tourist.Restart(TimeSpan.FromHours(36));
        var suffered = CountDefences();
        Assert.True(suffered > known);

        for (var hour = 0; hour < 36; hour++)
        {
            _tourist.Leap(TimeSpan.FromHours(1));
        }

        Assert.Equal(suffered, CountDefences());

        // Counts from the stored account, because the client's log might not have been brought up
        // to date yet.
        int CountDefences() => new KeptPlayer(_tourist.World.Accounts.Find(1)!, _tourist.World).Arena.Shared.BattleHistory.Count(static row => !row.IsOffensiveBattle());
    }

    [Fact]
    public void A_duel_is_hard_for_a_reason_that_can_be_seen()
    {
        // Five dragons, one fewer than the six defenders that Find assumes unless told otherwise.
        const string allColors = "foafo_kelpkin foasw_inkripple beltu_hushbell kitvo_poppytail skywi_custard";
        _tourist.Arrive();

        Assert.Contains("strong against", Find("kitvo_poppytail", "kitvo_poppytail"), StringComparison.Ordinal);
        // The same three dragons are seen in both cases. If they are the whole defence, their kind
        // is given as the reason. If three more are hidden, it is not.
        Assert.Contains("strikers", Find(allColors, "ramvo_brandywool kitvo_poppytail kitwi_marigust", defenders: 3), StringComparison.Ordinal);
        Assert.DoesNotContain("strikers", Find(allColors, "ramvo_brandywool kitvo_poppytail kitwi_marigust"), StringComparison.Ordinal);
        Assert.Contains("healer", Find(allColors, "saitu_merrymast beltu_hushbell kitwi_marigust"), StringComparison.Ordinal);
        // When the dragons in sight give no reason, the numbers do: six against five.
        Assert.Equal("There are 6 of them, and 5 of you.", Find(allColors, "saitu_merrymast beltu_hushbell"));
        // One defender against five gives no reason at all, and the result is null.
        Assert.Null(DuelReason.Find(Kinds(allColors), Kinds("beltu_hushbell"), defenders: 1));

        static string? Find(string team, string seen, int defenders = 6) => DuelReason.Find(Kinds(team), Kinds(seen), defenders);

        static List<DragonData> Kinds(string ids) => [.. ids.Split(' ').Select(static id => DragonDatabase.Get().GetDragonById(id)!)];
    }

    [Fact]
    public void Each_season_is_claimed_once_and_the_next_can_be_played_also_after_a_long_absence()
    {
        _tourist.Arrive();
        // Two seasons in a row show that a claim doesn't block the next one. The 30 days then
        // stand for the long absence.
        foreach (var days in new[] { 7, 7, 30 })
        {
            var medals = Tourist.Player.GetResourceAmount(ResourceType.Medal);
            _tourist.Restart(TimeSpan.FromDays(days));
            _tourist.OpenArena();
            _tourist.Tap("find");
            _tourist.WaitForPopup<ArenaSeasonClaimPopupHandler>();
            Assert.Equal(GetExpectedTrophies(), ArenaModel.Trophies);

            // What happens before he takes the rewards counts too.
            _tourist.Change(player =>
            {
                // Another battle falls between the end of the season and the claim, so its
                // trophies must be added to the new standing and not be lost with the old one.
                NeighbourAttacks.Attack(player.World.Neighbours.All[5], player, ArenaBattleType.Offensive, player.Now, new Random(1));
                // The number of days serves as a mark in the wallet. If the claim brought back an
                // older wallet, the coins would no longer be 7 or 30.
                player.Wallet[ResourceType.Coin] = days;
            });
            _tourist.Tap("claim");
            _tourist.SeeRewards();
            ArenaWalks.Rest(_tourist);
            Assert.Equal((GetExpectedTrophies(), days), (ArenaModel.Trophies, Tourist.Player.GetResourceAmount(ResourceType.Coin)));
            Assert.True(Tourist.Player.GetResourceAmount(ResourceType.Medal) > medals);

            _tourist.Tap("find");
            ArenaWalks.WaitForOpponent(_tourist);
            // The next opponent alone isn't enough: the season must be running again and no longer
            // wait for a claim.
            Assert.Equal(ArenaSeasonState.Active, ApplicationFacade.GetModel<ArenaModel>().GetSeasonState());
        }

        // Neighbours may attack at any time.
        static int GetExpectedTrophies()
        {
            var trophies = ArenaModel.Own.PreviousSeasonScore;
            // A quarter of what lies above 300 is taken away, rounded down. From 1,845 that is
            // 1,545 / 4 = 386, which leaves 1,459. The battles in the log are added to it.
            return trophies - ((trophies - 300) / 4) + ArenaModel.Shared.BattleHistory.Sum(row => row.TrophiesPlayer);
        }
    }

    [Fact]
    public void Who_is_asked_for_his_name_first_is_led_to_his_opponent_after_it()
    {
        _tourist.Arrive();
        var guilds = _tourist.World.Guilds;
        // The player hands the guild over to another member before he leaves it, and both happen
        // as one change of the world.
        _tourist.World.AsAWhole(() =>
        {
            guilds.HandOver(guilds.Of(1)!.MemberIds.First(static id => id != 1));
            guilds.Leave(1);
        });
        // Without this name the game asks for one. The restart afterwards lets the client load the
        // account in that state.
        _tourist.World.Accounts.Change(1, static account => account.GamerId = null);
        _tourist.Restart();
        _tourist.OpenArena();
        _tourist.Tap("find");
        _tourist.Until(() => _tourist.FindAll("input").Count > 0);
        _tourist.Settle();
        _tourist.Tap("input");
        _tourist.Type("Marigold");
        _tourist.Tap("confirm");
        // The search is not tapped a second time: confirming the name has to lead on to the
        // opponent by itself.
        _tourist.WaitFor<BattleInfoView>();
    }

    [Fact]
    public void Who_has_left_the_arena_before_the_answer_has_the_seasons_rewards_too_and_is_shown_them()
    {
        _tourist.Arrive();
        _tourist.Restart(TimeSpan.FromDays(7));
        // Ends the season by the event alone, without opening the arena, so the answer finds the
        // player on another screen.
        ApplicationFacade.GetEventBus<ArenaEventBus>().EndSeason.Invoke();
        _tourist.Until(() => ApplicationFacade.GetModel<ArenaModel>().GetSeasonState() == ArenaSeasonState.Active);

        var medals = 0;
        _tourist.World.ChangePlayer(1, player => medals = player.Wallet[ResourceType.Medal]);
        // The client must have booked the medals although no arena screen was there to receive
        // them.
        Assert.Equal(medals, Tourist.Player.GetResourceAmount(ResourceType.Medal));
        _tourist.SeeRewards();
    }

    /// <summary>The new season would give him the energy for nothing.</summary>
    [Fact]
    public void Energy_for_a_duel_is_not_sold_any_more_when_the_season_ends_during_the_question()
    {
        // The energy is grown up to the present first and emptied afterwards. In the other order
        // the growth could leave him some, and the question to buy energy would not come.
        FindOpponentBeforeSeasonEnds(static player =>
        {
            player.Energies.Grow(ResourceType.PvPEnergy);
            player.Wallet[ResourceType.PvPEnergy] = 0;
        });
        _tourist.Tap("action");
        _tourist.WaitForPopup<UpsellPopupHandler>();

        // The opponent was found one hour before the end of the season, so this reaches the end
        // while the question is open.
        _tourist.Leap(TimeSpan.FromHours(1));
        _tourist.WaitFor<ArenaView>();
        Assert.Null(Tourist.Screen.CurrentPopup);
    }

    /// <summary>
    /// Null leaves the offer unanswered. With 500 runes the purchase goes on to its confirmation,
    /// and with 0 to the offer of more runes. The end of the season has to clear away each of these
    /// popups.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData(500)]
    [InlineData(0)]
    public void The_offer_to_keep_a_streak_goes_with_its_season_also_when_the_price_is_being_asked_for(int? runes)
    {
        FindOpponentBeforeSeasonEnds(player => (player.Wallet[ResourceType.Rune], player.Arena.Own.WinStreakUpsellCount) = (runes ?? 0, 9));
        BattleWalks.Begin(_tourist).Rest();
        ArenaWalks.Flee(_tourist);
        _tourist.WaitForPopup<FleePopupHandler>().OnConfirm();
        BattleWalks.WaitForResult<BattleArenaEndScreen>(_tourist);
        _tourist.Tap("continue");
        var offer = _tourist.WaitForPopup<ArenaWinStreakUpsellPopupHandler>();
        if (runes != null)
        {
            offer.OnBuyWinStreakUpsell();
            // Which of the two popups follows depends on the runes, so either is accepted.
            _tourist.Until(() => Tourist.Screen.CurrentPopup?.CurrentHandler is RuneConfirmationPopupHandler or UpsellPopupHandler);
        }

        _tourist.Leap(TimeSpan.FromHours(1));
        ArenaWalks.Rest(_tourist);
        Assert.Null(Tourist.Screen.CurrentPopup);
    }

    /// <summary>
    /// The game breaks off once before the first move and once after it.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_streak_that_is_lost_as_the_game_breaks_off_can_be_kept_on_the_next_visit_to_the_arena(int moves)
    {
        _tourist.Arrive();
        _tourist.OpenArena();
        // Read before the duel, because the break sets the streak to 0 and the purchase has to
        // bring back exactly this number.
        var streak = ArenaModel.Own.CurrentWinStreak;
        _tourist.Tap("find");
        ArenaWalks.WaitForOpponent(_tourist);
        BattleWalks.Begin(_tourist).Play(moves);
        _tourist.Restart();
        Assert.Equal(0, ArenaModel.Own.CurrentWinStreak);

        // Tapped directly, since the offer appears on the way in and has to be answered first.
        _tourist.Tap("arena");
        _tourist.WaitForPopup<ArenaWinStreakUpsellPopupHandler>().OnBuyWinStreakUpsell();
        ArenaWalks.Rest(_tourist);
        _tourist.Settle();
        Assert.Equal(streak, ArenaModel.Own.CurrentWinStreak);
        Assert.IsType<ArenaView>(Tourist.Screen.CurrentView);

        // After the purchase the arena has to open on the next visit as well.
        _tourist.Restart();
        _tourist.OpenArena();
    }

    [Fact]
    public void Who_closes_the_game_in_the_shop_where_he_wanted_runes_for_his_streak_can_still_keep_it()
    {
        _tourist.Arrive();
        // Without runes the purchase can't be completed and leads by way of the offer into the
        // shop.
        _tourist.Change(static player => player.Wallet[ResourceType.Rune] = 0);
        _tourist.OpenArena();
        var streak = ArenaModel.Own.CurrentWinStreak;
        _tourist.Tap("find");
        ArenaWalks.WaitForOpponent(_tourist);
        BattleWalks.Begin(_tourist);
        _tourist.Restart();
        _tourist.Tap("arena");
        _tourist.WaitForPopup<ArenaWinStreakUpsellPopupHandler>().OnBuyWinStreakUpsell();
        _tourist.WaitForPopup<UpsellPopupHandler>();
        _tourist.Tap("button");
        _tourist.WaitFor<ShopView>();

        // The game is closed in the shop with the streak still unpaid. The runes are there at the
        // next start, and the offer must come once more.
        _tourist.Restart(meanwhile: static player => player.Wallet[ResourceType.Rune] = 500);
        _tourist.Tap("arena");
        _tourist.WaitForPopup<ArenaWinStreakUpsellPopupHandler>().OnBuyWinStreakUpsell();
        ArenaWalks.Rest(_tourist);
        // The number from before the duel, not merely a streak above 0.
        Assert.Equal(streak, ArenaModel.Own.CurrentWinStreak);
    }

    [Fact]
    public void A_season_whose_end_the_server_tells_twice_is_claimed_once()
    {
        _tourist.Arrive();
        _tourist.Restart(TimeSpan.FromDays(7));
        var events = ApplicationFacade.GetEventBus<ArenaEventBus>();
        events.EndSeason.Invoke();
        // Comes before the first claim can have been answered, so the client itself must keep the
        // second from being made.
        events.EndSeason.Invoke();
        _tourist.Until(() => ApplicationFacade.GetModel<ArenaModel>().GetSeasonState() == ArenaSeasonState.Active);
        _tourist.Settle();
        // A second claim that the server refused would show itself as an open error popup.
        Assert.DoesNotContain(_tourist.FindAll<ErrorPopupHandler>(), popup => popup.IsOpen);
    }

    [Fact]
    public void The_missions_lead_to_the_arena_and_past_its_offers_to_the_defence()
    {
        _tourist.Arrive();
        _tourist.Restart(meanwhile: player =>
        {
            // A revenge needs a lost battle in the log. The newest one is turned into a defeat
            // before the mission for it is pinned.
            player.Arena.Shared.BattleHistory[0].PlayerWon = false;
            MissionWalks.Pin(player, 0, MissionType.PvpRevenge, 0, "2");
            MissionWalks.Pin(player, 1, MissionType.PvpDefenseSetup, 0, "2");
        });
        _tourist.EnterLodge();
        // The notes stand in the order in which the missions were pinned: 1 is the defence, 0 the
        // revenge.
        _tourist.Tap(_tourist.FindAll("notes/go")[1].Transform);
        _tourist.WaitFor<EditDefenseTeamView>();
        // The way to the defence passes through the arena, whose offers must not open on top of
        // it.
        Assert.Null(Tourist.Screen.CurrentPopup);
        _tourist.Back();
        ArenaWalks.Rest(_tourist);
        _tourist.Back();

        // The arena counts the lost trophies down behind the question.
        _tourist.Change(player => player.Wallet[ResourceType.Trophy] -= 40);
        _tourist.EnterLodge();
        _tourist.Tap(_tourist.FindAll("notes/go")[0].Transform);
        // The revenge leads first to the question about protection, and only its first button goes
        // on to the log.
        _tourist.Until(() => Tourist.Screen.CurrentPopup?.CurrentHandler is ArenaProtectionUpsellPopupHandler);
        _tourist.Pass(0.4f);
        _tourist.Tap("first");
        _tourist.WaitFor<ArenaLogsView>();
    }

    /// <summary>It looks as if it were set already, and so nobody loses it by going back.</summary>
    [Fact]
    public void Whoever_has_no_defence_yet_is_proposed_his_strongest_dragons()
    {
        _tourist.Arrive();
        // An empty defence makes the screen propose a team. Nothing of it is saved until the
        // player agrees.
        _tourist.Restart(meanwhile: static player => player.Arena.Own.DefensiveTeam.Clear());
        _tourist.OpenArena();
        _tourist.Tap("defense");
        _tourist.WaitFor<EditDefenseTeamView>();
        // He has touched nothing, but going back must ask him all the same, because the proposal
        // differs from the empty defence that is stored.
        _tourist.Back();
        _tourist.WaitForPopup<YesNoPopupHandler>().OnCancel();
        _tourist.WaitFor<ArenaView>();
        Assert.Empty(ArenaModel.Own.DefensiveTeam);

        _tourist.Tap("defense");
        _tourist.WaitFor<EditDefenseTeamView>();
        _tourist.Back();
        _tourist.WaitForPopup<YesNoPopupHandler>().OnConfirm();
        // Agreeing saves the whole proposal, one dragon for each place.
        _tourist.Until(static () => ArenaModel.Own.DefensiveTeam.Count == ApplicationFacade.GetModel<ArenaModel>().TotalTeamSlots);
        // Ratings are compared and not ids, because two dragons may be equally strong and either
        // could come first.
        Assert.Equal(
            Tourist.Player.Dragons.TrainableDragons.Max(static dragon => dragon.GetPowerRating()),
            Tourist.Player.Dragons[ArenaModel.Own.DefensiveTeam[0].Uid].GetPowerRating());
    }

    [Fact]
    public void Whoever_leaves_his_changed_defence_by_the_back_key_stays_drops_the_change_or_keeps_it()
    {
        _tourist.Arrive();
        _tourist.OpenArena();
        // The order is kept too, since the last check expects exactly this list without its first
        // member.
        var saved = ArenaModel.Own.DefensiveTeam.ConvertAll(static member => member.Uid);
        RemoveFirst();
        _tourist.Back();
        _tourist.WaitForPopup<YesNoPopupHandler>();
        // A second press answers the question itself by closing it, which means staying on the
        // screen with the change still unsaved.
        _tourist.Back();
        _tourist.Settle();
        Assert.IsType<EditDefenseTeamView>(Tourist.Screen.CurrentView);

        _tourist.Back();
        _tourist.WaitForPopup<YesNoPopupHandler>().OnCancel();
        _tourist.WaitFor<ArenaView>();
        // Dropping the change leaves the stored team as it was, with the dragon removed on the
        // screen still in it.
        Assert.Equal(saved, ArenaModel.Own.DefensiveTeam.ConvertAll(static member => member.Uid));

        RemoveFirst();
        _tourist.Back();
        _tourist.WaitForPopup<YesNoPopupHandler>().OnConfirm();
        _tourist.WaitFor<ArenaView>();
        // Keeping it stores one member fewer: a defence may be saved with an empty place.
        Assert.Equal(saved.Skip(1), ArenaModel.Own.DefensiveTeam.ConvertAll(static member => member.Uid));

        void RemoveFirst()
        {
            _tourist.Tap("defense");
            _tourist.WaitFor<EditDefenseTeamView>();
            _tourist.Settle();
            // A tap on a card of the team takes that dragon out.
            _tourist.Tap(_tourist.FindAll<DefenseTeamPanel>().Single().Cards[0]);
        }
    }

    [Fact]
    public void Whoever_fills_a_place_of_his_defence_sees_it_grow_even_by_his_weakest_dragon()
    {
        _tourist.Arrive();
        var places = ApplicationFacade.GetModel<ArenaModel>().TotalTeamSlots;
        var dragons = Tourist.Player.Dragons.TrainableDragons.OrderByDescending(static dragon => dragon.GetPowerRating()).ToList();

        // Makes sure that the counts below go beyond the basic places. Otherwise the places added
        // to them would go untested.
        Assert.True(places > ArenaModel.BaseTeamSlots + 1);
        // Compares the strongest dragons up to each count with the same team plus the weakest of
        // all. At 0 that is nobody against the weakest alone. A plain average would fail, since a
        // weak dragon pulls it down.
        Assert.All(Enumerable.Range(0, places), count =>
            Assert.True(ArenaModel.GetArenaTeamPower([.. dragons.Take(count), dragons[^1]]) > ArenaModel.GetArenaTeamPower([.. dragons.Take(count)])));
    }

    [Fact]
    public void The_trophy_road_shows_what_an_attack_takes_meanwhile()
    {
        _tourist.Arrive();
        _tourist.OpenArena();
        _tourist.Tap("road");
        _tourist.WaitFor<PathOfGloryView>();
        // Changes only the server's player, as an attack would. The client learns of it by the
        // sync that is forced next, while the road stays open.
        _tourist.World.ChangePlayer(1, static player => player.Arena.SetTrophies(1750));
        ApplicationFacade.GetModel<GameSyncModel>().ForceSync(GameSyncType.Arena);

        _tourist.Until(() => _tourist.FindAll("nowMarker").Exists(static marker => marker.GetComponentInChildren<Engine.Label>()!.Text.EndsWith(Numbers.Write(1750), StringComparison.Ordinal)));
    }

    [Fact]
    public void A_second_chance_waits_for_the_end_of_a_search()
    {
        _tourist.Arrive();
        // Makes the newest battle a lost one, for which the log offers a second try.
        _tourist.Change(player => player.Arena.Shared.BattleHistory[0].PlayerWon = false);
        _tourist.OpenArena();
        _tourist.Tap("log");
        _tourist.WaitFor<ArenaLogsView>();
        _tourist.Tap("details");
        _tourist.WaitForPopup<ArenaLogInfoPopupHandler>();
        var (events, button) = (ApplicationFacade.GetEventBus<ArenaEventBus>(), _tourist.FindAll("again")[0].GetComponent<Engine.Button>()!);
        _tourist.Until(() => button.Interactable);

        // Dropping the connection first makes the new search take long enough to be caught in
        // progress after a single run of the stage.
        events.DisconnectMatchmaking.Invoke();
        events.OnMatchmakingReroll.Invoke();
        _tourist.Stage.Run();
        Assert.False(button.Interactable);
        // The tap on the blocked button must do nothing. If it had started the second chance, the
        // battle found would be of the Offensive type.
        _tourist.Tap("again");
        ArenaWalks.WaitForOpponent(_tourist);
        Assert.NotEqual(ArenaBattleType.Offensive, ArenaModel.Own.GetActiveBattleType());
    }

    [Fact]
    public void A_truce_is_seen_in_the_notice_of_the_attack_and_in_the_log_before_anybody_asks_for_a_revenge()
    {
        // Shared by the calls of LoseTo, so that each picks the neighbour at a higher place. It
        // ends at 3, the number of rows that are read from the log.
        var attackers = 0;
        Rival? rival = null;
        _tourist.Arrive();
        _tourist.Restart(meanwhile: player =>
        {
            // Leaves the attacker with the truce alone in the log, so the notice can speak of
            // nobody else.
            player.Arena.Shared.BattleHistory.Clear();
            LoseTo(player, isProtected: true);
        });
        Assert.Contains("they have a truce right now.", OpenNotice(), StringComparison.Ordinal);
        // As long as the only attacker has a truce, the notice offers no way to a revenge.
        Assert.Empty(_tourist.FindAll("first"));

        _tourist.Restart(meanwhile: player =>
        {
            // Forgets when the notice was last shown, so that it comes again on this visit.
            player.Arena.Own.ProtectionUpsellTimestamp = 0;
            LoseTo(player, isProtected: false);
            LoseTo(player, isProtected: true);
            // The newest battle is at 0, so 1 is the attacker between the two with a truce. The
            // notice must name him, because he is the one on whom revenge is possible.
            rival = Rival.Find(player.Arena.Shared.BattleHistory[1].OpponentId, player.World)!;
        });
        Assert.Contains($"{ArenaModel.GetOpponentName(rival!.Id, null, rival.Name.Noun, rival.Name.Adjective)} and others beat", OpenNotice(), StringComparison.Ordinal);
        _tourist.Tap("first");
        _tourist.WaitFor<ArenaLogsView>();
        _tourist.WaitForPopup<ArenaLogInfoPopupHandler>();
        // From the newest to the oldest: truce, none, truce. The log shows this before anything is
        // asked of the server.
        Assert.Equal([true, false, true], _tourist.FindAll("time").Take(attackers).Select(static time => time.GetComponent<Engine.Label>()!.Text.EndsWith("Has a truce", StringComparison.Ordinal)));
        _tourist.Tap("again");
        // The opponent that is shown must be the revenge itself and not one from an ordinary
        // search.
        Assert.Same(ArenaWalks.WaitForOpponent(_tourist), ArenaModel.Own.RevengeData);

        string OpenNotice()
        {
            _tourist.Tap("arena");
            _tourist.WaitForPopup<ArenaProtectionUpsellPopupHandler>();
            _tourist.Pass(0.4f);
            return _tourist.Read();
        }

        void LoseTo(KeptPlayer player, bool isProtected)
        {
            // Picks from the neighbours whose protection is as wanted, and moves on by one for the
            // next call.
            var attacker = player.World.Neighbours.All.Where(neighbour => Rival.Find(neighbour.Id, player.World)!.IsProtected == isProtected).ElementAt(attackers++);
            NeighbourAttacks.Attack(attacker, player, ArenaBattleType.Offensive, player.Now, new Random(1));
            // The outcome of the attack is drawn at random, so the defeat is set afterwards.
            player.Arena.Shared.BattleHistory[0].PlayerWon = false;
        }
    }

    [Fact]
    public void A_revenge_that_a_new_truce_forbids_says_so_on_its_button_for_a_while()
    {
        _tourist.Arrive();
        _tourist.Change(player =>
        {
            var safe = player.World.Neighbours.All.First(neighbour => Rival.Find(neighbour.Id, player.World)!.IsProtected);
            NeighbourAttacks.Attack(safe, player, ArenaBattleType.Offensive, player.Now, new Random(1));
            player.Arena.Shared.BattleHistory[0].PlayerWon = false;
        });
        _tourist.OpenArena();
        // Takes the truce out of the client's row only. The client believes that revenge is
        // allowed while the server knows better, just as when the truce began after the log was
        // loaded.
        ArenaModel.Shared.BattleHistory[0].OpponentProtected = false;
        _tourist.Tap("log");
        _tourist.WaitFor<ArenaLogsView>();
        _tourist.Tap("details");
        _tourist.WaitForPopup<ArenaLogInfoPopupHandler>();
        var (model, button) = (ApplicationFacade.GetModel<ArenaModel>(), _tourist.FindAll("again")[0].GetComponent<Engine.Button>()!);
        var caption = _tourist.FindAll("again/label")[0].GetComponent<Engine.Label>()!;
        _tourist.Until(() => button.Interactable);
        _tourist.Tap("again");
        _tourist.Until(() => caption.Text == "Has a truce");
        // The refusal must not leave the search hanging. Even when it has come to rest, the button
        // stays blocked.
        _tourist.Until(() => model.MatchmakingState == ArenaMatchmakingState.MatchmakingDone);
        _tourist.Stage.Run();
        Assert.False(button.Interactable);
        Assert.DoesNotContain(_tourist.FindAll<ErrorPopupHandler>(), static popup => popup.IsOpen);

        // The block is not for good: after ten minutes the button offers the revenge again.
        _tourist.Leap(TimeSpan.FromMinutes(10));
        _tourist.Until(() => button.Interactable && caption.Text == "Revenge");
    }

    [Fact]
    public void A_revenge_that_is_arranged_late_leaves_the_battle_alone_that_the_player_is_preparing_by_then()
    {
        // Holds the server's answer back until the player is in another battle's preparation.
        using var answer = new ManualResetEventSlim();
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 1, 2, 2);
        _tourist.Back();
        _tourist.Back();
        _tourist.Change(player => NeighbourAttacks.Attack(player.World.Neighbours.All[5], player, ArenaBattleType.Offensive, player.Now, new Random(1)));
        _tourist.OpenArena();
        _tourist.Tap("log");
        _tourist.WaitFor<ArenaLogsView>();
        _tourist.Tap("details");
        _tourist.WaitForPopup<ArenaLogInfoPopupHandler>();
        _tourist.World.Doorkeeper = command =>
        {
            // Only the revenge waits here. Other commands pass, so the player can move on in the
            // meantime.
            if (command == "n.arena.matchmaking_revenge")
            {
                answer.Wait();
            }
        };
        _tourist.Tap("again");
        ApplicationFacade.GetEventBus<ExplorationEventBus>().GoToExploration.Invoke();
        // An empty navigation queue shows that no change of screen is still to come, which could
        // otherwise swallow the next step.
        _tourist.Until(() => Tourist.Screen is { CurrentView: RootExplorationView, NavigationQueue.Count: 0 });
        ApplicationFacade.GetEventBus<ExplorationEventBus>().NodeSelected.Invoke(_tourist.FindAll<ExplorationNode>().Single(node => node.NodeIndex == 1));
        _tourist.Until(() => Tourist.Screen is { CurrentView: BattleInfoView, NavigationQueue.Count: 0 });

        // Released only now that the other battle is being prepared, so the late answer meets a
        // setup that isn't its own.
        answer.Set();
        _tourist.Until(() => ArenaModel.Own.RevengeData != null);
        // Gives the client the chance to react wrongly to the revenge before the setup is checked.
        _tourist.Settle();

        Assert.Equal(BattleType.Exploration, ApplicationFacade.GetModel<BattleModel>().SetupInfo.Type);
    }

    [Fact]
    public void A_developer_sets_his_standing_and_chooses_his_opponent()
    {
        _tourist.World.AllowsCheats = true;
        _tourist.Arrive();
        var (cheats, unavailability) = (ApplicationFacade.GetManager<ICheatBackend>(), 0L);
        // The answer to this question comes by an event and not in the result of Ask, so it is
        // caught here.
        CheatGetArenaUnavailabilityEvent.CheatGetArenaUnavailabilityCommand.Connect(time => unavailability = time);

        var end = _tourist.World.Now + TimeSpan.MillisecondsPerHour * 50;
        var set = Ask(cheats.SetArenaData(new() { TrophyCount = 950, CurrentWinStreak = 4, ResetHighestScoreSeason = true, ResetClaimedRewards = true, OverwriteDefenseTeam = true, ProtectionTimestamp = end }))!;
        // Resetting the best of the season brings it down to the new standing, so 950 appears
        // twice. The streak is 4, and no reward counts as claimed.
        Assert.Equal((950, 950, 4, 0), (set.UpdatedResource!.Single(resource => resource.Type == ResourceType.Trophy).Amount, set.ArenaRemoteData.HighScoreSeason, set.ArenaPrivateData.CurrentWinStreak, set.ArenaPrivateData.ClaimedSeasonRewards.Count));
        Assert.Equal(6 + set.ArenaRemoteData.DefensiveSlots, set.ArenaPrivateData.DefensiveTeam.Count);
        // Trophies below 0 and a standing of 999 are refused, which Ask reports as null.
        Assert.Null(Ask(cheats.SetArenaData(new() { TrophyCount = -1 })));
        Assert.Null(Ask(cheats.SetArenaData(new() { ArenaStanding = 999 })));
        Ask(cheats.GetArenaUnavailability(new()));
        _tourist.Until(() => unavailability == end);

        // A neighbour without a truce, so that protection can't be the reason if he isn't given as
        // the opponent.
        var rival = _tourist.World.Neighbours.All.First(neighbour => !Rival.Find(neighbour.Id, _tourist.World)!.IsProtected).Id;
        Assert.Equal(rival, Ask(cheats.Matchmaking(new() { AccountId = rival }))!.PrivateArenaData!.MatchmakingData!.OpponentId);
        // Account 1 is the player himself and is refused. Without any account the request is
        // accepted, but leaves him with no opponent.
        Assert.Null(Ask(cheats.Matchmaking(new() { AccountId = 1 })));
        Assert.Null(Ask(cheats.Matchmaking(new()))!.PrivateArenaData!.MatchmakingData);
    }

    /// <summary>None where the server refuses.</summary>
    private T? Ask<T>(Promise<T, BackendError> cheat) where T : class
    {
        // Waits for either outcome, since a refused promise is done as well. Only a fulfilled one
        // has a payload to hand out.
        _tourist.Until(() => cheat.IsDone);
        return cheat.CurrentState == PromiseBase.State.Fulfilled ? cheat.Payload : null;
    }

    private void FindOpponentBeforeSeasonEnds(Action<KeptPlayer>? meanwhile = null)
    {
        _tourist.Arrive();
        // Restarts exactly one hour before the season goes down. If 90 hours are left, the player
        // is away for 89. The change by meanwhile is made during the absence, before the search
        // begins, and callers reach the end by a leap of one hour.
        _tourist.Restart(TimeSpan.FromMilliseconds(Season.At(_tourist.World.Now).DownTime - _tourist.World.Now - TimeSpan.MillisecondsPerHour), meanwhile);
        _tourist.OpenArena();
        _tourist.Tap("find");
        ArenaWalks.WaitForOpponent(_tourist);
    }
}
