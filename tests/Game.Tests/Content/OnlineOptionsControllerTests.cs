/*
 * Starts the game while its wire withholds the configuration, and checks that the start waits
 * behind an error popup until a later reply brings it.
 */
using Kelvar.Data.OnlineOptions;
using Kelvar.Game.Tests.Backend;
using Kelvar.Game.Tests.Core;

namespace Kelvar.Game.Tests.Content;

public sealed class OnlineOptionsControllerTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly TamperingWire _wire = new();

    public void Dispose()
    {
        _game.Dispose();
        _wire.Dispose();
    }

    [Fact]
    public void A_start_without_any_configuration_stops_and_asks_for_it_again()
    {
        _wire.Attach(_game);
        _wire.OnReply = static (id, reply) =>
        {
            // Only the list of values in this one reply is emptied; other replies pass unchanged.
            if (id == "c.pb")
            {
                ((List<object?>)reply["vs"]!).Clear();
            }
        };
        var isComplete = false;
        _game.StartWithViews();
        TestGame.Application.InitOnlineOptionsComplete.Connect(() => isComplete = true);
        _game.RunUntil(() => CorePopup.OpenCount > 0);
        Assert.False(isComplete);

        // The wire must be honest again before the popup closes, because closing it leads to the
        // next request.
        _wire.OnReply = null;
        _game.Stage.Find<ErrorPopupHandler>(nameof(ErrorPopupHandler)).ClosePopup();
        _game.RunUntil(() => isComplete);
        Assert.NotNull(OrvaneConfig.LoadedConfig);
    }
}
