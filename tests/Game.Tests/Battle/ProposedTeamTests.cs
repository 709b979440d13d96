using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Battles;

/// <summary>The team that is filled in where a battle has its own rules.</summary>
public sealed class ProposedTeamTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public ProposedTeamTests() => _tourist.Arrive();

    public void Dispose() => _tourist.Dispose();

    /// <summary>The leader there is purple, and whoever is yellow hits him as hard as he is hit by him.</summary>
    [Fact]
    public void Four_places_go_to_four_colours_and_none_to_somebody_weaker_whom_the_leader_hits_hardest()
    {
        BattleWalks.OpenTeamScreen(_tourist, 5, 2, 4);

        var team = _tourist.FindAll<BattleTeamSelection>().Single().Dragons.OfType<PlayerDragonData>().Select(static member => member.Id).ToList();

        Assert.Equal(["belfo_mosschime", "saivo_cinderjib", "skytu_bobbin", "vansw_nightvane"], team.Order(StringComparer.Ordinal));
        Assert.Equal(0, EnemyColors.Of(ApplicationFacade.GetModel<BattleModel>())!.GetAdvantage(DragonClass.Valorous));
    }

    /// <summary>All enemies are red, beat green and are beaten by blue.</summary>
    [Fact]
    public void A_team_beside_a_guest_has_every_colour_that_the_player_has()
    {
        _tourist.Change(static player => player.Game.Dragons.ForEach(static dragon => (dragon.Level, dragon.Tier) = (30, 3)));
        var battle = ApplicationFacade.GetModel<BattleModel>();
        BattleWalks.OpenTeamScreen(_tourist, 5, 2, 4);
        battle.Data.SetRawData(new BattleData { Bosses = [new() { EnemyGuid = "saivo_cinderjib" }] });
        var selection = _tourist.FindAll<BattleTeamSelection>().Single();
        selection.Close();
        selection.Open(new() { TeamRestrictionSlots = [new() { TeamRestrictionSlotType = TeamRestrictionSlotType.Guest, Parameter = "lamvo_emberwick,30,3" }, new(), new(), new(), new()] }, fixedTeam: null);

        Assert.Equal(5, selection.Dragons.Select(static member => member!.Data!.ClassType).Distinct().Count());
    }

    /// <summary>The leader is red, and blue beats him, but all the others are green.</summary>
    [Fact]
    public void Whom_the_team_is_filled_with_does_well_against_the_whole_battle_and_not_only_against_its_leader()
    {
        var battle = ApplicationFacade.GetModel<BattleModel>();
        battle.Data.SetRawData(new BattleData { Waves = [new() { EnemyCount = 4 }], Enemies = [new() { EnemyGuid = "belfo_mosschime" }], Bosses = [new() { EnemyGuid = "saivo_cinderjib" }] });
        var colors = EnemyColors.Of(battle)!;
        Assert.True(colors.GetAdvantage(DragonClass.Defender) < 0);
        Assert.True(colors.GetAdvantage(DragonClass.Savage) > 0);
    }

    /// <summary>As strong a red one waits, and whoever is red hits each enemy harder. But green gems would lie on the board and do nothing.</summary>
    [Fact]
    public void No_exchange_costs_the_team_a_colour()
    {
        string[] team = ["vansw_nightvane", "skytu_bobbin", "saivo_cinderjib", "belfo_mosschime", "ramwi_butterhoof"];
        var battle = ApplicationFacade.GetModel<BattleModel>();
        battle.Data.SetRawData(new BattleData { Bosses = [new() { EnemyGuid = "saivo_cinderjib" }] });
        var dragons = Tourist.Player.Dragons.AllDragons;
        foreach (var dragon in dragons)
        {
            (dragon.Level, dragon.Tier) = team.Contains(dragon.Id) || dragon.Id == "kitvo_poppytail" ? (30, 3) : (1, 1);
        }

        Assert.Null(Exchange.Find([.. team.Select(kind => dragons.First(dragon => dragon.Id == kind))], restriction: null, EnemyColors.Of(battle)));
    }

    /// <summary>Nobody in the team is green, and green beats the blue enemy.</summary>
    [Fact]
    public void A_colour_alone_gets_nobody_into_the_team_who_is_much_weaker()
    {
        string[] team = ["vansw_nightvane", "skytu_bobbin", "saivo_cinderjib", "kitvo_poppytail", "ramwi_butterhoof"];
        var battle = ApplicationFacade.GetModel<BattleModel>();
        battle.Data.SetRawData(new BattleData { Bosses = [new() { EnemyGuid = "skytu_bobbin" }] });
        var dragons = Tourist.Player.Dragons.AllDragons;
        var waiting = dragons.First(static dragon => dragon.Id == "belfo_mosschime");
        var members = team.Select(kind => dragons.First(dragon => dragon.Id == kind)).Cast<PlayerDragonData?>().ToList();
        members.ForEach(static member => (member!.Level, member.Tier) = (30, 3));

        (waiting.Level, waiting.Tier) = (30, 3);
        Assert.Same(waiting, Find()?.Better);

        (waiting.Level, waiting.Tier) = (20, 2);
        Assert.Null(Find());

        Exchange? Find() => Exchange.Find(members, restriction: null, EnemyColors.Of(battle), [waiting]);
    }

    /// <summary>Whoever was told to raise him for the team, and sees that he is stronger now, expects him there.</summary>
    [Fact]
    public void Who_is_being_raised_gets_the_place_of_a_dragon_that_is_only_a_little_weaker()
    {
        var members = Raise(("skytu_bobbin", 30), ("vansw_nightvane", 30), ("belfo_mosschime", 30), ("saivo_cinderjib", 20));
        var waiting = Raise(("kitvo_poppytail", 11))[0]!;
        while (waiting.GetPowerRating() <= members[3]!.GetPowerRating())
        {
            waiting.Level++;
        }

        Assert.Null(Find());
        Protege.Remember(waiting);
        Assert.Same(waiting, Find()?.Better);

        waiting.Level--;
        Assert.Null(Find());

        Exchange? Find() => Exchange.Find(members, restriction: null, enemies: null, [waiting]);
    }

    /// <summary>Blue, purple and red stand there. A strong purple one waits, and a green one.</summary>
    [Theory]
    [InlineData(20, "belfo_mosschime")]
    [InlineData(1, "kitsw_violetwhirl")]
    public void A_free_place_is_for_a_missing_colour_unless_its_dragon_is_far_too_weak(int level, string expected)
    {
        var team = Raise(("skytu_bobbin", 20), ("vansw_nightvane", 20), ("saivo_cinderjib", 20));
        var waiting = Raise(("kitsw_violetwhirl", 30), ("belfo_mosschime", level));

        Assert.Equal(expected, BattleTeamSelection.FindBest(waiting.OfType<PlayerDragonData>(), new TeamRestrictionSlotData(), team, enemies: null)?.Id);
    }

    /// <summary>Two purple ones stand in the team, or one of each colour. The red one is the weakest.</summary>
    [Theory]
    [InlineData("kitsw_violetwhirl", "belfo_mosschime", 20, "kitsw_violetwhirl")]
    [InlineData("kitsw_violetwhirl", "kitvo_poppytail", 30, "saivo_cinderjib")]
    [InlineData("belfo_mosschime", "kitsw_violetwhirl", 35, "vansw_nightvane")]
    [InlineData("belfo_mosschime", "kitsw_violetwhirl", 10, "saivo_cinderjib")]
    public void Whoever_leaves_a_full_team_costs_it_no_colour_and_is_no_stronger_than_needed(string fifth, string newcomer, int level, string leaving)
    {
        var team = Raise(("skytu_bobbin", 30), ("vansw_nightvane", 25), ("saivo_cinderjib", 15), ("ramwi_butterhoof", 25), (fifth, 20));

        Assert.Equal(leaving, Exchange.FindLeastMissed(team, Raise((newcomer, level))[0]!, restriction: null, enemies: null)?.Id);
    }

    private static List<PlayerDragonData?> Raise(params (string Kind, int Level)[] dragons) => [.. dragons.Select(static wanted =>
    {
        var dragon = Tourist.Player.Dragons.AllDragons.First(dragon => dragon.Id == wanted.Kind);
        (dragon.Level, dragon.Tier) = (wanted.Level, (wanted.Level + 9) / 10);
        return dragon;
    })];
}
