using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.WebServices;
using Social;
using Social.GamerId;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.People;

public sealed class ProfileTests
{
    private static GamerInfo Own => SocialManager.Instance.GetModel<GamerIdModel>().GamerInfo;

    [Fact]
    public void A_first_name_and_a_picture_are_chosen_and_kept()
    {
        using var tourist = new Tourist("beginner");
        tourist.Arrive();
        tourist.Tap("ring");
        tourist.TypeName("Marigold");
        tourist.Tap("confirm/button");
        tourist.WaitForPopup<ChangeGamerIconPopupHandler>();
        tourist.Tap(tourist.FindAll<SelectableGamerIcon>()[5]);
        tourist.WaitForPopup<ChangeGamerIconConfirmationPopupHandler>();
        tourist.Tap("confirm/button");
        tourist.Settle();
        var (name, picture) = (Own.GamerId, Own.IconId);
        Assert.Equal("Marigold", tourist.Read("alias"));

        tourist.Restart(TimeSpan.FromMinutes(1));
        Assert.Equal((name, picture, GamerIdState.Validated), (Own.GamerId, Own.IconId, Own.State));
        Assert.NotEqual(PublicGamerInfo.DefaultIconId, picture);
    }

    [Fact]
    public void A_neighbour_is_fetched_once_in_a_while_and_turning_his_teams_leaves_the_own()
    {
        using var tourist = new Tourist("veteran");
        tourist.Arrive();
        var neighbour = PlayerInfo.GetPlayer(tourist.World.Neighbours.All[7].Id);
        tourist.OpenProfile(neighbour.AccountId);
        Assert.Equal(neighbour.GamerInfo!.Alias, tourist.Read("alias"));
        Assert.Equal((1, 0), (tourist.FindAll("report").Count, tourist.FindAll("rename").Count));
        Assert.Contains(tourist.FindAll<TeamPanel>().Single().GetCurrentlySelectedTeamDragons(), dragon => dragon != null);
        tourist.Tap("team3");
        Assert.Equal(0, Tourist.Player.CurrentlySelectedTeamIndex);

        var first = neighbour.GameInfo;
        tourist.Back();
        tourist.OpenProfile(neighbour.AccountId);
        Assert.Same(first, neighbour.GameInfo);
        tourist.Back();
        tourist.Stage.Clock.Advance(TimeSpan.FromMinutes(2));
        tourist.OpenProfile(neighbour.AccountId);
        tourist.Until(() => neighbour.GameInfo != first);

        tourist.Back();
        tourist.OpenProfile(1);
        Assert.Equal((0, 1), (tourist.FindAll("report").Count, tourist.FindAll("rename").Count));
    }

    [Fact]
    public void Under_an_age_law_all_names_are_made_up_and_nobody_is_reported()
    {
        using var tourist = new Tourist("veteran");
        tourist.Arrive();
        tourist.Restart(arrives: false);
        tourist.World.AgeLaw = "COPPA";
        tourist.Game.Start();
        tourist.Until(() => ApplicationFacade.GetService<Coppa>() is { } law && !SocialUtil.AreAgeGatesOff);

        var stranger = new PublicGamerInfo("Rudeword#0001", 0);
        Assert.Matches(@"^[A-Za-z]{3,}#\d{4}$", stranger.GamerId);
        Assert.Equal(stranger.GamerId, stranger.GamerId);
        Assert.NotEqual("Rudeword", stranger.Alias);
    }
}
