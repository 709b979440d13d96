/*
 * Runs a whole game with a Tourist and checks the numbers on its badges. Some tests change the
 * player on the server and watch the counts of NotificationModel follow; others set the counts by
 * hand, send the event that refreshes the badges and read the text of a tab. NoteSeen records what
 * has been looked at under a tab's name, and CountNews tells how much has come since. Restarts
 * show whether those notes last.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Missions;
using Kelvar.LocalServices.Features;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.People;

public sealed class BadgeTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    /// <summary>What happens to the player on the server, and which count changes by how much.</summary>
    private static IEnumerable<(string What, Action<KeptPlayer> Change, Func<NotificationModel, int> Count, int Added)> Happenings =>
    [
        ("an upgrade has ended", player => Mark(player, BuildingType.Fishery).NewUpgrade = true, static counts => counts.HomeRedBadgeCount, 1),
        ("a building of the beginning is new", player => Mark(player, BuildingType.Meadery).NewUnlock = true, static counts => counts.HomeRedBadgeCount, 0),
        ("another building is new", player => Mark(player, BuildingType.Hatchery).NewUnlock = true, static counts => counts.HomeRedBadgeCount, 1),
        ("a mission is done", player => MissionWalks.Pin(player, 0, MissionType.DragonPet, 2, "2"), static counts => counts.HomeRedBadgeCount, 1),
        ("two draws of tokens", player => player.Wallet[ResourceType.DragonTokenBasic] += 2, static counts => counts.MarketRedBadgeCount, 2),
        ("a draw of a royal token", player => player.Wallet[ResourceType.DragonTokenPremium] += 1, static counts => counts.MarketRedBadgeCount, 1),
        ("a defender leaves", player => player.Arena.Own.DefensiveTeam.RemoveAt(0), static counts => counts.DefensiveTeamBadgeCount, 1),
        ("a step of the road is open again", player => player.Arena.Own.ClaimedSeasonRewards.RemoveAt(0), static counts => counts.PathOfGloryBadgeCount, 1),
        ("somebody attacks", player => player.Arena.Log(Battle(player, ArenaBattleType.DefensiveRevenge)), static counts => counts.ArenaLogBadgeCount, 1),
        ("the player attacks", player => player.Arena.Log(Battle(player, ArenaBattleType.Offensive)), static counts => counts.ArenaLogBadgeCount, 0),
        ("no energy is left for duels", player => player.Wallet[ResourceType.PvPEnergy] = 0, static counts => counts.ArenaRedBadgeCount, -1),
        ("no key is left for the raid", player => player.Wallet[ResourceType.GuildEnergy] = 0, static counts => counts.WorldAlphaRedBadgeCount, -1),
        ("no fish is left for a pair", player => player.Wallet[ResourceType.Fish] = 0, static counts => counts.BookTabGreenBadgeCount, -1),
        ("nobody is left to defend", player => player.Game.Dragons.RemoveAll(dragon => !player.Arena.Own.DefensiveTeam.Exists(member => member.Uid == dragon.Uid)), static counts => counts.DefensiveTeamBadgeCount, -3),
    ];

    /// <summary>
    /// Fetched at each use and not kept, so that after a restart the tests read the model of the
    /// game now running.
    /// </summary>
    private static NotificationModel Counts => ApplicationFacade.GetModel<NotificationModel>();

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void Each_badge_counts_what_has_happened()
    {
        _tourist.Arrive();
        // The row about the raid expects this count to fall by one, so it must have reached 1
        // before the rows begin.
        _tourist.Until(() => Counts.WorldAlphaRedBadgeCount == 1);
        // The changes are not undone and pile up in one game, so each row is measured against the
        // count just before it, and moving a row may change its number. The last one, for
        // instance, removes the dragons outside the defence, among them the defender who left it
        // earlier.
        foreach (var (what, change, count, added) in Happenings)
        {
            var before = count(Counts);
            _tourist.Change(change);
            // The description stands on both sides so that a failure tells which row it was.
            Assert.Equal((what, before + added), (what, count(Counts)));
        }
    }

    [Fact]
    public void An_egg_that_hatches_counts_and_ends_the_bustle_over_the_hatchery_though_nothing_else_happens()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            player.Nests.AddEgg(player.Content.Slots.GetTable<SlotData>()[0].Guid!);
            // Moves the end of the egg just added to one minute from now; the player's time is
            // counted in milliseconds.
            player.Nests.State.Slots[0].Rewards[0].EndTime = player.Now + TimeSpan.MillisecondsPerMinute;
        });
        _tourist.Until(() => _tourist.FindAll("HatchingEffect").Count > 0);
        // Read once the egg is seen to be hatching and before it is done, so the one added below
        // comes from the end of the hatching and not from laying the egg.
        var before = Counts.HomeRedBadgeCount;

        _tourist.Until(() => Counts.HomeRedBadgeCount == before + 1);
        _tourist.Until(() => _tourist.FindAll("HatchingEffect").Count == 0);
    }

    [Fact]
    public void What_the_player_has_seen_and_been_told_is_known_when_he_comes_back()
    {
        _tourist.Arrive();
        // There must be news to begin with, or the zero after the restart would prove nothing.
        Assert.True(CountNews() > 0);
        Counts.NoteSeen("arena", Counts.ArenaTabCounts);
        EnginePreferences.Set("told", 3);
        var notes = Path.Combine(Device.PersistentDataPath, "Device.json");
        // The file is read while the game is closed, so the value must have been written by then
        // and can't come from memory.
        _tourist.Restart(whileClosed: () => Assert.Contains("\"told\":3", File.ReadAllText(notes)));
        Assert.Equal(0, CountNews());

        // A game that is killed in a battle has no time to write them.
        BattleWalks.OpenTeamScreen(_tourist, 1, 1, 2);
        // Another number than before, so that the line already in the file can't satisfy the
        // check. This time there is no restart: the beginning of the battle has to write it.
        EnginePreferences.Set("told", 4);
        BattleWalks.Begin(_tourist);
        Assert.Contains("\"told\":4", File.ReadAllText(notes));

        static int CountNews() => Counts.CountNews("arena", Counts.ArenaTabCounts);
    }

    /// <summary>The arena's tab, which had noted the old ones, doesn't see him look at them there.</summary>
    [Fact]
    public void New_supplies_of_the_arenas_shop_are_news_also_to_who_has_gone_there_from_the_village()
    {
        _tourist.Arrive();
        ArenaView.Open();
        _tourist.WaitFor<ArenaView>();
        _tourist.ClosePopups();
        Assert.Equal(0, CountNews());
        _tourist.Tap("home");
        _tourist.WaitFor<HomeView>();
        // Opens the arena's goods straight from the village. This visit has to count as having
        // seen them.
        ShopView.OpenArenaShop();
        _tourist.WaitFor<ShopView>();

        _tourist.Restart();
        Assert.Equal(0, CountNews());
        // The restart without a span brought no news; one day later the new supplies are the one
        // thing to be seen.
        _tourist.Restart(TimeSpan.FromDays(1));
        Assert.Equal(1, CountNews());

        // Counts the parts that belong to the shop, since a new day may bring other news to the
        // arena's tab.
        static int CountNews() => Counts.CountNews("arena", [.. Counts.ArenaTabCounts.Where(static part => part.Kind.StartsWith("shop", StringComparison.Ordinal))]);
    }

    [Fact]
    public void A_dragon_that_has_flown_in_stays_counted_when_other_news_comes()
    {
        _tourist.Arrive();
        // The other sources are noted as seen or set to zero, so that the number on the tab comes
        // from the dragons alone.
        Counts.NoteSeen("guild", Counts.GuildTabCounts);
        Counts.NoteSeen("arena", Counts.ArenaTabCounts);
        (Counts.MailRedBadgeCount, Counts.QuestsRedBadgeCount, Counts.RosterTabRedBadgeCount, Counts.BookTabRedBadgeCount) = (0, 0, 0, 0);
        ApplicationFacade.GetEventBus<NavigationEventBus>().SetAddedRosterNotificationCount.Invoke(3);
        Assert.Equal("Dragons | 3", _tourist.Read("roster"));

        // The model's own 4 are added to the 3 that flew in, which makes 7; the refresh must not
        // overwrite them.
        Counts.RosterTabRedBadgeCount = 4;
        ApplicationFacade.GetEventBus<NotificationEventBus>().NotificationBadgesUpdated.Invoke();
        Assert.Equal("Dragons | 7", _tourist.Read("roster"));

        // With the rewards gone from the screen the 3 are dropped, and the 4 of the model remain.
        ApplicationFacade.GetEventBus<RewardSequenceEventBus>().ViewRemoved.Invoke();
        Assert.Equal("Dragons | 4", _tourist.Read("roster"));
    }

    [Fact]
    public void A_look_at_the_arena_takes_from_its_number_only_what_wanted_to_be_seen_and_news_add_to_it()
    {
        _tourist.Arrive();
        (Counts.MailRedBadgeCount, Counts.QuestsRedBadgeCount) = (0, 0);
        (Counts.ArenaDuelBadgeCount, Counts.ArenaSeasonBadgeCount, Counts.ArenaLogBadgeCount, Counts.ArenaShopBadgeCount) = (1, 0, 0, 0);

        // All free places of a defence are one thing to do.
        (Counts.DefensiveTeamBadgeCount, Counts.PathOfGloryBadgeCount) = (5, 2);
        // One duel, one for the defence in spite of its five free places, and two steps of the
        // road make 4.
        Assert.Equal("Arena | 4", Read());

        // The look takes away one of the four; the other three are still to be done. The two
        // entries in the log come on top of these, which gives 5.
        Counts.NoteSeen("arena", Counts.ArenaTabCounts);
        Assert.Equal("Arena | 3", Read());

        Counts.ArenaLogBadgeCount = 2;
        Assert.Equal("Arena | 5", Read());

        string Read()
        {
            // The counts were set by hand, so the badges have to be told before the text is read.
            ApplicationFacade.GetEventBus<NotificationEventBus>().NotificationBadgesUpdated.Invoke();
            return _tourist.Read("arena");
        }
    }

    /// <summary>
    /// Sets the building to the level it already has, to get hold of its entry. The level stays the
    /// same, and the caller's flag is the change that counts.
    /// </summary>
    private static BuildingsStateData.LevelPair Mark(KeptPlayer player, BuildingType building) =>
        player.Village.SetLevel(building, player.Village.Buildings.BuildingsLevels[building]);

    /// <summary>
    /// A battle that begins and ends now. The type decides whether the log's badge counts it: an
    /// attack on the player does, his own doesn't.
    /// </summary>
    private static ArenaBattleData Battle(KeptPlayer player, ArenaBattleType type) => new() { BattleTypeIndex = (int)type, StartTimestamp = player.Now, EndTimestamp = player.Now };
}
