using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;

namespace Kelvar.Program.Tests;

/// <summary>Looks at all command records of the program. One that is wrong would break the session for all others.</summary>
public sealed class CommandRecordTests
{
    private static readonly ReflectionInformation Records = new(Reflector.GetInterestingTypes());

    [Fact]
    public void Every_record_can_be_made_and_its_members_are_known()
    {
        foreach (var type in Records.RequestClasses.Values.Concat(Records.GameServerEventClasses.Values).Distinct())
        {
            Assert.NotNull(Activator.CreateInstance(type, nonPublic: true));
            Assert.NotNull(SfcRecords.GetGameServerParameters(type));
        }
    }

    [Fact]
    public void Every_request_has_a_reply() => Assert.Empty(Records.RequestClasses.Keys.Except(Records.GameServerEventClasses.Keys));
}
