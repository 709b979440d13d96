using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.LocalServices.Features;

namespace Kelvar.Game.Tests.People;

public sealed class MailboxTests : IDisposable
{
    private readonly TestWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void A_gift_that_does_not_exist_stays_and_keeps_no_other_from_the_player()
    {
        var player = _world.NewPlayer();
        var runes = player.Wallet[ResourceType.Rune];
        player.Mail.Keep(new Gift { Dragon = "drake" }, RewardSource.Gift);
        player.Mail.Keep(new Gift { Resource = ResourceType.Rune, Amount = 5 }, RewardSource.Gift);

        player.Mail.ClaimAll();

        Assert.Equal(runes + 5, player.Wallet[ResourceType.Rune]);
        Assert.Single(player.Mail.Describe().PendingResourceMailData);
    }
}
