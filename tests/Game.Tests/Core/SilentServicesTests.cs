using Kelvar.Platform.Tests.Http;
using OmbrelNet.Framework;
using Social;
using Social.GamerId;

namespace Kelvar.Game.Tests.Core;

public sealed class SilentServicesTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly Detour _detour;

    public SilentServicesTests()
    {
        _detour = new Detour(_game.Services.Web.RootUrl);
        ConfigurationOverrides.Set("RootUrl", _detour.RootUrl);
    }

    public void Dispose()
    {
        _game.Dispose();
        _detour.Dispose();
    }

    [Fact]
    public void The_login_does_not_wait_for_one_silent_service_before_it_asks_the_next()
    {
        _detour.KeepSilent("accountGamerId");
        _game.Start();
        var isAsked = false;
        SocialManager.Instance.GetEventBus<GamerIdEventBus>().RetrieveCompleted.ConnectOnce(() => isAsked = true);

        _game.RunUntil(() => _detour.RequestsFor("accountGuildInfo").Length > 0);

        Assert.False(isAsked);
    }
}
