using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;
using OmbrelNet.GameServer;

namespace Kelvar.Platform.Tests.GameServer;

public sealed class ServiceRecordTests
{
    [Fact]
    public void Achievements_know_in_which_list_they_came()
    {
        var response = new AchievementGetResponse();
        SfcSerializer.InitializeObject(response, new GameServerMap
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
        Assert.Equal(expected, SfcSerializer.ConvertValue(typeof(CampaignType), raw));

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
