using Kelvar.Data;

namespace Kelvar.Game.Tests.Members;

public sealed class MembersTowerTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void It_promises_the_next_gift_only_to_who_is_still_a_member_then()
    {
        _tourist.Arrive();
        EndMembership(hoursAfterNextGift: 1);
        _tourist.Tap("towerKeep");
        _tourist.WaitFor<VipView>();
        Assert.True(_tourist.Shows("VipView", "Next gift in"));

        EndMembership(hoursAfterNextGift: -1);
        _tourist.Back();
        _tourist.Tap("towerKeep");
        _tourist.WaitFor<VipView>();
        Assert.False(_tourist.Shows("VipView", "Next gift in"));
        Assert.True(_tourist.Shows("VipView", "Membership ends in"));
    }

    private void EndMembership(int hoursAfterNextGift) => _tourist.Change(player =>
    {
        var state = player.Membership.State;
        (state.State, state.LastCollectTime) = (SubscriptionData.Active, player.Now);
        state.ExpirationTimestamp = state.GetNextCollectTime(player.Content.Options.SubscriptionConfig!) + (hoursAfterNextGift * TimeModel.HoursToMsLong);
    });
}
