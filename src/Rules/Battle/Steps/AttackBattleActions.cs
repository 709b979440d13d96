namespace Kelvar.Battle;

/// <summary>Shows the projectile of a matched tile. What follows may begin when it hits.</summary>
public sealed class TileProjectileBattleAction(TileProjectileData data) : WaitingBattleAction
{
    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        var view = stage.ProjectilesLayer.SpawnTileProjectile(data);
        if (view is null || data.Targets is [])
        {
            Complete();
        }

        view?.EventBus.ProjectileHit.ConnectOnce(SoftComplete);
        view?.EventBus.ProjectilePooled.ConnectOnce(Complete);
    }
}

/// <summary>Shows the attack of a dragon until its projectile hits. An attacker that falls meanwhile lets it go at once.</summary>
public sealed class DragonAttackBattleAction(DragonProjectileData data) : WaitingBattleAction
{
    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        if (data.AttackingDragon.DragonInstance is not { } actor)
        {
            Complete();
            return;
        }

        actor.EventBus.ProjectileFired.Connect(OnProjectileFired);
        actor.LaunchAttack(data);

        // The dragon may have other attacks under way.
        void OnProjectileFired(DragonProjectileData fired, IProjectileView projectile)
        {
            if (fired == data)
            {
                actor.EventBus.ProjectileFired.Disconnect(OnProjectileFired);
                projectile.EventBus.ProjectileHit.ConnectOnce(Complete);
            }
        }
    }
}

/// <summary>Shows the spirit that a dragon gained or lost, as soon as its trail, if there is one, arrives.</summary>
public sealed class ReceiveSpiritBattleAction(ManaTrailData trailData, int spiritDiff) : ActorBattleAction(trailData.Dragon)
{
    protected override void Show(IBattleDragon actor, IBattleStage stage)
    {
        if (trailData.HasTrail && stage.ProjectilesLayer.CreateManaTrail(trailData) is { } trail)
        {
            trail.TrailHit.ConnectOnce(() => actor.EventBus.SpiritChanged.Invoke(spiritDiff));
        }
        else
        {
            actor.EventBus.SpiritChanged.Invoke(spiritDiff);
            PointOutThief();
        }
    }

    /// <summary>The ability may have been cast some moves ago.</summary>
    private void PointOutThief()
    {
        if (spiritDiff < 0 && trailData is { Dragon.IsPlayer: true, Caster.DragonInstance: { } thief })
        {
            thief.EventBus.PointedOut.Invoke();
        }
    }
}
