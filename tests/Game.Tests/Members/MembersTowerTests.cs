/*
 * Drives a whole game through a Tourist that begins as the "veteran" player, and checks what the
 * members' tower tells him about his gifts, his level and the end of his membership. EndMembership
 * and ReachNextLevel prepare the player with Change; after that the tests act by taps and wait for
 * the view or popup that should follow.
 */
using Kelvar.Data;
using Zodireru.Mvc;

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

    [Fact]
    public void Its_new_level_is_celebrated_at_the_next_start_when_the_game_was_closed_first()
    {
        ReachNextLevel();

        _tourist.Restart(arrives: false);
        _tourist.Game.Start();
        _tourist.WaitForPopup<VipBuildingUpgradePopupHandler>();
    }

    [Fact]
    public void Its_new_level_waits_until_the_player_has_closed_what_he_has_opened_meanwhile()
    {
        ReachNextLevel();
        // This popup is opened before the news of the level can show. The five seconds after it
        // would be enough for the news to push in, if it did not wait.
        BuildingLockedPopupHandler.Show(BuildingType.Missions, 2);
        _tourist.Pass(5);
        Assert.IsType<BuildingLockedPopupHandler>(Tourist.Screen.CurrentPopup?.CurrentHandler);

        _tourist.Back();
        _tourist.WaitForPopup<VipBuildingUpgradePopupHandler>();
        _tourist.Back();
        // The news is shown once: after it is closed, nothing may follow it.
        _tourist.Pass(3);
        Assert.Null(Tourist.Screen.CurrentPopup);
    }

    private void ReachNextLevel()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            player.Membership.Join();
            // One short of the seven gifts that end the first level, so the gift collected by the
            // tap on the tower lifts it to 2.
            player.Membership.State.CollectCount = 6;
        });
        _tourist.Tap("towerKeep");
        _tourist.Until(static () => ApplicationFacade.GetModel<SubscriptionModel>().Data.SubscriptionLevel == 2);
    }

    /// <summary>
    /// LastCollectTime is now, so the next gift lies ahead. The membership ends the given hours
    /// after that gift, or before it when they are negative.
    /// </summary>
    private void EndMembership(int hoursAfterNextGift) => _tourist.Change(player =>
    {
        var state = player.Membership.State;
        (state.State, state.LastCollectTime) = (SubscriptionData.Active, player.Now);
        state.ExpirationTimestamp = state.GetNextCollectTime(player.Content.Options.SubscriptionConfig!) + (hoursAfterNextGift * TimeModel.HoursToMsLong);
    });
}
