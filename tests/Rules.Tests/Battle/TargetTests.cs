/*
 * Checks which dragons an ability reaches, in a Skirmish with three enemies of 1000 health. Some
 * tests ask the battle for its targets directly; others cast and see who has lost health. Where
 * draws matter, a clone of the battle's generator is taken beforehand and its next number compared
 * with the battle's afterwards. The numbers agree only if the battle has drawn as often as
 * expected.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Ombrel.Match3Engine;

namespace Kelvar.Rules.Tests.Battle;

/// <summary>Whom abilities reach. A server has to draw the same, so the number of draws counts as well.</summary>
public class TargetTests
{
    /// <summary>
    /// Without a focused enemy one draw is spent even where nothing has to be chosen, as for Self
    /// and AllEnemies. With one, only Ricochet still draws. ExcludeSelf finds 2 because the team of
    /// three loses the hero.
    /// </summary>
    [Theory]
    [InlineData(DragonTargetType.SingleEnemy, false, 1, 1)]
    [InlineData(DragonTargetType.SingleEnemy, true, 1, 0)]
    [InlineData(DragonTargetType.Self, false, 1, 1)]
    [InlineData(DragonTargetType.AllEnemies, false, 3, 1)]
    [InlineData(DragonTargetType.AllAllies, true, 3, 0)]
    [InlineData(DragonTargetType.ExcludeSelf, true, 2, 0)]
    [InlineData(DragonTargetType.WeakestAlly, true, 1, 0)]
    [InlineData(DragonTargetType.Ricochet, true, 2, 1)]
    [InlineData(DragonTargetType.PreviousEffectTarget, true, 0, 0)]
    public void Each_kind_of_target_costs_its_draws(DragonTargetType type, bool hasFocus, int targets, int draws)
    {
        var skirmish = new Skirmish();
        var parameters = skirmish.Battle.GetStandardEnvironmentParameters(isPlayer: true) with
        {
            FocusedDragon = hasFocus ? skirmish.Enemies[2] : null,
        };
        // The clone must be taken before the targets are sought. It then skips the expected draws,
        // so that one draw too many or too few leaves the two generators at different numbers.
        var expected = skirmish.Battle.Rng.Clone();
        for (var i = 0; i < draws; i++)
        {
            expected.Next();
        }

        using var found = skirmish.Battle.AbilityHandler.ProcessTargets(type, skirmish.Hero, parameters);

        Assert.Equal(targets, found.Count);
        Assert.Equal(expected.Next(), skirmish.Battle.Rng.Next());
    }

    [Fact]
    public void An_enemy_that_taunts_is_hit_in_place_of_the_chosen_one()
    {
        var skirmish = Skirmish.With(DragonBehaviourType.Damage, DragonTargetType.SingleEnemy, effect => effect.PowerMulti = 1);
        skirmish.Give(skirmish.Enemies[1], skirmish.Enemies[1], DragonBehaviourType.Taunt);
        skirmish.Battle.BattleSystem.OnDragonSelected(skirmish.Enemies[0]);

        skirmish.Cast();

        // True stands for an enemy still at its full 1000 health. Enemy 0 was selected, but only
        // enemy 1, who taunts, has been hit.
        Assert.Equal([true, false, true], skirmish.Enemies.Select(enemy => enemy.Stamina == 1000));
    }

    [Fact]
    public void What_strikes_everybody_is_known_to_reach_only_whoever_taunts()
    {
        var skirmish = Skirmish.With(DragonBehaviourType.Damage, DragonTargetType.AllEnemies, effect => effect.PowerMulti = 1);
        // Asked once before anybody taunts, to show that the later answer comes from the taunt.
        // The cast at the end then proves the forecast right.
        Assert.True(skirmish.Hero.Ability.WouldStrikeAll());

        skirmish.Give(skirmish.Enemies[1], skirmish.Enemies[1], DragonBehaviourType.Taunt);
        Assert.False(skirmish.Hero.Ability.WouldStrikeAll());
        skirmish.Cast();
        Assert.Equal([true, false, true], skirmish.Enemies.Select(enemy => enemy.Stamina == 1000));
    }

    [Fact]
    public void Shots_are_said_to_hit_any_of_several_enemies_that_taunt()
    {
        var skirmish = new Skirmish();
        var taunting = skirmish.Enemies[1..];
        taunting.ForEach(enemy => skirmish.Give(enemy, enemy, DragonBehaviourType.Taunt));

        // The cell lies in the column of enemy 0, who does not taunt, and still both taunting
        // enemies are returned, in their order. Columns can be fractions, such as 2.5 in "reg_3",
        // so the cast cuts them to a whole cell.
        Assert.Equal(taunting, skirmish.Battle.BattleSystem.FindTargets(new CellCoord((int)skirmish.Enemies[0].Data.Column, 0)));
    }

    /// <summary>The player sees one enemy marked and uses several abilities. A mark that moved with each of them would have deceived him.</summary>
    [Theory]
    [InlineData(DragonTargetType.SingleEnemy)]
    [InlineData(DragonTargetType.Ricochet)]
    [InlineData(DragonTargetType.Barrage)]
    public void Whoever_is_marked_is_hit_by_one_ability_after_another_until_he_falls(DragonTargetType type)
    {
        var skirmish = Skirmish.With(DragonBehaviourType.Damage, type, effect => effect.PowerMulti = 0.1);
        var battle = skirmish.Battle;
        skirmish.Charge(skirmish.Hero);
        // Nobody has been selected yet, so this mark is the battle's own; the second round repeats
        // the check with one the player chose.
        var drawn = battle.FindMark()!;
        AssertHitUntilItFalls(drawn);

        // Needs two enemies still standing, which is why the index goes into the active ones and
        // not into all three.
        var chosen = battle.BattleSystem.ActiveEnemyDragons[1];
        battle.BattleSystem.OnDragonSelected(chosen);
        AssertHitUntilItFalls(chosen);

        void AssertHitUntilItFalls(BattleDragonModel enemy)
        {
            // Stops when the marked enemy falls, or when a single enemy is left, so that no cast
            // is made in which the mark has no alternative.
            while (!enemy.Exhausted && battle.BattleSystem.ActiveEnemyDragons.Count > 1)
            {
                // AbilityCastAtMark does not charge the hero, unlike Skirmish.Cast, so his spirit
                // and his leave to cast are renewed for each round.
                skirmish.Charge(skirmish.Hero);
                var health = enemy.Stamina;
                Assert.Same(enemy, battle.FindMark());
                Assert.True(battle.AbilityCastAtMark(skirmish.Hero));
                Assert.True(enemy.Stamina < health, "The marked enemy was spared.");
            }
        }
    }

    [Fact]
    public void Whoever_is_kept_from_casting_is_said_to_be()
    {
        var skirmish = Skirmish.With(DragonBehaviourType.Damage, DragonTargetType.SingleEnemy);
        var refused = new List<BattleDragonModel>();
        // Collects the dragons instead of setting a flag, so the test also fails if the refusal is
        // told twice or about somebody else.
        skirmish.Battle.EventBus.CastRefused.Connect(refused.Add);
        skirmish.Give(skirmish.Hero, skirmish.Enemies[0], DragonBehaviourType.Lockdown);

        Assert.False(skirmish.Cast());

        Assert.Equal([skirmish.Hero], refused);
    }

    [Fact]
    public void A_refused_cast_leaves_no_trace()
    {
        // On a first cast there is no previous target, so the ability finds nobody and is refused.
        var skirmish = Skirmish.With(DragonBehaviourType.Damage, DragonTargetType.PreviousEffectTarget);
        var future = skirmish.Battle.Rng.Clone();

        Assert.False(skirmish.Cast());

        // Cast has filled the spirit to its maximum, so a full hero shows that the refusal cost
        // him nothing. The generator, too, must stand where it stood before.
        Assert.Equal(skirmish.Hero.SpiritMax, skirmish.Hero.Spirit);
        Assert.Equal(future.Next(), skirmish.Battle.Rng.Next());
    }
}
