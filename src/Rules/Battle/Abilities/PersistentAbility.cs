using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>An ability at work: its effects on the field, and the templates that its triggers make new ones from.</summary>
public sealed class PersistentAbility(BattleAbility source, IReadOnlyList<EffectModel> templates, string debugId)
{
    private readonly List<EffectLogic> _activeEffects = [];

    public BattleAbility Source => source;

    public BattleDragonModel Caster => source.Caster;

    public IReadOnlyList<EffectModel> EffectModelTemplates => templates;

    /// <summary>In the order in which they were added.</summary>
    public List<EffectLogic> ActiveEffects => _activeEffects;

    /// <summary>Whom the first effect on dragons reached since the last reset, and what that caused: it is shown as the ability's hit.</summary>
    public List<BattleDragonModel>? FirstDragonTargets { get; set; }

    public List<BattleAction> FirstDragonEffectActions { get; } = [];

    /// <summary>The same for the first effect on the board.</summary>
    public List<CellCoord>? FirstBoardTargets { get; set; }

    public List<BattleAction> FirstBoardEffectActions { get; } = [];

    public string DebugId => debugId;

    /// <summary>Its last tracked effect has ended, and so has the ability.</summary>
    public bool ToRemoveFlag { get; private set; }

    public bool IsActive => _activeEffects.Count > 0 && !ToRemoveFlag;

    public void ResetFirsts()
    {
        FirstDragonTargets = null;
        FirstDragonEffectActions.Clear();
        FirstBoardTargets = null;
        FirstBoardEffectActions.Clear();
    }

    /// <summary>Follows the effect until it is done; one that has expired already is not followed.</summary>
    public void AddNewEffectObject(EffectLogic effect)
    {
        if (!effect.Model.Expired)
        {
            effect.EffectDoneFactory.Register(RemoveObject);
            _activeEffects.Add(effect);
        }
    }

    public BattleAction? RemoveAllEffectObjects()
    {
        using var effects = _activeEffects.ToPooledList();
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var effect in effects)
        {
            actions.AddIfNotNull(effect.DeleteEffect());
        }

        _activeEffects.Clear();
        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>An effect is done. When it was the last one that counts, the ability ends with all its effects.</summary>
    private BattleAction? RemoveObject(EffectLogic effect)
    {
        if (!_activeEffects.Remove(effect) || !effect.Model.Data.TrackExpire || IsAnyTrackedEffectLeft())
        {
            return null;
        }

        ToRemoveFlag = true;
        return RemoveAllEffectObjects();
    }

    private bool IsAnyTrackedEffectLeft()
    {
        foreach (var effect in _activeEffects)
        {
            if (effect.Model.Data.TrackExpire && !effect.Model.Expired)
            {
                return true;
            }
        }

        return false;
    }
}
