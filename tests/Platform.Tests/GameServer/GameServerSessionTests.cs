using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Kelvar.Platform.Tests.GameServer;

public sealed class GameServerSessionTests : IDisposable
{
    private readonly GameServerTest _test = new();

    public void Dispose() => _test.Dispose();

    [Fact]
    public void A_login_gives_account_clock_and_token()
    {
        var token = _test.Client.Get<ISfcTokenController>();

        _test.LogIn();

        Assert.True(_test.Session.IsConnected);
        Assert.Equal(new TokenResult(TokenUpdated: true, ThirdPartyBumped: false), _test.Wait(token.WaitForTokenAsync()));
        Assert.True(_test.Client.Get<ISfcToken>().IsValid());
        Assert.Equal(1, _test.Client.Get<IAccountInformation>().Identifier);
        Assert.Equal(_test.World.Clock.GetUtcNow(), _test.Client.Get<INetworkTimeProvider>().GetNetworkTime<Backend.Pirro1>().Current!.Value, TimeSpan.FromSeconds(1));
    }
}
