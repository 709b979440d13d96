using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>What shows an effect that sits on the board.</summary>
public interface IBoardEffectView
{
    void DiminishEffect(int durabilityRemoved, int totalDurability);

    /// <summary>Shows the durability at once and silently.</summary>
    void ForceEffectState(int durabilityRemoved, int totalDurability);

    void DestroyEffect(Action onDone);

    /// <summary>The effect ran out.</summary>
    void ExpireEffect();

    void OnTrigger(TriggerType trigger);

    void OnToggled(bool isActive);

    /// <summary>The view stays where it is from now on, whatever becomes of its tile.</summary>
    void RemoveTransformTracking();
}
