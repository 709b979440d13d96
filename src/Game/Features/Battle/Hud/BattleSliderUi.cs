using System.Numerics;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// The health, shield and spirit of one dragon as far as they have been shown. Changes come as differences and may overtake each other,
/// so they are summed without limits, and only the bars keep within theirs.
/// </summary>
public sealed partial class BattleSliderUi : Component
{
    [Authored] private BattleBar _healthSlider;
    [Authored] private BattleBar _shieldSlider;
    [Authored] private BattleBar _spiritSlider;

    private readonly BusConnections _connections = new();
    private BattleDragon _dragon = null!;
    private int _health;
    private int _shield;
    private int _spirit;

    public int Health => _healthSlider.Value;

    public int Shield => _shieldSlider.Value;

    public int Spirit => _spiritSlider.Value;

    public bool IsSpiritFull { get; private set; }

    private int MaxSpirit => _dragon.Model.IsAbilityAvailable() ? _dragon.Model.SpiritMax : 0;

    public void Initialize(BattleDragon dragon, int stamina, int shield, int spirit)
    {
        _dragon = dragon;
        var bus = dragon.EventBus;
        _connections.Connect(bus.DamageReceived, DamageReceived);
        _connections.Connect(bus.HealReceived, HealReceived);
        _connections.Connect(bus.ShieldReceived, ShieldReceived);
        _connections.Connect(bus.SpiritChanged, OnSpiritChanged);
        _connections.Connect(bus.SpiritSpent, SpiritSpent);
        _connections.Connect(bus.Exhausted, _ => Change());
        _connections.Connect(bus.Revived, () => Change(health: -_health));
        _spiritSlider.GameObject.Active = MaxSpirit > 0;
        _healthSlider.SetValue(stamina, dragon.Model.StaminaMax);
        _shieldSlider.SetValue(shield, Math.Max(dragon.Model.StaminaMax, shield));
        _spiritSlider.SetValue(spirit, MaxSpirit);
        Change(stamina, shield, spirit);
    }

    /// <summary>Before they are filled.</summary>
    public void GrowToTheLeft(float width)
    {
        foreach (var bar in new[] { _healthSlider, _shieldSlider, _spiritSlider })
        {
            bar.Transform.SizeDelta += new Vector2(width, 0);
            bar.Transform.AnchoredPosition -= new Vector2(width / 2, 0);
        }
    }

    public void UpdateValuesFromModel() => Change(_dragon.Model.Stamina - _health, _dragon.Model.Shield - _shield, _dragon.Model.Spirit - _spirit);

    /// <summary>Shows which part of the health the fires on the dragon will take.</summary>
    public void ShowComingLoss() => _healthSlider.Foretell(_healthSlider.Value, _dragon.Model.GetComingLoss());

    /// <summary>Shows which part of the health the next turn of the enemies may take.</summary>
    public void ShowComingHarm(int harm) => _healthSlider.Foretell(_dragon.Model.Stamina, harm);

    protected override void OnDestroyed() => _connections.Dispose();

    private static void Move(BattleBar bar, int value, float delay = 0, bool isForetold = true)
    {
        if (Math.Clamp(value, 0, bar.MaxValue) != bar.Value)
        {
            bar.TweenTo(value, delay, isForetold);
        }
    }

    private void DamageReceived(DamageEvent damage, bool killsTarget) =>
        Change(damage.Lethal ? -_health : -damage.RemovedHealth, -damage.RemovedShield, isForetold: _dragon.Model.IsPlayer || damage.IsLasting);

    private void HealReceived(int amount, int gained) => Change(health: gained);

    private void ShieldReceived(int difference) => Change(shield: difference);

    private void OnSpiritChanged(int difference) => Change(spirit: difference);

    private void SpiritSpent() => Change(spirit: -MaxSpirit);

    /// <param name="isForetold">Whether the health was shown to be at stake. That of an enemy is only by what harms it turn by turn.</param>
    private void Change(int health = 0, int shield = 0, int spirit = 0, bool isForetold = true)
    {
        _health += health;
        _shield += shield;
        _spirit += spirit;
        Move(_shieldSlider, _dragon.IsDown ? 0 : _shield);

        // A blow is seen to go through the shield first. One that fells the dragon has no time for that.
        Move(_healthSlider, _health, shield < 0 && _health > 0 ? _shieldSlider.TimeLeft : 0, isForetold);
        Move(_spiritSlider, _dragon.IsDown ? 0 : _spirit);
        (_dragon.Health, _dragon.Shield) = (Health, Shield);
        if (IsSpiritFull != (MaxSpirit > 0 && Spirit >= MaxSpirit))
        {
            IsSpiritFull = !IsSpiritFull;
            (IsSpiritFull ? _dragon.EventBus.SpiritMaxed : _dragon.EventBus.SpiritUnmaxed).Invoke();
        }
    }
}
