/*
 * Checks the three logs that describe a battle in text: summary, combat log and replay. Each test
 * attaches a log to its own event bus and raises events by hand instead of playing, so the
 * expected numbers and lines follow from those calls alone. The log must be created before the
 * events, as it only hears what comes after it has connected.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Ombrel.Match3Engine;

namespace Kelvar.Rules.Tests.Battle;

/// <summary>What a tester reads about a battle.</summary>
public class BattleLogTests
{
    /// <summary>
    /// xUnit makes a new instance for each test, so neither the battle nor the bus carries events
    /// from one test to another.
    /// </summary>
    private readonly Skirmish _skirmish = new();
    private readonly BattleLogsEventBus _events = new();

    private BattleDragonModel Hero => _skirmish.Hero;

    /// <summary>
    /// The middle one of three enemies of the same kind, so counting for the wrong one shows up.
    /// </summary>
    private BattleDragonModel Foe => _skirmish.Enemies[1];

    [Fact]
    public void The_summary_counts_for_each_dragon_what_it_has_done_in_the_wave()
    {
        var log = new BattleSummaryLog(_skirmish.Battle, _events);
        // Three attacks of which one misses, which gives the 33.33 percent expected below.
        foreach (var type in new[] { DamageType.Basic, DamageType.Missed, DamageType.Critical })
        {
            _events.LogBasicAttack.Invoke(Hero, Foe, type, 0);
        }

        _events.LogDamage.Invoke(new DamageLogParameters(Hero, Foe, 100, DamageType.Basic, DamageOrigin.Basic, 0));
        // A counterattack counts as basic damage: 100 + 70 = 170, and over three attacks the
        // average is cut to 56. The ability's 500 is kept apart.
        _events.LogDamage.Invoke(new DamageLogParameters(Hero, Foe, 70, DamageType.Basic, DamageOrigin.CounterAttack, 0));
        _events.LogDamage.Invoke(new DamageLogParameters(Hero, Foe, 500, DamageType.Basic, DamageOrigin.Ability, 0));
        // Damage without an attacker must not be added to the hero's.
        _events.LogDamage.Invoke(new DamageLogParameters(null, Foe, 1, DamageType.DragonMissing, DamageOrigin.Basic, 0));
        _events.LogExhaust.Invoke(Foe, 0);

        var hero = log.GetDragonLogs(Hero.Data, 0, isPlayer: true);
        Assert.Equal((3, 170, 56, 500), (hero.NbBasicAttacks, hero.TotalBasicDamage, hero.AverageDamagePerBasicAttack, hero.TotalAbilityDamage));
        Assert.Equal([0, 1, 0], _skirmish.Enemies.Select(enemy => log.GetDragonLogs(enemy.Data, 0, isPlayer: false).NbTimesDefeated));
        // The spaces are part of the check, since the columns have to line up.
        Assert.Contains("% miss                  33.33%      0.00%       0.00%       \n", log.Text, StringComparison.Ordinal);
    }

    [Fact]
    public void The_combat_log_tells_what_happens_until_it_is_cleared()
    {
        var log = new BattleCombatLog(_skirmish.Battle, _events);
        _events.LogHeal.Invoke(null, Hero, 50, 0);
        _events.LogMatch.Invoke(4, (int)TileColor.Red, TileType.Base, true);
        _events.LogMatch.Invoke(9, (int)TileColor.Blue, TileType.Bomb, false);
        _events.LogBasicAttack.Invoke(Foe, Hero, DamageType.Basic, 0);
        _events.LogBasicAttack.Invoke(Hero, Foe, DamageType.Basic, 0);

        // Cuts each line after its first closing bracket and the space behind it. Five events and
        // the opening line give only five lines, because the hero's own basic attack is not
        // written.
        Assert.Equal(
            ["Game Starts! Seed = 1", "USER hero is healed for 50 HP (?, ?)", "CASCADE-4 Red", "User activated BOMB Blue", "AI foe attacks USER hero"],
            log.Logs.Select(static line => line[(line.IndexOf(']', StringComparison.Ordinal) + 2)..]));

        log.Clear();
        // An event after clearing leaves no text either, so the log stays empty from then on.
        _events.LogNewWave.Invoke(1);
        Assert.Equal("", log.Text);
    }

    [Fact]
    public void The_replay_names_seeds_colours_and_dragons_and_then_what_the_player_does()
    {
        var log = new BattleReplayLog(_skirmish.Battle, _events);
        _events.LogInput.Invoke(new CellCoord(3, 2), new CellCoord(4, 2));
        _events.LogLaunchAbility.Invoke(Foe, 0);
        // The player's cast is written with the place in the team, A2. The enemy's cast before it
        // leaves no line.
        _events.LogLaunchAbility.Invoke(_skirmish.Team[2], 0);

        var lines = log.Text.Split('\n');
        // Four header lines come first, then three team dragons, the wave mark, its three enemies
        // and the mark where inputs begin.
        Assert.Equal(["1", "0", "01234", "P"], lines[..4]);
        Assert.Equal(["hero", "friend", "ally", "W1", "foe", "foe", "foe", "I"], lines[4..12].Select(static line => line.Split(' ')[0]));
        Assert.Equal((6, 9), (lines[4].Split(' ').Length, lines[8].Split(' ').Length));
        // A swap is written as four digits, from (3, 2) to (4, 2). The last entry is empty because
        // the text ends with a line break.
        Assert.Equal(["3242", "A2", ""], lines[12..]);
    }
}
