using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>Builders of steps that are asked later, when what they show has come about.</summary>
public sealed class BattleActionFactory<T>
{
    private readonly List<Func<T, BattleAction?>> _factories = [];

    public void Register(Func<T, BattleAction?> factory) => _factories.Add(factory);

    /// <summary>Withdraws the first registration of the builder and tells whether there was one.</summary>
    public bool Unregister(Func<T, BattleAction?> factory) => _factories.Remove(factory);

    /// <summary>Asks every builder, which may register and withdraw others meanwhile. Clearing makes it the last time for them.</summary>
    public BattleAction? InvokeToGroup(T argument, bool canSoftComplete, bool clear)
    {
        if (_factories.Count == 0)
        {
            return null;
        }

        using var factories = _factories.ToPooledList();
        if (clear)
        {
            _factories.Clear();
        }

        using var actions = ListPool.GetList<BattleAction>();
        foreach (var factory in factories)
        {
            actions.AddIfNotNull(factory(argument));
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete);
    }
}

/// <summary>How lists of steps are filled.</summary>
internal static class StepListExtensions
{
    /// <summary>Appends the step, if there is one. Whether there is says nothing about what has happened.</summary>
    public static void AddIfNotNull(this List<BattleAction> actions, BattleAction? action)
    {
        if (action is not null && !BattleAction.IsUnseen)
        {
            actions.Add(action);
        }
    }
}
