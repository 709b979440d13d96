using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>What the card of a player's dragon and the plate of an enemy have in common: bars, icons, and the numbers that rise from them.</summary>
public abstract partial class BattleCharacterUI : Component
{
    [Authored] private BattleSliderUi _sliders;
    [Authored] private BattleEffectIconsContainer _icons;

    /// <summary>The gem of the dragon's colour.</summary>
    [Authored] private Picture _frameGem;

    private BattleProjectilesLayer _layer = null!;

    public BattleDragon Dragon { get; private set; } = null!;

    public BattleSliderUi Sliders => _sliders;

    public BattleEffectIconsContainer Icons => _icons;

    protected BusConnections Connections { get; } = new();

    /// <summary>Takes what the dragon wears off the screen. The view itself goes with its object.</summary>
    public void Deinitialize()
    {
        _icons.Clear();
        Connections.Dispose();
    }

    protected void Initialize(BattleDragon dragon, BattleProjectilesLayer layer, int stamina, int shield, int spirit)
    {
        (Dragon, _layer) = (dragon, layer);
        var bus = dragon.EventBus;
        _frameGem.Art = AssetDatabase.GetDragonsCardAssets(dragon.Model.ElementColor)?.Gem.LoadSync();
        _icons.Changed += OnEffectsChanged;
        _icons.Initialize(dragon);
        _sliders.SpiritFullChanged += OnSpiritFullChanged;
        _sliders.Initialize(dragon, stamina, shield, spirit);

        Connections.Connect(bus.DamageReceived, (damage, _) => bus.DisplayDamage.Invoke(damage, dragon.HitPosition));
        Connections.Connect(bus.HealReceived, (amount, _) => bus.DisplayHeal.Invoke(amount, dragon.HitPosition));
        Connections.Connect(bus.ShieldBusted, () => layer.PlayShieldBust(dragon));
        Connections.Connect(bus.CounterSpiritGained, () => layer.PlaySign(dragon, DragonBehaviourType.CounterSpirit));
        Connections.Connect(bus.StateForced, UpdateFromModel);
        Connections.Connect(dragon.Model.Battle.EventBus.CameToRest, UpdateFromModel);
    }

    /// <summary>Catches up with what no step has shown, such as a state that the server has sent.</summary>
    protected virtual void UpdateFromModel()
    {
        _sliders.UpdateValuesFromModel();
        _icons.UpdateFromModel();
    }

    protected abstract void OnSpiritFullChanged();

    protected override void OnDestroyed() => Connections.Dispose();

    private void OnEffectsChanged()
    {
        Dragon.SetStunned(_icons.Types.Contains(DragonBehaviourType.Stun));
        _layer.ShowEffectsOverTime(Dragon, _icons.Types);
    }
}
