/*
 * Checks how enemies enter, act and suffer, and above all whether what is foretold about them
 * comes true. Most tests put enemies into a known state by setting countdowns, spirit, stamina or
 * effects, read a forecast such as `ForeseeTurn` or `ForeseeHarm`, then pass a turn with
 * `SkipTurn` and compare. The forecast has to be read before the turn, which changes what it rests
 * on. Small battles come from `Fight` or a `Skirmish`, others from the loaded game content; the
 * broad tests play many battles and judge by counts. `Fire` and `Fell` strike enemies directly,
 * without a move on the board.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Match3;
using Ombrel.Match3Engine;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Rules.Tests.Battle;

/// <summary>How enemies come, and what the tiles under them do to them.</summary>
public class EnemyTests
{
    /// <summary>
    /// Behind a minion the countdowns run 1, 2, 3, 4. Behind an elite they start at 2 and return to
    /// 2 after 4, so none of these enemies acts in the very first turn. The fifth countdown is only
    /// held to a range.
    /// </summary>
    [Theory]
    [InlineData(CharacterType.Minion, new[] { 1, 2, 3, 4 }, 1)]
    [InlineData(CharacterType.Elite, new[] { 2, 3, 4, 2 }, 3)]
    public void A_wave_with_a_leader_gives_the_player_time(CharacterType first, int[] expected, int leastOfOthers)
    {
        var enemies = Fight(BattleType.Exploration, ["wildred", "wildred", "wildred", "wildred", "wildred"], first).BattleSystem.AllEnemyDragons;

        Assert.Equal(expected, enemies.Take(4).Select(enemy => enemy.CurrentAttackCountdown));
        Assert.InRange(enemies[4].CurrentAttackCountdown, leastOfOthers, 4);
    }

    [Fact]
    public void In_the_arena_the_next_opponent_takes_the_place_of_the_fallen_one()
    {
        var battle = Fight(BattleType.PvP, ["wildred", "wildblue", "wildgreen", "wildpurple"]);
        var rules = battle.BattleSystem;
        // Three of the four opponents stand on the field at once. The fourth waits, but is counted
        // among those remaining.
        var (middle, left, right) = (rules.ActiveEnemyDragons[0], rules.ActiveEnemyDragons[1], rules.ActiveEnemyDragons[2]);
        Assert.Equal(4, battle.GetRemainingEnemiesQty());
        Fell(left);
        Assert.Equal(3, battle.GetRemainingEnemiesQty());

        battle.SkipTurn();

        // The newcomer joins the end of the list instead of taking the index of the fallen one.
        // The third element is compared with itself here; who it is and where it stands is checked
        // below.
        Assert.Equal([middle, right, rules.ActiveEnemyDragons[2]], rules.ActiveEnemyDragons);
        var next = rules.ActiveEnemyDragons[2];
        Assert.Equal("wildpurple", next.DragonId);
        Assert.Equal((left.Data.Row, left.Data.Column), (next.Data.Row, next.Data.Column));

        Fell(middle);
        Fell(right);
        battle.SkipTurn();
        // With two more fallen and nobody left in line, the one who came in late still keeps the
        // battle going.
        Assert.False(battle.InstanceData.IsOver);
        Fell(next);
        battle.SkipTurn();
        Assert.Equal(BattleGameState.Won, battle.InstanceData.CurrentState);
    }

    /// <summary>Whatever a player has done before: stunned them, blocked them, or filled and taken their spirit.</summary>
    [Fact]
    public void What_enemies_are_foreseen_to_do_comes_true_move_by_move_while_nobody_touches_them()
    {
        var battles = new RandomBattle(new BattleContent(GameContent.Load()));
        var (casts, blows) = (0, 0);
        for (var seed = 0; seed < 60; seed++)
        {
            var battle = new BattleManager(battles.CreateModel(seed), seed) { Logs = new BattleLogsEventBus() };
            var (player, cast, struck) = (new Random(seed), new HashSet<BattleDragonModel>(), new HashSet<BattleDragonModel>());
            // The listeners are connected before `StartBattle`, so that nothing enemies do is
            // missed.
            battle.Logs.LogLaunchAbility.Connect((caster, _) => cast.Add(caster));
            battle.Logs.LogBasicAttack.Connect((attacker, _, _, _) => struck.Add(attacker));
            // The player's random act comes after each skipped turn, so the next forecast starts
            // from whatever he has caused. The limit of 40 turns ends battles that nobody wins.
            for (battle.StartBattle(); !battle.InstanceData.IsOver && battle.BattleSystem.CurrentTurn < 40; RandomBattle.Act(battle, player))
            {
                var (wave, foreseen) = (battle.BattleSystem.CurrentWave, battle.BattleSystem.ActiveEnemyDragons.ToDictionary(enemy => enemy, enemy => enemy.ForeseeTurn()));
                cast.Clear();
                struck.Clear();
                battle.SkipTurn();
                // A forecast can't be judged once the battle is over, another wave has come or the
                // enemy itself has fallen, for instance to a fire.
                foreach (var (enemy, turn) in foreseen.Where(one => !battle.InstanceData.IsOver && battle.BattleSystem.CurrentWave == wave && !one.Key.Exhausted))
                {
                    // Holds in both directions: a foretold ability has to be cast, and no ability
                    // may be cast that was not foretold for this turn.
                    Assert.Equal(turn is { Moves: 1, IsAbility: true }, cast.Contains(enemy));
                    Assert.False(turn.Moves > 1 && struck.Contains(enemy));
                    // A forecast of 3 moves has to become 2, with the same kind of action. Enemies
                    // under an effect are let off, as it may delay them.
                    Assert.True(turn.Moves == 1 || enemy.ActiveEffects.Count > 0 || enemy.ForeseeTurn() == turn with { Moves = turn.Moves - 1 });
                }

                (casts, blows) = (casts + cast.Count, blows + struck.Count);
            }
        }

        // Guards against battles in which enemies hardly act, where the assertions above would
        // prove little.
        Assert.True(casts > 20 && blows > 100, $"Only {casts} casts and {blows} blows were seen.");
    }

    [Theory]
    [InlineData(CharacterType.Minion)]
    [InlineData(CharacterType.Elite)]
    public void A_decoy_is_foreseen_to_catch_those_attacks_that_it_will_and_the_others_threaten_again(CharacterType enemies)
    {
        var model = new BattleModel(new BattleContent(GameContent.Load())) { PlayerTeam = [new PlayerDragonData { Id = "twitu_coldspark", Level = 60, Tier = 3, AbilityRank = 1 }] };
        model.SetupBattle(new BattleModel.BattleSetupInfo());
        var foe = new BattleEnemy { EnemyGuid = "tilsw_thatchwitch", Type = enemies, Level = 1 };
        model.SetRawBattleData(new BattleData { Id = "fight", Bosses = [foe, foe, foe, foe, foe], Waves = [new WaveInfo { EnemyCount = 5 }] });
        var battle = new BattleManager(model, seed: 1) { Logs = new BattleLogsEventBus() };
        battle.StartBattle();
        var (rules, hero, acted) = (battle.BattleSystem, battle.BattleSystem.AllPlayerDragons[0], new HashSet<BattleDragonModel>());
        battle.Logs.LogLaunchAbility.Connect((caster, _) => acted.Add(caster));
        battle.Logs.LogBasicAttack.Connect((attacker, _, _, _) => acted.Add(attacker));
        // The first, third and fifth enemy act in the next turn and the others one later, so that
        // the decoy meets attacks in more than one turn.
        foreach (var (order, enemy) in rules.ActiveEnemyDragons.Index())
        {
            enemy.CurrentAttackCountdown = order % 2 == 0 ? 1 : 2;
        }

        // A full measure of spirit lets the hero cast the decoy at once; the assertion below fails
        // if the cast is refused.
        hero.ReceiveSpirit(new ManaTrailData(hero), hero.SpiritMax, hero.SpiritMax);
        Assert.True(battle.AbilityCast(hero));
        var (caught, hasMixedTurn) = (0, false);
        // There is no step in the loop's head, because the forecast made after each turn becomes
        // the one for the next round. It ends when no enemy is foreseen to aim at the decoy.
        for (var foreseen = Foresee(); foreseen.Values.Any(static turn => turn.IsAtDecoy);)
        {
            var next = foreseen.Where(static turn => turn.Value.Moves == 1).ToList();
            // The hero is in danger exactly when one of those about to act isn't drawn to the
            // decoy.
            Assert.Equal(next.Exists(static turn => !turn.Value.IsAtDecoy), hero.ForeseeHarm().Possible > 0);
            acted.Clear();
            battle.SkipTurn();
            // An attack that the decoy catches is logged neither as an ability nor as a blow, so
            // those who are logged have to be exactly the others. If five were due and two are
            // logged, three were caught.
            Assert.Equivalent(next.Where(static turn => !turn.Value.IsAtDecoy).Select(static turn => turn.Key.Data.Column), acted.Select(static enemy => enemy.Data.Column), strict: true);

            var now = Foresee();
            // Whoever wasn't due yet comes one move closer and keeps his target: a turn foreseen
            // at the decoy must not turn to the hero on the way.
            Assert.All(foreseen.Where(static turn => turn.Value.Moves > 1), turn => Assert.Equal(turn.Value with { Moves = turn.Value.Moves - 1 }, now[turn.Key]));
            (caught, hasMixedTurn, foreseen) = (caught + next.Count - acted.Count, hasMixedTurn || (acted.Count > 0 && acted.Count < next.Count), now);
        }

        // At least one turn has to contain both caught and uncaught attacks; otherwise a decoy
        // that catches all or nothing would pass.
        Assert.True(hasMixedTurn && caught > 5, $"It caught {caught} attacks.");

        Dictionary<BattleDragonModel, EnemyTurn> Foresee() => rules.ActiveEnemyDragons.ToDictionary(static enemy => enemy, static enemy => enemy.ForeseeTurn());
    }

    [Fact]
    public void Defenders_are_foreseen_to_tire_before_they_do()
    {
        var battle = Fight(BattleType.PvP, ["wildred"]);
        var (rules, enemy) = (battle.BattleSystem, battle.BattleSystem.ActiveEnemyDragons[0]);
        // Brings the battle to turn 23 while the enemy stays idle: his countdown is put back to 9
        // and his spirit emptied before each turn.
        for (; rules.CurrentTurn < 23; battle.SkipTurn())
        {
            enemy.CurrentAttackCountdown = 9;
            enemy.ReceiveSpirit(new ManaTrailData(enemy), -enemy.SpiritMax, 0);
        }

        enemy.CurrentAttackCountdown = 6;
        // Leaves him three turns' gain short of full spirit. With a maximum of 100, nothing stored
        // and 10 a turn, he would get 70. At that pace his ability would be ready before the
        // countdown of 6 runs out, but the forecast has to name a plain attack all the way down.
        enemy.ReceiveSpirit(new ManaTrailData(enemy), enemy.SpiritMax - enemy.Spirit - (3 * enemy.CalculateSpiritGenerated(battle.Content.BattleConfig.SpiritTurnIncrement)), 0);
        for (var moves = 6; moves > 0; moves--)
        {
            Assert.Equal(new EnemyTurn(moves, IsAbility: false), enemy.ForeseeTurn());
            battle.SkipTurn();
        }
    }

    [Fact]
    public void Hits_hasten_those_enemies_of_whom_it_is_said()
    {
        var hastened = new List<bool>();
        for (var countdown = 1; countdown <= 4; countdown++)
        {
            var battle = Fight(BattleType.PvP, ["wildred"]);
            var enemy = battle.BattleSystem.ActiveEnemyDragons[0];
            enemy.CurrentAttackCountdown = countdown;
            var moves = enemy.ForeseeTurn().Moves;
            hastened.Add(enemy.IsHastenedByHits);

            // Filling the spirit stands in for the hits that would charge him.
            enemy.ReceiveSpirit(new ManaTrailData(enemy), enemy.SpiritMax, 0);
            battle.SkipTurn();
            // One turn passes anyway, so he was hastened only if more than one move is gone. From
            // 3 moves to 1 gives 1 + 1 < 3, which is true; from 2 to 1 gives 2 < 2, which is not.
            Assert.Equal(hastened[^1], enemy.ForeseeTurn().Moves + 1 < moves);
        }

        Assert.Equal([false, false, true, true], hastened);
    }

    [Fact]
    public void A_dragon_is_threatened_while_somebody_would_fell_it_in_his_next_turn()
    {
        var skirmish = new Skirmish();
        var (hero, foe) = (skirmish.Hero, skirmish.Enemies[0]);
        Assert.Equal(default, hero.ForeseeHarm());

        foe.CurrentAttackCountdown = 1;
        var blow = hero.ForeseeHarm().Possible;
        // An attack that may strike any of the three is possible for the hero, but neither sure
        // nor likely.
        Assert.Equal(new ComingHarm(Sure: 0, Likely: 0, blow), hero.ForeseeHarm());
        // Leaves the hero exactly as much stamina as the blow may take. That is the limit at which
        // he counts as threatened.
        skirmish.Hit(hero, hero.Stamina - blow);
        Assert.Equal([true, false, false], skirmish.Team.Select(dragon => dragon.IsThreatened()));

        // Others will probably not be struck.
        Assert.Equal(hero.Stamina, hero.GetHealthAtStake());
        Assert.All(skirmish.Team.Skip(1), static dragon => Assert.Equal(0, dragon.GetHealthAtStake()));

        // Even a shield of a tenth of the blow lets him survive it, and a hit of the same size
        // uses up that margin again.
        hero.SetShield(hero, blow / 10);
        Assert.False(hero.IsThreatened());

        skirmish.Hit(hero, blow / 10);
        Assert.True(hero.IsThreatened());
        // The taunt draws the attack to the second dragon, so the hero is out of danger although
        // his stamina is as low as before.
        skirmish.Give(skirmish.Team[1], skirmish.Team[1], DragonBehaviourType.Taunt);
        Assert.False(hero.IsThreatened());

        // Whoever draws all attacks to himself has to bear them together.
        skirmish.Hit(skirmish.Team[1], skirmish.Team[1].Stamina - (int)(1.5f * foe.GetUsualHit(skirmish.Team[1])));
        // He has one and a half usual hits left. One attack leaves him standing, while two come to
        // more than he has.
        Assert.False(skirmish.Team[1].IsThreatened());
        skirmish.Enemies[1].CurrentAttackCountdown = 1;
        Assert.True(skirmish.Team[1].IsThreatened());
        // A stunned enemy drops out of the sum, which leaves the single attack that he can bear.
        skirmish.Give(foe, hero, DragonBehaviourType.Stun);
        Assert.False(skirmish.Team[1].IsThreatened());
    }

    [Fact]
    public void No_health_is_striped_while_an_enemy_will_probably_choose_another_dragon()
    {
        var skirmish = new Skirmish();
        skirmish.Enemies[0].CurrentAttackCountdown = 1;
        // One attack against three dragons of equal health will more likely miss any given one of
        // them, so no health is shown at stake.
        Assert.All(skirmish.Team, static dragon => Assert.Equal(0, dragon.GetHealthAtStake()));

        skirmish.Enemies[1].CurrentAttackCountdown = 1;
        // With two attackers each dragon has something at stake, but at most half of its stamina.
        Assert.All(skirmish.Team, static dragon => Assert.InRange(dragon.GetHealthAtStake(), 1, dragon.Stamina / 2));
    }

    [Fact]
    public void Who_may_be_struck_back_sees_what_that_costs()
    {
        var skirmish = new Skirmish();
        var (hero, foe) = (skirmish.Hero, skirmish.Enemies[0]);
        (foe.Data.Row, foe.Data.Column) = (BattleRow.Bottom, 0);
        skirmish.Give(foe, foe, DragonBehaviourType.CounterAttack);
        var foreseen = hero.ForeseeHarm();
        // The harm comes only if the player strikes this enemy, so it can't be sure.
        Assert.Equal(0, foreseen.Sure);

        Fire(skirmish.Battle, TileColor.Blue, column: 0);
        // Striking back is a step of its own after the tiles have hit, so it has to be called
        // here, where no whole turn is played.
        skirmish.Battle.BattleSystem.ComputeEnemyCounterAttacks();
        // The loss has to reach nine tenths of what was called possible, with one point allowed
        // for rounding, and must not exceed it.
        Assert.InRange(hero.StaminaMax - hero.Stamina, 0.9 * foreseen.Possible - 1, foreseen.Possible);
    }

    [Fact]
    public void Whoever_shields_a_friend_is_known_to_bear_a_share_of_what_strikes_it()
    {
        var skirmish = Skirmish.With(DragonBehaviourType.Nurture, DragonTargetType.ExcludeSelf, effect => (effect.Duration, effect.EffectMulti) = (3, 0.4));
        var (hero, friend) = (skirmish.Hero, skirmish.Team[1]);
        Assert.True(skirmish.Cast());
        // The taunt makes it certain that the friend is struck, so that the hero's share can be
        // measured.
        skirmish.Give(friend, friend, DragonBehaviourType.Taunt);
        skirmish.Enemies[0].CurrentAttackCountdown = 1;

        var (ofHero, ofFriend) = (hero.ForeseeHarm(), friend.ForeseeHarm());
        skirmish.Battle.SkipTurn();

        // At least one point has to be lost even if nothing was called sure, or a hero who bears
        // no share would pass.
        Assert.InRange(hero.StaminaMax - hero.Stamina, Math.Max(ofHero.Sure, 1), ofHero.Possible);
        Assert.InRange(friend.StaminaMax - friend.Stamina, ofFriend.Sure, ofFriend.Possible);
    }

    [Fact]
    public void An_enemy_who_calls_his_friends_to_attack_threatens_with_their_strikes_too()
    {
        var model = new BattleModel(new BattleContent(GameContent.Load())) { PlayerTeam = [new PlayerDragonData { Id = "twitu_coldspark", Level = 60, Tier = 3, AbilityRank = 1 }] };
        model.SetupBattle(new BattleModel.BattleSetupInfo());
        model.SetRawBattleData(new BattleData
        {
            Id = "fight",
            Bosses = [.. new[] { "saivo_cinderjib", "kitvo_poppytail", "kitvo_poppytail" }.Select(static kind => new BattleEnemy { EnemyGuid = kind, Type = CharacterType.Elite, Level = 1 })],
            Waves = [new WaveInfo { EnemyCount = 3 }],
        });
        var battle = new BattleManager(model, seed: 1);
        battle.StartBattle();
        var (hero, enemies) = (battle.BattleSystem.AllPlayerDragons[0], battle.BattleSystem.ActiveEnemyDragons);
        // Countdowns of 9 keep the enemies from striking on their own, so that the harm measured
        // below comes from the call.
        enemies.ForEach(static enemy => enemy.CurrentAttackCountdown = 9);
        var caller = enemies.Find(static enemy => enemy.DragonId == "saivo_cinderjib")!;
        caller.ReceiveSpirit(new ManaTrailData(caller), caller.SpiritMax, caller.SpiritMax);
        battle.SkipTurn();

        // Stamina is read after the first skipped turn, so nothing lost in that turn is mixed into
        // the comparison.
        var (before, harm) = (hero.Stamina, hero.ForeseeHarm());
        battle.SkipTurn();
        Assert.InRange(before - hero.Stamina, Math.Max(harm.Sure, 1), harm.Possible);
    }

    [Fact]
    public void A_fire_that_is_lit_anew_in_the_next_turn_is_not_said_to_burn_in_it()
    {
        var model = new BattleModel(new BattleContent(GameContent.Load())) { PlayerTeam = [new PlayerDragonData { Id = "twitu_coldspark", Level = 60, Tier = 3, AbilityRank = 1 }] };
        model.SetupBattle(new BattleModel.BattleSetupInfo());
        var kindler = new BattleEnemy { EnemyGuid = "vanvo_rustcrest", Type = CharacterType.Elite, Level = 1 };
        model.SetRawBattleData(new BattleData { Id = "fight", Bosses = [kindler], Waves = [new WaveInfo { EnemyCount = 1 }] });
        var battle = new BattleManager(model, seed: 1);
        battle.StartBattle();
        var (hero, foe) = (battle.BattleSystem.AllPlayerDragons[0], battle.BattleSystem.ActiveEnemyDragons[0]);
        var (burned, lit) = (0, 0);
        for (var turn = 0; turn < 20; turn++)
        {
            // The spirit is refilled before each turn, so that the ability returns while its last
            // fire may still burn.
            foe.ReceiveSpirit(new ManaTrailData(foe), foe.SpiritMax, foe.SpiritMax);
            // Notes the case in question: the hero is already under an effect, and the ability
            // that lights it is due in the coming turn.
            var (before, harm, isLit) = (hero.Stamina, hero.ForeseeHarm(), hero.ActiveEffects.Count > 0 && foe.ForeseeTurn() is { Moves: 1, IsAbility: true });
            battle.SkipTurn();
            // If the old fire were counted as sure although it is replaced, the loss would fall
            // below `Sure` in just those turns.
            Assert.InRange(before - hero.Stamina, harm.Sure, harm.Possible);
            (burned, lit) = (burned + (harm.Sure > 0 ? 1 : 0), lit + (isLit ? 1 : 0));
        }

        Assert.True(burned > 2 && lit > 2, $"It burned {burned} times, and was lit anew {lit} times.");
    }

    /// <summary>By a blow, an ability, fire or a keg. How the dice fall stays open.</summary>
    [Fact]
    public void Most_dragons_that_fall_have_been_threatened_and_most_that_are_threatened_are_in_danger()
    {
        var battles = new RandomBattle(new BattleContent(GameContent.Load()));
        var (fallen, warned, threatened) = (0, 0, 0);
        for (var seed = 0; seed < 300; seed++)
        {
            var (battle, player) = (new BattleManager(battles.CreateModel(seed), seed), new Random(seed));
            for (battle.StartBattle(); !battle.InstanceData.IsOver && battle.BattleSystem.CurrentTurn < 40; RandomBattle.Act(battle, player))
            {
                // Dragons are remembered together with the warning, because those who fall have to
                // be found again after the turn.
                var dangers = battle.BattleSystem.ActivePlayerDragons.ToDictionary(dragon => dragon, dragon => dragon.IsThreatened());
                battle.SkipTurn();
                threatened += dangers.Count(danger => danger.Value);
                fallen += dangers.Count(danger => danger.Key.Exhausted);
                warned += dangers.Count(danger => danger is { Value: true, Key.Exhausted: true });
            }
        }

        // Looks at the warning from both sides. If 200 fell and 300 were threatened, more than 170
        // must be both for the first share and more than 120 for the second. Warning of everything
        // would fail the second, and hardly ever warning the first.
        Assert.True(fallen > 100 && warned > 0.85 * fallen && warned > 0.4 * threatened, $"{fallen} fell, {threatened} were threatened, {warned} were both.");
    }

    [Fact]
    public void Few_turns_take_more_than_was_foreseen_and_what_is_sure_comes()
    {
        var content = new BattleContent(GameContent.Load());
        var (perhaps, more, surely) = (0, 0, 0);
        foreach (var node in content.Game.Exploration.SortedNormalRegionDatas.SelectMany(region => region.Chapters!).SelectMany(chapter => chapter.Nodes!))
        {
            var plan = content.Game.Battles.GetBattleByNodeIdAndMode(node.Id, ExplorationMode.Normal)!;
            // The simulator is used here just to build the model; the loop below plays the battle
            // without any moves by the player.
            var battle = new BattleManager(new BattleSimulator(content, SimulationTeam.CreateUnpaying(content.Game, plan), plan).CreateModel(), seed: 1) { Logs = new BattleLogsEventBus() };
            var (losses, missed) = (new Dictionary<BattleDragonModel, int>(), new HashSet<BattleDragonModel>());
            // Losses are summed from the log instead of read from stamina, because healing in the
            // same turn would hide a part of them.
            battle.Logs.LogDamage.Connect(blow =>
            {
                losses[blow.Target] = losses.GetValueOrDefault(blow.Target) + blow.Damage;
                // The discard only makes the expression a statement: the target is added when the
                // blow has missed.
                _ = blow.DamageType == DamageType.Missed && missed.Add(blow.Target);
            });
            // Both collections are emptied between turns, since the listener keeps adding to them.
            for (battle.StartBattle(); !battle.InstanceData.IsOver && battle.BattleSystem.CurrentTurn < 40; losses.Clear(), missed.Clear())
            {
                var harms = battle.BattleSystem.ActivePlayerDragons.ToDictionary(dragon => dragon, dragon => dragon.ForeseeHarm());
                // An ability with a lasting effect may change the damage of the very turn in which
                // it is cast, so such turns aren't compared at all.
                var isChanging = battle.BattleSystem.ActiveEnemyDragons.Exists(enemy =>
                    enemy.ForeseeTurn() is { Moves: 1, IsAbility: true } && enemy.Ability.EffectModels.Any(effect => effect.Data.Duration > 0));
                battle.SkipTurn();
                foreach (var (dragon, harm) in isChanging ? [] : harms)
                {
                    var loss = losses.GetValueOrDefault(dragon);
                    // A fallen dragon can lose no more than it had, and a missed blow takes less
                    // than expected, so neither has to lose the sure amount. One point is allowed
                    // for rounding.
                    Assert.True(dragon.Exhausted || missed.Contains(dragon) || loss >= harm.Sure - 1, $"{plan.Id}: {dragon.DragonId} lost only {loss}, and {harm} was foreseen.");
                    (perhaps, more, surely) = (perhaps + (harm.Possible > 0 ? 1 : 0), more + (loss > harm.Possible + 1 ? 1 : 0), surely + (harm.Sure > 0 ? 1 : 0));
                }
            }
        }

        // A loss beyond the forecast is tolerated in fewer than an eighth of the cases. The
        // division is of whole numbers: with 1001 cases the limit is 125, and 124 may exceed it.
        Assert.True(perhaps > 1000 && more < perhaps / 8 && surely > 100, $"{perhaps} were in danger, {more} lost more, {surely} were sure to lose something.");
    }

    /// <summary>On the map, in quests and duels, and against great dragons, also those of raids.</summary>
    [Fact]
    public void Whose_health_is_striped_mostly_loses_it_unless_he_only_may_fall()
    {
        var content = new BattleContent(GameContent.Load());
        // Takes every fifth battle of the table by its place, to keep the test short, and leaves
        // out those without an id or enemies.
        var plans = content.Game.Battles.GetTable<BattleData>().Where(static (plan, place) => place % 5 == 0 && plan is { Id: not null, Enemies.Count: > 0 });
        var battles = plans.Select(plan => new BattleSimulator(
                content, SimulationTeam.CreateUnpaying(content.Game, plan), plan, plan.Id!.Contains("_raid", StringComparison.Ordinal) ? BattleType.WorldAlpha : BattleType.Test).CreateModel())
            .Concat(Enumerable.Range(0, 100).Select(new RandomBattle(content).CreateModel));
        var (striped, struck) = (0, 0);
        foreach (var model in battles)
        {
            var (battle, player) = (new BattleManager(model, seed: 1), new Random(1));
            for (battle.StartBattle(); !battle.InstanceData.IsOver && battle.BattleSystem.CurrentTurn < 40; RandomBattle.Act(battle, player))
            {
                // Threatened dragons are left out, as a fall is announced in its own way. Stamina
                // is stored along with the stake because the turn changes it.
                var before = battle.BattleSystem.ActivePlayerDragons.Where(static dragon => !dragon.IsThreatened())
                    .ToDictionary(static dragon => dragon, static dragon => (dragon.Stamina, AtStake: dragon.GetHealthAtStake()));
                battle.SkipTurn();
                foreach (var (dragon, (health, atStake)) in before.Where(static entry => entry.Value.AtStake > 0))
                {
                    (striped, struck) = (striped + 1, struck + (health - dragon.Stamina >= 0.8 * atStake ? 1 : 0));
                }
            }
        }

        // A stripe counts as true when at least four fifths of it were lost: with 100 at stake, a
        // loss of 80 is enough. More than six in ten have to come true.
        Assert.True(striped > 500 && struck > striped * 0.6, $"{striped} bars were striped, and {struck} lost that health.");
    }

    [Fact]
    public void Tiles_of_the_strong_colour_stun_an_alpha_for_a_while()
    {
        var battle = Fight(BattleType.Alpha, ["alpha"]);
        var rules = battle.BattleSystem;
        var alpha = rules.ActiveEnemyDragons[0];
        // The alpha may stand between two columns, while a tile needs a whole one, so its place is
        // rounded up.
        var column = (int)Math.Ceiling(alpha.Data.Column);
        Fire(battle, TileColor.Red, column);
        Fire(battle, TileColor.Green, column);
        // Red and green tiles strike the same column but don't count towards a stun.
        Assert.Equal(0, rules.StunCounter);

        // Goes up to one hit before the stun. With a `StunValue` of 3, two hits bring the counter
        // to 1 and 2, and the third, below, stuns and sets it back to 0.
        for (var hit = 1; hit < battle.Content.AlphaConfig.StunValue; hit++)
        {
            Fire(battle, TileColor.Blue, column);
            Assert.Equal(hit, rules.StunCounter);
        }

        Assert.False(alpha.HasEffectWithBehaviour<StunDragonBehaviour>());
        Fire(battle, TileColor.Blue, column);
        Assert.Equal(0, rules.StunCounter);

        var stunnedTurns = 0;
        // The limit of 10 makes a stun that never ends fail the range below instead of running
        // forever.
        for (; alpha.HasEffectWithBehaviour<StunDragonBehaviour>() && stunnedTurns < 10; stunnedTurns++)
        {
            var moves = alpha.ForeseeTurn().Moves;
            battle.SkipTurn();
            // The countdown goes on under the stun. When it runs out, it starts again at the full
            // `AttackFrequency`.
            Assert.Equal(moves > 1 ? moves - 1 : alpha.AttackFrequency, alpha.ForeseeTurn().Moves);
        }

        // One turn more than the configured duration is accepted.
        Assert.InRange(stunnedTurns, battle.Content.AlphaConfig.StunDuration, battle.Content.AlphaConfig.StunDuration + 1);
    }

    [Fact]
    public void The_hardest_hit_that_is_foretold_is_what_many_attacks_come_to()
    {
        var skirmish = new Skirmish();
        foreach (var target in skirmish.Team)
        {
            var losses = Enumerable.Range(0, 1000).Select(_ => SufferAttack(skirmish.Enemies[0], target)).ToList();
            var foretold = skirmish.Enemies[0].GetHardestHit(target);
            // The worst of a thousand attacks must never exceed the foretold one, and has to come
            // within five percent of it, so a forecast that is far too high fails as well.
            Assert.InRange(losses.Max(), foretold * 0.95, foretold);
        }

        int SufferAttack(BattleDragonModel enemy, BattleDragonModel target)
        {
            // The damage is dealt directly, so no turn passes and no other enemy or effect
            // interferes.
            skirmish.Battle.BattleSystem.ExecuteDamageFromProjectile(new DragonProjectileData(enemy, target, DamageOrigin.Basic, damageModifier: 1), out _);
            var loss = target.StaminaMax - target.Stamina;
            // The target is healed back to full, because the loss is measured from its maximum and
            // would otherwise add up over the attacks.
            target.ReceiveHeal(caster: null, loss);
            return loss;
        }
    }

    [Fact]
    public void Enemies_over_one_column_share_the_damage_of_its_tiles()
    {
        var skirmish = new Skirmish();
        var (left, right, behind) = (skirmish.Enemies[0], skirmish.Enemies[1], skirmish.Enemies[2]);
        (left.Data.Row, left.Data.Column) = (BattleRow.Bottom, 0);
        (right.Data.Row, right.Data.Column) = (BattleRow.Bottom, 1.5f);
        (behind.Data.Row, behind.Data.Column) = (BattleRow.Middle, 0);

        skirmish.DrawMiddles();
        Fire(skirmish.Battle, TileColor.Blue, column: 0);
        // The left enemy takes all 130. The right one stands too far away at column 1.5, and the
        // one in the middle row is covered by the left one in front of him.
        Assert.Equal([130, 0, 0], skirmish.Enemies.Select(enemy => 1000 - enemy.Stamina));

        skirmish.DrawMiddles();
        Fire(skirmish.Battle, TileColor.Blue, column: 1);
        // Column 1 lies under both enemies of the bottom row, so the 130 are split into 65 each.
        // The left one has lost 195 in total by now.
        Assert.Equal([130 + 65, 65, 0], skirmish.Enemies.Select(enemy => 1000 - enemy.Stamina));
    }

    /// <summary>
    /// The tile is made up for the call and handed over as a match, so colour and column can be
    /// chosen freely, whatever lies on the board.
    /// </summary>
    private static void Fire(BattleManager battle, TileColor color, int column)
    {
        var tile = new KelvarDefaultTile(-1, (int)color) { Coordinates = new CellCoord(column, 0) };
        battle.BattleSystem.TilesMatched([tile], force: 1, [], battle.Board.TileGrid, isCascade: false, out _, out _);
    }

    [Fact]
    public void In_the_arena_a_revived_opponent_comes_back_before_the_next_in_line_and_brings_medals_only_once()
    {
        var battle = Fight(BattleType.PvP, ["wildred", "wildblue", "wildgreen", "wildpurple"]);
        // Set before anyone falls, so that the sum at the end can be told apart: 2 for one reward,
        // 4 if the second fall were paid too.
        battle.Model.Content.ArenaConfig.MedalsOpponentDragonDeafeated = 2;
        var fallen = battle.BattleSystem.ActiveEnemyDragons[1];
        Fell(fallen);
        // He is revived before the turn ends, which is when an empty place would be filled from
        // the line.
        fallen.Revive(caster: null, healthRestoreRatio: 1);

        battle.SkipTurn();

        // Sorted by id, so that just the members count and not their order. "wildpurple" still has
        // to be waiting.
        Assert.Equal(["wildblue", "wildgreen", "wildred"], battle.BattleSystem.ActiveEnemyDragons.Select(enemy => enemy.DragonId).Order());

        Fell(fallen);
        Assert.Equal(2, battle.BattleSystem.ResourceGainedAmount);
    }

    [Fact]
    public void It_is_counted_who_strikes_back_and_whose_ability_waits()
    {
        var skirmish = Skirmish.With(DragonBehaviourType.AttackUp, DragonTargetType.Self);
        // The effect lasts 99 turns, so that it outlives all the moves below.
        skirmish.Enemies.ForEach(enemy => skirmish.Give(enemy, enemy, DragonBehaviourType.CounterAttack, duration: 99));
        skirmish.Charge(skirmish.Hero);

        // There is nothing to wash off.
        skirmish.Charge(skirmish.Team[1]);
        const int Moves = 3;
        for (var move = 0; move < Moves; move++)
        {
            // The swaps are listed anew before each move, as the last one has changed the board.
            using var swaps = GridController.GetAllTileSwaps(skirmish.Battle.Board);
            skirmish.Battle.ExecuteSwap(swaps[0]);
        }

        var statistics = skirmish.Battle.BattleSystem.TrackedDataStats;
        var lost = skirmish.Team.Sum(static dragon => dragon.StaminaMax - dragon.Stamina);
        Assert.Equal((Moves, 0), (statistics.LongestWaits[skirmish.Hero], statistics.LongestWaits[skirmish.Team[1]]));
        // All that the team has lost was struck back, so both statistics have to come to the same
        // sum as the missing stamina.
        Assert.Equal((lost, lost), (statistics.StruckBack.Values.Sum(static enemy => enemy.Value), statistics.Taken.Values.Sum(static enemy => enemy.Value)));
        Assert.True(lost > 0);

        // Who is charged again after each cast waits for none.
        for (var move = 0; move < Moves * 2; move++)
        {
            skirmish.Cast();
            skirmish.Charge(skirmish.Hero);
            using var swaps = GridController.GetAllTileSwaps(skirmish.Battle.Board);
            skirmish.Battle.ExecuteSwap(swaps[0]);
        }

        // Six more moves with a cast before each must not lengthen the wait; the longest remains
        // the 3 from before.
        Assert.Equal(Moves, statistics.LongestWaits[skirmish.Hero]);

        // Whoever is whole can't be healed.
        var (healer, patient) = (skirmish.Enemies[0], skirmish.Enemies[1]);
        patient.ReceiveHeal(caster: null, patient.StaminaMax);
        skirmish.Hit(patient, 30);
        // Both heals offer 500, but the first finds 30 missing and the second nothing, so 30 are
        // credited to the healer.
        patient.ReceiveHeal(healer, 500);
        patient.ReceiveHeal(healer, 500);
        Assert.Equal(30, statistics.HealedOthers[healer]);
    }

    [Fact]
    public void The_combo_of_a_lost_turn_does_not_strengthen_the_turn_after_a_continue()
    {
        var skirmish = new Skirmish();
        // The hero is hit for one point less than his friends, who fall, so that he is the last
        // one standing and the enemies' next attacks end the battle.
        skirmish.Hit(skirmish.Hero, 999);
        skirmish.Team[1..].ForEach(dragon => skirmish.Hit(dragon, 1000));
        skirmish.Enemies.ForEach(enemy => enemy.CurrentAttackCountdown = 1);
        using var swaps = GridController.GetAllTileSwaps(skirmish.Battle.Board);
        // A real swap is needed instead of a skipped turn, because matches are what raises the
        // combo that must be gone after the continue.
        skirmish.Battle.ExecuteSwap(swaps[0]);
        Assert.Equal(BattleGameState.Lost, skirmish.Battle.InstanceData.CurrentState);

        skirmish.Battle.EventBus.ContinuePurchased.Invoke();

        Assert.Equal((0, 1f), (skirmish.Battle.BattleSystem.ComboSystem.CurrentCombo, skirmish.Battle.BattleSystem.ComboSystem.CurrentDamageMultiplier));
    }

    /// <summary>
    /// The enemies have 1000 stamina and lose 600, which leaves 400. When the curse runs out, it
    /// gives back half of the maximum: 400 + 500 = 900. If a continue lifts it first, they stay at
    /// 400.
    /// </summary>
    [Theory]
    [InlineData(false, 900)]
    [InlineData(true, 400)]
    public void A_curse_heals_when_it_runs_out_but_not_when_a_continue_lifts_it(bool isLifted, int health)
    {
        var skirmish = Skirmish.With(DragonBehaviourType.Curse, DragonTargetType.SingleEnemy, effect => (effect.Duration, effect.HealthOnRev) = (3, 0.5));
        Assert.True(skirmish.Cast());
        skirmish.Enemies.ForEach(enemy => skirmish.Hit(enemy, 600));
        if (isLifted)
        {
            skirmish.Battle.EventBus.ContinuePurchased.Invoke();
        }

        // Four turns are one more than the curse lasts, so it has surely run out.
        for (var turn = 0; turn < 4; turn++)
        {
            skirmish.Battle.SkipTurn();
        }

        Assert.All(skirmish.Enemies, enemy => Assert.Equal(health, enemy.Stamina));
    }

    /// <summary>
    /// The damage goes through the usual `ReceiveDamage`, so whatever follows a fall happens here
    /// too. There is no attacker to be credited or struck back.
    /// </summary>
    private static void Fell(BattleDragonModel dragon) =>
        dragon.ReceiveDamage(new BattleDamageParameters(1_000_000, DamageType.Basic, DamageOrigin.Basic, Attacker: null));

    /// <summary>
    /// The same ids fill both the bosses and the arena's opponents, so one helper serves every
    /// battle type. `first` is given to the first boss alone and has no effect on `PvpEnemies`. The
    /// battle has already started when it is returned, so the first enemies are on the field.
    /// </summary>
    private static BattleManager Fight(BattleType type, string[] enemies, CharacterType first = CharacterType.Minion)
    {
        var content = new StarterContent();
        content.AddDragon("alpha", DragonClass.Savage, 1_000_000, 1, 1, "sweep", dragon =>
            (dragon.Species, dragon.SizeCurve) = ((DragonSpecies)1000, "bosssize"));
        var battle = new BattleData
        {
            Id = "fight",
            Enemies = [],
            Bosses = [.. enemies.Select((id, at) => new BattleEnemy { EnemyGuid = id, Level = 1, Type = at == 0 ? first : CharacterType.Minion })],
            PvpEnemies = [.. enemies.Select(id => new BattlePvpEnemy { DragonId = id, Level = 1, AbilityLevel = 1 })],
            Waves = [new WaveInfo { EnemyCount = enemies.Length }],
        };
        var manager = new BattleManager(StarterContent.Model(content.Build(), battle, type), seed: 1);
        manager.StartBattle();
        return manager;
    }
}
