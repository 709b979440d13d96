using Kelvar.Data;
using Kelvar.LocalServices.Features;
using Kelvar.Navigation;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Quests;

/// <summary>A newcomer gets to know one kind of quests after the other.</summary>
public sealed class NewcomerQuestTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    private static TieredQuestsModel Quests => ApplicationFacade.GetModel<TieredQuestsModel>();

    private static string WayToScale => WayToScales.Find(DragonClass.Defender, ResourceType.ScaleDefenderStandard).Text;

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void Nobody_is_sent_to_quests_that_have_yet_to_come_and_a_new_level_brings_its_own_at_once()
    {
        _tourist.Arrive();
        _tourist.Restart(meanwhile: static player =>
        {
            player.Quests.State.UnlockedState.Clear();
            SetLevel(player, 4);
            player.Quests.Renew();
        });
        Assert.DoesNotContain("Scale Hunt", WayToScale, StringComparison.Ordinal);
        Assert.Equal([true, false, false], new[] { ResourceType.Coin, ResourceType.Egg, ResourceType.ScaleDefenderStandard }.Select(Quests.Bring));

        _tourist.World.ChangePlayer(1, static player => SetLevel(player, 5));
        _tourist.Until(static () => WayToScale.EndsWith("(today)", StringComparison.Ordinal));
    }

    private static void SetLevel(KeptPlayer player, int level) => player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(level);
}
