using Kelvar.Data;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>The state of one battle beside its board: the generator of the rules, the outcome, and the last snapshot of every dragon.</summary>
public sealed class BattleInstanceData(Random battleRandom)
{
    /// <summary>Shared by rules, dragons and abilities.</summary>
    public Random BattleRandom => battleRandom;

    /// <summary>The outcome, known when it is decided, not when it is shown. The first one counts.</summary>
    public BattleGameState CurrentState { get; private set; } = BattleGameState.Invalid;

    /// <summary>Damage dealt to alphas when the battle ended.</summary>
    public int CurrentAlphaDamage { get; private set; }

    public List<DragonState> PlayerDragonStates { get; } = [];

    public List<DragonState> EnemyDragonStates { get; } = [];

    public bool IsOver => CurrentState is BattleGameState.Won or BattleGameState.Lost;

    /// <summary>The battle begins, or goes on after a continue.</summary>
    public void Begin() => CurrentState = BattleGameState.Started;

    /// <summary>The battle has been left.</summary>
    public void Invalidate() => CurrentState = BattleGameState.Invalid;

    public void End(bool isVictory, int alphaDamage)
    {
        if (!IsOver)
        {
            CurrentState = isVictory ? BattleGameState.Won : BattleGameState.Lost;
            CurrentAlphaDamage = alphaDamage;
        }
    }

    public void UpdatePlayerState(List<BattleDragonModel> dragonModels) => UpdateDragonStates(PlayerDragonStates, dragonModels);

    public void UpdateEnemyState(List<BattleDragonModel> dragonModels) => UpdateDragonStates(EnemyDragonStates, dragonModels);

    private static void UpdateDragonStates(List<DragonState> stateList, List<BattleDragonModel> dragonModels)
    {
        stateList.Clear();
        foreach (var dragon in dragonModels)
        {
            var state = new DragonState
            {
                Stamina = dragon.Stamina,
                Shield = dragon.Shield,
                Spirit = dragon.Spirit,
                TurnCount = dragon.CurrentAttackCountdown,
            };
            if (dragon.ActiveEffects.Count > 0)
            {
                state.BuffsList = GetBuffs(dragon);
            }

            stateList.Add(state);
        }
    }

    private static List<int> GetBuffs(BattleDragonModel dragon) =>
    [
        .. dragon.ActiveEffects.SelectMany(effect => effect.GetBehaviours(filterLocked: false))
            .OfType<DragonBehaviourLogic>()
            .Select(behaviour => (int)behaviour.Model.LogicType),
    ];
}
