using System.Numerics;
using AudioSystem;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Match3Engine;

namespace Kelvar;

/// <summary>Plays everything that flies or flashes between the board and the dragons, and tells the battle when it has arrived.</summary>
public sealed partial class BattleProjectilesLayer : Component, IProjectilesLayer
{
    private const float DefaultDelayBetweenSubAbilities = 0.5f;
    private const int MoteCount = 3;
    private const float SecondsBetweenMotes = 0.07f;
    private const int LandingShake = 3;
    private const int LossShake = 4;

    [Authored] private GridView _gridView;
    [Authored] private AbilitySequences _abilities;
    [Authored] private EffectsOverTime _effectsOverTime;
    [Authored] private DamageTextDisplay _texts;
    [Authored] private BattleComboView _comboView;

    /// <summary>In the order of the colours.</summary>
    [Authored] private ElementEffects[] _elements;

    /// <summary>What the plain attack of an enemy leaves on a card. Each species keeps to one.</summary>
    [Authored] private AnimatedEffectView[] _blows;
    [Authored] private AnimatedEffectView _counterTemplate;
    [Authored] private AnimatedEffectView _fallTemplate;
    [Authored] private AnimatedEffectView _farewellTemplate;
    [Authored] private AnimatedEffectView _finalBlowTemplate;
    [Authored] private AnimatedEffectView _landingTemplate;
    [Authored] private AnimatedEffectView _lostHatTemplate;
    [Authored] private AnimatedEffectView _shieldBustTemplate;

    /// <summary>Shows the icon of an effect that has no picture of its own.</summary>
    [Authored] private AnimatedEffectView _signTemplate;
    [Authored] private AnimatedEffectView _lostSignTemplate;

    /// <summary>The size of a plain attack, against the shot of an ability.</summary>
    [Authored] private float _attackScale = 0.85f;
    [Authored] private int _initialProjectilePoolCount = 5;

    [Authored] private AudioEvent _tileProjectileHitWeakSfx;
    [Authored] private AudioEvent _tileProjectileHitBasicSfx;
    [Authored] private AudioEvent _tileProjectileHitStrongSfx;
    [Authored] private AudioEvent _tileProjectileHitCriticalSfx;

    private readonly BusConnections _connections = new();

    /// <summary>What has begun to fly in this frame, and from where to where on the stage.</summary>
    private readonly List<((float Start, float End) Way, ProjectileView Shot)> _volley = [];
    private double _volleyTime;

    /// <summary>When shots of the board last flew at somebody, or were told to have missed.</summary>
    private double _lastOutcome;
    private AimAdvice _advice = null!;
    private BattleSceneView _scene = null!;
    private int _trailsInFlight;

    /// <summary>Spirit is still on its way to a dragon. No step waits for it.</summary>
    public bool HasTrailsInFlight => _trailsInFlight > 0;

    /// <summary>What the dragons wear.</summary>
    public EffectsOverTime EffectsOverTime => _effectsOverTime;

    internal EffectPools Pools => field ??= new EffectPools(Transform);

    private Action<Component> Return => field ??= Pools.Return;

    public ElementEffects GetElement(TileColor color) => _elements[(int)color];

    public Vector3 GetCoordinatesPosition(CellCoord cell) => _gridView.GetTilePosition(cell);

    public void Initialize(BattleManager battle, BattleSceneView scene)
    {
        var eventBus = battle.EventBus;
        (_advice, _scene) = (new AimAdvice(battle), scene);
        _abilities.SceneVeil = scene.Veil;
        _connections.Connect(eventBus.CameToRest, _advice.Conclude);
        _connections.Connect(eventBus.PlayAbilityVfx, _abilities.PlayAbilityVfx);
        _connections.Connect(eventBus.PlayAbilityChargeVfx, _abilities.PlayAbilityChargeVfx);
        _connections.Connect(eventBus.PlayAbilityTriggerVfx, PlayAbilityTriggerVfx);
        _connections.Connect(eventBus.PlayAbilityEffectVfxOnDragon, PlayAbilityEffectVfxOnDragon);
        _connections.Connect(eventBus.PlayDrainEffect, PlayDrainEffect);
        _connections.Connect(eventBus.PlayStealEffect, PlayStealEffect);
        _connections.Connect(eventBus.PlayDragonToDragonBehaviourTrailEffect, PlayDragonToDragonTrailEffect);

        foreach (var element in _elements)
        {
            Prepare(_initialProjectilePoolCount, element.TileProjectile, element.Shockwave, element.TileImpact, element.Trail);
            Prepare(1, element.Shot, element.Line, element.LineArm, element.Bomb, element.BombArm, element.ColorMatch, element.ColorMatchHit);
        }

        Prepare(1, [.. _blows, _counterTemplate, _fallTemplate, _farewellTemplate, _finalBlowTemplate, _landingTemplate, _lostHatTemplate, _lostSignTemplate, _shieldBustTemplate, _signTemplate]);
        _effectsOverTime.Prepare();
    }

    public void Deinitialize() => _connections.Dispose();

    /// <summary>Makes ready what the dragon's ability shows, so that its first cast is as smooth as any other.</summary>
    public void PoolDragonAbilities(BattleDragonModel dragon)
    {
        if (!dragon.IsAbilityAvailable())
        {
            return;
        }

        _abilities.Prepare(dragon);
        foreach (var behaviour in dragon.Ability.EffectModels.SelectMany(static effect => effect.BehaviourModels).OfType<DragonBehaviourModel>())
        {
            var type = behaviour.LogicType;
            BattleEffectIcon.PrepareArt(type);
            foreach (var reference in (AssetDatabase.GetBattleEffectVfx(type)?.VfxTemplates ?? []).Concat(GetBackground(type)))
            {
                Pools.Prepare((Component?)Load<ManaTrail>(reference) ?? Load<AnimatedEffectView>(reference));
            }
        }
    }

    public float GetDelayBetweenSubAbilities(BattleDragonModel caster) =>
        (AbilityLooks.FindOwn(caster) as MultiAbilityVfxAssets)?.DelayBetweenSubAbilities ?? DefaultDelayBetweenSubAbilities;

    public IProjectileView SpawnTileProjectile(TileProjectileData data)
    {
        var element = GetElement((TileColor)data.SpawnTile.TypeIndex);
        var start = GetCoordinatesPosition(data.SpawnTile.Coordinates);
        if (data.Targets is not [])
        {
            _lastOutcome = FrameTime.GameTime;
            _advice.NoteHit(data);
        }

        // Gems that nobody fights with only scratch.
        if (data is { Targets: [_, ..], Attackers: { } attackers })
        {
            _comboView.NoteHit();

            // Who sends them up is seen before they land.
            attackers.ForEach(attacker => (attacker.DragonInstance as BattleDragon)?.EventBus.GemFired.Invoke(data.DamageType));
        }

        // The next wave may stand there by the time that it arrives.
        var canMiss = _scene.EnemyDragons.Exists(static enemy => !enemy.Model.Exhausted);
        var end = data switch
        {
            { BlockingEffect: { } block } => (block.EffectView as BoardEffectView) is { IsAlive: true } view
                ? view.Transform.Position
                : GetCoordinatesPosition(block.BoardRecipientCoordinates),
            { Targets: [_, ..], TauntTarget.DragonInstance: BattleDragon taunter } => taunter.HitPosition,
            { Targets: [_, ..] targets } => BattleDragon.FindHitPositionOver(start, targets),
            _ => start with { Y = StageSpace.WorldHeight * (canMiss ? 0.6f : 0.28f + (0.12f * Chance.Dice.NextSingle())) },
        };
        return InstantiateProjectile(new(element.TileProjectile, start, end) { OnProjectileHit = _ => TileProjectileHit(data, element, end, canMiss) });
    }

    public IManaTrail? CreateManaTrail(ManaTrailData data)
    {
        if (data is not { Tile: { } tile, Dragon.DragonInstance: BattleDragon dragon })
        {
            return null;
        }

        var trail = PlayTrail(GetElement((TileColor)tile.TypeIndex).Trail, GetCoordinatesPosition(tile.Coordinates), dragon.SpiritPosition);
        trail.TrailHit.ConnectOnce(dragon.EventBus.ManaTrailHit.Invoke);
        return trail;
    }

    /// <summary>The plain attack of a dragon, or its answer to one.</summary>
    public ProjectileView SpawnDragonProjectile(BattleDragon attacker, DragonProjectileData data)
    {
        var element = GetElement(attacker.Model.ElementColor);
        var target = data.DragonTarget?.DragonInstance as BattleDragon;
        var end = target?.HitPosition ?? GetCoordinatesPosition(data.TileTarget);
        var impact = target is { Model.IsPlayer: true } ? _blows[Math.Abs((int)attacker.Model.Data.Data.Species) % _blows.Length] : element.TileImpact;
        if (data.Origin == DamageOrigin.CounterAttack)
        {
            PlayOnDragon(_counterTemplate, attacker);
        }

        return InstantiateProjectile(new(attacker.UniqueBasicProjectileTemplate ?? element.Shot, attacker.SpawnPosition, data.IsMiss ? FlyPast(attacker.SpawnPosition, end) : end)
        {
            Scale = _attackScale,
            OnProjectileHit = projectile =>
            {
                if (!data.IsMiss)
                {
                    Play(impact, end).SetBackLayer(target?.BackLayer ?? BattleLayer.BehindTiles);
                }

                data.HitAction?.Invoke(data, projectile);
            },
        });
    }

    /// <summary>Where a shot ends that passes its target by.</summary>
    private static Vector3 FlyPast(Vector3 start, Vector3 target)
    {
        const float beside = 115;
        const float beyond = 330;
        var way = Vector3.Normalize(target - start);
        return target + (((beyond * way) + new Vector3(target.X < start.X ? -beside : beside, 0, 0)) / StageSpace.UnitsPerWorldUnit);
    }

    /// <param name="startNext">Called when the effect has said what it has to say; it plays on by itself.</param>
    public T Play<T>(T template, Vector3 position, Action? startNext = null, float scale = 1, float rotation = 0, Transform? parent = null)
        where T : AnimatedEffectView
    {
        var effect = Pools.Take(template, position, scale, rotation, parent);
        effect.SetBackLayer(BattleLayer.BehindEnemies);
        effect.ExecuteOnAnimEnd(Return, startNext);
        return effect;
    }

    /// <summary>The faces of the tiles stay clear of the effect.</summary>
    public void PlayBehindTiles(AnimatedEffectView template, Vector3 position, Action? startNext = null, float rotation = 0, Transform? parent = null) =>
        Play(template, position, startNext, rotation: rotation, parent: parent).SetBackLayer(BattleLayer.BehindTiles);

    /// <summary>Plays an effect that reaches from one place to another.</summary>
    public T SpawnBoardEffect<T>(T template, Vector3 origin, Vector3 destination, Action? startNext = null)
        where T : AnimatedEffectView
    {
        var way = destination - origin;
        var effect = Play(template, origin, startNext, rotation: ProjectileView.AngleOf(way));
        effect.GetComponent<ScalableAbilityVfx>()?.Scale(StageSpace.ToStage(way).Length());
        return effect;
    }

    /// <summary>Plays an effect in the size of a dragon. Without an effect what follows begins at once.</summary>
    public AnimatedEffectView? PlayOnDragon(AnimatedEffectView? template, BattleDragon dragon, Action? startNext = null)
    {
        if (template is null)
        {
            startNext?.Invoke();
            return null;
        }

        var effect = Play(template, dragon.HitPosition, startNext, dragon.EffectScale);
        effect.SetBackLayer(dragon.BackLayer);
        return effect;
    }

    public ProjectileView InstantiateProjectile(ProjectileInstantiationParameters parameters)
    {
        var projectile = Pools.Take(parameters.ProjectileTemplate, parameters.StartPos, parameters.Scale);
        projectile.Initialize(parameters.EndPos, Return);
        projectile.EventBus.ProjectileHit.ConnectOnce(() => parameters.OnProjectileHit?.Invoke(projectile));
        projectile.EventBus.NextBarrageProjectileReady.ConnectOnce(parameters.OnNextBarrageProjectileReady);
        JoinVolley(projectile, (MathF.Round(StageSpace.ToStage(parameters.StartPos).X), MathF.Round(StageSpace.ToStage(parameters.EndPos).X)));
        return projectile;
    }

    /// <summary>What begins to fly in one frame lands from left to right: all at once, nobody could tell who has hit whom.</summary>
    private void JoinVolley(ProjectileView shot, (float Start, float End) way)
    {
        if (_volleyTime != FrameTime.GameTime)
        {
            _volley.Clear();
            _volleyTime = FrameTime.GameTime;
        }

        _volley.Add((way, shot));
        List<(float, float)> ways = [.. _volley.Select(static flying => flying.Way).Distinct().Order()];
        _volley.ForEach(flying => flying.Shot.LandInTurn(ways.IndexOf(flying.Way), ways.Count - 1));
    }

    public ManaTrail PlayTrail(ManaTrail template, Vector3 start, Vector3 end, float delay = 0)
    {
        _trailsInFlight++;
        var trail = Pools.Take(template, start);
        trail.Initialize(end, OnTrailEnd, delay);
        return trail;
    }

    /// <summary>Spirit or strength that a match on the board gives to a dragon.</summary>
    public ManaTrail PlayBoardTrailEffect(ManaTrail template, Vector3 start, BattleDragon target) => PlayTrail(template, start, target.HitPosition);

    public void PlayFall(BattleDragon dragon) => PlayOnDragon(dragon.Model.IsAlpha ? _farewellTemplate : _fallTemplate, dragon);

    /// <summary>The player sees at once that he has lost somebody, wherever he looks: a card that turns grey is soon overlooked.</summary>
    public void PlayLoss(BattleDragon dragon)
    {
        PlayFall(dragon);
        ShakeScreen(LossShake);
    }

    /// <summary>It comes down so hard that all shakes.</summary>
    public void PlayLanding(BattleDragon dragon)
    {
        Play(_landingTemplate, dragon.Transform.Position, scale: dragon.EffectScale);
        ShakeScreen(LandingShake);
    }

    public void PlayFinalBlow(BattleDragon dragon) => PlayOnDragon(_finalBlowTemplate, dragon);

    /// <summary>The blow throws the hat off the head of somebody who falls.</summary>
    /// <param name="angle">Degrees by which it is turned on a figure that is not mirrored.</param>
    public void PlayLostHat(Sprite hat, Vector2 size, Vector3 position, float angle, bool isMirrored)
    {
        var flight = Play(_lostHatTemplate, position, rotation: isMirrored ? -angle : angle);
        flight.Picture!.Art = hat;
        flight.Picture.Transform.Size = size;
        flight.Transform.LocalScale = new Vector3(isMirrored ? -1 : 1, 1, 1);
    }

    public void PlayShieldBust(BattleDragon dragon) => PlayOnDragon(_shieldBustTemplate, dragon);

    public void PlaySign(BattleDragon dragon, DragonBehaviourType type, Action? startNext = null) =>
        PlayOnDragon(_signTemplate, dragon, startNext)!.Sign!.SetupFromBehaviour(type, !dragon.Model.IsPlayer);

    /// <summary>The sign of what works on a dragon no longer falls from its place.</summary>
    public void PlayLostSign(BattleDragon dragon, DragonBehaviourType type, Vector3 place) =>
        Play(_lostSignTemplate, place, scale: dragon.EffectScale).Sign!.SetupFromBehaviour(type, !dragon.Model.IsPlayer);

    /// <summary>For the shots of special gems that have just gone off.</summary>
    public void AddUpBlast() => _texts.AddUpBlast();

    /// <summary>Shakes as a combo of that length does.</summary>
    public void ShakeScreen(int strength) => _comboView.PlayScreenShake(strength);

    private static T? Load<T>(SceneObjectBundledRef? reference)
        where T : Component => reference?.LoadSync()?.GetComponent<T>();

    private static List<SceneObjectBundledRef> GetBackground(DragonBehaviourType type) =>
        AssetDatabase.GetBattleEffectVfx(type) is { HidesBackground: true } ? [] : AssetDatabase.GetBuffBackgroundVfx(type)?.VfxTemplates ?? [];

    private void Prepare(int count, params ReadOnlySpan<Component> templates)
    {
        foreach (var template in templates)
        {
            Pools.Prepare(template, count);
        }
    }

    private void OnTrailEnd(ManaTrail trail)
    {
        _trailsInFlight--;
        Pools.Return(trail);
    }

    private void TileProjectileHit(TileProjectileData data, ElementEffects element, Vector3 position, bool canMiss)
    {
        if (data.Targets is [])
        {
            if (canMiss)
            {
                NoteMiss();
            }
            else
            {
                Celebrate(element, position);
            }

            return;
        }

        var (sound, scale) = data.Targets is null ? (_tileProjectileHitWeakSfx, 0.6f) : data.DamageType switch
        {
            DamageType.Weak => (_tileProjectileHitWeakSfx, 0.75f),
            DamageType.Basic => (_tileProjectileHitBasicSfx, 1),
            DamageType.Strong => (_tileProjectileHitStrongSfx, 1.2f),
            DamageType.Critical => (_tileProjectileHitCriticalSfx, 1.5f),
            _ => (null, 0.5f),
        };
        foreach (var target in data.Targets ?? [])
        {
            (target.DragonInstance as BattleDragon)?.NoteStriker((TileColor)data.SpawnTile.TypeIndex);
        }

        Play(element.TileImpact, position, scale: scale, rotation: Chance.Dice.Next(360));
        BattleSounds.Play(sound);
    }

    /// <summary>What the combination still sends up when the last enemy has fallen is a firework.</summary>
    private void Celebrate(ElementEffects element, Vector3 position)
    {
        Play(element.TileImpact, position, scale: 0.8f);
        BattleSounds.Play(_tileProjectileHitWeakSfx);
    }

    /// <summary>Once for all shots of a move, and not where others have just hit somebody: who has fallen is no miss.</summary>
    private void NoteMiss()
    {
        const double secondsOfMove = 1.5;
        if (FrameTime.GameTime - _lastOutcome > secondsOfMove)
        {
            _lastOutcome = FrameTime.GameTime;
            _advice.NoteMiss();
        }
    }

    /// <summary>The battle goes on as soon as the effect has been understood; nobody waits for it to fade.</summary>
    private void PlayAbilityEffectVfxOnDragon(BehaviourVfx vfx, IBattleDragon actor, Action done, Action? soft)
    {
        var dragon = (BattleDragon)actor;
        var templates = vfx.IsBackground ? GetBackground(vfx.Type) : AssetDatabase.GetBattleEffectVfx(vfx.Type)?.VfxTemplates;
        if (dragon.HasVanished() && vfx.Type != DragonBehaviourType.Revitalize)
        {
            done();
        }
        else if (templates is null && soft is not null)
        {
            PlaySign(dragon, vfx.Type, done);
        }
        else
        {
            PlayOnDragon(Load<AnimatedEffectView>(templates?.ElementAtOrDefault(vfx.TemplateIndex)), dragon, done)?.Sign?.SetupFromBehaviour(vfx.Type, !dragon.Model.IsPlayer);
        }
    }

    private void PlayAbilityTriggerVfx(BattleAbility ability, TriggerType trigger)
    {
        if (AbilityLooks.FindOwn(ability.Caster) is not { } look || !look.TryGetTriggerVfx(trigger, out var vfxList))
        {
            return;
        }

        foreach (var vfx in vfxList)
        {
            if (Load<AnimatedEffectView>(vfx.Vfx) is { } template)
            {
                Play(template, StageSpace.ToWorld(vfx.NormalizedPosition * StageSpace.Size));
            }
        }
    }

    private void PlayDrainEffect(IBattleDragon caster, IBattleDragon target, Action done) =>
        PlayDragonToDragonTrailEffect(target, caster, DragonBehaviourType.Drain, done);

    private void PlayStealEffect(IBattleDragon caster, IBattleDragon target, Action done) =>
        PlayDragonToDragonTrailEffect(target, caster, DragonBehaviourType.Steal, done);

    /// <summary>
    /// Motes go from one dragon to another. The behaviour's second template is the mote, its third what the receiver shows. A dragon that
    /// throws back what has hit itself flares up instead, as one that strikes back, before its shots set out.
    /// </summary>
    private void PlayDragonToDragonTrailEffect(IBattleDragon source, IBattleDragon end, DragonBehaviourType type, Action done)
    {
        if (source == end)
        {
            PlayOnDragon(_counterTemplate, (BattleDragon)source, done);
            return;
        }

        var templates = AssetDatabase.GetBattleEffectVfx(type)?.VfxTemplates ?? [];
        if (Load<ManaTrail>(templates.ElementAtOrDefault(1)) is not { } mote)
        {
            done();
            return;
        }

        var (from, to) = ((BattleDragon)source, (BattleDragon)end);
        PlayOnDragon(Load<AnimatedEffectView>(templates.ElementAtOrDefault(2)), to);
        PlayTrail(mote, from.HitPosition, to.HitPosition).TrailHit.ConnectOnce(done);
        for (var i = 1; i < MoteCount; i++)
        {
            PlayTrail(mote, from.HitPosition, to.HitPosition, i * SecondsBetweenMotes);
        }
    }
}
