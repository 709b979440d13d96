/*
 * Switches the effects on a board tile on and off. The state lives in each ToggleBoardBehaviour,
 * which is also the behaviour that flips; the other two only set it. All three walk the tile's
 * effects and call BoardToggles: Switch changes the state, Announce shows it and fires the
 * trigger, and CheckAllOff follows where something may have gone off.
 */
using Kelvar.Data;
using Kelvar.Match3;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>Something on a tile that can be on or off. Applied, it flips everything that can be switched on its tile.</summary>
public sealed class ToggleBoardBehaviour(BoardBehaviourModel model) : BoardBehaviourLogic(model)
{
    /// <summary>
    /// A new toggle starts switched on, and a deep copy takes over the present state.
    /// </summary>
    public bool ToggleStateActive { get; set; } = true;

    public override IBehaviourLogic DeepCopy() => new ToggleBoardBehaviour(CopyOf(Model)) { ToggleStateActive = ToggleStateActive };

    protected override BattleAction? OnApply(IKelvarTile tileTarget)
    {
        using var actions = ListPool.GetList<BattleAction>();
        // The triggers can change the list during the walk. The count taken here keeps effects
        // added at the end from being flipped as well, and the second bound stops the walk if the
        // list has shrunk.
        var count = tileTarget.ActiveEffects.Count;
        for (var i = 0; i < count && i < tileTarget.ActiveEffects.Count; i++)
        {
            var effect = tileTarget.ActiveEffects[i];
            var isSwitchedOn = BoardToggles.Switch(effect, static isOn => !isOn);
            BoardToggles.Announce(effect, isSwitchedOn, actions);
            actions.AddIfNotNull(BoardToggles.CheckAllOff(effect));
        }

        return BattleAction.ConsolidateToChain(actions, canSoftComplete: false);
    }
}

/// <summary>Switches everything on its tile on.</summary>
public sealed class ToggleOnBoardBehaviour(BoardBehaviourModel model) : BoardBehaviourLogic(model)
{
    public override IBehaviourLogic DeepCopy() => new ToggleOnBoardBehaviour(CopyOf(Model));

    protected override BattleAction? OnApply(IKelvarTile tileTarget)
    {
        using var actions = ListPool.GetList<BattleAction>();
        // Walks a copy, so the triggers may add or remove effects meanwhile. CheckAllOff is not
        // needed, because switching on cannot turn the last toggle off.
        using var effects = tileTarget.ActiveEffects.ToPooledList();
        foreach (var effect in effects)
        {
            BoardToggles.Switch(effect, static _ => true);
            BoardToggles.Announce(effect, isSwitchedOn: true, actions);
        }

        return BattleAction.ConsolidateToChain(actions, canSoftComplete: false);
    }
}

/// <summary>Switches everything on its tile off.</summary>
public sealed class ToggleOffBoardBehaviour(BoardBehaviourModel model) : BoardBehaviourLogic(model)
{
    public override IBehaviourLogic DeepCopy() => new ToggleOffBoardBehaviour(CopyOf(Model));

    protected override BattleAction? OnApply(IKelvarTile tileTarget)
    {
        using var actions = ListPool.GetList<BattleAction>();
        using var effects = tileTarget.ActiveEffects.ToPooledList();
        foreach (var effect in effects)
        {
            BoardToggles.Switch(effect, static _ => false);
            // The state is given outright, since Switch would report an effect without a toggle as
            // on.
            BoardToggles.Announce(effect, isSwitchedOn: false, actions);
            actions.AddIfNotNull(BoardToggles.CheckAllOff(effect));
        }

        return BattleAction.ConsolidateToChain(actions, canSoftComplete: false);
    }
}

/// <summary>What the three switches have in common.</summary>
internal static class BoardToggles
{
    /// <summary>Changes every toggle of the effect and gives the state of the last one; without a toggle the effect counts as on.</summary>
    public static bool Switch(EffectLogic effect, Func<bool, bool> change)
    {
        var isSwitchedOn = true;
        foreach (var behaviour in effect.GetBehaviours(filterLocked: true))
        {
            if (behaviour is ToggleBoardBehaviour toggle)
            {
                // The last toggle decides the result: flipping one that is on and then one that is
                // off gives on.
                isSwitchedOn = toggle.ToggleStateActive = change(toggle.ToggleStateActive);
            }
        }

        return isSwitchedOn;
    }

    /// <summary>
    /// The view action goes in before the actions of the trigger, so the switch is shown ahead of
    /// its consequences. It also runs when the state was the same before.
    /// </summary>
    public static void Announce(EffectLogic effect, bool isSwitchedOn, List<BattleAction> actions)
    {
        effect.Model.Caster.Battle.BattleSystem.NoteChange();
        actions.Add(new ToggleBoardViewBattleAction(effect, isSwitchedOn));
        var trigger = isSwitchedOn ? TriggerType.SingleToggleOn : TriggerType.SingleToggleOff;
        actions.AddIfNotNull(effect.OnTrigger(trigger, skipAgeCheck: false));
    }

    /// <summary>
    /// The effect only supplies its caster; the question is put for that caster's whole side. Null
    /// means that there is nothing to add.
    /// </summary>
    public static BattleAction? CheckAllOff(EffectLogic effect)
    {
        var caster = effect.Model.Caster;
        return caster.Battle.AbilityHandler.AttemptToggleOffTrigger(caster.Battle.GetStandardEnvironmentParameters(caster.IsPlayer));
    }
}
