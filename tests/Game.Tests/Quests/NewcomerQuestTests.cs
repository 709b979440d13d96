/*
 * Checks which quests, hints and offers a player sees at a given level. The tests start from a
 * veteran and turn him into a newcomer: BeginAgain rewrites the kept player during a restart, so
 * the game comes up with the new level, and the tests then read the screens or the quest model.
 * Levels are set through experience, and the event tests also let days pass between restarts.
 */
using Kelvar.Data;
using Kelvar.LocalServices.Features;
using Kelvar.Navigation;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Quests;

/// <summary>A newcomer gets to know one kind of quests after the other.</summary>
public sealed class NewcomerQuestTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    private static TieredQuestsModel Quests => ApplicationFacade.GetModel<TieredQuestsModel>();

    private static string WayToScale => WayToScales.Find(DragonClass.Defender, ResourceType.ScaleDefenderStandard).Text;

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void Nobody_is_sent_to_quests_that_have_yet_to_come_and_a_new_level_brings_its_own_at_once()
    {
        _tourist.Arrive();
        BeginAgain(level: 4);
        Assert.DoesNotContain("Scale Hunt", WayToScale, StringComparison.Ordinal);
        // At level 4 there are quests for coins, but none yet that bring eggs or these scales.
        Assert.Equal([true, false, false], new[] { ResourceType.Coin, ResourceType.Egg, ResourceType.ScaleDefenderStandard }.Select(Quests.Bring));

        // The level changes while the game is running, without a restart, so the hint has to pick
        // up the new quest by itself.
        _tourist.World.ChangePlayer(1, static player => SetLevel(player, 5));
        _tourist.Until(static () => WayToScale.EndsWith("(today)", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(4, "Scale Hunt | Level 5", "Fishing Trip | Level 6")]
    [InlineData(7, "Practice Flight | Level 8")]
    [InlineData(8)]
    public void Below_the_quests_stand_those_that_the_next_levels_bring(int level, params string[] toCome)
    {
        _tourist.Arrive();
        BeginAgain(level);
        _tourist.OpenQuests();
        Assert.Equal(toCome, _tourist.FindAll<QuestToComePanel>().Select(static panel => Village.VillageGame.Read(panel.GameObject)));
    }

    /// <summary>The battles with a crown show from the level on at which membership can be had.</summary>
    [Theory]
    [InlineData(4, false)]
    [InlineData(8, true)]
    public void A_locked_quest_speaks_of_a_crown_only_to_who_sees_one(int level, bool speaksOfCrown)
    {
        _tourist.Arrive();
        BeginAgain(level);
        _tourist.OpenQuests();
        _tourist.ScrollTo("locked");
        _tourist.Tap("locked");
        var wayToOpen = _tourist.Read("FloatingNotification");
        Assert.StartsWith("Win all battles of “Easy” first.", wayToOpen, StringComparison.Ordinal);
        Assert.Equal(speaksOfCrown, wayToOpen.Contains("crown", StringComparison.Ordinal));
    }

    /// <summary>The first day of an event belongs to who buys its early start.</summary>
    [Theory]
    [InlineData(6, 0)]
    [InlineData(7, 1)]
    public void Newcomers_are_offered_no_early_start_and_find_the_event_when_it_opens_to_everybody(int level, int offers)
    {
        _tourist.Arrive();
        // After 13 days only the early start is possible, offered at level 7 but not at 6. One
        // more day, 14 in all, opens the event at both levels and removes the offer.
        _tourist.Restart(TimeSpan.FromDays(13), player => SetLevel(player, level));
        _tourist.OpenQuests();
        Assert.Equal((offers, false), (_tourist.FindAll<EarlyAccessPanel>().Count, IsEventOpen()));

        _tourist.Restart(TimeSpan.FromDays(1));
        _tourist.OpenQuests();
        Assert.Equal((0, true), (_tourist.FindAll<EarlyAccessPanel>().Count, IsEventOpen()));
    }

    [Fact]
    public void A_newcomer_keeps_the_early_start_that_he_has()
    {
        _tourist.Arrive();
        _tourist.Restart(TimeSpan.FromDays(13), static player => player.Quests.EarlyAccess.BuyForRunes("lantern_night", isVip: false));
        // Level 6 is one at which no early start is offered, yet the one bought before has to stay
        // valid.
        _tourist.Restart(meanwhile: static player => SetLevel(player, 6));
        Assert.True(IsEventOpen());
    }

    /// <summary>
    /// The line must be both listed and visible; if it isn't listed at all, the result is false.
    /// </summary>
    private static bool IsEventOpen() => Quests.GetTieredQuestState().Any(static line => line.QuestId == "lantern_night" && Quests.IsQuestVisible(line));

    private void BeginAgain(int level) => _tourist.Restart(meanwhile: player =>
    {
        // The record of unlocked quests is emptied first and the quests are renewed last, so that
        // they are worked out from the new level and not from what the veteran had.
        player.Quests.State.UnlockedState.Clear();
        SetLevel(player, level);
        player.Quests.Renew();
    });

    /// <summary>
    /// A level is not stored here but follows from experience, so the wallet gets the amount that
    /// the curve gives for that level.
    /// </summary>
    private static void SetLevel(KeptPlayer player, int level) => player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(level);
}
