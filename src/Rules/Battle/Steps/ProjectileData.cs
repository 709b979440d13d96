using Kelvar.Data;
using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>The projectile that a matched tile fires at the enemies.</summary>
public sealed class TileProjectileData
{
    public TileProjectileData(
        BaseTile tile,
        List<BattleDragonModel>? attackers,
        BattleDragonModel[] targets,
        BattleDragonModel? tauntTarget,
        float multiplier)
    {
        SpawnTile = tile;
        Attackers = attackers;
        Targets = targets;
        TauntTarget = tauntTarget;
        DamageMultiplier = multiplier;
    }

    /// <summary>A projectile that an effect on the board stops.</summary>
    public TileProjectileData(BaseTile tile, EffectLogic blockEffect)
    {
        SpawnTile = tile;
        BlockingEffect = blockEffect;
        DamageMultiplier = 1f;
    }

    public BaseTile SpawnTile { get; }

    /// <summary>The player's dragons of the tile's colour; null when there is none.</summary>
    public List<BattleDragonModel>? Attackers { get; }

    /// <summary>The enemies hit, possibly none; null for a stopped projectile.</summary>
    public BattleDragonModel[]? Targets { get; }

    public BattleDragonModel? TauntTarget { get; }

    public EffectLogic? BlockingEffect { get; }

    public float DamageMultiplier { get; }

    /// <summary>Known once the damage has been computed.</summary>
    public DamageType DamageType { get; set; }
}

/// <summary>An attack that a dragon launches at another one or at a cell of the board.</summary>
public sealed class DragonProjectileData
{
    public DragonProjectileData(
        BattleDragonModel attackingDragon,
        BattleDragonModel dragonTarget,
        DamageOrigin origin,
        float damageModifier,
        DragonBehaviourLogic? effectOverTime = null,
        ProjectileVariance variant = ProjectileVariance.None,
        Action<DragonProjectileData, IProjectileView>? hitAction = null)
        : this(attackingDragon, origin, damageModifier, effectOverTime, variant, hitAction) => DragonTarget = dragonTarget;

    public DragonProjectileData(
        BattleDragonModel attackingDragon,
        CellCoord tileTarget,
        DamageOrigin origin,
        float damageModifier,
        DragonBehaviourLogic? effectOverTime = null,
        ProjectileVariance variant = ProjectileVariance.None,
        Action<DragonProjectileData, IProjectileView>? hitAction = null)
        : this(attackingDragon, origin, damageModifier, effectOverTime, variant, hitAction) => TileTarget = tileTarget;

    private DragonProjectileData(
        BattleDragonModel attackingDragon,
        DamageOrigin origin,
        float damageModifier,
        DragonBehaviourLogic? effectOverTime,
        ProjectileVariance variant,
        Action<DragonProjectileData, IProjectileView>? hitAction)
    {
        AttackingDragon = attackingDragon;
        Origin = origin;
        DamageModifier = damageModifier;
        EffectOverTime = effectOverTime;
        Variant = variant;
        HitAction = hitAction;
    }

    public bool IsBasic => Origin is DamageOrigin.Basic or DamageOrigin.CounterAttack;

    /// <summary>Called by the projectiles layer when the projectile hits.</summary>
    public Action<DragonProjectileData, IProjectileView>? HitAction { get; }

    public ProjectileVariance Variant { get; }

    public BattleDragonModel AttackingDragon { get; }

    public BattleDragonModel? DragonTarget { get; }

    public CellCoord TileTarget { get; }

    public DamageOrigin Origin { get; }

    /// <summary>Known once its damage has been computed.</summary>
    public bool IsMiss { get; internal set; }

    /// <summary>For the screen; the damage follows from attacker, target and origin.</summary>
    public float DamageModifier { get; }

    /// <summary>What goes on working on the target, or null.</summary>
    public DragonBehaviourLogic? EffectOverTime { get; }
}

/// <summary>The look of a dragon's projectile.</summary>
public enum ProjectileVariance
{
    None = 0,
    AllForOne = 1,
}
