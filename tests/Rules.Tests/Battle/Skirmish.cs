using Kelvar.Battle;
using Kelvar.Data;
using Ombrel.Match3Engine;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Rules.Tests.Battle;

/// <summary>
/// A battle of round numbers: everybody has 1000 health, 300 attack, 100 defence and 60 spirit. The player has a blue hero, who casts the
/// ability under test, with a green and a yellow friend; the enemies are three red dragons that never attack.
/// </summary>
internal sealed class Skirmish
{
    private const int FarAway = 1000;

    public Skirmish(Action<StarterContent>? addAbility = null, string friendsAbility = "test")
    {
        var content = new StarterContent();
        content.AddAbility("test", DragonBehaviourType.Cleanse, DragonTargetType.Self, _ => { });
        addAbility?.Invoke(content);
        Add(content, "hero", DragonClass.Defender, "ability");
        Add(content, "friend", DragonClass.Tactical, friendsAbility);
        Add(content, "ally", DragonClass.Valorous, "test");
        Add(content, "foe", DragonClass.Savage, "test");
        var model = new BattleModel(content.Build()) { PlayerTeam = [Own("hero"), Own("friend"), Own("ally")] };
        model.SetupBattle(new BattleModel.BattleSetupInfo());
        var foe = new BattleEnemy { EnemyGuid = "foe", Type = CharacterType.Elite, Level = 1 };
        model.Data.SetRawData(new BattleData { Id = "skirmish", Bosses = [foe, foe, foe], Waves = [new WaveInfo { EnemyCount = 3 }] });
        Battle = new BattleManager(model, seed: 1);
        Battle.StartBattle();
        Enemies.ForEach(enemy => enemy.CurrentAttackCountdown = FarAway);
    }

    public BattleManager Battle { get; }

    public List<BattleDragonModel> Enemies => Battle.BattleSystem.AllEnemyDragons;

    public List<BattleDragonModel> Team => Battle.BattleSystem.AllPlayerDragons;

    public BattleDragonModel Hero => Team[0];

    /// <summary>A skirmish whose hero casts an ability of one effect.</summary>
    public static Skirmish With(
        DragonBehaviourType type,
        DragonTargetType target,
        Action<AbilityEffectInfo>? change = null,
        TriggerType trigger = TriggerType.AbilityCast) =>
        new(content => content.AddAbility("ability", type, target, change ?? (_ => { }), trigger: trigger));

    /// <summary>Lets every draw of the battle's rules from now on be the middle of its range, until the generator has gone round.</summary>
    public void DrawMiddles()
    {
        var seeds = new int[56];
        Array.Fill(seeds, 1 << 30, 1, 21);
        Battle.Rng.ForceState(0, 21, seeds);
    }

    /// <summary>Lets a dragon of the team cast its ability at once, by default the hero.</summary>
    public bool Cast(BattleDragonModel? caster = null)
    {
        caster ??= Hero;
        Charge(caster);
        return Battle.AbilityCast(caster);
    }

    public void Charge(BattleDragonModel dragon)
    {
        dragon.CanUseAbilityThisTurn = true;
        dragon.ReceiveSpirit(new ManaTrailData(dragon), dragon.SpiritMax, dragon.SpiritMax);
    }

    public void Hit(BattleDragonModel target, int damage) =>
        target.ReceiveDamage(new BattleDamageParameters(damage, DamageType.Basic, DamageOrigin.Basic, Attacker: null));

    /// <summary>Gives a dragon an effect that another one has cast.</summary>
    public EffectLogic Give(BattleDragonModel target, BattleDragonModel caster, DragonBehaviourType type, int duration = 3)
    {
        var effect = BattleUtil.CreateEffectLogic(
            type.ToString(),
            caster,
            new EffectParameters(AbilityContextType.Dragon, TriggerType.AbilityCast, duration, TrackExpire: true),
            [new DragonBehaviourParameters(type, DragonTargetType.EffectTarget, TriggerType.AbilityCast)],
            []);
        target.GainEffect(effect, out _);
        return effect;
    }

    private static PlayerDragonData Own(string id) => new() { Id = id, Uid = id, Level = 1, AbilityRank = 1 };

    private static void Add(StarterContent content, string id, DragonClass dragonClass, string ability) =>
        content.AddDragon(id, dragonClass, 500, 300, 100, ability, dragon =>
            dragon.HealthCurve = dragon.AttackCurve = dragon.DefenseCurve = null);
}
