/*
 * Checks that the login doesn't wait for a slow service and still takes its answer later. A Detour
 * stands between the game and its web services and holds back one answer until the test releases
 * it.
 */
using Kelvar.Platform.Tests.Http;
using OmbrelNet.Framework;
using Social;
using Social.GamerId;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Core;

public sealed class SilentServicesTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly Detour _detour;

    public SilentServicesTests()
    {
        _detour = new Detour(_game.Services.Web.RootUrl);
        // Must follow the creation of TestGame, whose constructor sets the same key to the direct
        // address.
        ConfigurationOverrides.Set("RootUrl", _detour.RootUrl);
    }

    public void Dispose()
    {
        _game.Dispose();
        _detour.Dispose();
    }

    [Fact]
    public void The_login_asks_the_next_service_and_goes_on_without_a_slow_one_and_still_hears_its_answer()
    {
        var isReleased = new TaskCompletionSource();
        _detour.Script("accountGamerId", async context =>
        {
            await isReleased.Task;
            await _detour.PassOnAsync(context);
        });
        _game.Start();
        var (isLoggedIn, isAsked) = (false, false);
        ApplicationFacade.GetEventBus<LoginEventBus>().LoginSuccess.ConnectOnce(() => isLoggedIn = true);
        SocialManager.Instance.GetEventBus<GamerIdEventBus>().RetrieveCompleted.ConnectOnce(() => isAsked = true);

        _game.RunUntil(() => isLoggedIn);
        // The login is through and the next service was asked, although the first answer is still
        // held back.
        Assert.False(isAsked);
        Assert.NotEmpty(_detour.RequestsFor("accountGuildInfo"));

        isReleased.SetResult();
        _game.RunUntil(() => isAsked);
        Assert.True(SocialManager.Instance.GetModel<GamerIdModel>().IsInfoKnown);
    }
}
