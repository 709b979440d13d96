/*
 * Takes a veteran player from a guild invitation to a raid reward and taps both decisive buttons
 * twice, one or six frames apart. Each step waits until the button is within reach, settles, taps
 * twice, waits for the sign that the first tap has worked, and then looks for an open error popup.
 */
using Kelvar.Game.Tests.Raid;

namespace Kelvar.Game.Tests.Guilding;

/// <summary>A second tap that follows at once is no second wish.</summary>
public sealed class TremblingFingerTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public void Dispose() => _tourist.Dispose();

    /// <summary>The one goes over the web, the other's answer comes as news.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(6)]
    public void A_trembling_finger_joins_a_guild_and_claims_a_raid_once(int framesBetween)
    {
        _tourist.Arrive();
        _tourist.BeginWithoutGuild();
        _tourist.LetNeighboursAct(TimeSpan.FromMinutes(1));
        _tourist.Until(() => _tourist.FindAll("invitations/join").Exists(_tourist.IsWithinReach));
        _tourist.Settle();
        _tourist.TapTwice("invitations/join", framesBetween);
        _tourist.Until(() => _tourist.FindAll("profile/quit").Count > 0);
        AssertNoError();

        // The strike is made on the server, so the raid has something to claim without a battle
        // being played.
        RaidWalks.OnServer(_tourist, raids => raids.Strike(raids.Current, 1, long.MaxValue));
        _tourist.Tap("raidTab");
        _tourist.Until(() => _tourist.FindAll("latest/claim").Exists(_tourist.IsWithinReach));
        _tourist.Settle();
        _tourist.TapTwice("latest/claim", framesBetween);
        _tourist.Until(() => _tourist.FindAll("waiting").Count > 0);
        AssertNoError();

        void AssertNoError()
        {
            // Some time passes first, so that an error from the second tap can still open its
            // popup.
            _tourist.Pass(1);
            Assert.DoesNotContain(_tourist.FindAll<ErrorPopupHandler>(), popup => popup.IsOpen);
        }
    }
}
