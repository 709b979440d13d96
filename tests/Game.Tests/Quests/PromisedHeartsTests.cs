/*
 * Checks what the game tells a player about the hearts that quest lines still bring, and that
 * these words agree with what can really be won. Each test drives a whole game through its own
 * Tourist: it arrives, then changes the kept player, moves the days with a restart or opens a
 * page. Results come from TieredQuestsModel, from the player's trust points or from text on the
 * screen. The screen follows with a delay, so the tests wait until one text shows before they
 * judge another.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.LocalServices.Features;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Quests;

public sealed class PromisedHeartsTests : IDisposable
{
    private const string Lantern = "lantern_night";
    private const string Dragon = "twisw_gloamtail";

    /// <summary>
    /// xUnit makes a new instance for each case, so each one has its own game and Dispose ends it.
    /// Nothing a test changes in the player reaches the next.
    /// </summary>
    private readonly Tourist _tourist = new("veteran");

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void A_quest_is_said_to_hold_only_the_hearts_of_battles_that_the_player_may_fight()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            // The early access has to be there first, as a line that has not opened yet can't be
            // started without it.
            player.Quests.State.EarlyAccessList.Add(Lantern);
            player.Quests.Start(Lantern);
        });
        // Both numbers are read before any battle is paid, since each victory moves hearts from
        // the promise to the player. Only their sum stays the same.
        var (promised, owned) = (ApplicationFacade.GetModel<TieredQuestsModel>().GetHeartsToCome(Dragon), Tourist.Player.GetTrustPoints(Dragon));

        _tourist.Change(static player =>
        {
            // ToLookup sorts the battles once, before rewards are given. There must be some for
            // members: without them the sum below would come out right even if their hearts were
            // wrongly promised.
            var battles = FindBattles(player).ToLookup(static battle => battle.IsVip);
            Assert.NotEmpty(battles[true]);
            Assert.All(battles[false], battle => Win(player, battle));
        });

        Assert.Equal(owned + promised, Tourist.Player.GetTrustPoints(Dragon));
    }

    /// <summary>The first of an event's seven days belongs to those who buy it, and whatever can begin anew is free to do so once a day.</summary>
    [Theory]
    [InlineData(0, Dragon)]
    [InlineData(7, "lamvo_emberwick")]
    public void An_event_brings_its_dragon_to_who_plays_every_day_and_pays_nothing(int daysLater, string dragon)
    {
        // Seven days less the one that is sold. A quest that can begin anew counts six runs, any
        // other just one: for a dragon that asks for 250 hearts, a run must then bring at least
        // 42, as 6 × 41 is only 246.
        const int OpenDays = 6;
        _tourist.Arrive();
        _tourist.Restart(TimeSpan.FromDays(daysLater));
        var quests = ApplicationFacade.GetModel<TieredQuestsModel>();

        // The sum only speaks for a player who pays nothing, so the test makes sure that this one
        // is no member.
        Assert.False(ShopUtil.IsMember);
        Assert.InRange(quests.GetHeartsOfOneRun(dragon) * (quests.CanHeartsComeAgain(dragon) ? OpenDays : 1), DragonDatabase.Get().GetDragonById(dragon)!.RequiredTrust, int.MaxValue);
    }

    [Fact]
    public void The_book_names_the_quest_for_a_dragons_hearts_while_it_has_some()
    {
        _tourist.Arrive();
        var (gloamtail, emberwick) = (DragonDatabase.Get().GetDragonById(Dragon)!, DragonDatabase.Get().GetDragonById("lamvo_emberwick")!);
        // Only the line of the current week has a place to name. The other dragon gets null until
        // the restart below brings its week.
        Assert.Equal(("Lantern Night (adventure)", null), (NextDragon.TellPlacesOf(gloamtail), NextDragon.TellPlacesOf(emberwick)));

        // Level 3 is too low for the book to name the quest. Level 4 is set again before the
        // restart, because the next name is expected at that level.
        SetLevel(3);
        Assert.Null(NextDragon.TellPlacesOf(gloamtail));
        SetLevel(4);

        // The other week's quest can't be begun anew.
        _tourist.Restart(TimeSpan.FromDays(7));
        Assert.Equal("Ember Trail (adventure)", NextDragon.TellPlacesOf(emberwick));
        // A tier counts as won when its count equals the number of its battles. Setting the count
        // skips the fights and gives no hearts, so the null below comes from the lack of battles
        // and not from a dragon already won.
        _tourist.Change(static player => player.Quests.Find("ember_trail")!.TierStates.ForEach(static tier => tier.CompletionCount = tier.CompletionStates.Count));
        Assert.Null(NextDragon.TellPlacesOf(emberwick));

        void SetLevel(int level) => _tourist.Change(player => player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(level));
    }

    /// <summary>No new battles come there.</summary>
    [Fact]
    public void Who_has_won_all_battles_of_an_event_is_not_called_to_win_its_dragon()
    {
        _tourist.Arrive();
        _tourist.Restart(TimeSpan.FromDays(7), static player => player.Quests.Start("ember_trail"));
        _tourist.OpenQuests();
        // While battles remain the call must be there. This proves that Read finds it, so that its
        // absence further down means something.
        Assert.Contains("Win the dragon", Read(), StringComparison.Ordinal);

        _tourist.Restart(meanwhile: static player => player.Quests.Find("ember_trail")!.TierStates.ForEach(static tier => tier.CompletionCount = tier.CompletionStates.Count));
        _tourist.OpenQuests();
        Assert.DoesNotContain("Win the dragon", Read(), StringComparison.Ordinal);

        // Only the text of this one line is read, as another line on the page may still call for
        // its own dragon.
        string Read() => Village.VillageGame.Read(_tourist.Line("ember_trail").GameObject);
    }

    [Fact]
    public void No_hearts_are_promised_any_more_when_the_quest_ends_while_the_player_reads()
    {
        _tourist.Arrive();
        QuestEventInfoPopupHandler.Show(Dragon);
        _tourist.Until(() => _tourist.Read().Contains("hearts here each day", StringComparison.Ordinal));

        // The popup stays open and is not shown again, so it has to notice by itself that the
        // quest is gone from the model. What it says about the dragon must outlive the promise.
        ApplicationFacade.GetModel<TieredQuestsModel>().Clear();
        _tourist.Until(() => !_tourist.Read().Contains("hearts here each day", StringComparison.Ordinal));
        Assert.Contains("this dragon joins you", _tourist.Read(), StringComparison.Ordinal);
    }

    [Fact]
    public void The_clock_in_the_village_runs_towards_the_start_of_an_event_only_until_the_player_has_bought_it_early()
    {
        _tourist.Arrive();
        _tourist.Restart(TimeSpan.FromDays(6));
        // An m at the end means hours and minutes, which is the short way to the opening. The
        // count to the end begins with 6d, so the two can't be taken for each other.
        _tourist.Until(() => _tourist.Shows("quests/clock", static time => time.EndsWith('m')), "the hours until it opens");

        _tourist.Change(static player => player.Quests.State.EarlyAccessList.Add("ember_trail"));

        _tourist.Until(() => _tourist.Shows("quests/clock", static time => time.StartsWith("6d", StringComparison.Ordinal)), "the days until it ends");
    }

    [Fact]
    public void Whoever_has_the_dragon_of_a_quest_is_promised_another_one()
    {
        _tourist.Arrive();
        // As many hearts as the dragon asks for, given at once, so that the player has it before
        // the page opens.
        _tourist.Change(static player => player.Rewards.Give(new Gift { Trust = Dragon, Amount = 250 }));
        _tourist.OpenQuests();

        var words = string.Join('\n', _tourist.Line(Lantern).GetComponentsInChildren<Label>().Select(static label => label.Text));
        // The wording for a second dragon is looked for first. It shows that the line has its
        // text, so the missing call below is not just an empty page.
        Assert.Contains("another Gloamtail joins you", words, StringComparison.Ordinal);
        Assert.DoesNotContain("Win the dragon", words, StringComparison.Ordinal);
    }

    /// <summary>That may cost runes, and who does it too early loses the hearts that he could still win.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_who_has_won_all_hearts_of_a_quest_is_told_to_start_it_over(bool hasWonAll)
    {
        _tourist.Arrive();
        // The trust is captured before the gift, because the reward sequence is handed both the
        // gift and the state it started from.
        var (hearts, before) = (new RewardPayload(), Tourist.Player.CaptureTrust());
        _tourist.Change(player =>
        {
            player.Quests.State.EarlyAccessList.Add(Lantern);
            player.Quests.Start(Lantern);
            // All battles or none: the count of each tier is set by hand, which leaves the 15
            // hearts below as the only ones given.
            player.Quests.Find(Lantern)!.TierStates.ForEach(tier => tier.CompletionCount = hasWonAll ? tier.CompletionStates.Count : 0);
            hearts = player.Rewards.Give(new Gift { Trust = Dragon, Amount = 15 });
        });

        ApplicationFacade.GetEventBus<RewardSequenceEventBus>().Play.Invoke(new RewardSequencePayload(hearts, [], before), RewardSequenceStep.PlayAllSteps);

        // The note with the hearts comes in both cases. Waiting for it first keeps the check below
        // from reading a screen that has not got there yet.
        _tourist.Until(() => _tourist.Shows("note", "250 hearts"));
        Assert.Equal(hasWonAll, _tourist.Shows("note", "New battles in the adventure bring more."));
    }

    /// <summary>It comes a day after the line was started, and the line may have ended by then.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(5, false)]
    public void Nobody_is_told_to_wait_for_a_free_start_that_never_comes(int daysLater, bool comes)
    {
        _tourist.Arrive();
        _tourist.Restart(TimeSpan.FromDays(daysLater), static player =>
        {
            player.Quests.Start(Lantern);
            // Fewer than the 250 that bring the dragon, so the page still has a reason to speak of
            // hearts to come.
            player.Rewards.Give(new Gift { Trust = Dragon, Amount = 160 });
        });
        _tourist.OpenQuests();
        Assert.Equal(comes, _tourist.Line(Lantern).GetComponentsInChildren<Label>().Exists(static label => label.Text.StartsWith("New battles in", StringComparison.Ordinal)));

        QuestEventInfoPopupHandler.Show(Dragon);
        // This sentence shows in both cases and tells that the popup is filled. Only then does a
        // missing daily promise count as an answer.
        _tourist.Until(() => _tourist.Read().Contains("this dragon joins you", StringComparison.Ordinal));
        Assert.Equal(comes, _tourist.Read().Contains("hearts here each day", StringComparison.Ordinal));
    }

    /// <summary>Whoever is asked must not have to remember the button on the page.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void The_question_whether_to_start_a_quest_over_names_its_price(int daysLater)
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            player.Quests.State.EarlyAccessList.Add(Lantern);
            player.Quests.Start(Lantern);
            // One victory is noted, since a line without any can't be started over.
            player.Quests.Find(Lantern)!.TierStates[0].CompletionCount = 1;
        });
        _tourist.Restart(TimeSpan.FromDays(daysLater));
        _tourist.OpenQuests();
        var quests = ApplicationFacade.GetModel<TieredQuestsModel>();
        var cost = quests.GetQuestEventResetCost(quests.GetTieredQuestStateById(Lantern)!);
        // Guards the two cases: on the same day the reset has a price, a day later it is free.
        // Otherwise both could end up testing the same wording.
        Assert.Equal(daysLater > 0, cost == 0);

        _tourist.Tap("lines/reset");
        _tourist.WaitForPopup<ConfirmationPopupHandler>();

        // The price comes from the model and not from a fixed number, so the button is held
        // against what the reset would cost.
        Assert.EndsWith(cost == 0 ? "Free" : $"{cost}", _tourist.Read("button"), StringComparison.Ordinal);
    }

    /// <summary>As the bonus of a challenge they are only a heart and a number.</summary>
    [Fact]
    public void Hearts_that_are_tapped_tell_whose_they_are_and_how_many_bring_that_dragon()
    {
        _tourist.Arrive();
        // Filled inside the change below and needed after it, when the reward is shown.
        TieredQuestCompletionInfo? battle = null;
        _tourist.Change(player =>
        {
            player.Quests.State.EarlyAccessList.Add(Lantern);
            player.Quests.Start(Lantern);
            battle = FindBattles(player).First();
        });
        _tourist.OpenQuests();
        // Any icon on the page will do. Its picture and content are wiped first, so that what it
        // tells can only come from the reward of the battle.
        var icon = _tourist.FindAll<RewardIconUI>()[0];
        icon.ResetImage();
        icon.Clear();
        ApplicationFacade.GetModel<TieredQuestsModel>().GetRewardForCompletion(battle!)!.ShowOn(icon);
        icon.Tell();
        _tourist.Until(() => _tourist.FindAll<BattleAbilityPreviewPanel>().Count > 0, "the dragon");

        var labels = _tourist.FindAll<BattleAbilityPreviewPanel>()[0].GetComponentsInChildren<Label>().Select(static label => label.Text).ToList();
        Assert.Contains(LocalizationUtils.GetDragonName(Dragon), labels);
        Assert.Contains(labels, static text => text.Contains($"{DragonDatabase.Get().GetDragonById(Dragon)!.RequiredTrust} hearts", StringComparison.Ordinal));
    }

    /// <summary>
    /// Joins the player's state with the content: the state gives the tier and battle ids, the
    /// content the details. The line must already be in the player's quests. The query runs anew on
    /// each enumeration.
    /// </summary>
    private static IEnumerable<TieredQuestCompletionInfo> FindBattles(KeptPlayer player) =>
        from tier in player.Quests.Find(Lantern)!.TierStates
        from battle in tier.CompletionStates
        select player.Content.TieredQuests.GetTieredQuestById(Lantern)!.GetCompletionInfo(tier.TierId, battle.CompletionId);

    /// <summary>
    /// Follows battle, economy and reward to the gift and hands it over without a fight. Completion
    /// counts stay as they are, so only the trust of the player moves.
    /// </summary>
    private static void Win(KeptPlayer player, TieredQuestCompletionInfo battle) => player.Rewards
        .Give(player.Content.Rewards.GetEntityByName(player.Content.TieredQuests.GetTieredQuestEconomyById(battle.TieredQuestEconomyId)!.RewardId)!);
}
