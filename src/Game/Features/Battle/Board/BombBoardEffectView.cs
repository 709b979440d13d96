using System.Globalization;
using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A keg that counts the turns until it goes off. When it is destroyed, the battle waits for its explosion.</summary>
public sealed partial class BombBoardEffectView : BoardEffectView
{
    /// <summary>It covers its own gem: the others stay, and so does that one.</summary>
    private const float ScaleOfExplosion = 1.25f;
    private const int ExplosionShake = 4;

    /// <summary>The part of the fuse from the spark to a keg on the other side.</summary>
    private const float ShortFuse = 0.2f;

    /// <summary>Whom it hurts is seen by where its flames fly.</summary>
    [Authored] private ManaTrail _flameTemplate;
    [Authored] private AnimatedEffectView _hitTemplate;

    /// <summary>The keg with its number, in each of its looks.</summary>
    [Authored] private List<RectTransform> _barrel = [];

    private Action? _exploded;
    private bool _isDue;
    private bool _hasMadeRoom;

    /// <summary>Whether it stands on the other side of its gem, because another keg was there first.</summary>
    public bool StandsAside { get; private set; }

    /// <summary>Two kegs of the usual size would hide most of their gem, whose colour the player has to match.</summary>
    public void MakeRoom()
    {
        if (_hasMadeRoom)
        {
            return;
        }

        _hasMadeRoom = true;
        const float share = 0.8f;
        var towardsCorner = new Vector2(7, -9);
        foreach (var part in _barrel)
        {
            part.LocalScale *= share;
            part.AnchoredPosition += towardsCorner;
        }
    }

    /// <summary>
    /// Who saw only one of two countdowns would see it rise when the first keg goes off. So it lies above the other's fuse, and its own ends before the
    /// other's number.
    /// </summary>
    public void StandAside()
    {
        StandsAside = true;
        Transform.SetAsLastSibling();
        foreach (var look in GetComponentsInChildren<AnimatedEffectView>(includeInactive: true))
        {
            if (look.Picture is { } fuse)
            {
                (fuse.FillMode, fuse.FillAmount) = (PictureFill.Horizontal, ShortFuse);
            }

            foreach (var part in look.Transform.Children)
            {
                part.AnchoredPosition = part.AnchoredPosition with { X = -Math.Abs(part.AnchoredPosition.X) };
            }
        }
    }

    public override void OnTrigger(TriggerType trigger)
    {
        if (!this.IsAlive || trigger != TriggerType.AgeExpiration)
        {
            base.OnTrigger(trigger);
            return;
        }

        ExpireEffect();
        foreach (var dragon in Effect.Model.Caster.Battle.BattleSystem.AllPlayerDragons.Select(static member => member.DragonInstance).OfType<BattleDragon>().Where(static dragon => !dragon.IsDown))
        {
            Layer.PlayBoardTrailEffect(_flameTemplate, Transform.Position, dragon).TrailHit.ConnectOnce(() => Layer.PlayOnDragon(_hitTemplate, dragon));
        }
    }

    protected override void OnDestroyEffect(Action onDone)
    {
        if (this.IsAlive)
        {
            _exploded += onDone;
        }
        else
        {
            onDone();
        }
    }

    protected override void OnDestroyed() => _exploded?.Invoke();

    protected override void InternalDiminish(int durabilityRemoved, int totalDurability)
    {
        var turnsLeft = Math.Max(totalDurability - durabilityRemoved, 0);
        _isDue = totalDurability > 0 && turnsLeft == 0;
        SetText(totalDurability > 0 ? turnsLeft.ToString(CultureInfo.InvariantCulture) : "!");
    }

    /// <summary>One that is cleared away in time only falls apart.</summary>
    protected override void PlayExpiration()
    {
        if (_isDue)
        {
            Transform.LocalScale = new Vector3(ScaleOfExplosion, ScaleOfExplosion, 1);
            Transform.SetAsLastSibling();
            Layer.ShakeScreen(ExplosionShake);
        }
    }
}
