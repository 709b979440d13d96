using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;
using OmbrelNet.GameServer;
using OmbrelNet.Matchmaking;

namespace Kelvar.Platform.Tests.GameServer;

public sealed class ServiceRecordTests
{
    [Fact]
    public void Achievements_know_in_which_list_they_came()
    {
        var response = new AchievementGetResponse();
        SfcRecords.InitializeObject(response, new GameServerMap
        {
            ["u"] = new List<object?> { new GameServerMap { ["k"] = "a" }, new GameServerMap { ["k"] = "b" } },
            ["p"] = new List<object?>(),
            ["l"] = new List<object?> { new GameServerMap { ["k"] = "c", ["pv"] = 4L } },
        });

        Assert.Equal(
            [("c", AchievementState.Locked, 4), ("a", AchievementState.Unlocked, -1), ("b", AchievementState.Unlocked, -1)],
            response.Achievements.Select(achievement => (achievement.Key, achievement.State, achievement.Progress)));
        Assert.Equal(3, response.InProgress.Count);
    }

    [Theory]
    [InlineData("C", CampaignType.RedeemableCode)]
    [InlineData(null, CampaignType.InvalidCampaign)]
    public void A_campaign_without_a_type_is_no_campaign(string? raw, CampaignType expected) =>
        Assert.Equal(expected, SfcRecords.ConvertValue(typeof(CampaignType), raw));

    [Theory]
    [InlineData(10, 2L, 100, "")]
    [InlineData(20, 6L, 0, "")]
    [InlineData(20, null, 0, "")]
    [InlineData(21, 7L, 0, "MMR 21 must be within range (10 - 20 inclusive)")]
    [InlineData(15, 7L, 0, "Match size 7 must be within range (2 - 6 inclusive)")]
    [InlineData(15, 2L, 101, "Number of excluded Ids 101 cannot exceed 100.")]
    public void A_search_for_a_live_match_keeps_to_its_bounds(long points, long? size, int excluded, string fault)
    {
        var request = new MatchmakingMakeRequest
        {
            MatchPointsLow = 10,
            MatchPointsHigh = 20,
            MatchPointsSelf = points,
            MatchSize = size,
            ExcludedIds = [.. Enumerable.Range(1, excluded).Select(static id => (long)id)],
        };
        Assert.Equal((fault.Length == 0, fault), (request.IsValid(), request.Error?.Message ?? ""));
    }

    [Fact]
    public void A_composite_command_gets_the_record_of_each_reply()
    {
        var command = new CompositeCommand();
        command.OnResponseReceived(new CompositeCommandResponse
        {
            Ok = true,
            CommandsResponses = [new GameServerMap { ["co"] = "c.gt", ["t"] = 5L }, new GameServerMap { ["co"] = "c.gs" }],
        });

        Assert.Equal([typeof(TimeResponse), typeof(KeepAliveResponse)], command.Response!.CommandsResponses!.Select(reply => reply!.GetType()));
        Assert.Throws<KeyNotFoundException>(
            () => command.OnResponseReceived(new CompositeCommandResponse { CommandsResponses = [new GameServerMap()] }));
    }
}
