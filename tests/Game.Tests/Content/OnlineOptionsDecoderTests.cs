/*
 * Feeds option names and JSON texts to the decoder and checks what ends up in the static
 * configuration that the game reads. Decode only returns a delegate; the tests call it at once,
 * and then look at OrvaneConfig and AvailabilityConfig. Because those fields are static, Dispose
 * empties them after each test. The later tests skip Decode and check the price and bonus lookups
 * on a configuration that is parsed or built by hand.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Content;

public sealed class OnlineOptionsDecoderTests : IDisposable
{
    public void Dispose()
    {
        OrvaneConfig.LoadedConfig = null;
        OrvaneConfig.OrvaneEnvConfig = null;
        AvailabilityConfig.Config = null;
    }

    [Fact]
    public void Takes_the_options_as_the_server_sends_them()
    {
        // With no configuration loaded the feature counts as available, so the False further down
        // can only come from the decoded option.
        Assert.True(AvailabilityConfig.IsFeatureAvailable(Feature.IDFA));
        var served = ServedContent.Open(Device.ContentPath);
        OnlineOptionsDecoder.Decode(OnlineOptionsDecoder.Keys.Select(key => (key, served.GetOption(key)!)))();

        Assert.Equal("training levels", OrvaneConfig.LoadedConfig!.GeneralConfig!.TrainingLevelGuid);
        Assert.Equal(1, OrvaneConfig.OrvaneEnvConfig!.LeaderboardId);
        Assert.False(AvailabilityConfig.IsFeatureAvailable(Feature.IDFA));
        Assert.True(AvailabilityConfig.IsFeatureAvailable(Feature.Arena));
    }

    [Fact]
    public void One_damaged_option_leaves_the_others_and_the_earlier_configuration()
    {
        var earlier = OrvaneConfig.LoadedConfig = new OrvaneConfig();
        // Only the first option is damaged. The two after it must still be applied, and the
        // unknown name must not stop the run.
        OnlineOptionsDecoder.Decode(
        [
            (ServedContent.ConfigOption, """{"content": ["DAABCAAB"]}"""),
            (ServedContent.EnvironmentOption, """{"cdntarget": "http://127.0.0.1/"}"""),
            (ServedContent.AvailabilityOption, """{"FeatureAvailability": {"8": false}}"""),
            ("unknown", "{}"),
        ])();

        Assert.Same(earlier, OrvaneConfig.LoadedConfig);
        Assert.Equal("http://127.0.0.1/", OrvaneConfig.OrvaneEnvConfig!.CdnTarget);
        Assert.False(AvailabilityConfig.IsFeatureAvailable(Feature.RewardVideo));
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(3, 10)]
    [InlineData(30, 28)]
    [InlineData(60, 50)]
    [InlineData(240, 120)]
    [InlineData(300, 120)]
    public void Finishing_a_timer_costs_runes(int minutes, int runes)
    {
        OrvaneConfig.LoadedConfig = OnlineOptionsDecoder.Parse<OrvaneConfig>("""
            {"generalConfig": {"MinSpeedUpTime": 1, "speedUpConfigs": [
                {"remainingTime": 5, "cost": 10}, {"remainingTime": 60, "cost": 50}, {"remainingTime": 240, "cost": 120}]}}
            """);
        // The method takes milliseconds. Between two steps the cost is interpolated: 30 minutes
        // lie 25/55 of the way from (5, 10) to (60, 50), so 10 + 40 * 25/55 = 28.2 gives 28. Below
        // the first step its cost of 10 holds, and beyond the last one 120 does.
        Assert.Equal(runes, OrvaneConfig.GetSpeedUpCost(minutes * 60_000L));
    }

    [Fact]
    public void Prices_stay_at_their_last_step_and_bonuses_at_their_longest_streak()
    {
        var config = new OrvaneConfig
        {
            ArenaConfig = new ArenaConfig { WinStreakRuneCost = [5, 10, 20], WinStreakMedalBonus = [1, 2, 3] },
            AlphaConfig = new AlphaConfig { ChestConfigs = [new() { RequiredKeys = 10 }, new() { RequiredKeys = 20 }] },
        };
        // The rune cost counts from zero, so 2 is the third entry and 7 stays there. The medal
        // bonus counts from one, with 0 for no streak. Chests also count from one, but 0 is
        // treated like the first.
        Assert.Equal([5, 20, 20], new[] { 0, 2, 7 }.Select(config.GetRuneCostForWinStreakUpsell));
        Assert.Equal([0, 1, 3], new[] { 0, 1, 5 }.Select(config.GetMedalBonusForWinStreak));
        Assert.Equal([10, 10, 20, 20], new[] { 0, 1, 2, 9 }.Select(config.GetKeysRequiredForAlphaChest));
        Assert.Equal((1, 500, -1), (new OrvaneConfig().GetRuneCostForWinStreakUpsell(0), new OrvaneConfig().GetKeysRequiredForAlphaChest(1),
            config.GetFeatureUnlockLevel(Feature.Arena)));
    }
}
