/*
 * Plays a visitor on the team screen and checks what the plate says of the coming battle: how many
 * fights a great dragon takes, whether the cause is lost, and what would help. A test prepares the
 * player's data, walks to the screen, waits until `Told` has text, and only then changes dragons
 * or team or presses Fight. The verdict comes some time after the screen does, so reading without
 * `Until` would find nothing or the verdict on the former team. The tests on pressing Fight use
 * that very gap.
 */
using System.Text.RegularExpressions;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Exploration;
using Kelvar.Game.Tests.Quests;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Battles;

public sealed class BattleOutlookTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public BattleOutlookTests() => _tourist.Arrive();

    public void Dispose() => _tourist.Dispose();

    /// <summary>
    /// Null unless exactly one plate is found, so a wait for non-null text also waits for the plate
    /// itself. Tags are cut out, which turns "&lt;b&gt;6&lt;/b&gt; fights" into "6 fights" and lets
    /// tests compare plain words.
    /// </summary>
    private string? Told => _tourist.FindAll("outlookPlate") is [_] ? Regex.Replace(_tourist.Read("outlookPlate"), "<[^>]*>", "") : null;

    [Fact]
    public void Who_trains_his_team_on_the_way_to_a_great_dragon_is_told_how_many_attacks_it_takes_now()
    {
        BattleWalks.OpenTeamScreen(_tourist, 3, 3, 6, static player =>
        {
            // Stored health and damage dealt are set together, so the count starts from an
            // untouched 60,000 whatever the profile held.
            BattleWalks.Weaken(player);
            (player.State.Exploration.AlphaStoredHp, player.State.Exploration.AlphaDamageDealt) = (60_000, 0);
        });
        _tourist.Until(() => Told != null);
        var before = Told;

        // The dragons grow while another screen is open, so the way back has to bring a new
        // verdict on the same team.
        HatcheryView.Visit();
        _tourist.WaitFor<HatcheryView>();
        _tourist.Settle();
        _tourist.Change(static player => player.Game.Dragons.ForEach(static dragon => (dragon.Level, dragon.Tier) = (50, 3)));
        _tourist.Back();

        _tourist.WaitFor<BattleInfoView>();
        _tourist.Until(() => Told != before);
        // Only the digit is looked for in the second text: "At least 3 fights needed" passes,
        // while 6, 16 or 60 would fail.
        Assert.Equal(("At least 6 fights needed", false), (before, Told!.Contains('6')));
    }

    [Fact]
    public void Whoever_fells_a_great_dragon_in_fewer_attacks_than_foretold_is_praised_and_sees_it_bow()
    {
        BattleWalks.OpenTeamScreen(_tourist, 3, 3, 6, static player =>
        {
            BattleWalks.Weaken(player);
            (player.State.Exploration.AlphaStoredHp, player.State.Exploration.AlphaDamageDealt) = (60_000, 0);
        });
        _tourist.Until(() => Told != null);
        var fight = BattleWalks.Begin(_tourist);
        // The popup with the rules stands before the fight and has to be closed first.
        _tourist.WaitForPopup<AlphaRulePopupHandler>();
        _tourist.Back();
        fight.Rest();

        // The same preparation as in the test above foretells six fights; this blow ends it in the
        // first, which is what earns the praise.
        var alpha = (BattleDragon)fight.Enemies[0].DragonInstance!;
        fight.Strike(alpha.Model, int.MaxValue);
        fight.Battle.EventBus.GameOverSequenceReady.Invoke(true);
        _tourist.Until(() => _tourist.FindAll("VfxFarewell").Count > 0, "the farewell");
        Assert.Equal("won_over", alpha.GetComponentInChildren<Animator>()!.Timeline.GetState().Name);
        // The bow has to be seen before the result covers it, so no result screen may be there
        // yet.
        Assert.Empty(_tourist.FindAll<ResultScreen>());

        _tourist.Until(() => _tourist.FindAll<BattleVictoryScreen>().Count > 0);
        Assert.Contains("Faster than expected!", _tourist.Read("BattleVictoryScreen"), StringComparison.Ordinal);
    }

    [Fact]
    public void The_chances_of_a_battle_follow_the_team_and_a_tap_on_poor_ones_says_what_would_help()
    {
        BattleWalks.OpenTeamScreen(_tourist, 5, 1, 3, BattleWalks.Weaken);
        _tourist.Until(() => Told == "Hardly a chance");
        // Gauge and picture have to show the same share, or the plate would contradict its own
        // bar.
        Assert.Equal(_tourist.FindAll<ChancesGauge>().Single().Level, _tourist.FindAll("outlookPlate/level").Single().GetComponent<Picture>()!.FillAmount);

        _tourist.Tap("outlookPlate");
        // The expected text ends with a space because the advice from `growthText` follows it in
        // the same notification, as the next line checks.
        _tourist.Until(() => _tourist.Shows("FloatingNotification", "how many trial battles your team won: 0 of 100. "));
        Assert.EndsWith(_tourist.Read("growthText"), _tourist.Read("FloatingNotification"), StringComparison.Ordinal);

        HatcheryView.Visit();
        _tourist.WaitFor<HatcheryView>();
        _tourist.Settle();
        _tourist.Change(static player => player.Game.Dragons.ForEach(static dragon => (dragon.Level, dragon.Tier) = (50, 3)));
        _tourist.Back();

        _tourist.WaitFor<BattleInfoView>();
        // Null is ruled out as well, since a plate without a verdict would otherwise pass for
        // better chances.
        _tourist.Until(() => Told is not (null or "Hardly a chance"));
    }

    /// <summary>What is read there at that moment was said of the team before.</summary>
    [Fact]
    public void Who_presses_Fight_before_his_new_team_has_been_judged_is_asked_about_a_lost_cause_too()
    {
        _tourist.Change(BattleWalks.Weaken);
        _tourist.OpenQuests();
        _tourist.Choose("quest_coins", 0);
        _tourist.Until(() => Told == "Hardly a chance");

        // Announces a new team without altering it. The tap follows with no wait between, so the
        // press meets a verdict that is still being worked out.
        _tourist.FindAll<BattleTeamSelection>().Single().Changed.Invoke();
        _tourist.Tap("action");
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        Assert.Contains("This team loses here nearly every time.", _tourist.Read(), StringComparison.Ordinal);
    }

    /// <summary>The screen is filled again whenever the server tells something, and then the press still counts.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_has_pressed_Fight_too_soon_is_asked_about_a_lost_cause_unless_he_changes_his_team(bool changes)
    {
        _tourist.Change(BattleWalks.Weaken);
        _tourist.OpenQuests();
        _tourist.Choose("quest_coins", 0);
        _tourist.Until(() => Told == "Hardly a chance");

        // All within one frame, as the chances may be known in the next.
        var (team, outlook) = (_tourist.FindAll<BattleTeamSelection>().Single(), _tourist.FindAll<BattleOutlook>().Single());
        // Holds the action of the button last handed out. The event has to have delivered one
        // before the call below, or that call fails on null.
        Action? fight = null;
        ApplicationFacade.GetEventBus<NavigationEventBus>().RefreshContextualButton.Connect(button => fight = button.OnClickContextualAction);
        team.Changed.Invoke();
        fight!();
        if (changes)
        {
            // `OfType` passes over empty places and dragons that aren't the player's own.
            _tourist.FindAll<TeamPanel>().Single().RemoveDragonFromCurrentTeam(team.Dragons.OfType<PlayerDragonData>().First().Uid);
        }

        // Stands for a refill of the screen. It comes in both cases, so only the removal above can
        // make the difference.
        team.Changed.Invoke();
        _tourist.Until(() => !outlook.IsForeseeing);
        // Half a second more gives the question time to open, and in the other case shows that it
        // stays away.
        _tourist.Pass(0.5f);

        Assert.Equal(!changes, Tourist.Screen.CurrentPopup != null);
    }

    /// <summary>The line that brings them may be the very one that he can't win.</summary>
    [Theory]
    [InlineData(1, "“Practice Flight” brings sheep for more levels!", false)]
    [InlineData(2, "Battle 2 brings a sheep for more levels!", true)]
    public void Who_prepares_a_quest_without_sheep_is_sent_to_the_map_for_one_but_not_to_the_quests(int node, string way, bool isAdvised)
    {
        MapWalks.GoTo(_tourist, 5, 1, node, static player =>
        {
            // One single way to grow is expected below, so the other sources are used up here: the
            // free draw, eggs, scales, tokens and the hatchery.
            player.Draws.Count(new() { Id = "draw_daily" }, Currency.Free);
            (player.Wallet[ResourceType.Fish], player.Wallet[ResourceType.Egg]) = (5000, 0);
            player.Game.Resources.FindAll(static resource => resource.Type.IsScale() || resource.Type is ResourceType.DragonTokenBasic or ResourceType.DragonTokenPremium)
                .ForEach(static resource => resource.Amount = 0);
            player.Game.Hatchery.Slots.Clear();
            player.Game.Dragons.RemoveAll(static dragon => dragon.Id.StartsWith("sheep", StringComparison.Ordinal));
            player.Game.Dragons.ForEach(static dragon => (dragon.Level, dragon.Tier) = (15, 2));
        });
        _tourist.OpenQuests();
        _tourist.Choose("quest_xp", 0);
        _tourist.Until(() => Told != null);

        var team = _tourist.FindAll<BattleTeamSelection>().Single().Dragons;
        Assert.Equal(way, Assert.Single(WayToGrow.FindAll(team.OfType<PlayerDragonData>())).Text);
        // For node 1 the way is listed but not advised, hence null; for node 2 the listed battle
        // is also the advice.
        Assert.Equal(isAdvised ? way : null, ProvenAdvice.FindNewcomer(team)?.Text);
    }
}
