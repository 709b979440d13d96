using Kelvar.Data;

namespace Kelvar.Game.Tests.Village;

public sealed class VillageTests : IDisposable
{
    private readonly VillageGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_player_collects_what_has_gathered_meanwhile()
    {
        _game.Visit();
        var coins = VillageGame.Player.GetResourceAmount(ResourceType.Coin);
        _game.Leave(TimeSpan.FromHours(2));

        _game.Visit();
        _game.Stage.Run(frames: 60);
        _game.Stage.Tap("coinHall");
        _game.RunUntil(() => VillageGame.Player.GetResourceAmount(ResourceType.Coin) == coins + 120);
        _game.Stage.Run(frames: 20);
    }
}
