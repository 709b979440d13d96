using Kelvar.Data;
using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>One live effect, on a dragon or on a cell of the board. Its behaviours do the work when a trigger reaches it.</summary>
public sealed class EffectLogic : ITickable, IBoardViewProvider
{
    // Replaced when they change, never written to: a trigger that is running keeps those that it began with.
    private IBehaviourLogic[] _behaviours;
    private IBehaviourLogic[] _unlockedBehaviours = [];
    private CellCoord _boardRecipientCoordinates;

    public EffectLogic(EffectModel model, List<IBehaviourLogic> behaviours)
    {
        Model = model;
        TracksTile = model.Data.TrackTile;
        _behaviours = [.. behaviours];
        foreach (var behaviour in _behaviours)
        {
            behaviour.InitializeParentEffect(this);
        }

        UpdateBehavioursCache();
    }

    public EffectModel Model { get; }

    /// <summary>The effect has received its cast once; it never does again.</summary>
    public bool CastTriggerFlag { get; set; }

    public EffectVisualType EffectVisualFlag { get; init; }

    public BattleDragonModel? DragonRecipient { get; set; }

    /// <summary>The cell the effect sits on. Only effects that follow their tile can be moved.</summary>
    public CellCoord BoardRecipientCoordinates
    {
        get => _boardRecipientCoordinates;
        set => _boardRecipientCoordinates = TracksTile ? value : _boardRecipientCoordinates;
    }

    public bool TracksTile { get; private set; }

    /// <summary>The tile of the effect is gone; the tile that takes its place will carry it.</summary>
    public bool IsOrphaned { get; set; }

    /// <summary>Asked once, when the effect is done.</summary>
    public BattleActionFactory<EffectLogic> EffectDoneFactory { get; } = new();

    public IBoardEffectView? EffectView { get; private set; }

    /// <summary>For the screen only. An arrival that would be shown after the end isn't shown any more.</summary>
    public bool IsEndShown { get; private set; }

    public int Duration => Model.Duration;

    private BattleSystem Rules => Model.Caster.Battle.BattleSystem;

    /// <summary>A live effect made from a template, which stays as it is.</summary>
    public static EffectLogic FromModel(EffectModel template)
    {
        var model = template.DeepCopy();
        using var behaviours = ListPool.GetList<IBehaviourLogic>();
        foreach (var behaviourModel in model.BehaviourModels)
        {
            if (BattleUtil.CreateBehaviour(behaviourModel, model) is { } behaviour)
            {
                behaviours.Add(behaviour);
            }
        }

        return new EffectLogic(model, behaviours);
    }

    public void InitializeBoardCoordinates(CellCoord coordinates) => _boardRecipientCoordinates = coordinates;

    public void SetEffectView(IBoardEffectView view) => EffectView = view;

    /// <summary>The effect stays in its cell while its tile leaves.</summary>
    public void Orphan()
    {
        IsOrphaned = true;
        TracksTile = false;
        EffectView?.RemoveTransformTracking();
    }

    /// <summary>Whether a projectile from the cell cannot pass: the effect stands in its column, on its way up.</summary>
    public bool IsBlockingProjectile(int x, int y) =>
        Model.Data.BlockProjectile && x == BoardRecipientCoordinates.x && y >= BoardRecipientCoordinates.y;

    /// <summary>An effect of its own with the same cell. It starts afresh and belongs to nobody yet.</summary>
    public EffectLogic DeepCopy()
    {
        using var behaviours = ListPool.GetList<IBehaviourLogic>();
        foreach (var behaviour in _behaviours)
        {
            behaviours.Add(behaviour.DeepCopy());
        }

        var copy = new EffectLogic(Model.DeepCopy(), behaviours) { CastTriggerFlag = CastTriggerFlag };
        copy.InitializeBoardCoordinates(BoardRecipientCoordinates);
        return copy;
    }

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
    /// <param name="loss">None when the dragon has the same again.</param>
    public BattleAction? RemoveBehaviour(Type exactType, bool skipEnd, EffectLoss? loss)
    {
        using var actions = ListPool.GetList<BattleAction>();
        if (GetBehaviour(exactType) is { } behaviour)
        {
            Rules.NoteChange();
            actions.AddIfNotNull(loss is { } reason ? TellLoss(behaviour, reason) : null);
            actions.AddIfNotNull(behaviour.GetDoneAction());
            _behaviours = Array.FindAll(_behaviours, remaining => remaining != behaviour);
            UpdateBehavioursCache();
        }

        if (!skipEnd && Array.TrueForAll(_unlockedBehaviours, static remaining => remaining is DiminishEffectBehaviour))
        {
            actions.AddIfNotNull(EndEffect(unregisterEndSelf: false));
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>What takes the traces of the behaviours away, for a dragon that drops the effect itself.</summary>
    public BattleAction? GetRemoveActions()
    {
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var behaviour in _unlockedBehaviours)
        {
            actions.AddIfNotNull(behaviour.GetDoneAction());
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    public BattleAction? DiminishAndExpire(int diminishAmount)
    {
        var wasExpired = Model.Expired;
        Model.Diminish(diminishAmount);
        Rules.NoteChange();
        using var actions = ListPool.GetList<BattleAction>();
        actions.Add(new DiminishBoardEffectBattleAction(this, Model.DurationRemoved, Duration));
        if (!wasExpired && Model.NaturalExpired)
        {
            actions.AddIfNotNull(DirectTrigger(TriggerType.AgeExpiration, skipAgeCheck: true));
        }

        return BattleAction.ConsolidateToChain(actions, canSoftComplete: true);
    }

    /// <summary>Takes the effect off its dragon before its time.</summary>
    public BattleAction? EndEarly(EffectLoss reason)
    {
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var behaviour in _unlockedBehaviours)
        {
            actions.AddIfNotNull(TellLoss(behaviour, reason));
        }

        actions.AddIfNotNull(EndEffect(unregisterEndSelf: false));
        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>Ends the effect before its time. Without the view's own ending, the caller shows another one.</summary>
    public BattleAction? EndEffect(bool unregisterEndSelf)
    {
        Model.ExpireState = EffectModel.ExpiryStatus.Disarmed;
        if (unregisterEndSelf)
        {
            EffectDoneFactory.Unregister(EndView);
        }

        return Done();
    }

    public BattleAction? DeleteEffect()
    {
        Model.ExpireState = EffectModel.ExpiryStatus.Deleted;
        return Done();
    }

    /// <summary>What goes off on the board is seen before anybody feels it. Otherwise nobody could tell what has hurt him.</summary>
    private BattleActionChain? FollowBlast(BattleAction? deed)
    {
        if (deed is null)
        {
            return null;
        }

        var chain = new BattleActionChain(canSoftComplete: false);
        chain.Add(new DelayBattleAction(Model.Caster.Battle.Timings.BlastDelay));
        chain.Add(deed);
        return chain;
    }

    private LoseEffectBattleAction? TellLoss(IBehaviourLogic behaviour, EffectLoss reason) =>
        DragonRecipient is { } dragon && behaviour is DragonBehaviourLogic { HasIcon: true } lost ? new(dragon, lost.Model.LogicType, reason) : null;

    private BattleAction? Done()
    {
        Rules.NoteChange();
        using var actions = ListPool.GetList<BattleAction>();
        actions.AddIfNotNull(EffectDoneFactory.InvokeToGroup(this, canSoftComplete: false, clear: true));
        foreach (var behaviour in _unlockedBehaviours)
        {
            actions.AddIfNotNull(behaviour.GetDoneAction());
            actions.AddIfNotNull(behaviour.OnEffectCompleted());
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>The view is asked for when the step is played: an effect may end in the very turn that has yet to show its arrival.</summary>
    private DelegateBattleAction EndView(EffectLogic effect) => new(() =>
    {
        IsEndShown = true;
        EffectView?.ExpireEffect();
    });

    public BattleAction? Cast()
    {
        Model.RegisterTurnCast();
        return Launch();
    }

    /// <summary>Lets everything in the effect act that listens to the trigger.</summary>
    public BattleAction? DirectTrigger(TriggerType trigger, bool skipAgeCheck)
    {
        if (!skipAgeCheck && Duration != 0 && Model.Age < 1)
        {
            return null;
        }

        using var actions = ListPool.GetList<BattleAction>();
        var changesBefore = Rules.ChangeCount;
        foreach (var behaviour in _unlockedBehaviours)
        {
            if (Hears(behaviour, trigger))
            {
                var deed = behaviour.Apply();
                actions.AddIfNotNull(trigger == TriggerType.AgeExpiration && Model.Data.TargetType == AbilityContextType.Board ? FollowBlast(deed) : deed);
            }
        }

        if (Rules.ChangeCount != changesBefore)
        {
            actions.Add(new TriggerBoardViewBattleAction(this, trigger));
        }

        if (Model.Expired && trigger != TriggerType.AgeExpiration)
        {
            actions.AddIfNotNull(Done());
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>Fires a trigger at this effect the way the battle does: its ability reacts when this ends it.</summary>
    public BattleAction? OnTrigger(TriggerType trigger, bool skipAgeCheck) => OnTrigger(trigger, skipAgeCheck, out _);

    /// <param name="hasActed">Whether the trigger has changed anything, shown or not.</param>
    public BattleAction? OnTrigger(TriggerType trigger, bool skipAgeCheck, out bool hasActed)
    {
        var changesBefore = Rules.ChangeCount;
        var action = Model.Caster.Battle.ActivateEffectTrigger(this, trigger, skipAgeCheck);
        hasActed = Rules.ChangeCount != changesBefore;
        return action;
    }

    public BattleAction? Tick(out bool unregister)
    {
        unregister = Model.Expired;
        if (unregister)
        {
            return null;
        }

        var action = OnTrigger(TriggerType.NewTurnTick, skipAgeCheck: false);
        unregister = Model.Expired;
        return action;
    }

    /// <summary>For an effect that was made again from a state: ties it to its dragons, without letting it act a second time.</summary>
    internal BattleAction? RestoreLinks()
    {
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var behaviour in _unlockedBehaviours)
        {
            if (DragonRecipient is { } bearer && behaviour is DragonBehaviourLogic { OnlyLinks: true } linking)
            {
                actions.AddIfNotNull(linking.Link(bearer));
            }
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    private BattleAction? Launch()
    {
        if (Model.Data.TargetType is AbilityContextType.Board or AbilityContextType.Effect)
        {
            EffectDoneFactory.Register(EndView);
            return new LaunchBehaviourVfxBattleAction(this);
        }

        using var actions = ListPool.GetList<BattleAction>();
        foreach (var behaviour in _unlockedBehaviours)
        {
            if (behaviour is DragonBehaviourLogic dragonBehaviour && DragonRecipient is { } recipient)
            {
                actions.AddIfNotNull(dragonBehaviour.OnLaunch(recipient));
            }
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    private bool Hears(IBehaviourLogic behaviour, TriggerType trigger)
    {
        var own = behaviour.BaseModel.Trigger;
        if (own != trigger && !own.ActivatesOn(trigger))
        {
            return false;
        }

        return trigger switch
        {
            TriggerType.AgeEquals => Model.Age == (int)behaviour.BaseModel.TriggerInputAmount,
            TriggerType.NewTurnTick when own == TriggerType.CastAndTick => Model.Age >= 1,
            _ => true,
        };
    }
}
