using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>A behaviour that acts on dragons.</summary>
public abstract class DragonBehaviourLogic(DragonBehaviourModel model) : BehaviourLogic<DragonBehaviourModel>(model)
{
    private readonly List<BattleDragonModel> _behaviourRecipients = [];

    /// <summary>In turns.</summary>
    public int Duration => Math.Max(ParentEffect.Duration, 0);

    public bool IsOvertimeEffect => Duration > 0;

    /// <summary>Whether its dragon shows that it is there. What acts once and is over has no icon.</summary>
    public bool HasIcon => Model.LogicType switch
    {
        DragonBehaviourType.Heal or DragonBehaviourType.SpiritUp or DragonBehaviourType.SpiritDown => IsOvertimeEffect,
        DragonBehaviourType.Damage or DragonBehaviourType.Drain or DragonBehaviourType.Endurance or DragonBehaviourType.Revitalize
            or DragonBehaviourType.Cleanse or DragonBehaviourType.Purge or DragonBehaviourType.Steal or DragonBehaviourType.ShieldBuster
            or DragonBehaviourType.AllForOne or DragonBehaviourType.Multihit => false,
        _ => true,
    };

    /// <summary>Applying it changes no number: it only remembers or watches dragons.</summary>
    internal virtual bool OnlyLinks => false;

    internal BattleAction? Link(BattleDragonModel bearer) => OnApply(bearer);

    /// <summary>The effect arrives at a dragon.</summary>
    public BattleAction? OnLaunch(BattleDragonModel target)
    {
        if (!_behaviourRecipients.Contains(target))
        {
            _behaviourRecipients.Add(target);
        }

        return GetLaunchAction();
    }

    public override BattleAction? GetDoneAction()
    {
        var removeIcons = GetRemoveIconAction();
        OnDoneAction();
        return removeIcons;
    }

    protected sealed override BattleAction? OnApply()
    {
        AddRecipients();
        var needsSpots = IsEnemyReviving();
        using var recipients = _behaviourRecipients.ToPooledList();
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var recipient in recipients)
        {
            if (needsSpots && Battle.BattleSystem.GetAvailableSpotsCount() == 0)
            {
                break;
            }

            actions.AddIfNotNull(OnApply(recipient));
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    protected abstract BattleAction? OnApply(BattleDragonModel target);

    /// <summary>What is shown when the effect arrives.</summary>
    protected virtual BattleAction? GetLaunchAction() =>
        ParentEffect.DragonRecipient is { } dragon ? new LaunchDragonVfxBattleAction(dragon, Model.LogicType) : null;

    /// <summary>Undoes what the behaviour set up, each time the effect ends or drops it.</summary>
    protected virtual void OnDoneAction()
    {
    }

    protected BattleAction? GetAddIconAction()
    {
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var recipient in _behaviourRecipients)
        {
            actions.Add(new AddEffectIconBattleAction(recipient, this));
            Battle.Logs?.LogAddEffect.Invoke(this);
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>The usual picture of a strength gained or lost.</summary>
    protected BattleAction? GetSingleDebuffAction(bool includeIcon)
    {
        if (ParentEffect.DragonRecipient is not { } dragon)
        {
            return null;
        }

        var group = new BattleActionGroup(canSoftComplete: true);
        group.Add(new PlayBuffBackgroundVfxBattleAction(dragon, Model.LogicType));
        group.Add(new PlayBuffOneEffectBattleAction(dragon, Model.LogicType, 0));
        group.Add(includeIcon ? GetAddIconAction() : null);
        return group;
    }

    private BattleAction? GetRemoveIconAction()
    {
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var recipient in _behaviourRecipients)
        {
            actions.Add(new RemoveEffectIconBattleAction(recipient, this));
            Battle.Logs?.LogRemoveEffect.Invoke(this);
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>The bearer of the effect once, or whom the behaviour's own target type reaches: these are added at every application.</summary>
    private void AddRecipients()
    {
        if (Model.SpecificData.Target != DragonTargetType.EffectTarget)
        {
            var parameters = Battle.GetStandardEnvironmentParameters(Caster.IsPlayer);
            using var targets = Battle.AbilityHandler.ProcessTargets(Model.SpecificData.Target, Caster, parameters);
            _behaviourRecipients.AddRange(targets);
        }
        else if (ParentEffect.DragonRecipient is { } bearer && !_behaviourRecipients.Contains(bearer))
        {
            _behaviourRecipients.Add(bearer);
        }
    }

    /// <summary>In the arena the enemies cannot revive more dragons than there are places for.</summary>
    private bool IsEnemyReviving() =>
        Model.LogicType == DragonBehaviourType.Revitalize && !Caster.IsPlayer && Battle.Type.IsPvpBattleType();
}
