using System.Collections;
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Match3Engine;

namespace Kelvar;

/// <summary>
/// Plays an ability from its charging to its last hit, and tells the battle at which moment each target is struck. At the end it tells of
/// all targets, whatever the look lacks.
/// </summary>
public sealed partial class AbilitySequences : Component
{
    /// <summary>
    /// How many of the player's abilities have the band in a battle, each at its first cast. With a whole team one is ready in almost every turn, and the
    /// player wants to see his gems. What he has never seen has it in any case.
    /// </summary>
    private const int GreatCasts = 2;

    /// <summary>In how many battles an ability has the band. Whoever has seen it so often knows it, and doesn't want to wait for it any longer.</summary>
    private const int BattlesWithBand = 3;

    /// <summary>Of a hit: it has been charged for many moves, and must be felt like one of the longer combos.</summary>
    private const int Shake = 3;

    [Authored] private BattleProjectilesLayer _layer;
    [Authored] private DamageTextDisplay _texts;
    [Authored] private Veil _boardVeil;
    [Authored] private float _secondsBetweenHits = 0.06f;

    /// <summary>The size of the shots when there are several, or when they only weaken.</summary>
    [Authored] private float _smallShot = 0.6f;

    /// <summary>How long the landscape stays dark after the last hit.</summary>
    [Authored] private float _afterglow = 0.45f;

    /// <summary>How much faster an ability passes, with its band, that the player has seen in this battle or an earlier one, or that follows another enemy's.</summary>
    [Authored] private float _haste = 1.8f;

    /// <summary>The abilities that each side has shown in the battle. A leader's is as good as new when one of his friends has shown it.</summary>
    private readonly HashSet<(bool IsPlayer, bool IsLeader, string Ability)> _seen = [];
    private BattleManager? _battle;
    private (BattleDragonModel? Caster, int Turn, int Frame, Cue Charged, float Pace) _lastCharge;
    private CastBandView? _band;
    private int _greatCasts;

    /// <summary>Darkens the landscape; the scene has it.</summary>
    public Veil? SceneVeil { get; set; }

    public void Prepare(BattleDragonModel dragon)
    {
        foreach (var look in AbilityLooks.FindAll(dragon))
        {
            _layer.Pools.Prepare(Load<AnimatedEffectView>(look.ChargingVfx));
            _layer.Pools.Prepare(Load<AnimatedEffectView>(look.ImpactVfx), 3);
            _layer.Pools.Prepare((Component?)Load<ProjectileView>(look.AbilityVfx) ?? Load<AnimatedEffectView>(look.AbilityVfx));
        }

        if (dragon.IsPlayer || dragon.Type.IsBossCharacter())
        {
            _layer.Pools.Prepare(_layer.GetElement(dragon.ElementColor).CastBand);
            BattleDragon.FindPuppet(dragon.Data).Prepare(CastBandView.FigureScale, LeadersHat.Find(dragon.Data));
        }
    }

    public void PlayAbilityVfx(VfxParameters request, bool playCharging) => StartRoutine(Play(request, playCharging, playsHits: true));

    public void PlayAbilityChargeVfx(VfxParameters request) => StartRoutine(Play(request, playCharging: true, playsHits: false));

    private static T? Load<T>(SceneObjectBundledRef? reference)
        where T : Component => reference is { ReferenceIsNull: false } ? reference.LoadSync()?.GetComponent<T>() : null;

    private IEnumerator Play(VfxParameters request, bool playCharging, bool playsHits)
    {
        var look = AbilityLooks.Find(request, playCharging);
        var veil = playCharging ? SceneVeil : null;
        veil?.Show(_layer.GetElement(request.Caster.ElementColor).Veil);
        var pace = 1f;
        if (playCharging)
        {
            var charged = Charge(request.Caster, look);
            pace = _lastCharge.Pace;
            yield return charged;
        }

        if (look is not null && playsHits && request.Caster.DragonInstance is BattleDragon caster)
        {
            yield return Strike(look, caster, GetHits(request, Load<AnimatedEffectView>(look.ImpactVfx)), isCast: playCharging);
        }

        TriggerAllCallbacks(request);
        yield return new WaitForSeconds(_afterglow / pace);
        veil?.Hide();
    }

    /// <summary>An ability that reaches dragons and cells asks twice in one frame, and is charged once.</summary>
    private Cue Charge(BattleDragonModel model, AbilityVfxAssets? look)
    {
        if (_lastCharge.Caster != model || _lastCharge.Frame != FrameTime.FrameCount)
        {
            var (isNew, turn) = (IsNew(model), model.Battle.BattleSystem.CurrentTurn);
            var battlesBefore = BattleRemarks.CountTold(GetBand(model));
            var hasBand = isNew && !model.Battle.AutoPlayEnabled && battlesBefore < BattlesWithBand
                && (model.IsPlayer ? _greatCasts < GreatCasts || battlesBefore == 0 : model.Type.IsBossCharacter());

            // While enemies cast one after the other, the player can only wait.
            var isNext = !model.IsPlayer && !hasBand && _lastCharge is { Caster.IsPlayer: false } last && last.Caster.Battle == model.Battle && last.Turn == turn;
            _lastCharge = (model, turn, FrameTime.FrameCount, new Cue(), isNew && !isNext && battlesBefore == 0 ? 1 : _haste);
            StartRoutine(PlayChargingVfxRoutine(model, look, _lastCharge.Charged, _lastCharge.Pace, isNew, hasBand));
        }

        return _lastCharge.Charged;
    }

    /// <summary>What a leader does to the team is another matter than the same ability in the player's hands.</summary>
    private static string GetBand(BattleDragonModel caster) => $"band {(caster.IsPlayer ? "own" : "leader")} {caster.Ability.AbilityId}";

    private bool IsNew(BattleDragonModel caster)
    {
        if (_battle != caster.Battle)
        {
            (_battle, _greatCasts) = (caster.Battle, 0);
            _seen.Clear();
        }

        return _seen.Add((caster.IsPlayer, caster.Type.IsBossCharacter(), caster.Ability.AbilityId));
    }

    private IEnumerator PlayChargingVfxRoutine(BattleDragonModel model, AbilityVfxAssets? look, Cue charged, float pace, bool isNew, bool hasBand)
    {
        if (model.DragonInstance is BattleDragon caster)
        {
            if (!model.IsPlayer)
            {
                _texts.ClearStage();
            }

            if (hasBand)
            {
                ShowBand(model, pace);
            }
            else if (isNew && !model.IsPlayer)
            {
                _texts.DisplayCaption(LocalizationUtils.GetAbilityTitle(model.Ability.AbilityId), caster);
            }

            var full = new Cue();
            _layer.PlayOnDragon(Load<AnimatedEffectView>(look?.ChargingVfx), caster, full.Give)?.Speed = pace;
            yield return full;
            if (hasBand)
            {
                _boardVeil.Hide();
            }

            caster.EventBus.AbilityVfxTriggered.Invoke();
            caster.PlayAbilitySfx();
        }

        charged.Give();
    }

    /// <summary>The band of a second cast takes the place of the first.</summary>
    private void ShowBand(BattleDragonModel caster, float pace)
    {
        BattleRemarks.NoteTold(GetBand(caster));
        _greatCasts += caster.IsPlayer ? 1 : 0;
        if (_band is not null)
        {
            _layer.Pools.Return(_band);
        }

        _boardVeil.Show();
        _band = _layer.Play(_layer.GetElement(caster.ElementColor).CastBand, Vector3.Zero);
        _band.Speed = pace;
        _band.Show(caster);
    }

    /// <summary>Targets that have been struck already don't hear of it again.</summary>
    private static void TriggerAllCallbacks(VfxParameters request)
    {
        request.TriggerAllTargets();
        request.EndCallback();
    }

    private List<Hit> GetHits(VfxParameters request, AnimatedEffectView? impact) => request switch
    {
        SingleDragonVfxParameters one => [HitDragon(impact, one.Caster, one.Target, one.EffectOverTime, one.TriggerTargetCallback)],
        MultiDragonVfxParameters many =>
        [
            .. many.Targets.Select((target, i) => HitDragon(
                impact, many.Caster, target, many.EffectsOverTime.FirstOrDefault(effect => effect.ParentEffect.DragonRecipient == target), () => many.TriggerTargetCallback(i))),
        ],
        SingleBoardVfxParameters one => [HitCell(impact, one.Target, one.TriggerTargetCallback)],
        MultiBoardVfxParameters many => [.. many.Targets.Select((cell, i) => HitCell(impact, cell, () => many.TriggerTargetCallback(i)))],
        _ => [],
    };

    private Hit HitCell(AnimatedEffectView? impact, CellCoord cell, Action callback)
    {
        var position = _layer.GetCoordinatesPosition(cell);
        return new Hit(position, () =>
        {
            if (impact is not null)
            {
                _layer.Play(impact, position);
            }

            callback();
        });
    }

    private Hit HitDragon(AnimatedEffectView? impact, BattleDragonModel caster, BattleDragonModel target, DragonBehaviourLogic? effectOverTime, Action callback)
    {
        if (target.DragonInstance is not BattleDragon actor)
        {
            return new Hit(Vector3.Zero, callback);
        }

        var isBlow = caster.IsPlayer && !target.IsPlayer && caster.Ability.EffectModels.Any(static effect => effect.DoesDamage);
        return new Hit(actor.HitPosition, () =>
        {
            _layer.PlayOnDragon(impact, actor);
            if (effectOverTime is not null)
            {
                _layer.EffectsOverTime.RegisterEffectOverTimeVfx(effectOverTime, actor);
            }

            if (isBlow)
            {
                _texts.AddUpBlast();
                _layer.ShakeScreen(Shake);
            }

            callback();
        });
    }

    private IEnumerator Strike(AbilityVfxAssets look, BattleDragon caster, List<Hit> hits, bool isCast) =>
        (look.AnimationType, Load<ProjectileView>(look.AbilityVfx), Load<AnimatedEffectView>(look.AbilityVfx)) switch
        {
            (AbilityAnimationType.TargetProjectile, { } shot, _) => Shoot(shot, caster, hits),
            (AbilityAnimationType.BarrageProjectile, { } shot, _) => ShootBarrage(shot, caster, hits, isCast ? _smallShot : 1),
            (AbilityAnimationType.RicochetProjectile, { } shot, _) => Bounce(
                caster, hits, (from, to, landed) => _layer.InstantiateProjectile(new(shot, from, to) { Scale = _smallShot, OnProjectileHit = _ => landed() })),
            (AbilityAnimationType.RicochetBeam, _, ColorMatchLightning bolt) => Bounce(
                caster, hits, (from, to, landed) => _layer.SpawnBoardEffect(bolt, from, to, landed).PlayEffect(_layer.GetElement(caster.Model.ElementColor).Light)),
            (AbilityAnimationType.BoardEffect, _, { } sweep) => Sweep(sweep, look, caster, hits),
            _ => HitFromLeftToRight(hits),
        };

    private Cue Shoot(ProjectileView shot, BattleDragon caster, List<Hit> hits)
    {
        var landed = new Cue(0);
        foreach (var hit in hits)
        {
            var land = hit.Land + landed.Expect();
            _layer.InstantiateProjectile(new(shot, caster.SpawnPosition, hit.Position) { OnProjectileHit = _ => land() });
        }

        return landed;
    }

    /// <summary>Each shot says when the next may follow.</summary>
    /// <param name="size">What nobody has cast is thrown back, and must be seen to come from its dragon.</param>
    private IEnumerator ShootBarrage(ProjectileView shot, BattleDragon caster, List<Hit> hits, float size)
    {
        var landed = new Cue(0);
        foreach (var hit in hits)
        {
            var next = new Cue();
            var land = hit.Land + next.Give + landed.Expect();
            _layer.InstantiateProjectile(new(shot, caster.SpawnPosition, hit.Position)
            {
                Scale = size,
                OnNextBarrageProjectileReady = next.Give,
                OnProjectileHit = _ => land(),
            });
            yield return next;
        }

        yield return landed;
    }

    private static IEnumerator Bounce(BattleDragon caster, List<Hit> hits, Action<Vector3, Vector3, Action> hop)
    {
        var from = caster.SpawnPosition;
        foreach (var hit in hits)
        {
            var landed = new Cue();
            hop(from, hit.Position, landed.Give);
            yield return landed;
            hit.Land();
            from = hit.Position;
        }
    }

    /// <summary>A sweep is drawn for the field. Against the team only its hits are seen, on the cards.</summary>
    private IEnumerator Sweep(AnimatedEffectView sweep, AbilityVfxAssets look, BattleDragon caster, List<Hit> hits)
    {
        if (caster.Model.IsPlayer || look.Origin == AbilityAnimationLocation.Caster)
        {
            var arrived = new Cue();
            _layer.Play(sweep, look.Origin == AbilityAnimationLocation.Caster ? caster.SpawnPosition : Vector3.Zero, arrived.Give);
            yield return arrived;
        }

        _layer.ShakeScreen(hits.Count);
        yield return HitFromLeftToRight(hits);
    }

    private IEnumerator HitFromLeftToRight(List<Hit> hits)
    {
        foreach (var hit in hits.OrderBy(static hit => hit.Position.X))
        {
            hit.Land();
            yield return new WaitForSeconds(_secondsBetweenHits);
        }
    }

    /// <summary>One target of a request.</summary>
    /// <param name="Land">Shows that the target is struck, and tells the battle.</param>
    private sealed record Hit(Vector3 Position, Action Land);
}
