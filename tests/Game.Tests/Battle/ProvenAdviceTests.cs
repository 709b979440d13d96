using System.Globalization;
using System.Text.RegularExpressions;
using Kelvar.Data;

namespace Kelvar.Game.Tests.Battles;

public sealed class ProvenAdviceTests : IDisposable
{
    private readonly Tourist _tourist = new("beginner");

    public void Dispose() => _tourist.Dispose();

    /// <summary>A star for one of the babies would be cheaper, and change nothing in this battle.</summary>
    [Fact]
    public void Whoever_does_what_is_advised_before_a_battle_reads_better_chances()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 1, 2, 2, static player =>
        {
            player.Wallet[ResourceType.Fish] = 150;
            player.Game.Dragons.ForEach(static dragon => (dragon.Level, dragon.Tier) = (1, 1));
            new[] { "saifo_fernspar", "belwi_brassabelle", "vantu_rainplume" }.ToList().ForEach(kind => player.Rewards.GiveDragon(kind, 1, 0));
            new[] { "sheep_1", "sheep_1" }.ToList().ForEach(kind => player.Rewards.GiveDragon(kind));
        });
        BattleWalks.WaitForOutlook(_tourist);
        BattleWalks.WaitForAdvice(_tourist);

        var before = CountVictories();
        var advice = Regex.Match(_tourist.Read("growthText"), @"(\w+) can reach level (\d+)!");
        Assert.True(advice.Success, _tourist.Read("growthText"));
        _tourist.Change(player => player.Game.Dragons.Find(dragon => LocalizationUtils.GetDragonName(dragon.Id) == advice.Groups[1].Value)!.Level =
            int.Parse(advice.Groups[2].Value, CultureInfo.InvariantCulture));

        _tourist.Until(() => CountVictories() > before, "better chances");
    }

    [Fact]
    public void Who_has_nothing_for_his_team_is_led_to_a_new_dragon()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 1, 2, 2, static player =>
        {
            player.Wallet[ResourceType.Fish] = 0;
            player.Game.Dragons.ForEach(static dragon => (dragon.Level, dragon.Tier) = (1, 1));
        });
        BattleWalks.WaitForOutlook(_tourist);

        BattleWalks.WaitForAdvice(_tourist, "You can draw a dragon for free!");
    }

    private int CountVictories() => int.Parse(Regex.Match(_tourist.Read("outlookPlate"), @"(\d+) in 10").Groups[1].Value, CultureInfo.InvariantCulture);
}
