/*
 * Works out prices, locks and adverts of quest lines that run as events, from event rules written
 * as JSON and read by a Schedule. The constructor fills the curves, empties the events of the
 * served game and gives the model one line, _frost. Run swaps in the rules of a case, while the
 * tests change _frost directly between questions. Times count from the server clock of the model.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.Game.Tests.LiveOps;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Quests;

/// <summary>The rules of quest lines that run as live events.</summary>
public sealed class QuestEventTests : IDisposable
{
    private const long Hour = TimeModel.HoursToMsLong;

    /// <summary>
    /// Has to stand before the other fields: initialisers run in order, and the next two already
    /// ask the game's TimeModel through Now.
    /// </summary>
    private readonly ServedGame _served = new();
    private readonly Schedule _schedule = new() { Now = Now };
    /// <summary>
    /// The model is given this very object, so a changed count shows in its next answer without
    /// another SetState.
    /// </summary>
    private readonly TieredQuestState _frost = new() { QuestId = "frost", QuestType = (int)TieredQuestType.Event, EndTimestamp = Now + (50 * Hour) };

    public QuestEventTests()
    {
        // The curves have a value for each hour begun, the last of which serves for all later
        // hours. The blank one stands for content without values.
        CurvesDatabase.Get().Add("by the hour", new IntCurveData { Curve = [10, 20, 45] });
        CurvesDatabase.Get().Add("half price", new IntCurveData { Curve = [5, 10, 22] });
        CurvesDatabase.Get().Add("blank", new IntCurveData { Curve = [] });
        Quests.BrimloTieredQuestEvents.Clear();
        Quests.BrimloEarlyAccessEvents.Clear();
        SetState();
    }

    private static TieredQuestsModel Quests => ApplicationFacade.GetModel<TieredQuestsModel>();

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    public void Dispose() => _served.Dispose();

    /// <summary>
    /// The value of the hour is multiplied by the resets paid plus one: 1.5 hours left fall into
    /// the second hour, so 20 × 3 = 60 after two. With 2.5 hours the 135 are cut to 100, the limit
    /// when the event names 0. A huge count must end at the limit and not overflow. Time run out,
    /// or a curve that is blank or unknown, costs nothing.
    /// </summary>
    [Fact]
    public void A_reset_costs_by_the_hours_left_and_the_resets_paid()
    {
        (string Curve, int Maximum, double HoursLeft, int Paid, int Cost)[] cases =
        [
            ("by the hour", 0, -0.5, 0, 0),
            ("by the hour", 0, 0.5, 0, 10),
            ("by the hour", 0, 1.5, 2, 60),
            ("by the hour", 0, 30, 0, 45),
            ("by the hour", 0, 2.5, 2, 100),
            ("by the hour", 120, 2.5, int.MaxValue, 120),
            ("blank", 0, 0.5, 0, 0),
            ("unknown", 0, 0.5, 0, 0),
        ];

        Assert.All(cases, row =>
        {
            Run($""" "rccid": "{row.Curve}|BIN_CURVES", "resetmaxcost": {row.Maximum} """);
            (_frost.EventFreeResetTime, _frost.EventPaidResetCount) = (Now + (long)(row.HoursLeft * Hour), row.Paid);
            Assert.Equal(row.Cost, Quests.GetQuestEventResetCost(_frost));
        });
    }

    [Fact]
    public void An_early_access_gets_cheaper_until_the_quest_line_opens_and_stops_counting_once_bought()
    {
        const string Terms = """{"earlyaccessid": "frost", "reguccid": "by the hour", "regunlockmaxcost": 70, "vipuccid": "half price"}""";
        Run(""" "locked": false """, earlyAccess: Terms);
        // The quest event carries the same terms, yet nothing is charged as long as no early
        // access event runs.
        Assert.Equal((0, 0), Costs());

        // The time stands still, or the game would fetch its own events.
        Assert.Equal([(70, 44), (40, 20), (20, 10), (0, 0)], new[] { 2.5, 1.5, 0.5, -0.5 }.Select(hoursLeft =>
        {
            Quests.BrimloEarlyAccessEvents.Clear();
            Quests.BrimloEarlyAccessEvents.Add(_schedule.Read<EarlyAccessEventV2>(
                Schedule.EarlyAccess, $$"""{"earlyaccess": {{Terms}}}""", Now - Hour, Now + (long)(hoursLeft * Hour)));
            return Costs();
        }));

        // The sale left over from the last round, which ended half an hour ago.
        var sale = Quests.BrimloEarlyAccessEvents[0];
        // A sale that was not bought still sets the earliest end, even when that has passed. Once
        // it is bought, only the end of the quest line counts.
        Assert.Equal((false, Now - (Hour / 2)), (Quests.DidPlayerBuyEarlyAccess(sale), Quests.GetEarliestEndTime()));
        SetState(bought: "frost");
        Assert.Equal((true, _frost.EndTimestamp), (Quests.DidPlayerBuyEarlyAccess(sale), Quests.GetEarliestEndTime()));

        (int, int) Costs() => (Quests.GetEarlyAccessUnlockCost(_frost, isVip: false), Quests.GetEarlyAccessUnlockCost(_frost, isVip: true));
    }

    [Fact]
    public void The_event_says_what_going_on_after_a_defeat_costs()
    {
        // With no event at all the cost is 100, the same that a blank or missing curve leads to
        // below.
        Assert.Equal(100, Quests.GetContinueCost("frost"));
        (string Rules, int Paid, int Cost)[] cases =
        [
            (""" "iscontinuecost": true """, 0, 100),
            (""" "iscontinuecost": false, "continuecostcurveid": "by the hour" """, 0, -1),
            (""" "continuecostcurveid": "by the hour" """, 1, 20),
            (""" "continuecostcurveid": "by the hour" """, 5, 45),
            (""" "continuecostcurveid": "blank" """, 0, 100),
        ];

        // The count of continues picks the value: 20 after one, and the last, 45, for 5 as for any
        // beyond the curve. The switch set to false wins over a curve and gives -1.
        Assert.All(cases, row =>
        {
            Run(row.Rules);
            _frost.ContinueCount = row.Paid;
            Assert.Equal(row.Cost, Quests.GetContinueCost("frost"));
        });

        // A battle that is being fought may outlast it.
        Run(cases[2].Rules);
        // The line is chosen while its event still runs. Afterwards event and state both go, and
        // the answer is still 10 from the curve and not the usual 100.
        Quests.ChosenLine = _frost;
        Quests.BrimloTieredQuestEvents.Clear();
        Quests.SetTieredQuestState(new(), updateSync: false, triggersBus: false);
        Assert.Equal(10, Quests.GetContinueCost("frost"));
    }

    [Fact]
    public void A_locked_event_opens_a_tier_after_a_victory_in_the_one_before_and_brings_its_title()
    {
        // The first tier is open from the start, the second through the victory in the first. The
        // third stays locked, as the second has none.
        _frost.TierStates = [new() { TierId = "a", CompletionCount = 1 }, new() { TierId = "b" }, new() { TierId = "c" }];

        Run(""" "locked": true, "titleFallback": "region_normal_1" """);

        Assert.Equal([false, false, true], _frost.TierStates.Select(tier => Quests.IsTierLocked(_frost, tier)));
        Assert.Equal("Thistle Downs", Quests.GetQuestTitle(new TieredQuestData { Id = "frost", QuestType = TieredQuestType.Event }));
    }

    [Fact]
    public void The_home_screen_advertises_a_running_event_with_a_dragon_an_early_access_before_the_newest()
    {
        // Kept apart, because the loop moves the clock of the schedule.
        var start = _schedule.Now;
        Add("no dragon", 0, 9, dragon: "");
        Add("old", 1, 8);
        Add("early", 2, 5, earlyAccess: "{}");
        Add("new", 3, 7);

        // The end hour no longer belongs to an event. In hours 3 and 4 the newer one runs too, but
        // early access goes first. At 5 the newest takes over, at 7 it falls back to the old one,
        // and at 8 only the event without a dragon is left, which is not shown.
        Assert.Equal([null, "old", "early", "early", "early", "new", "new", "old", null], Enumerable.Range(0, 9).Select(hour =>
        {
            _schedule.Now = start + (hour * Hour);
            return Quests.GetBrimloEventToShow()?.TieredQuest!.QuestId!.Id;
        }));

        void Add(string id, int from, int to, string dragon = "ramtu_frostfleece", string earlyAccess = "null") => Quests.BrimloTieredQuestEvents.Add(
            _schedule.Read<TieredQuestEventV2>(
                Schedule.Quest,
                $$"""{"tieredquest": {"questid": "{{id}}", "dragonid": "{{dragon}}"}, "earlyaccess": {{earlyAccess}} }""",
                start + (from * Hour),
                start + (to * Hour)));
    }

    /// <summary>
    /// Replaces the whole state without a sync or a signal on the bus, so that only the model
    /// changes.
    /// </summary>
    private void SetState(params string[] bought) =>
        Quests.SetTieredQuestState(new() { QuestList = [_frost], EarlyAccessList = [.. bought] }, updateSync: false, triggersBus: false);

    /// <summary>
    /// Leaves a single event in the model, so no rule of an earlier case lingers. The rules are
    /// bare JSON members that are put after the quest id, and must form a valid object there.
    /// </summary>
    private void Run(string rules, string earlyAccess = "null")
    {
        Quests.BrimloTieredQuestEvents.Clear();
        Quests.BrimloTieredQuestEvents.Add(_schedule.Read<TieredQuestEventV2>(
            Schedule.Quest, $$"""{"tieredquest": {"questid": "frost|BIN_TIEREDQUESTS", {{rules}} }, "earlyaccess": {{earlyAccess}} }"""));
    }
}
