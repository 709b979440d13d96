using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>What the effect is made of. Behaviours can be locked, and taken out one by one.</content>
public sealed partial class EffectLogic
{
    public IBehaviourLogic[] GetBehaviours(bool filterLocked) => filterLocked ? _unlockedBehaviours : _behaviours;

    /// <summary>Brings the unlocked behaviours up to date.</summary>
    public void UpdateBehavioursCache() => _unlockedBehaviours = Array.Exists(_behaviours, static behaviour => behaviour.IsLocked)
        ? Array.FindAll(_behaviours, static behaviour => !behaviour.IsLocked)
        : _behaviours;

    /// <summary>The first unlocked behaviour of the class or of one derived from it, while the effect lasts.</summary>
    public T? GetBehaviour<T>()
        where T : class, IBehaviourLogic
    {
        if (!Model.Expired)
        {
            foreach (var behaviour in _unlockedBehaviours)
            {
                if (behaviour is T found)
                {
                    return found;
                }
            }
        }

        return null;
    }

    /// <summary>The first unlocked behaviour of exactly the class, while the effect lasts.</summary>
    public IBehaviourLogic? GetBehaviour(Type exactType)
    {
        if (!Model.Expired)
        {
            foreach (var behaviour in _unlockedBehaviours)
            {
                if (behaviour.GetType() == exactType)
                {
                    return behaviour;
                }
            }
        }

        return null;
    }

    /// <summary>Takes a behaviour out. An effect with nothing left but its own wear ends, unless told otherwise.</summary>
    public BattleAction? RemoveBehaviour(Type exactType, bool skipEnd)
    {
        using var actions = ListPool.GetList<BattleAction>();
        if (GetBehaviour(exactType) is { } behaviour)
        {
            actions.AddStep(behaviour.GetDoneAction());
            _behaviours = Array.FindAll(_behaviours, remaining => remaining != behaviour);
            UpdateBehavioursCache();
        }

        if (!skipEnd && Array.TrueForAll(_unlockedBehaviours, static remaining => remaining is DiminishEffectBehaviour))
        {
            actions.AddStep(EndEffect(unregisterEndSelf: false));
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>What takes the traces of the behaviours away, for a dragon that drops the effect itself.</summary>
    public BattleAction? GetRemoveActions()
    {
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var behaviour in _unlockedBehaviours)
        {
            actions.AddStep(behaviour.GetDoneAction());
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }
}
