using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>What the card of a player's dragon and the plate of an enemy have in common: bars, icons, and the numbers that rise from them.</summary>
public abstract partial class BattleCharacterUI : Component
{
    [Authored] private BattleSliderUi _sliders;
    [Authored] private BattleEffectIconsContainer _icons;

    /// <summary>Lies over the sign of an ability that the other side has blocked, and tells for how many moves of the player.</summary>
    [Authored] private GameObject _lock;
    [Authored] private Label _turnsLocked;

    /// <summary>The gem of the dragon's colour.</summary>
    [Authored] private Picture _frameGem;

    private BattleProjectilesLayer _layer = null!;

    public BattleDragon Dragon { get; private set; } = null!;

    public BattleSliderUi Sliders => _sliders;

    public BattleEffectIconsContainer Icons => _icons;

    protected BusConnections Connections { get; } = new();

    /// <summary>What can be read beside the bars, as far as it is shown.</summary>
    public virtual IEnumerable<RectTransform> Signs => _icons.Signs.Append(_lock.Transform).Where(static sign => sign.GameObject.Active);

    protected bool IsLocked => _icons.IsLocked;

    /// <summary>Takes what the dragon wears off the screen. The view itself goes with its object.</summary>
    public void Deinitialize()
    {
        _icons.Clear();
        Connections.Dispose();
    }

    protected void Initialize(BattleDragonVisualData visualData, BattleDragon dragon, BattleProjectilesLayer layer, int stamina, int shield, int spirit)
    {
        (Dragon, _layer) = (dragon, layer);
        var bus = dragon.EventBus;
        _frameGem.Art = visualData.DragonsCard?.Gem.LoadSync();
        Connections.Connect(bus.SpiritMaxed, SpiritMaxed);
        Connections.Connect(bus.SpiritUnmaxed, SpiritUnmaxed);
        _sliders.Initialize(dragon, stamina, shield, spirit);
        _icons.Changed += OnEffectsChanged;
        _icons.Initialize(dragon);

        Connections.Connect(bus.DamageReceived, DamageReceived);
        Connections.Connect(bus.HealReceived, HealReceived);
        Connections.Connect(bus.ShieldBusted, PlayShieldBustVfx);
        Connections.Connect(bus.CounterSpiritGained, PlayCounterSpiritGain);
        Connections.Connect(bus.EffectLost, (type, _) => _layer.PlayLostSign(dragon, type, _icons.Transform.Position));
        Connections.Connect(bus.StateForced, UpdateFromModel);
        Connections.Connect(dragon.Model.Battle.EventBus.CameToRest, UpdateFromModel);
        Connections.Connect(dragon.Model.Battle.EventBus.GridReady, ReviewOutlook);
        Connections.Connect(dragon.Model.Battle.EventBus.StepSeen, ReviewOutlook);
    }

    /// <summary>Catches up with what no step has shown, such as a state that the server has sent.</summary>
    protected virtual void UpdateFromModel()
    {
        _sliders.UpdateValuesFromModel();
        _icons.UpdateFromModel();
        ShowOutlook();
    }

    /// <summary>Shows what the player has to reckon with at his next move, and for how many moves.</summary>
    protected virtual void ShowOutlook()
    {
        _icons.NoticeRenewal();
        CountMovesOfLock();
    }

    /// <summary>What anybody does may change what comes next for all. While a turn is being shown, all stays as it was before it.</summary>
    protected void ReviewOutlook()
    {
        if (Dragon.Model.Battle.IsCaughtUp)
        {
            ShowOutlook();
        }
    }

    protected abstract void SpiritMaxed();

    protected abstract void SpiritUnmaxed();

    /// <summary>How colours met where a damage struck first says nothing of whom it has reached since.</summary>
    protected virtual void DamageReceived(DamageEvent damage, bool killsTarget) => Dragon.EventBus.DisplayDamage.Invoke(
        damage is { IsPassedOn: true, Type: DamageType.Weak or DamageType.Strong or DamageType.Critical } ? damage with { Type = DamageType.Basic } : damage,
        Dragon.HitPosition);

    /// <summary>An effect has been seen to come or to go, or to last a turn less.</summary>
    protected virtual void OnEffectsChanged()
    {
        Dragon.SetStunned(_icons.Types.Contains(DragonBehaviourType.Stun));
        Dragon.Signs = _icons.Types;
        _layer.EffectsOverTime.Show(Dragon, _icons.Types);
        ShowLock();
        ReviewOutlook();
    }

    protected override void OnDestroyed() => Connections.Dispose();

    private void ShowLock()
    {
        if (IsLocked && !_lock.Active)
        {
            CountMovesOfLock();
        }

        _lock.Active = IsLocked;
    }

    private void CountMovesOfLock() => _turnsLocked.Text = Numbers.Write(Dragon.Model.TurnsLocked);

    private void HealReceived(int amount, int gained) => Dragon.EventBus.DisplayHeal.Invoke(amount, Dragon.HitPosition);

    private void PlayShieldBustVfx() => _layer.PlayShieldBust(Dragon);

    private void PlayCounterSpiritGain() => _layer.PlaySign(Dragon, DragonBehaviourType.CounterSpirit);
}
