/*
 * Turns single schedule entries into events without a running game and checks three stages.
 * Reading either gives a typed event, with defaults for what is missing, or null for an entry that
 * is damaged as a whole. A read event answers from its time tables, Global for the scheduled time
 * and Actual for the adjusted one, against the clock in Schedule. Offers that could be read may
 * still be refused by IsValid, which judges prices and nested parts.
 */
using Ombrel.Brimlo;
using Zodireru.Shop;

namespace Kelvar.Game.Tests.LiveOps;

/// <summary>How entries of the schedule become events, and when those run.</summary>
public sealed class LiveEventTests
{
    /// <summary>
    /// The test framework makes a new instance for each case, so a changed Now doesn't reach the
    /// next one.
    /// </summary>
    private readonly Schedule _schedule = new();

    [Fact]
    public void A_quest_line_with_an_early_access_is_read_whole()
    {
        // Unknown keys such as "addedNextYear" must not disturb the reading, and loosely typed
        // values are accepted: "300" as a number, 1 as true.
        var entry = Schedule.Entry(Schedule.Quest, """
            {
              "dummyField": true, "priorityoverride": 0, "addedNextYear": {"a": [1]},
              "tieredquest": {
                "questid": "event_frost|BIN_TIEREDQUESTS", "dragonid": "ramtu_frostfleece", "title": "", "titleFallback": "quest_frost",
                "backgroundetc": "https://cdn.example/zazavadad/Events/ETC/frost.jpg",
                "backgroundpvrtc": "https://cdn.example/zazavadad/Events/PVRTC/frost.jpg",
                "buttonimage": null, "rccid": "", "resetmaxcost": "300", "locked": 1, "priority": 7
              },
              "earlyaccess": {"earlyaccessid": "event_frost|BIN_TIEREDQUESTS", "vipuccid": "cheap|BIN_CURVES", "description2": "second"}
            }
            """);
        // These belong to the entry, not to its payload. Times are in milliseconds: 5000 becomes
        // five seconds after the epoch, 60,000 one minute. SpinUp is not set and stays null.
        entry.TrackingId = "CPG_winter/1/frost";
        entry.TemporalName = "winter";
        entry.Revision = 3;
        entry.Acquired = 5000;
        entry.Decay = 60_000;

        var read = Assert.IsType<TieredQuestEventV2>(_schedule.Read(entry));

        Assert.Equal(("entry", "CPG_winter/1/frost", "winter", 3), (read.Name, read.TrackingId, read.TemporalName, read.Revision));
        Assert.Equal((DateTimeOffset.UnixEpoch.AddSeconds(5), null, TimeSpan.FromMinutes(1)), (read.Acquired, read.SpinUp, read.Decay));
        Assert.Equal((true, 0), (read.IsValid(null), read.Priority));
        var (quest, access) = (read.TieredQuest!, read.EarlyAccess!);
        // A reference is split at the bar: "event_frost|BIN_TIEREDQUESTS" gives the id and the
        // database.
        Assert.Equal(("event_frost", "BIN_TIEREDQUESTS", "ramtu_frostfleece"), (quest.QuestId!.Id, quest.QuestId.DatabaseId, quest.DragonId));
        // The empty title gives way to titleFallback. The picture is taken from the ETC address,
        // without its host and first folder, and a null address becomes an empty string.
        Assert.Equal(("quest_frost", "/Events/ETC/frost.jpg", ""), (quest.TitleLocalization, quest.BackgroundImage, quest.ButtonImage));
        // The empty "rccid" yields the curve "24H150", and so does the regular unlock curve below,
        // which the payload doesn't mention.
        Assert.Equal(("24H150", 300, true, true), (quest.ResetCostCurveId, quest.ResetMaxCost, quest.Locked, quest.CanBeContinued));
        Assert.Equal(("event_frost", "24H150", "cheap"), (access.earlyAccessId, access.RegularUnlockCostCurveId, access.VipUnlockCostCurveId));
        Assert.Equal(("undefined_localization", "second", ""), (access.DescriptionLocalization1, access.DescriptionLocalization2, access.Background));
    }

    /// <summary>
    /// One bad value costs the whole event, however deep it sits: an unknown type or skin, a word
    /// for a number or a flag, 5000000000 as too large for an int, an object in place of a list.
    /// The last two rows have times beyond what a date can hold.
    /// </summary>
    [Theory]
    [InlineData("00000000-0000-0000-0000-000000000001", "{}")]
    [InlineData("745925B9-8610-4F4F-BB3C-816B027EFFD4", "{}")]
    [InlineData(Schedule.Skin, """{"skin": "summer"}""")]
    [InlineData(Schedule.Skin, """{"skin": 3}""")]
    [InlineData(Schedule.Skin, """{"skin": ["winter"]}""")]
    [InlineData(Schedule.Quest, """{"priorityoverride": "high"}""")]
    [InlineData(Schedule.Quest, """{"priorityoverride": 5000000000}""")]
    [InlineData(Schedule.Quest, """{"tieredquest": {"locked": "perhaps"}}""")]
    [InlineData(Schedule.Quest, """{"tieredquest": {"buttonimage": "no address"}}""")]
    [InlineData(Schedule.MultiOffer, """{"obj": {"lockableOffers": {"locked": true}}}""")]
    [InlineData(Schedule.Skin, "{}", 0, long.MaxValue)]
    [InlineData(Schedule.Skin, "{}", long.MinValue, 0)]
    public void What_is_unknown_or_damaged_is_left_out(string type, string payload, long start = 0, long end = 0) =>
        Assert.Null(_schedule.Read(Schedule.Entry(type, payload, start, end)));

    /// <summary>
    /// The begin is 1000 throughout. At 999 the event is 1 ms away, at 1000 it runs, at 2000 it is
    /// over and BeginIn turns negative. An end equal to the begin means no end, hence null; an end
    /// before it means that the event doesn't run at all. The last row's end lies past the latest
    /// DateTimeOffset, yet the time left stays exact.
    /// </summary>
    [Theory]
    [InlineData(2000, 999, false, 1, 1001L)]
    [InlineData(2000, 1000, true, 0, 1000L)]
    [InlineData(2000, 1999, true, 0, 1L)]
    [InlineData(2000, 2000, false, -1000, 0L)]
    [InlineData(1000, 999, false, 1, null)]
    [InlineData(1000, 9_000_000, true, 0, null)]
    [InlineData(500, 1000, false, 0, 0L)]
    [InlineData(300_000_000_001_000, 1000, true, 0, 300_000_000_000_000L)]
    public void An_event_runs_from_its_begin_until_just_before_its_end(long end, long now, bool isActive, long beginIn, long? endIn)
    {
        var table = _schedule.Read<ThruskSkinEventV2>(Schedule.Skin, "{}", start: 1000, end).Actual;

        // Set after reading, so the table has to ask the clock at each call and must not keep the
        // time it was read at.
        _schedule.Now = now;

        Assert.Equal((isActive, beginIn, endIn), (table.IsActive(), table.BeginIn().TotalMilliseconds, table.EndIn()?.TotalMilliseconds));
    }

    [Fact]
    public void An_adjusted_time_holds_in_place_of_the_scheduled_one()
    {
        var entry = Schedule.Entry(Schedule.Skin, "{}", start: 1000, end: 2000);
        entry.AdjustedEnd = 500;

        var read = _schedule.Read(entry)!;

        // Only the end was adjusted, yet Actual begins at the epoch and not at 1000: the scheduled
        // begin isn't mixed in. So Actual already runs while Global still waits.
        Assert.Equal((false, true), (read.Global.IsActive(), read.Actual.IsActive()));
        Assert.Equal(DateTimeOffset.UnixEpoch, read.Actual.UtcBeginAt);
    }

    /// <summary>
    /// With a product key, real money costs 0 here, as the product sets the price, and it is
    /// assumed when no currency is named. Without the key it is invalid. Soft cash keeps its cost
    /// of 5 and has the key emptied. Hard cash needs a cost, and free must have none.
    /// </summary>
    [Theory]
    [InlineData("""{"currency": "usdcash", "cost": 5, "productKey": {"productKey": "p"}}""", true, Currency.RealCash, 0, "p")]
    [InlineData("""{"currency": "usdcash", "cost": 5}""", false, Currency.RealCash, 5, null)]
    [InlineData("""{"cost": 5, "productKey": {"productKey": "p"}}""", true, Currency.RealCash, 0, "p")]
    [InlineData("{}", false, Currency.Invalid, 0, null)]
    [InlineData("""{"currency": "softcash", "cost": 5, "productKey": {"productKey": "p"}}""", true, Currency.SoftCash, 5, "")]
    [InlineData("""{"currency": "hardcash"}""", false, Currency.HardCash, 0, null)]
    [InlineData("""{"currency": "freecash"}""", true, Currency.Free, 0, null)]
    [InlineData("""{"currency": "freecash", "cost": 1}""", false, Currency.Free, 1, null)]
    public void A_price_is_checked_and_tidied(string price, bool isValid, Currency currency, int cost, string? product)
    {
        // Three dollar signs let the JSON's own double braces stand as text; only {{{price}}} is
        // filled in.
        var offer = _schedule.Read<SpecialOfferEventV2>(Schedule.SpecialOffer, $$$"""{"obj": {"price": {{{price}}}, "uniqueId": "a", "storeId": "r"}}""")
            .SpecialOfferObject!;

        Assert.Equal((isValid, currency, cost, product), (offer.IsValid(null), offer.Price!.Currency, offer.Price.Cost, offer.Price.ProductKey?.ProductKey));
    }

    /// <summary>
    /// Buying everything at once needs a price of its own, otherwise none is asked for. A missing
    /// id, a null list, a null entry or a locked entry without an offer spoils the whole, even
    /// beside a good one.
    /// </summary>
    [Theory]
    [InlineData(""" "uniqueId": "m", "lockableOffers": [GOOD] """, true)]
    [InlineData(""" "uniqueId": "m", "canBuyAll": true, "price": {"currency": "hardcash", "cost": 9}, "lockableOffers": [GOOD] """, true)]
    [InlineData(""" "uniqueId": "m", "canBuyAll": true, "lockableOffers": [GOOD] """, false)]
    [InlineData(""" "lockableOffers": [GOOD] """, false)]
    [InlineData(""" "uniqueId": "m", "lockableOffers": [GOOD, {"locked": true}] """, false)]
    [InlineData(""" "uniqueId": "m", "lockableOffers": [null, GOOD] """, false)]
    [InlineData(""" "uniqueId": "m", "lockableOffers": null """, false)]
    public void A_multi_offer_is_as_good_as_its_worst_part(string members, bool isValid)
    {
        const string Good = """{"specialOffer": {"uniqueId": "a", "storeId": "r|BIN_REWARDS", "price": {"currency": "freecash"}}}""";

        // The event is still read in the bad cases; the fault shows only in IsValid, unlike damage
        // that makes reading return null.
        var read = _schedule.Read<MultiOfferEventV2>(Schedule.MultiOffer, """{"obj": {""" + members.Replace("GOOD", Good) + "}}");

        Assert.Equal(isValid, read.MultiOfferObject!.IsValid("campaign"));
    }
}
