/*
 * Casts real abilities from the loaded game content and checks what they do to dragons and to the
 * board. Fight builds a started battle of one player dragon against one opponent, and Cast fills
 * the caster's spirit and makes it cast. Wait then passes turns in which the alpha itself can do
 * nothing, so later changes come from what the ability left behind. Tests read the outcome from
 * stamina, from the number of marked tiles or, through Watch, from the damage log.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Match3;
using Ombrel.Match3Engine;

namespace Kelvar.Rules.Tests.Battle;

/// <summary>The abilities of the game's own dragons.</summary>
public class AbilityContentTests
{
    /// <summary>
    /// Static because xUnit creates a new instance for every test case, and the content needs
    /// loading only once. Each Fight builds its own model and manager on top of it.
    /// </summary>
    private static readonly BattleContent Content = new(GameContent.Load());

    [Fact]
    public void Every_behaviour_belongs_to_some_dragon()
    {
        // Behaviours exist only as models of a battle, so every released dragon with an ability
        // gets a fight of its own and its effects are read from there. The list mixes dragon and
        // board behaviours, which OfType separates below.
        var behaviours = Content.Game.Dragons.AllDragons.Where(kind => kind.InRelease && !string.IsNullOrEmpty(kind.Ability))
            .SelectMany(kind => Fight(kind.Id!, "spcl_ti_1").BattleSystem.AllPlayerDragons[0].Ability.EffectModels)
            .SelectMany(effect => effect.BehaviourModels).ToList();

        // Only strikes of a multi-hit weaken, and blocking is a mark of the effect.
        Assert.Equal(
            [DragonBehaviourType.Invalid],
            Enum.GetValues<DragonBehaviourType>().Except([DragonBehaviourType.Weakening, .. behaviours.OfType<DragonBehaviourModel>().Select(model => model.LogicType)]));
        // Except leaves the values that no released dragon uses. A new enum value therefore fails
        // here until some released dragon has it or it is listed as an exception.
        Assert.Equal(
            [BoardBehaviourType.Invalid],
            Enum.GetValues<BoardBehaviourType>().Except([BoardBehaviourType.ProjectileBlock, .. behaviours.OfType<BoardBehaviourModel>().Select(model => model.LogicType)]));
    }

    [Theory]
    [InlineData("spark_shower", false, true)]
    [InlineData("false_light", true, false)]
    [InlineData("fire_lance", true, true)]
    public void What_an_ability_does_to_the_board_may_be_meant_for_one_side_only(string ability, bool forPlayer, bool forEnemy)
    {
        var abilities = Content.Game.Abilities;
        // Only the last effect of the ability is looked at, so the order of effects in the content
        // matters to this test.
        var last = abilities.GetAbilityData(ability)!.Effects![^1];

        Assert.Equal((forPlayer, forEnemy), (abilities.IsMeantFor(TurnRestriction.Player, last), abilities.IsMeantFor(TurnRestriction.Enemy, last)));
    }

    [Theory]
    [InlineData("spcl_fr_1")]
    [InlineData("spcl_em_1")]
    [InlineData("spcl_st_1")]
    public void What_an_alpha_leaves_on_the_board_strikes_when_it_is_left_alone(string alpha)
    {
        var battle = Fight("saitu_merrymast", alpha);
        var (hero, enemy) = (battle.BattleSystem.AllPlayerDragons[0], battle.BattleSystem.AllEnemyDragons[0]);
        Cast(battle, enemy);
        // Taken after the cast, so damage done by the cast itself does not count as a strike of
        // the tiles.
        var health = hero.Stamina;
        // Without marks to begin with, the final count of zero would prove nothing.
        Assert.NotEqual(0, CountMarkedTiles(battle));

        // Wait keeps the alpha from attacking and casting, so any stamina lost in these turns must
        // come from the marked tiles.
        Wait(battle, turns: 7);

        Assert.True(hero.Stamina < health);
        Assert.Equal(0, CountMarkedTiles(battle));
    }

    [Fact]
    public void Briars_spread_and_go_with_their_root()
    {
        var battle = Fight("saitu_merrymast", "spcl_th_1");
        Cast(battle, battle.BattleSystem.AllEnemyDragons[0]);
        // Single also asserts that the cast marks exactly one tile. The reference is kept because
        // after spreading the root could no longer be told from the other marked tiles by its
        // effects alone.
        var root = battle.Board.TileGrid.OfType<IKelvarTile>().Single(tile => tile.ActiveEffects.Count > 0);

        Wait(battle, turns: 3);
        Assert.True(CountMarkedTiles(battle) > 2);

        // The root is told directly that a neighbour was matched, with itself standing in as that
        // neighbour, so no real match has to be arranged on the board.
        root.AdjacentTileMatched(root, isCascade: false, out _);
        Assert.Equal(0, CountMarkedTiles(battle));
    }

    [Fact]
    public void Cages_break_when_all_are_switched_off()
    {
        var battle = Fight("saitu_merrymast", "spcl_st_1");
        Cast(battle, battle.BattleSystem.AllEnemyDragons[0]);
        Wait(battle, turns: 1);
        // The list is fixed before the first cage is switched off, because that changes what the
        // filter reads.
        var cages = battle.Board.TileGrid.OfType<IKelvarTile>().Where(tile => tile.ActiveEffects.Count > 0).ToList();

        cages[0].AdjacentTileMatched(cages[0], isCascade: false, out _);
        // A cage that is switched off stays marked while another still holds: two are counted
        // after the first, and none after the second.
        Assert.Equal(2, CountMarkedTiles(battle));
        cages[1].AdjacentTileMatched(cages[1], isCascade: false, out _);
        Assert.Equal(0, CountMarkedTiles(battle));
    }

    /// <summary>It stays where it is, so the tap would only cost the turn.</summary>
    [Fact]
    public void A_special_gem_in_a_cage_cannot_be_tapped()
    {
        var battle = Fight("saitu_merrymast", "spcl_st_1");
        Cast(battle, battle.BattleSystem.AllEnemyDragons[0]);
        Wait(battle, turns: 1);
        var caged = battle.Board.TileGrid.First(static tile => tile is IKelvarTile { ActiveEffects.Count: > 0 });
        // Built from the caged tile and put in its cell. Taking the next uid and advancing the
        // counter keeps uids on the board unique.
        var special = new KelvarRowTile(battle.Board.NextTileUid++, caged) { Coordinates = caged.Coordinates };
        battle.Board.TileGrid[caged.Coordinates] = special;

        // A swap of a cell with itself is how a tap is expressed here. It must be refused, and the
        // search for tappable tiles must agree with that.
        Assert.False(battle.ExecuteSwap(new TileSwap(special.Coordinates, special.Coordinates)));
        Assert.False(GridController.GridContainsTappableTiles(battle.Board.TileGrid));
    }

    [Fact]
    public void A_decoy_takes_the_attacks_and_lit_tiles_fire_by_themselves()
    {
        var battle = Fight("twitu_coldspark", "spcl_ti_1");
        var hero = battle.BattleSystem.AllPlayerDragons[0];
        Cast(battle, hero);
        battle.SkipTurn();
        Assert.Equal(hero.StaminaMax, hero.Stamina);

        battle = Fight("skyvo_rubyfloat", "spcl_ti_1");
        Cast(battle, battle.BattleSystem.AllPlayerDragons[0]);
        // The counter grows with every tile created, so it shows how many gems were replaced
        // although the player made no move. From 200, for instance, it must reach at least 205.
        var tiles = battle.Board.NextTileUid;
        battle.SkipTurn();
        Assert.True(battle.Board.NextTileUid >= tiles + 5);
    }

    [Theory]
    [InlineData("twitu_coldspark")]
    [InlineData("skyvo_rubyfloat")]
    [InlineData("belfo_mosschime")]
    public void An_opponent_does_not_lend_the_player_his_tiles(string opponent)
    {
        var battle = Fight("saitu_merrymast", opponent, BattleType.PvP);
        var enemy = battle.BattleSystem.AllEnemyDragons[0];
        // Only the spirit is filled here. The opponent has to cast by itself in its own turn, so
        // the loop passes up to five turns until its spirit is no longer full.
        enemy.ReceiveSpirit(new ManaTrailData(enemy), enemy.SpiritMax, enemy.SpiritMax);
        for (var turn = 0; turn < 5 && enemy.Spirit == enemy.SpiritMax; turn++)
        {
            battle.SkipTurn();
        }

        // Proves that the cast took place, without which the two checks of the board would pass
        // for nothing.
        Assert.NotEqual(enemy.SpiritMax, enemy.Spirit);
        Assert.Equal(0, CountMarkedTiles(battle));
        Assert.DoesNotContain(battle.Board.TileGrid.OfType<IKelvarTile>(), tile => tile.IsForceFired);
    }

    /// <summary>Opponents strike harder anyway, and what would fell a healthy dragon at once is weaker in theirs. Their cards have to say so.</summary>
    [Theory]
    [InlineData("ramvo_brandywool")]
    [InlineData("foavo_coralsnap")]
    public void A_lance_strikes_as_its_side_is_told(string dragon)
    {
        // The same dragon fights once for the player at level 50 and once as a PvP opponent at
        // level 1. Watch divides attack and defence out, so the two results can be compared
        // despite the levels.
        var (own, other) = (Fight(dragon, "spcl_ti_1"), Fight("saitu_merrymast", dragon, BattleType.PvP));
        var enemy = other.BattleSystem.AllEnemyDragons[0];
        var effect = Content.Game.Dragons.GetDragonById(dragon)!.GetAbility()!.Effects![0];
        // Both multipliers are for rank 1, the rank that Fight gives to either side.
        var (ofPlayer, ofEnemy) = (effect.GetPowerMultiplier(1), Content.Game.Abilities.GetAsCastByEnemy(effect).GetPowerMultiplier(1));

        var strike = Watch(own, () => Cast(own, own.BattleSystem.AllPlayerDragons[0]));
        var answer = Watch(other, () =>
        {
            // The opponent casts in its own turn, so its spirit is filled and turns are passed
            // instead of calling Cast.
            enemy.ReceiveSpirit(new ManaTrailData(enemy), enemy.SpiritMax, enemy.SpiritMax);
            other.SkipTurn();
            other.SkipTurn();
        });

        // The measured power may fall up to 11 percent below the multiplier but not exceed it: a
        // multiplier of 2 allows 1.78 to 2.
        Assert.InRange(strike, 0.89f * ofPlayer, ofPlayer);
        Assert.InRange(answer, 0.89f * ofEnemy, ofEnemy);
        Assert.True(ofEnemy < ofPlayer);
    }

    /// <summary>The power with which an ability strikes.</summary>
    private static float Watch(BattleManager battle, Action act)
    {
        var power = 0f;
        // A new bus is set before acting, so only hits of this action are added up.
        battle.Logs = new BattleLogsEventBus();
        // Divides each ability hit by what the attack would do at power 1. With attack 200 and
        // defence 1000 that is 1000 / 2000 * 200 = 100, so a hit of 250 adds 2.5. Several hits add
        // up, and damage of any other origin adds nothing.
        battle.Logs.LogDamage.Connect(hit => power += hit.Origin == DamageOrigin.Ability ? hit.Damage / (1000f / (hit.Target.BaseDefense + 1000) * hit.Attacker!.BaseAttack) : 0);
        act();
        return power;
    }

    /// <summary>
    /// Counts tiles and not effects, so a tile with two effects counts once.
    /// </summary>
    private static int CountMarkedTiles(BattleManager battle) => battle.Board.TileGrid.OfType<IKelvarTile>().Count(tile => tile.ActiveEffects.Count > 0);

    /// <summary>
    /// Fills the spirit to its maximum first and asserts that the cast happened, so a test cannot
    /// go on with an ability that was refused.
    /// </summary>
    private static void Cast(BattleManager battle, BattleDragonModel caster)
    {
        caster.ReceiveSpirit(new ManaTrailData(caster), caster.SpiritMax, caster.SpiritMax);
        battle.BattleSystem.CastAbility(caster, caster.IsPlayer, out var hasCast);
        Assert.True(hasCast);
    }

    /// <summary>The alpha does nothing more meanwhile.</summary>
    private static void Wait(BattleManager battle, int turns)
    {
        var alpha = battle.BattleSystem.AllEnemyDragons[0];
        for (; turns > 0; turns--)
        {
            // Both are reset before every turn, since a single reset would let the countdown run
            // and the spirit fill again during a longer wait.
            alpha.CurrentAttackCountdown = 100;
            alpha.SpendSpirit(alpha.Spirit);
            battle.SkipTurn();
        }
    }

    private static BattleManager Fight(string hero, string enemy, BattleType type = BattleType.Alpha)
    {
        var model = new BattleModel(Content) { PlayerTeam = [new PlayerDragonData { Id = hero, Level = 50, Tier = 3, AbilityRank = 1 }] };
        model.SetupBattle(new BattleModel.BattleSetupInfo { Type = type });
        // The opponent is entered both as boss and as PvP enemy, so the same data serves either
        // battle type.
        model.SetRawBattleData(new BattleData
        {
            Waves = [new WaveInfo { EnemyCount = 1 }],
            Bosses = [new BattleEnemy { EnemyGuid = enemy, Type = CharacterType.Alpha, Level = 1 }],
            PvpEnemies = [new BattlePvpEnemy { DragonId = enemy, Level = 1, AbilityLevel = 1 }],
        });
        // Created last, when the model has its team, type and enemies. The fixed seed makes every
        // run draw the same board.
        var battle = new BattleManager(model, seed: 1);
        battle.StartBattle();
        return battle;
    }
}
