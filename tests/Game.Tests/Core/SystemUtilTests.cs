/*
 * Checks that NameEnvironment takes the part between the prefix and the next hyphen and recases
 * it, so "LIVEOPS" becomes "Liveops", which ParseEnvironment still recognizes. A host without the
 * prefix comes back whole and parses as Invalid.
 */
namespace Kelvar.Game.Tests.Core;

public sealed class SystemUtilTests
{
    [Theory]
    [InlineData("kelvar-stage-2-0.example.org", "Stage", SystemUtil.Environment.Stage)]
    [InlineData("eu.kelvar-LIVEOPS-2.example.org", "Liveops", SystemUtil.Environment.LiveOps)]
    [InlineData("kelvar-prod-2.example.org", "Prod", SystemUtil.Environment.Prod)]
    [InlineData("stage.example.org", "stage.example.org", SystemUtil.Environment.Invalid)]
    [InlineData("", "", SystemUtil.Environment.Invalid)]
    public void The_host_tells_the_environment(string host, string name, SystemUtil.Environment environment)
    {
        Assert.Equal(name, SystemUtil.NameEnvironment(host, "kelvar-"));
        Assert.Equal(environment, SystemUtil.ParseEnvironment(name));
    }
}
