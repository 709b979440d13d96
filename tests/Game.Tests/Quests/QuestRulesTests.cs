/*
 * Plays the server's rules for quest lines with a kept player, without any screen: unlocking,
 * renewal, early access, resets and going on after a defeat. Wait moves the clock and renews the
 * lines, Begin opens a battle and End closes it, with Win doing both. Commands that break a rule
 * throw a BackendException, which Refused expects. Prices are measured as the difference in Runes
 * around a command.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.Game.Tests.Missions;
using Kelvar.LocalServices.Features;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Quests;

/// <summary>The clock begins on a Saturday at noon, in the last two hours of the early access to the lantern night.</summary>
public sealed class QuestRulesTests : IDisposable
{
    private const string Lantern = "lantern_night";

    /// <summary>The others may be taken by guests.</summary>
    private const int FreePlace = 2;

    private readonly TestWorld _world = new(newcomer: "veteran");
    /// <summary>
    /// Wait puts another player here, so lines and states should be looked up again after it.
    /// </summary>
    private KeptPlayer _player;

    /// <summary>
    /// Forgets the tiers that the veteran has opened, so that each test starts from the first one.
    /// There is energy for many battles, and Wait(0) renews the lines under these conditions
    /// without moving the clock.
    /// </summary>
    public QuestRulesTests()
    {
        _player = _world.NewPlayer();
        _player.Quests.State.UnlockedState.Clear();
        _player.Wallet[ResourceType.PuzzleEnergy] = 1000;
        Wait(0);
    }

    private int Runes => _player.Wallet[ResourceType.Rune];

    public void Dispose() => _world.Dispose();

    [Fact]
    public void A_week_brings_every_line_round_and_renews_it()
    {
        var seen = new HashSet<(string Id, long End)>();
        // Lines and their end make up the key, so each run of a line is won just once, however
        // many steps it lasts.
        for (var hours = 0; hours < 7 * 24; hours += 4, Wait(4))
        {
            var lines = _player.Quests.State.QuestList;
            Assert.Equal([2, 1, 0, 0, 0, 0], lines.Select(line => line.QuestType));
            // Adding to the set is part of the filter. ToList runs it to the end before the
            // victories change the lines.
            Assert.All(lines.Where(line => line.Started && seen.Add((line.QuestId, line.EndTimestamp))).ToList(), line =>
            {
                Assert.Equal(0, line.TierStates[0].CompletionCount);
                Assert.True(Win(line.QuestId, "easy").HasRewards);
                Assert.Equal(1, line.TierStates[0].CompletionCount);
            });
            // The first line is the event, which nobody starts here, so the filter above skips it.
            // It is noted by hand, or the list of all lines would never be complete.
            seen.Add((lines[0].QuestId, lines[0].EndTimestamp));
            _player.Wallet[ResourceType.PuzzleEnergy] = 1000;
        }

        Assert.Equal(_player.Content.TieredQuests.GetTable<TieredQuestData>().Select(line => line.Id).Order(), seen.Select(line => line.Id).Distinct().Order());
        // A run lasts four hours, and 7 × 24 / 4 = 42.
        Assert.Equal(42, seen.Count(line => line.Id == "quest_fish"));
    }

    [Fact]
    public void Each_level_brings_a_newcomer_one_more_kind_of_quests_and_nobody_loses_one_that_he_has_won()
    {
        string[] LinesAt(int level)
        {
            _player.Wallet[ResourceType.Xp] = _player.Content.Curves.GetXpForPlayerLevel(level);
            return [.. _player.Quests.Renew().QuestList.Where(static line => line.QuestType != (int)TieredQuestType.Event).Select(static line => line.QuestId)];
        }

        Assert.Equal(["quest_coins"], LinesAt(4));
        Assert.Equal(["scales_saturday", "quest_coins"], LinesAt(5));
        Assert.Equal(["scales_saturday", "quest_coins", "quest_fish", "quest_eggs"], LinesAt(7));
        // An opened tier is proof of an earlier victory and keeps the line even at level 4, where
        // the Saturday line goes away again.
        _player.Quests.State.UnlockedState["quest_xp"] = ["medium"];
        Assert.Equal(["quest_coins", "quest_xp"], LinesAt(4));

        LinesAt(7);
        Win("quest_fish", "easy");
        // A victory in the current run holds the line until that run ends. One is not enough to
        // open the next tier, so four hours later nothing keeps it any more.
        Assert.Equal(["quest_coins", "quest_fish", "quest_xp"], LinesAt(4));
        Wait(4);
        Assert.Equal(["quest_coins", "quest_xp"], LinesAt(4));
    }

    [Fact]
    public void A_tier_opens_the_next_for_good_and_keeps_its_last_battle_for_members()
    {
        var line = _player.Quests.Find("quest_coins")!;
        // The line is laid out with the battles for members, and the fixed seed makes the draw the
        // same on each run.
        line.TierStates = QuestRules.CreateLine(_player.Content.TieredQuests, _player.Content.TieredQuests.GetTieredQuestById(line.QuestId)!, withVip: true, new Random(1)).TierStates;
        Win("quest_coins", "easy");
        // One victory does not open the next tier. After the second only the third battle is left
        // in this one, and that is for members.
        Refused(() => Begin("quest_coins", "medium"));
        Win("quest_coins", "easy");
        Refused(() => Begin("quest_coins", "easy"));
        // Turns the player into a member, which opens the last battle at once.
        _player.Game.SubscriptionData.State = 1;
        Win("quest_coins", "easy");
        Refused(() => Begin("quest_coins", "easy"));

        // A new run begins, and "medium" can be played without winning "easy" again. "hard" stays
        // closed, as nothing has been won in "medium" before this battle.
        Wait(4);
        Assert.Equal(1900, Win("quest_coins", "medium").RawResourcesGiven[(int)ResourceType.Coin]);
        Refused(() => Begin("quest_coins", "hard"));
    }

    /// <summary>
    /// The same battle pays 1900 in any case, and 400 more to the team that meets its challenge.
    /// </summary>
    [Theory]
    [InlineData("kitsw_violetwhirl", 2300)]
    [InlineData("skytu_bobbin", 1900)]
    public void A_challenge_pays_only_the_team_that_meets_it_and_missions_count_it_all(string kind, int coins)
    {
        _player.Quests.State.UnlockedState["quest_coins"] = ["medium"];
        // The challenge belongs to the second battle. The first is won before the missions are
        // pinned, so its victory and coins don't count.
        Win("quest_coins", "medium");
        var (victories, earnings) = (MissionWalks.Pin(_player, 0, MissionType.CompleteQuest, 0, "9"), MissionWalks.Pin(_player, 1, MissionType.EarnResourcesBattle, 0, "9999", "Coin", "258"));

        Assert.Equal(coins, Win("quest_coins", "medium", kind).RawResourcesGiven[(int)ResourceType.Coin]);
        Assert.Equal((1, coins), (victories.CurrentCount, earnings.CurrentCount));
    }

    [Fact]
    public void A_battle_that_outlasts_its_line_pays_and_opens_the_next_tier_but_leaves_the_new_line_untouched()
    {
        Win("quest_fish", "easy");
        // Begun in the old run as its second battle and finished in the new one.
        Begin("quest_fish", "easy");
        Wait(4);

        Assert.Equal(600, End(isVictory: true).Rewards.RawResourcesGiven[(int)ResourceType.Fish]);
        Assert.Equal(0, _player.Quests.Find("quest_fish")!.TierStates[0].CompletionCount);
        // Needs no assertion: Begin would throw if the tier were still closed.
        Win("quest_fish", "medium");
    }

    [Fact]
    public void An_early_access_is_bought_once_and_again_for_the_next_event()
    {
        // It has neither opened nor been bought. The price for members is refused as well, since
        // the player is none.
        Refused(() => _player.Quests.Start(Lantern));
        Refused(() => _player.Quests.EarlyAccess.BuyForRunes(Lantern, isVip: true));
        var runes = Runes;
        Assert.Contains("twisw_gloamtail", _player.Quests.EarlyAccess.BuyForRunes(Lantern, isVip: false).RawTrustsGiven.Keys);
        Assert.Equal(runes - 36, Runes);
        Refused(() => _player.Quests.EarlyAccess.BuyForRunes(Lantern, isVip: false));

        // Buying does not start the line. Until Start has been called there are no battles.
        Refused(() => Begin(Lantern, "first"));
        _player.Quests.Start(Lantern);
        Refused(() => Begin(Lantern, "second"));
        Win(Lantern, "first");
        Win(Lantern, "second");

        // Two weeks later the same event is back in its early access, and what was bought the last
        // time no longer helps.
        Wait(14 * 24);
        Refused(() => _player.Quests.Start(Lantern));
    }

    [Fact]
    public void A_reset_costs_more_each_time_until_the_free_one()
    {
        // The early access has two hours left, after which the line is open to everyone.
        Wait(2);
        _player.Quests.Start(Lantern);
        Refused(() => _player.Quests.Reset(Lantern));
        // The free reset comes a day after the start: at 20 hours the first costs 30 and the
        // second twice that, and 5 hours later it is free. The next one is a day away again and
        // the paid ones still count, hence 150.
        foreach (var (hours, cost) in new[] { (20, 30), (0, 60), (5, 0), (0, 150) })
        {
            Win(Lantern, "first");
            Wait(hours);
            // Read after the victory, so that its rewards can't blur the price.
            var runes = Runes;
            _player.Quests.Reset(Lantern);
            Assert.Equal((cost, 0), (runes - Runes, _player.Quests.Find(Lantern)!.TierStates[0].CompletionCount));
        }
    }

    [Fact]
    public void A_reset_that_a_game_whose_clock_is_ahead_shows_as_free_costs_nothing()
    {
        Wait(2);
        _player.Quests.Start(Lantern);
        Win(Lantern, "first");
        var runes = Runes;
        // Two seconds are missing on the server. A game with a fast clock would already show
        // "Free", and the player must get what he has been shown.
        _player.Quests.Find(Lantern)!.EventFreeResetTime = _player.Now + 2000;
        _player.Quests.Reset(Lantern);
        Assert.Equal(runes, Runes);
    }

    [Fact]
    public void Going_on_gets_dearer_and_one_event_does_not_allow_it()
    {
        Begin("quest_xp", "easy");
        // The price rises with each defeat in the same battle. The count is read from the answer
        // to the game, not from the player, so the answer is tested too.
        foreach (var (cost, paid) in new[] { (10, 1), (20, 2) })
        {
            End(isVictory: false);
            var runes = Runes;
            var told = _player.Battles.Continue("easy").TieredQuestStateData!.QuestList.Single(line => line.QuestId == "quest_xp");
            Assert.Equal((cost, paid), (runes - Runes, told.ContinueCount));
        }

        // Eight days on, the other event is open. It can neither be reset, even after a victory,
        // nor gone on with after a defeat.
        Wait(8 * 24);
        _player.Quests.Start("ember_trail");
        Win("ember_trail", "second");
        Refused(() => _player.Quests.Reset("ember_trail"));
        Begin("ember_trail", "second");
        End(isVictory: false);
        Refused(() => _player.Battles.Continue("second"));
    }

    [Fact]
    public void Going_on_in_a_battle_that_outlasts_its_event_costs_what_the_event_has_said()
    {
        Wait(24);
        _player.Quests.Start(Lantern);
        Begin(Lantern, "first");
        Wait(7 * 24);
        _player.Quests.Renew();
        // Makes sure that the line is really gone, so the price below can't be read from it.
        Assert.Null(_player.Quests.Find(Lantern));
        End(isVictory: false);

        var runes = Runes;
        _player.Battles.Continue("first");
        // The event's own price, unlike the 10 that going on first costs in "quest_xp".
        Assert.Equal(15, runes - Runes);
    }

    [Fact]
    public void A_line_that_names_lost_content_is_laid_out_anew_with_its_victories()
    {
        Win("quest_eggs", "easy");
        _player.Quests.Find("quest_eggs")!.TierStates[0].CompletionStates[1].EconomyGuid = "";

        _player.Quests.Repair();

        Win("quest_eggs", "easy");
        // The first victory has survived the new layout, and the second battle could be fought
        // again.
        Assert.Equal(2, _player.Quests.Find("quest_eggs")!.TierStates[0].CompletionCount);
    }

    [Fact]
    public void Whoever_has_grown_meets_enemies_who_have_too()
    {
        // Takes the first enemy of the next battle to be won in the tier. The tier must have one
        // left.
        int LevelOf(string tierId)
        {
            var next = _player.Quests.Find("quest_fish")!.TierStates.Find(tier => tier.TierId == tierId)!.GetNextCompletion()!;
            return _player.Content.FindQuestBattles(next.BattleGuid)!.BattleDataList![next.BattleIndex].Enemies![0].Level;
        }

        // Read before the change, as the veteran is the one who has grown. The dragons are then
        // set down to level 10, and Wait(4) brings a new run with enemies to match: 60 falls to 13
        // in "easy", but 55 only to 46 in "hard".
        var grown = (LevelOf("easy"), LevelOf("hard"));
        _player.Game.Dragons.ForEach(static dragon => (dragon.Level, dragon.Tier, dragon.AbilityRank) = (10, 1, 1));
        Wait(4);

        Assert.Equal((60, 55), grown);
        Assert.Equal((13, 46), (LevelOf("easy"), LevelOf("hard")));
    }

    /// <summary>
    /// ThrowsAny also accepts derived exceptions. Anything else that is thrown fails the test.
    /// </summary>
    private static void Refused(Action command) => Assert.ThrowsAny<BackendException>(command);

    private void Wait(int hours)
    {
        _player = _world.Later(_player, TimeSpan.FromHours(hours));
        _player.Quests.Renew();
    }

    /// <summary>
    /// Takes the same way as a request from the game: plan the battle, then open it with a team.
    /// The team is one dragon of the given kind, which the player must own.
    /// </summary>
    private void Begin(string questId, string tierId, string kind = "vansw_nightvane")
    {
        var request = new GetBattleRequest { BattleType = (int)BattleType.TieredQuest, Category = questId, BattleId = tierId };
        var team = new PlayerTeamData { Dragons = [new() { Uid = _player.Game.Dragons.Find(dragon => dragon.Id == kind)!.Uid, Position = FreePlace }] };
        _player.Battles.Open(BattleKind.Of(BattleType.TieredQuest).Plan(_player, request), team);
        // Takes enemies and loot out of the open battle, so the amounts that the tests expect are
        // those of the quest alone.
        _player.State.Battle = _player.State.Battle! with { Enemies = null, Loot = [] };
    }

    /// <summary>
    /// Ends whatever battle is open, so Begin or Continue must have come before.
    /// </summary>
    private BattleEndResponse End(bool isVictory) =>
        _player.Battles.End(new BattleEndData { BattleType = BattleType.TieredQuest, BattleId = _player.Battles.Current!.BattleId, IsPlayerVictory = isVictory });

    private RewardPayload Win(string questId, string tierId, string kind = "vansw_nightvane")
    {
        Begin(questId, tierId, kind);
        return End(isVictory: true).Rewards;
    }
}
