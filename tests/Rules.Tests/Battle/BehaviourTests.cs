/*
 * Checks in numbers what single ability behaviours do to dragons. Skirmish.With gives the hero one
 * ability of the wanted behaviour and target, Cast sets it off, and Hit and Give deal damage or
 * hand out effects directly. Dragons here have 1000 health, so expected values can be worked out
 * by hand. Where damage has a random part, DrawMiddles comes before the step that is measured.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Ombrel.Match3Engine;

namespace Kelvar.Rules.Tests.Battle;

/// <summary>What abilities do to dragons.</summary>
public class BehaviourTests
{
    [Theory]
    [InlineData(DragonTargetType.SingleEnemy, 1.6, new[] { 414, 0, 0 })]
    [InlineData(DragonTargetType.AllEnemies, 0.6, new[] { 155, 155, 155 })]
    [InlineData(DragonTargetType.AllEnemies, 0, new[] { 259, 259, 259 })]
    public void Damage_is_the_attack_less_what_defence_resists_times_the_power(DragonTargetType target, double power, int[] expected)
    {
        var skirmish = Skirmish.With(DragonBehaviourType.Damage, target, effect => effect.PowerMulti = power);
        // Chooses the target for the single-enemy case; the abilities that strike everyone hit all
        // three regardless.
        skirmish.Battle.BattleSystem.OnDragonSelected(skirmish.Enemies[0]);
        skirmish.DrawMiddles();

        Assert.True(skirmish.Cast());

        // The plain hit is 259. Times 1.6 it gives 414 and times 0.6 it gives 155, fractions
        // dropped. A power of 0 counts as 1.
        Assert.Equal(expected, skirmish.Enemies.Select(enemy => 1000 - enemy.Stamina));
    }

    [Theory]
    [InlineData(false, 86)]
    [InlineData(true, 129)]
    public void Damage_over_time_comes_in_equal_parts_that_weakening_raises(bool isWeakened, int eachTurn)
    {
        var skirmish = new Skirmish(content =>
        {
            // Power 1 over three turns splits 259 into parts of 86. Weakening by 0.5 raises each
            // to 129.
            content.AddAbility("ability", DragonBehaviourType.DamageOverTime, DragonTargetType.AllEnemies, effect =>
                (effect.Duration, effect.PowerMulti) = (3, 1), trigger: TriggerType.NewTurnTick);
            content.AddAbility("weaken", DragonBehaviourType.Weakening, DragonTargetType.AllEnemies, effect =>
                (effect.Duration, effect.EffectMulti) = (9, 0.5), trigger: TriggerType.ProjectileHit);
        }, friendsAbility: "weaken");
        if (isWeakened)
        {
            // Cast before the damage over time and lasting nine turns, so it covers all three
            // parts.
            skirmish.Cast(skirmish.Team[1]);
        }

        skirmish.Cast();
        skirmish.DrawMiddles();
        // The coming loss counts the parts still due, before any has struck.
        Assert.All(skirmish.Enemies, enemy => Assert.Equal(3 * eachTurn, enemy.GetComingLoss()));
        skirmish.Battle.SkipTurn();

        Assert.All(skirmish.Enemies, enemy => Assert.Equal(1000 - eachTurn, enemy.Stamina));
    }

    [Fact]
    public void A_heal_over_time_gives_a_share_each_turn_and_wears_off()
    {
        var skirmish = Skirmish.With(DragonBehaviourType.HealOverTime, DragonTargetType.Self, effect =>
            (effect.Duration, effect.EffectMulti) = (4, 0.25), TriggerType.NewTurnTick);
        skirmish.Hit(skirmish.Hero, 900);
        skirmish.Cast();
        // The first entry is taken right after the cast and still shows 100, so the cast itself
        // heals nothing.
        var health = new List<int> { skirmish.Hero.Stamina };
        // One turn more than the effect lasts: four heals of 62 lead from 100 to 348, and the
        // fifth turn adds nothing.
        for (var turn = 0; turn < 5; turn++)
        {
            skirmish.Battle.SkipTurn();
            health.Add(skirmish.Hero.Stamina);
        }

        Assert.Equal([100, 162, 224, 286, 348, 348], health);
        Assert.Empty(skirmish.Hero.ActiveEffects);
    }

    [Fact]
    public void A_shield_takes_damage_first_and_a_new_one_replaces_it()
    {
        var skirmish = Skirmish.With(DragonBehaviourType.Endurance, DragonTargetType.Self, effect => effect.EffectMulti = 0.08);
        // A larger shield is there first. Afterwards the value is 80, which is 0.08 of 1000, so
        // the new one neither adds to it nor gives way to it.
        skirmish.Hero.SetShield(skirmish.Hero, 500);

        skirmish.Cast();
        Assert.Equal(80, skirmish.Hero.Shield);
        skirmish.Hit(skirmish.Hero, 50);
        Assert.Equal((30, 1000), (skirmish.Hero.Shield, skirmish.Hero.Stamina));
        // The remaining 30 absorb part of the 50, and 20 reach the health.
        skirmish.Hit(skirmish.Hero, 50);
        Assert.Equal((0, 980), (skirmish.Hero.Shield, skirmish.Hero.Stamina));
    }

    [Fact]
    public void A_shield_buster_breaks_its_share_before_it_hurts()
    {
        var skirmish = Skirmish.With(DragonBehaviourType.ShieldBuster, DragonTargetType.AllEnemies, effect =>
            (effect.EffectMulti, effect.PowerMulti) = (0.5, 1));
        // An odd value shows the rounding: half of 7 breaks 3 points, the other 4 absorb damage,
        // and 255 of 259 get through.
        skirmish.Enemies[0].SetShield(skirmish.Enemies[0], 7);
        skirmish.DrawMiddles();

        skirmish.Cast();

        Assert.Equal((0, 1000 - 259 + 4), (skirmish.Enemies[0].Shield, skirmish.Enemies[0].Stamina));
        Assert.Equal(1000 - 259, skirmish.Enemies[1].Stamina);
    }

    [Fact]
    public void A_nurturer_takes_a_part_of_its_friends_damage()
    {
        var skirmish = Skirmish.With(DragonBehaviourType.Nurture, DragonTargetType.Nurture, effect =>
            (effect.Duration, effect.EffectMulti) = (2, 0.3));
        // A hit before the cast is not shared. It leaves the friend at 900 and the nurturer
        // untouched.
        skirmish.Hit(skirmish.Team[1], 100);
        skirmish.Cast();

        skirmish.Hit(skirmish.Team[1], 100);
        // Of 100 the nurturer takes 30 and the friend 70. Of 3 its share is 0.9, cut to 0, so the
        // friend bears all 3 and ends at 827.
        skirmish.Hit(skirmish.Team[1], 3);
        Assert.Equal((970, 827), (skirmish.Hero.Stamina, skirmish.Team[1].Stamina));

        // Once the nurturer has fallen, the friend takes the full 100 again.
        skirmish.Hit(skirmish.Hero, 1000);
        skirmish.Hit(skirmish.Team[1], 100);
        Assert.Equal(727, skirmish.Team[1].Stamina);
    }

    [Fact]
    public void Retaliation_shares_the_damage_among_the_opponents()
    {
        var skirmish = Skirmish.With(DragonBehaviourType.Retaliation, DragonTargetType.Retaliation, effect =>
            (effect.Duration, effect.EffectMulti) = (2, 0.5));
        skirmish.Hit(skirmish.Team[1], 100);
        skirmish.Cast();

        skirmish.Hit(skirmish.Team[1], 100);

        Assert.Equal(800, skirmish.Team[1].Stamina);
        // Half of 100 is shared by three enemies, 16 each with the fraction dropped. The friend
        // still loses the whole 100, as retaliation does not reduce the hit.
        Assert.All(skirmish.Enemies, enemy => Assert.Equal(984, enemy.Stamina));
    }

    [Fact]
    public void The_fallen_rise_with_a_part_of_their_health()
    {
        // A chance of 1 makes the revival certain, so the test does not depend on the draw.
        var skirmish = Skirmish.With(DragonBehaviourType.Revitalize, DragonTargetType.AllAllies, effect =>
            (effect.ChanceRev, effect.HealthOnRev) = (1, 0.35));
        skirmish.Hit(skirmish.Team[1], 1000);
        Assert.DoesNotContain(skirmish.Team[1], skirmish.Battle.BattleSystem.ActivePlayerDragons);

        skirmish.Cast();

        Assert.Equal(350, skirmish.Team[1].Stamina);
        Assert.Contains(skirmish.Team[1], skirmish.Battle.BattleSystem.ActivePlayerDragons);
    }

    [Fact]
    public void A_thief_takes_over_what_strengthens_its_victim()
    {
        var skirmish = Skirmish.With(DragonBehaviourType.Steal, DragonTargetType.SingleEnemy, effect => effect.Duration = 3);
        var victim = skirmish.Enemies[1];
        // The victim holds the strengthening effect before the cast and is then selected, so that
        // the single-enemy ability strikes the right one.
        skirmish.Give(victim, victim, DragonBehaviourType.AttackUp);
        skirmish.Battle.BattleSystem.OnDragonSelected(victim);

        skirmish.Cast();

        Assert.False(victim.HasEffectWithBehaviour<AttackModifierDragonBehaviour>());
        Assert.True(skirmish.Hero.HasEffectWithBehaviour<AttackModifierDragonBehaviour>());
    }

    [Theory]
    [InlineData(DragonBehaviourType.Cleanse, DragonTargetType.AllAllies, DragonBehaviourType.Lockdown, DragonBehaviourType.CounterAttack)]
    [InlineData(DragonBehaviourType.Purge, DragonTargetType.AllEnemies, DragonBehaviourType.CounterAttack, DragonBehaviourType.Lockdown)]
    public void Cleansing_ends_what_harms_and_purging_what_helps(
        DragonBehaviourType type, DragonTargetType target, DragonBehaviourType ends, DragonBehaviourType stays)
    {
        var skirmish = Skirmish.With(type, target);
        var bearer = type == DragonBehaviourType.Cleanse ? skirmish.Team[1] : skirmish.Enemies[1];
        // Both effects come from the same enemy, so what decides is whether the behaviour harms or
        // helps and not who gave it.
        var ended = skirmish.Give(bearer, skirmish.Enemies[0], ends);
        var kept = skirmish.Give(bearer, skirmish.Enemies[0], stays);

        skirmish.Cast();

        Assert.DoesNotContain(ended, bearer.ActiveEffects);
        Assert.Contains(kept, bearer.ActiveEffects);
    }

    [Fact]
    public void A_strength_replaces_one_of_its_kind_and_cancels_its_opposite()
    {
        var skirmish = Skirmish.With(DragonBehaviourType.AttackUp, DragonTargetType.Self, effect =>
            (effect.Duration, effect.EffectMulti) = (3, 0.25));
        skirmish.Cast();
        skirmish.Cast();
        // Two casts leave 0.25 and not 0.5, so the second replaced the first.
        Assert.Equal(0.25f, skirmish.Hero.GetBehaviour<AttackModifierDragonBehaviour>()!.Value);

        // Built by hand because it has to be the exact opposite, -0.25, and come from an enemy.
        var weakness = new EffectModel(
            new EffectContent(skirmish.Battle.Content, new AbilityEffectInfo
            {
                Guid = "weakness",
                Duration = 3,
                EffectMulti = -0.25,
                EffectLevelUp = LevelPowerMultiplier.None,
            }, stars: 1),
            [BattleUtil.CreateDragonBehaviourModel(DragonBehaviourType.AttackDown, DragonTargetType.EffectTarget, TriggerType.AbilityCast, "")],
            "",
            skirmish.Enemies[0]);
        skirmish.Hero.GainEffect(EffectLogic.FromModel(weakness), out var isAccepted);

        // The weakness is not taken on, yet it is not without effect: the strength that it met is
        // gone as well.
        Assert.False(isAccepted);
        Assert.Null(skirmish.Hero.GetBehaviour<AttackModifierDragonBehaviour>());
    }

    [Fact]
    public void Stunned_enemies_neither_charge_nor_count_down()
    {
        var skirmish = new Skirmish();
        var stunned = skirmish.Enemies[0];
        skirmish.Give(stunned, skirmish.Hero, DragonBehaviourType.Stun);
        // Read after the stun has been given, so only the skipped turn is compared.
        var (spirit, countdown) = (stunned.Spirit, stunned.CurrentAttackCountdown);

        skirmish.Battle.SkipTurn();

        Assert.Equal((spirit, countdown), (stunned.Spirit, stunned.CurrentAttackCountdown));
        // Compared with the stunned enemy's countdown, which works because both start from the
        // same number.
        Assert.Equal(countdown - 1, skirmish.Enemies[1].CurrentAttackCountdown);
    }

    [Fact]
    public void The_moves_until_a_stunned_enemy_strikes_are_counted_down_one_by_one()
    {
        var skirmish = Skirmish.With(DragonBehaviourType.Stun, DragonTargetType.AllEnemies, effect => effect.Duration = 2);
        var (enemy, team) = (skirmish.Enemies[0], skirmish.Team);
        // One move from striking, and the stun adds two turns, so three moves must be foretold at
        // first. The others are set to 9 so that none of them strikes earlier.
        enemy.CurrentAttackCountdown = 1;
        skirmish.Enemies.Skip(1).ToList().ForEach(other => other.CurrentAttackCountdown = 9);
        skirmish.Cast();
        var moves = new List<int>();
        // Runs until the team first loses health. The forecast is read before every skipped turn,
        // so 3, 2, 1 means that the strike came exactly when foretold.
        while (team.Sum(dragon => dragon.Stamina) == team.Sum(dragon => dragon.StaminaMax))
        {
            moves.Add(enemy.ForeseeTurn().Moves);
            skirmish.Battle.SkipTurn();
        }

        Assert.Equal([3, 2, 1], moves);
    }

    [Fact]
    public void An_ability_that_holds_the_last_movable_tiles_leaves_the_player_a_move()
    {
        var skirmish = Skirmish.With(DragonBehaviourType.Heal, DragonTargetType.Self, effect =>
        {
            // Turns the heal into an effect on the board that holds up to 30 single tiles fast for
            // nine turns.
            effect.TargetType = AbilityContextType.Board;
            effect.BoardTarget = BoardTargetType.SingleTile;
            effect.SpawnNumber = 30;
            (effect.Duration, effect.CanMove) = (9, false);
        });

        Assert.True(skirmish.Cast());

        Assert.True(GridController.HasValidMoves(skirmish.Battle.Board));
    }

    [Fact]
    public void The_colours_of_two_dragons_decide_a_basic_hit()
    {
        var skirmish = new Skirmish();
        skirmish.DrawMiddles();

        // The same hit is worth 130.625 with the stronger colour and 87.083 with the weaker, a
        // ratio of 1.5.
        Assert.Equal(130.625f, skirmish.Hero.GetRegularDamageInflictedToDragon(skirmish.Enemies[0], DamageOrigin.Basic, out var strong));
        Assert.Equal(87.083f, skirmish.Enemies[0].GetRegularDamageInflictedToDragon(skirmish.Hero, DamageOrigin.Basic, out var weak), 0.2f);
        Assert.Equal((DamageType.Strong, DamageType.Weak), (strong, weak));

        // With this effect the enemy counts as strong against the very dragon it was weak against
        // before.
        skirmish.Give(skirmish.Enemies[0], skirmish.Enemies[0], DragonBehaviourType.IgnoreColors);
        Assert.Equal((true, false), (skirmish.Enemies[0].IsStrongAgainstDragon(skirmish.Hero), skirmish.Enemies[0].IsWeakAgainstDragon(skirmish.Hero)));
    }
}
