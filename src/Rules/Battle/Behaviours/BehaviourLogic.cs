using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>One action that an effect carries.</summary>
public interface IBehaviourLogic
{
    IBehaviourModel BaseModel { get; }

    EffectLogic ParentEffect { get; }

    bool IsLocked { get; }

    /// <summary>Called once by the effect that the behaviour is built for.</summary>
    void InitializeParentEffect(EffectLogic parentEffect);

    /// <summary>A trigger has come that the behaviour listens to.</summary>
    BattleAction? Apply();

    /// <summary>Takes back what the behaviour put on the screen.</summary>
    BattleAction? GetDoneAction();

    /// <summary>The effect is over.</summary>
    BattleAction? OnEffectCompleted();

    IBehaviourLogic DeepCopy();
}

/// <summary>The live half of a behaviour.</summary>
public abstract class BehaviourLogic<TModel>(TModel model) : IBehaviourLogic
    where TModel : IBehaviourModel
{
    private EffectLogic? _parentEffect;

    public TModel Model => model;

    public IBehaviourModel BaseModel => model;

    public EffectLogic ParentEffect =>
        _parentEffect ?? throw new InvalidOperationException($"{GetType().Name} was used before it belonged to an effect.");

    public bool IsLocked => model.IsLocked;

    /// <summary>How often one trigger applies the behaviour.</summary>
    protected virtual int ApplyCount => 1;

    protected BattleDragonModel Caster => ParentEffect.Model.Caster;

    protected BattleManager Battle => Caster.Battle;

    public void InitializeParentEffect(EffectLogic parentEffect) => _parentEffect = parentEffect;

    public BattleAction? Apply()
    {
        var onlyIn = model.BehaviourData.TriggerTurn;
        if (onlyIn != TurnRestriction.Any && onlyIn != Battle.CurrentTurnPhase)
        {
            return null;
        }

        if (ApplyCount == 1)
        {
            return OnApply();
        }

        using var actions = ListPool.GetList<BattleAction>();
        for (var i = 0; i < ApplyCount; i++)
        {
            actions.AddIfNotNull(OnApply());
        }

        return BattleAction.ConsolidateToChain(actions, canSoftComplete: true);
    }

    public virtual BattleAction? GetDoneAction() => null;

    public virtual BattleAction? OnEffectCompleted() => null;

    public abstract IBehaviourLogic DeepCopy();

    protected abstract BattleAction? OnApply();

    protected static TModel CopyOf(TModel original) => (TModel)original.DeepCopy();
}
