/*
 * Drives the player profile in the running game: picking a first name and picture, keeping the
 * last name, asking for a missing one, looking at a neighbour, and playing as a child. Most tests
 * let a Tourist arrive, tap elements by name, and then compare the screen with the models behind
 * SocialManager.Instance. Taps take effect only as the game runs on, so Until, Settle or
 * WaitForPopup stands between a tap and whatever depends on it. A restart comes before the checks
 * of what was stored.
 */
using Kelvar.Engine;
using Kelvar.Game.Tests.Backend;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.WebServices;
using Social;
using Social.GamerId;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.People;

public sealed class ProfileTests
{
    /// <summary>
    /// Looked up again at each read, so after a restart it gives the info of the game then running,
    /// not an object held from before.
    /// </summary>
    private static GamerInfo Own => SocialManager.Instance.GetModel<GamerIdModel>().GamerInfo;

    [Fact]
    public void A_first_name_and_a_picture_are_chosen_and_kept()
    {
        using var tourist = new Tourist("beginner");
        tourist.Arrive();
        tourist.Tap("ring");
        tourist.TypeName("Marigold");
        tourist.Tap("confirm/button");
        tourist.Until(() => Own.State == GamerIdState.Validated);
        tourist.Tap("changeIcon");
        tourist.WaitForPopup<ChangeGamerIconPopupHandler>();
        tourist.Tap(tourist.FindAll<SelectableGamerIcon>()[5]);
        tourist.WaitForPopup<ChangeGamerIconConfirmationPopupHandler>();
        tourist.Tap("confirm/button");
        tourist.Settle();
        // Copied before the restart, because Own reads whatever is current when it is called and
        // could not tell the old values afterwards.
        var (name, picture) = (Own.GamerId, Own.IconId);
        Assert.Equal("Marigold", tourist.Read("alias"));

        tourist.Restart(TimeSpan.FromMinutes(1));
        Assert.Equal((name, picture, GamerIdState.Validated), (Own.GamerId, Own.IconId, Own.State));
        // Without this a picture that never changed would pass too, being the same default before
        // and after.
        Assert.NotEqual(PublicGamerInfo.DefaultIconId, picture);
    }

    [Fact]
    public void The_last_known_name_comes_back_with_the_session()
    {
        using var served = new ServedGame();
        // Goes straight to the updater service, so neither a screen nor a rename takes part. The
        // reading side is looked up only after the restart.
        ApplicationFacade.GetService<IGamerIdInformationUpdater>()!.Update("Marigold#1234", iconId: 7);
        served.Restart();
        Assert.Equal("Marigold#1234", ApplicationFacade.GetService<IGamerIdInformation>()!.GamerId);
    }

    [Fact]
    public void A_guild_member_is_asked_for_a_name_only_once_the_server_has_said_that_he_has_none()
    {
        using var tourist = new Tourist("veteran");
        tourist.Arrive();
        var names = SocialManager.Instance.GetModel<GamerIdModel>();
        // The files must go before InitCache runs, or it could find the veteran's old entry on
        // disk.
        Directory.GetFiles(Device.PersistentDataPath, "GamerIdCache*", SearchOption.AllDirectories).ToList().ForEach(File.Delete);
        names.InitCache();
        // The same event is sent twice. Here no server answer is in the model and no popup may
        // come; after SetInfo with NotFound it has to open the popup. Settle gives a wrong popup
        // time to show before the check.
        SocialManager.Instance.GetEventBus<GamerIdEventBus>().Change.Invoke(ChangeGamerIdContext.Bootstrap);
        tourist.Settle();
        Assert.Null(Tourist.Screen.CurrentPopup);

        names.SetInfo(new GetGamerIdResponse { LatestAliasChangeStatus = GamerIdState.NotFound, NbUpdateRemaining = 5 });
        SocialManager.Instance.GetEventBus<GamerIdEventBus>().Change.Invoke(ChangeGamerIdContext.Bootstrap);
        tourist.WaitForPopup<ChangeGamerIdPopupHandler<ChangeGamerIdPopupView>>();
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
        // The tap on team3 concerns the neighbour's panel only. The own index has to stay at 0,
        // where it stands on arrival.
        Assert.Equal(0, Tourist.Player.CurrentlySelectedTeamIndex);

        // Kept as a reference: the same object after reopening at once means nothing was fetched,
        // another one after two minutes means it was.
        var first = neighbour.GameInfo;
        tourist.Back();
        tourist.OpenProfile(neighbour.AccountId);
        Assert.Same(first, neighbour.GameInfo);
        tourist.Back();
        tourist.Leap(TimeSpan.FromMinutes(2));
        tourist.Settle();
        tourist.OpenProfile(neighbour.AccountId);
        // OpenProfile is content with any GameInfo that is not null, and the old one already is,
        // so the replacement needs a wait of its own.
        tourist.Until(() => neighbour.GameInfo != first);

        tourist.Back();
        // Account 1 is the player himself, so the counts of the two buttons turn round: no report,
        // one rename.
        tourist.OpenProfile(1);
        Assert.Equal((0, 1), (tourist.FindAll("report").Count, tourist.FindAll("rename").Count));
    }

    [Fact]
    public void A_child_sees_only_made_up_names_and_draws_its_own_also_after_a_restart()
    {
        using var tourist = new Tourist("beginner");
        tourist.World.AgeLaw = "COPPA";
        tourist.Game.Start(acceptTerms: false);
        tourist.Until(() => tourist.FindAll<CoppaPopupHandler>().Count > 0);
        tourist.Tap(tourist.FindAll<MultiButtonBlock>()[0].GetComponentsInChildren<Button>()[0]);
        tourist.Tap("accept");
        tourist.Until(() => Tourist.Screen.CurrentView is HomeView && !SplashScreenView.IsShown);
        tourist.Settle();
        // Arrival is held back so that the law can be set again before the game starts.
        tourist.Restart(arrives: false);
        tourist.World.AgeLaw = "COPPA";
        tourist.Arrive();

        var neighbour = tourist.World.Neighbours.All[0];
        tourist.OpenProfile(neighbour.Id);
        Assert.Matches("^[A-Za-z]{3,}$", tourist.Read("alias"));
        Assert.NotEqual(neighbour.GamerId, tourist.Read("alias") + tourist.Read("tag"));
        Assert.Empty(tourist.FindAll("report"));
        tourist.Back();

        tourist.Tap("ring");
        tourist.Tap("rename");
        tourist.Until(() => tourist.FindAll("reroll").Count > 0);
        // Checked only once reroll is there, since a screen that is not open yet has no input
        // either.
        Assert.Empty(tourist.FindAll("input"));
    }
}
