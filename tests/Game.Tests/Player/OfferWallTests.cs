/*
 * Runs the TapjoyManager against a wall that only records what it is told, while the player's
 * balance comes from the real server. The manager creates placements and requests content, and the
 * tests play the provider's side by calling Deliver and Dismiss, which raise the events the
 * manager listens to. Time is moved by Pass, since the earnings are looked up some while after the
 * wall was closed.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Game.Tests.Backend;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Player;

/// <summary>A made-up wall of offers, with the real server.</summary>
public sealed class OfferWallTests : IDisposable
{
    private readonly ServedGame _served = new();
    private readonly Wall _wall = new();
    private readonly TapjoyManager _manager;

    public OfferWallTests()
    {
        _manager = new TapjoyManager(_wall);
        ApplicationFacade.GetService<IDisabledServicesUpdater>()!.Set(null);
        // Maps the ids that the game uses to the names that the wall knows: ShowContent("runes")
        // creates the placement "rune wall".
        OrvaneConfig.OrvaneEnvConfig!.TapjoyIndirections = new() { ["runes"] = "rune wall", ["coins"] = "coin wall" };
    }

    public void Dispose()
    {
        _manager.Dispose();
        _served.Dispose();
    }

    [Fact]
    public void The_wall_learns_who_plays_unless_it_is_switched_off()
    {
        ApplicationFacade.GetService<IDisabledServicesUpdater>()!.Set(["TAPJOY"]);
        _manager.Connect();
        Assert.False(_wall.IsConnected);

        ApplicationFacade.GetService<IDisabledServicesUpdater>()!.Set(null);
        _manager.Connect();
        Assert.True(AccountUtil.GetIsPlayer(long.Parse(_wall.UserId!)));
    }

    [Fact]
    public void The_wall_that_was_asked_for_opens_when_it_is_ready_and_what_was_earned_on_it_arrives()
    {
        _manager.Connect();
        _manager.PreloadPlacement("coins");
        // This id has no entry in the indirections, and asking for it must neither throw nor get
        // in the way of the next wish.
        _manager.ShowContent("unknown");
        _manager.ShowContent("runes");
        var (coins, runes) = (_wall.Placements["coin wall"], _wall.Placements["rune wall"]);

        // Coins were only preloaded, so their delivery shows nothing. Runes were asked for and
        // open on delivery. The second delivery of runes shows nothing more, as the wish was used
        // up by the first.
        _wall.Deliver(coins);
        _wall.Deliver(runes);
        _wall.Deliver(runes);
        Assert.Equal((0, 1), (coins.Showings, runes.Showings));
        // Its content is ready already, so it opens within the call, without another delivery.
        _manager.ShowContent("coins");
        Assert.Equal(1, coins.Showings);

        _wall.Dismiss(runes);
        // The balance changes only after these 35 seconds and must arrive within the next 20, so
        // one look right after the closing would not be enough.
        Pass(seconds: 35);
        _served.ChangeOnServer(player => player.Wallet[ResourceType.Rune] = 4321);
        Pass(seconds: 20);
        Assert.Equal(4321, ApplicationFacade.GetModel<PlayerModel>().GetResourceAmount(ResourceType.Rune));
    }

    /// <summary>In small steps: the server answers in real time, and a clock that ran ahead of it would time its answers out. What they take counts.</summary>
    private void Pass(int seconds)
    {
        for (var end = _served.Game.Stage.Clock.GetUtcNow().AddSeconds(seconds); _served.Game.Stage.Clock.GetUtcNow() < end;)
        {
            _served.Game.Stage.Run(frames: 20, seconds: 1 / 20f);
            _served.CatchUp();
        }
    }

    private sealed class Wall : IOfferWall
    {
        public event Action? Connected;

        public event Action<IOfferWall.IPlacement>? ContentReady;

        public event Action<IOfferWall.IPlacement>? ContentDismissed;

        public Dictionary<string, Placement> Placements { get; } = [];

        public bool IsConnected { get; private set; }

        public string? UserId { get; private set; }

        public void Connect(string? key)
        {
            IsConnected = true;
            // Raised before Connect returns, so the manager's handler runs inside its own call.
            Connected?.Invoke();
        }

        public void SetUserId(string userId) => UserId = userId;

        public IOfferWall.IPlacement CreatePlacement(string name) => Placements[name] = new Placement();

        public void Deliver(Placement placement)
        {
            // Also proves that the manager has requested new content after the last delivery,
            // because each delivery clears the flag.
            Assert.True(placement.WasRequested);
            (placement.WasRequested, placement.IsContentReady) = (false, true);
            // Comes after the flags are set: a handler that requests content again would otherwise
            // have its request wiped out.
            ContentReady?.Invoke(placement);
        }

        public void Dismiss(Placement placement) => ContentDismissed?.Invoke(placement);
    }

    private sealed class Placement : IOfferWall.IPlacement
    {
        public bool IsContentReady { get; set; }

        public bool WasRequested { get; set; }

        public int Showings { get; private set; }

        public void RequestContent() => WasRequested = true;

        public void ShowContent() => Showings++;
    }
}
