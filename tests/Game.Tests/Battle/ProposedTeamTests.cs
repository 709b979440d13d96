using Kelvar.Data;

namespace Kelvar.Game.Tests.Battles;

/// <summary>The team that is filled in where a battle has its own rules.</summary>
public sealed class ProposedTeamTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public ProposedTeamTests() => _tourist.Arrive();

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void Three_places_go_to_three_colours_and_one_of_them_is_what_the_leader_is_weak_against()
    {
        BattleWalks.OpenTeamScreen(_tourist, 5, 2, 4);

        var colors = _tourist.FindAll<BattleTeamSelection>().Single().Dragons.OfType<PlayerDragonData>().Select(static member => member.Data!.ClassType).ToList();

        Assert.Equal(3, colors.Distinct().Count());
        Assert.Contains(DragonClass.Valorous, colors);
    }
}
