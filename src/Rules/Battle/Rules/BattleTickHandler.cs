using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>Lets effects run down at fixed points of the turn, in the order in which they were registered.</summary>
public sealed class BattleTickHandler
{
    private const int TickTypeCount = 6;

    private readonly List<ITickable>?[] _effects = new List<ITickable>?[TickTypeCount];

    /// <summary>Effects without a duration have nothing to run down.</summary>
    public void RegisterEffectForTick(ITickable effect, AbilityEffectTickType tickType)
    {
        if (effect.Duration > 0)
        {
            (_effects[(int)tickType] ??= []).Add(effect);
        }
    }

    public void RegisterEffectsForTick(List<ITickable> effects, AbilityEffectTickType tickType)
    {
        foreach (var effect in effects)
        {
            RegisterEffectForTick(effect, tickType);
        }
    }

    /// <summary>Ticks what is registered now; what registers meanwhile waits for the next time.</summary>
    public BattleAction? TriggerTick(AbilityEffectTickType tickType)
    {
        if (_effects[(int)tickType] is not { Count: > 0 } effects)
        {
            return null;
        }

        using var actions = ListPool.GetList<BattleAction>();
        using var finished = ListPool.GetList<int>();
        var count = effects.Count;
        for (var i = 0; i < count; i++)
        {
            actions.AddIfNotNull(effects[i].Tick(out var unregister));
            if (unregister)
            {
                finished.Add(i);
            }
        }

        for (var i = finished.Count - 1; i >= 0; i--)
        {
            effects.RemoveAt(finished[i]);
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }
}
