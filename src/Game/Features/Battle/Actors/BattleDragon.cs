using System.Collections;
using System.Globalization;
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// A dragon on the screen. An enemy is a puppet on the field, standing on its object's place; one of the player has no figure and stands
/// for its card. All views of the dragon hear of it through its bus.
/// </summary>
public sealed partial class BattleDragon : Component, IBattleDragon, IInspectable
{
    // The states have the names of their triggers, but for those below.
    private const string AnimationTriggerIdle = "idle";
    private const string AnimationTriggerGlide = "glide";
    private const string AnimationTriggerExhausted = "exhausted";
    private const string AnimationTriggerWonOver = "won_over";
    private const string AnimationTriggerStunned = "stunned";
    private const string AnimationTriggerHit = "hit";
    private const string AnimationTriggerSpecialAttack = "special_attack_{0:00}";
    private const string AnimationTriggerAlphaSpecialAttack = "special_attack";

    private const string AnimationStateIntro = "intro";
    private const string AnimationStateIdle = "idle_fight";
    private const string AnimationStateAttack = "attack";
    private const string AnimationStateSpecialAttack = "special";
    private const string AnimationStateFelled = "felled";

    private const string AnimationEventAttackStart = "spawn_vfx";
    private const string AnimationEventExhaustedStart = "exhausted_start";
    private const string AnimationEventLanded = "landed";
    private const string AnimationEventHide = "hide";

    /// <summary>How much of its answer to a blow leads backwards.</summary>
    private const float ShareOfPush = 0.4f;

    /// <summary>The share of its health below which it worries.</summary>
    private const float WorriedBelow = 0.3f;

    /// <summary>What a figure of the size 1 measures from wing to tail, and from its feet to its top.</summary>
    public static readonly Vector2 FigureSize = new(560, 440);

    /// <summary>The size of a figure for which effects are drawn.</summary>
    private const float EffectsDrawnAt = 0.56f;

    /// <summary>From the middle of a hat to its top, as a share of its drawing.</summary>
    private const float HalfOfHat = 0.35f;

    /// <summary>In stage units, of a figure that is drawn at its own size.</summary>
    private const float HeightOfHovering = 80;

    /// <summary>From the top of a drawing to the feet of its figure.</summary>
    private const float FeetOfDrawing = 460;

    /// <summary>How much higher a head comes while its figure hovers.</summary>
    private const float Hover = 66;

    /// <summary>Is shaken by hits, and mirrors and sizes the figure.</summary>
    [Authored] private RectTransform? _body;
    [Authored] private Puppet? _puppet;
    [Authored] private Animator? _animator;
    [Authored] private Material? _hitReactionMaterial;

    /// <summary>How much of that light a great dragon takes: it fills half the window, and everything flies at it.</summary>
    [Authored] private float _hitLightOfAlphas = 0.5f;

    /// <summary>What lies below its feet.</summary>
    [Authored] private CanvasGroup? _footing;
    [Authored] private GameObject? _ripples;
    [Authored] private GameObject? _raft;

    /// <summary>Warms the ground. Water would turn brown below it.</summary>
    [Authored] private GameObject? _glow;
    [Authored] private GameObject? _shadow;
    [Authored] private EnemyGround? _ground;

    /// <summary>From the feet to the middle of the body, in the figure's own units.</summary>
    [Authored] private float _bodyHeight = 190;

    /// <summary>No two breathe and beat their wings alike for long.</summary>
    private readonly float _ownPace = 0.86f + (0.28f * Chance.Dice.NextSingle());

    private readonly Queue<DragonProjectileData> _pendingAttacks = new();
    private BlowLight? _blowLight;
    private BattleProjectilesLayer _layer = null!;
    private DragonAssets? _assets;
    private Routine? _shake;
    private Routine? _fade;
    private float _scale = 1;
    private float _hitStop;
    private float _glideDelay;
    private int _countdown;
    private bool _isStunned;

    public BattleDragonModel Model { get; private set; } = null!;

    public BattleDragonEventBus EventBus { get; } = new();

    /// <summary>The same moment as the bus's <c>Exhausted</c>, for those who don't care who it is.</summary>
    public BusEvent Fallen { get; } = new();

    /// <summary>It has been seen to fall, and not to rise again.</summary>
    public bool IsDown { get; private set; }

    /// <summary>From the blow until it has vanished.</summary>
    public bool IsFalling { get; private set; }

    /// <summary>When it was struck down.</summary>
    public double FellAt { get; private set; }

    /// <summary>What is at work on it, as far as that has been shown.</summary>
    public IReadOnlyList<DragonBehaviourType> Signs { get; set; } = [];

    /// <summary>What is left of its health, as far as that has been shown.</summary>
    public int Health { get; set; }

    /// <summary>How much damage its shield still catches, as far as that has been shown.</summary>
    public int Shield { get; set; }

    /// <summary>The gesture of who is afraid, or about to strike: whoever has just been charged lets a turn pass. None for who is at ease.</summary>
    public string? Mood => Health < WorriedBelow * Model.StaminaMax ? "worry" : _countdown == 1 && Model.ForeseeTurn().Moves == 1 ? "lurk" : null;

    /// <summary>Others fight for it.</summary>
    public bool IsLeader => Model.IsAlpha || Model.Type.IsBossCharacter();

    /// <summary>None for a dragon that throws what all of its colour throw.</summary>
    public ProjectileView? UniqueBasicProjectileTemplate { get; private set; }

    /// <summary>From the feet down to the middle of its plate, in stage units.</summary>
    public float PlateDistance { get; set; }

    /// <summary>The water around its feet moves. Only blue ones like it wet, and the others have a raft.</summary>
    public bool StandsInWater
    {
        set
        {
            var swims = value && Model.ElementColor == TileColor.Blue;
            _ripples?.Active = value;
            _raft?.Active = value && !swims;
            _glow?.Active = !value;
            _shadow?.Active = !swims;
        }
    }

    public Vector3 HitPosition => Above(_puppet is null ? 0 : _bodyHeight * _scale);

    public Vector3 SpawnPosition => _puppet?.PositionOf("jaw") ?? Above(60);

    public Vector3 HeadPosition => _puppet is null ? Above(150) : _puppet.PositionOf("head") + StageSpace.ToWorld(new Vector2(0, 130 * _scale));

    /// <summary>In stage units, from the jaw to the brow, or to the top of a leader's hat.</summary>
    public Rect Face
    {
        get
        {
            var face = new Rect(StageSpace.ToStage(HeadPosition) - (new Vector2(80, 150) * _scale), new Vector2(160, 140) * _scale);
            var top = _puppet is { HatSize: { } hat } ? StageSpace.ToStage(_puppet.PositionOf("hat")).Y + (HalfOfHat * hat.Y * _scale) : 0;
            return Rect.FromCorners(face.Min, face.Max with { Y = Math.Max(face.Max.Y, top) });
        }
    }

    /// <summary>In stage units, the face with horns, crest and snout.</summary>
    public Rect Head
    {
        get
        {
            if (_puppet is null)
            {
                return Face;
            }

            var (face, head) = (Face, StageSpace.ToStage(_puppet.Transform, _puppet.GetPaintedArea("head")));
            return Rect.FromCorners(Vector2.Min(face.Min, head.Min), Vector2.Max(face.Max, head.Max));
        }
    }

    /// <summary>In stage units, all of it with wings and tail, as it stands now.</summary>
    public Rect Figure => _puppet is null ? Face : StageSpace.ToStage(_puppet.Transform, _puppet.GetPaintedArea());

    public Vector3 SpiritPosition => _puppet is null ? Above(-110) : HitPosition;

    public Vector2 Extent => FigureSize * _scale;

    public float EffectScale => _puppet is null ? 0.85f : Math.Clamp(_scale / EffectsDrawnAt, 0.8f, 1.6f);

    public BattleLayer BackLayer => Model.IsPlayer ? BattleLayer.BehindCards : BattleLayer.BehindEnemies;

    /// <summary>None below the player's dragons.</summary>
    public EnemyGround? Ground => _ground;

    public static PuppetModel FindPuppet(BattleDragonData data) => FindPuppet(data.Data, data.Tier);

    public static PuppetModel FindPuppet(DragonData kind, int tier) =>
        AssetDatabase.GetDragon(kind.Id)?.GetDragonTier(kind.GetForm(tier)).Model3DLr.LoadSync()?.GetComponent<Puppet>()?.Model
        ?? DragonArt.GetModel(DragonArt.Fallback, kind.GetForm(tier));

    /// <summary>How far a leader's hat reaches above the feet of a figure of the size 1. 0 for who wears none.</summary>
    public static float GetTopOfHat(BattleDragonData data) =>
        LeadersHat.Find(data) is { } hat && FindPuppet(data).Figure is var figure && figure.IndexOf("hat") is var part and >= 0
            ? FeetOfDrawing + Hover - figure.Parts[part].Pivot.Y + (HalfOfHat * hat.Size.Y * figure.Parts[part].Scale)
            : 0;

    public void Initialize(BattleDragonModel model, BattleProjectilesLayer layer)
    {
        Model = model;
        _layer = layer;
        _assets = AssetDatabase.GetDragon(model.DragonId);
        model.SetBattleDragon(this);
        EventBus.Revived.Connect(OnRevive);
        EventBus.StateForced.Connect(OnForcedState);
        if (_assets is { UniqueBasicAttackProjectile: { ReferenceIsNull: false } unique })
        {
            UniqueBasicProjectileTemplate = unique.LoadSync()?.GetComponent<ProjectileView>();
        }

        if (_puppet is not null && _animator is not null)
        {
            _blowLight = new BlowLight(_hitReactionMaterial!, model.IsAlpha ? _hitLightOfAlphas : 1);
            EventBus.DamageReceived.Connect((damage, _) => _blowLight.Striker ??= damage.Attacker?.ElementColor);
            LoadAsset(_puppet, _animator);
        }
    }

    /// <summary>
    /// Where a part of its head may be while somebody reads. Whoever has turned round turns back, and whoever ducks or flies right now comes back to his height
    /// at rest, and hovers over it until he is about to attack.
    /// </summary>
    public Rect GetReach(Rect part)
    {
        if (_puppet is null)
        {
            return part;
        }

        var (head, rest) = (StageSpace.ToStage(_puppet.PositionOf("head")), StageSpace.ToStage(_puppet.PositionAtRestOf("head")));
        var middle = StageSpace.ToStage(Transform.Position).X;
        var hasTurned = head.X > middle != rest.X > middle;
        var corner = new Vector2(hasTurned ? (2 * middle) - part.Max.X : part.Min.X, part.Min.Y + rest.Y - head.Y);
        return new Rect(corner, part.Size + new Vector2(0, HeightOfHovering * _scale));
    }

    public void SetSize(float scale, bool facesRight)
    {
        _scale = scale;
        _body?.LocalScale = new Vector3(facesRight ? -scale : scale, scale, 1);
    }

    /// <summary>Where a shot from a tile lands: straight above it, as far as the body reaches.</summary>
    public Vector3 GetHitPositionOver(Vector3 tile)
    {
        var (middle, reach) = (HitPosition, 170 * _scale / StageSpace.UnitsPerWorldUnit);
        return middle with { X = Math.Clamp(tile.X, middle.X - reach, middle.X + reach) };
    }

    /// <summary>Of those who share a column, a shot flies at whom it finds right above it, and hits the others as well.</summary>
    public static Vector3 FindHitPositionOver(Vector3 tile, IEnumerable<BattleDragonModel> targets) =>
        targets.Select(static target => target.DragonInstance).OfType<BattleDragon>().Select(target => target.GetHitPositionOver(tile)).MinBy(place => Math.Abs(place.X - tile.X));

    public bool HasVanished() => _body is { GameObject.Active: false };

    public void Activate() => _body?.GameObject.Active = true;

    /// <summary>Flies in, and becomes visible on its way.</summary>
    public void PlayIntroAnimation(float fadeTime)
    {
        Activate();
        _animator?.Play(AnimationStateIntro);
        FadeTo(0, 1, fadeTime);
    }

    public void PlayIdleAnimation() => SetStunned(false);

    public void PlayStunAnimation() => SetStunned(true);

    public void SetStunned(bool isStunned)
    {
        if (_isStunned && !isStunned && State == AnimationTriggerStunned)
        {
            Trigger(AnimationTriggerIdle);
        }

        _isStunned = isStunned;
    }

    /// <summary>A dragon hovers while it has time, and lands when it is about to attack.</summary>
    public void OnCountdownChanged(int countdown)
    {
        (_countdown, _glideDelay) = (countdown, Chance.Dice.NextSingle());
        EventBus.TurnCountdownChanged.Invoke(this, countdown);
        if (countdown <= 1 && State == AnimationTriggerGlide)
        {
            Trigger(AnimationTriggerIdle);
        }
    }

    public void LaunchAttack(DragonProjectileData data)
    {
        _pendingAttacks.Enqueue(data);
        if (_animator is null || IsFalling || HasVanished())
        {
            OnAttackTriggered();
        }
        else if (_pendingAttacks.Count == 1)
        {
            Strike();
        }
    }

    public void PlaySpecialAttackAnimation()
    {
        OnAttackTriggered();
        Trigger(Model.IsAlpha
            ? AnimationTriggerAlphaSpecialAttack
            : string.Format(CultureInfo.InvariantCulture, AnimationTriggerSpecialAttack, Math.Clamp((int)Model.Data.Data.Rarity + 1, 1, 5)));
    }

    public void PlayAbilitySfx() => Play(Model.Ability.EffectModels.Any(static effect => effect.DoesDamage) ? _assets?.SpecialSfx : _assets?.RoarSfx);

    /// <summary>Gems strike in their own colour.</summary>
    public void NoteStriker(TileColor color) => _blowLight?.Striker ??= color;

    /// <summary>
    /// Stands still for a moment in the light of the blow, then gives way. An attack that it has begun goes on. Several blows in a row are one push: who
    /// began anew at each would only tremble.
    /// </summary>
    public void PlayDamageAnimation(int damage, DamageType type)
    {
        if (_puppet is null || IsFalling || HasVanished() || type == DamageType.Missed)
        {
            return;
        }

        _ground?.Flare();
        _blowLight!.Strike();
        if (!IsGivingWay)
        {
            _hitStop = type == DamageType.Critical ? 0.09f : 0.055f;
            if (_pendingAttacks.Count == 0 && State != AnimationStateSpecialAttack)
            {
                Trigger(AnimationTriggerHit);
            }
        }

        if (_shake is not { IsRunning: true } && AssetDatabase.DragonShakeSettingsAsset.TryGetConfig(type, out var setting))
        {
            _shake = StartRoutine(setting.DoShake(Transform));
        }
    }

    public void TriggerExhaustAnimation()
    {
        OnAttackTriggered();
        if (Model.IsPlayer)
        {
            _layer.PlayLoss(this);
        }

        if (_animator is null || HasVanished())
        {
            OnExhaustedAnimationEnded();
            return;
        }

        Trigger(Model.IsAlpha ? AnimationTriggerWonOver : AnimationTriggerExhausted);
        (IsFalling, FellAt) = (true, FrameTime.GameTime);
        if (IsLeader)
        {
            _layer.PlayFinalBlow(this);
            LoseHat();
        }
    }

    /// <summary>For the last of all enemies, who has just been struck down.</summary>
    public void FallSlowly()
    {
        _hitStop = 0.14f;
        _blowLight?.Strike();
        if (!Model.IsAlpha && State is not null)
        {
            // Another may have been struck since, and this one be in the air.
            var secondsInAir = (float)(FrameTime.GameTime - FellAt);
            _animator!.Timeline.ResetParameters();
            _animator.Timeline.Play(AnimationStateFelled, blend: 0.05f + secondsInAir);
        }

        if (!IsLeader)
        {
            _layer.PlayFinalBlow(this);
        }
    }

    /// <summary>Is down without being seen to fall.</summary>
    public void ForceExhaust()
    {
        Hide();
        OnExhaustedAnimationEnded();
    }

    /// <summary>Its wave is over. Unless it is falling it is gone at once, as after a rollback.</summary>
    public void Leave()
    {
        if (!IsFalling)
        {
            Hide();
        }
    }

    protected override void OnFrame()
    {
        if (_puppet is null || State is not { } state)
        {
            return;
        }

        _hitStop -= FrameTime.DeltaTime;
        _puppet.Material = _blowLight!.Pass(FrameTime.DeltaTime);
        _animator!.Timeline.Speed = _hitStop > 0 ? 0 : GetPace(state);
        if (_isStunned && state is AnimationStateIdle or AnimationTriggerGlide)
        {
            Trigger(AnimationTriggerStunned);
        }
        else if (state == AnimationStateIdle && _countdown > 1 && !Model.IsAlpha && _pendingAttacks.Count == 0 && (_glideDelay -= FrameTime.DeltaTime) < 0)
        {
            _glideDelay = 0.5f + Chance.Dice.NextSingle();
            Trigger(AnimationTriggerGlide);
        }
    }

    protected override void OnDestroyed() => EventBus.ClearEvents();

    /// <summary>A great dragon needs all the time that its weight takes.</summary>
    private bool IsGivingWay => State == AnimationTriggerHit && (Model.IsAlpha || _animator!.Timeline.GetState().NormalizedTime < ShareOfPush);

    private string? State => _animator is { IsActiveAndEnabled: true, Controller: not null } ? _animator.Timeline.GetState().Name : null;

    private void LoadAsset(Puppet puppet, Animator animator)
    {
        puppet.Model = FindPuppet(Model.Data);
        puppet.Hat = LeadersHat.Find(Model.Data);
        animator.Controller = _assets?.BattleAnimController.LoadSync();
        puppet.GameObject.AddComponent<AnimationEventListener>().OnAnimationEvent = (_, reached) => OnAnimationEvent(reached);
        _body!.GameObject.Active = false;
    }

    private static void Play(AudioBundledRef? sound) => BattleSounds.Play(sound is { ReferenceIsNull: false } ? sound.LoadSync() : null);

    /// <summary>The special attack keeps in step with the charging, a fall holds nobody up, and the great dragons have weight.</summary>
    private float GetPace(string state) => state switch
    {
        AnimationStateSpecialAttack => 1.25f,
        AnimationTriggerExhausted => 2,
        AnimationTriggerWonOver or AnimationStateFelled or AnimationStateAttack or AnimationStateIntro => 1,
        AnimationStateIdle or AnimationTriggerGlide when !Model.IsAlpha => _ownPace,
        _ => Model.IsAlpha ? 0.75f : 1,
    };

    private Vector3 Above(float height) => Transform.Position + StageSpace.ToWorld(new Vector2(0, height));

    /// <summary>The last wish counts: one that has not been followed yet is dropped.</summary>
    private void Trigger(string trigger)
    {
        if (State is not null && !IsFalling)
        {
            _animator!.Timeline.ResetParameters();
            _animator.SetTrigger(trigger);
        }
    }

    private void Strike()
    {
        if (State is not null && !IsFalling)
        {
            _animator!.Timeline.ResetParameters();
            _animator.Timeline.Play(SpeciesWays.Find(_animator.Controller!, Model.Data.Data.Species, $"{AnimationStateAttack}_") ?? AnimationStateAttack, blend: 0.06f);
        }
    }

    private void OnAnimationEvent(AnimationEvent reached)
    {
        switch (reached.Name)
        {
            case AnimationEventAttackStart:
                OnAttackTriggered();
                break;
            case AnimationEventLanded:
                _layer.PlayLanding(this);
                break;
            case AnimationEventExhaustedStart when IsFalling:
                _layer.PlayFall(this);

                // It has weight, and is seen to lie there.
                FadeTo(1, 0, Model.IsAlpha ? 0.5f : 0.26f, after: Model.IsAlpha ? 0 : 0.13f);
                OnExhaustedAnimationEnded();
                break;
            case AnimationEventHide when IsFalling:
                Hide();
                break;
        }
    }

    private void OnAttackTriggered()
    {
        while (_pendingAttacks.TryDequeue(out var attack))
        {
            Play(attack.IsBasic ? _assets?.BasicSfx : null);
            EventBus.ProjectileFired.Invoke(attack, _layer.SpawnDragonProjectile(this, attack));
        }
    }

    private void OnExhaustedAnimationEnded()
    {
        if (!IsDown)
        {
            (IsDown, _isStunned) = (true, false);
            EventBus.Exhausted.Invoke(this);
            Fallen.Invoke();
        }
    }

    private void LoseHat()
    {
        if (_puppet is { Hat: { } hat, HatSize: { } size })
        {
            _layer.PlayLostHat(hat, size * _scale, _puppet.PositionOf("hat"), _puppet.AngleOf("hat"), isMirrored: _body!.LocalScale.X < 0);
            _puppet.Hat = null;
        }
    }

    private void Hide()
    {
        IsFalling = false;
        _body?.GameObject.Active = false;
    }

    private void OnRevive()
    {
        (IsDown, IsFalling) = (false, false);
        _puppet?.Hat = LeadersHat.Find(Model.Data);
        _animator?.Timeline.ResetParameters();
        PlayIntroAnimation(0.2f);
    }

    private void OnForcedState()
    {
        if (Model.Exhausted)
        {
            ForceExhaust();
        }
        else if (IsDown || IsFalling)
        {
            EventBus.Revived.Invoke();
        }
    }

    private void FadeTo(float from, float to, float seconds, float after = 0)
    {
        _fade?.Stop();
        _fade = _puppet is null ? null : StartRoutine(Fade(from, to, seconds, after));
    }

    private IEnumerator Fade(float from, float to, float seconds, float after)
    {
        for (var passed = -after; passed < seconds; passed += FrameTime.DeltaTime)
        {
            SetOpacity(float.Lerp(from, to, Math.Max(passed, 0) / seconds));
            yield return null;
        }

        SetOpacity(to);
    }

    private void SetOpacity(float opacity)
    {
        _puppet?.Color = Color.White.WithAlpha(opacity);
        _footing?.Alpha = opacity;
    }
}
