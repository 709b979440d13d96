/*
 * Runs a battle as a sequence of waves, building the next one when no active enemy is left.
 * CheckActiveEnemies either wins on the last wave or raises Rules.CurrentWave and passes it to
 * CreateNewWave, which also builds the first wave. The module holds no changing state of its own:
 * the enemies and the wave number live in Rules, and the waves come from Battle.Model, which must
 * have them before CreateInitialWave.
 */
using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>Spawns the waves of a battle one after the other.</summary>
public sealed class PveSpawnModule(BattleManager battle) : BattleSpawnModule(battle)
{
    private const int LargestCountdown = 4;

    /// <summary>Turns before the first attack, by position. A wave led by more than minions gives the player time.</summary>
    private static readonly int[] MinionCountdowns = [1, 2, 3, 4];
    private static readonly int[] LeaderCountdowns = [2, 3, 4, 2];

    public override BattleAction CreateInitialWave() => CreateNewWave(0);

    public override BattleAction? CheckActiveEnemies(out bool hasChanged, out bool breaksFlow)
    {
        breaksFlow = false;
        hasChanged = !HasEnemiesLeft();
        if (!hasChanged)
        {
            return null;
        }

        // Tested before CurrentWave is raised, so no wave is requested past the last one.
        if (Rules.IsLastWave)
        {
            breaksFlow = true;
            return Win();
        }

        Rules.CurrentWave++;
        return CreateNewWave(Rules.CurrentWave);
    }

    public override bool HasEnemiesLeft() => Rules.ActiveEnemyDragons.Count > 0;

    public override int GetAvailableSpotsCount() => Rules.AllEnemyDragons.Count;

    private BattleAction CreateNewWave(int waveIndex)
    {
        Rules.DismissEnemies();
        using var effectActions = ListPool.GetList<BattleAction>();
        // The list is complete before the loop starts, so the countdowns are drawn and an alpha's
        // immunity is made before any dragon of the wave is added to Rules.
        foreach (var dragon in CreateWaveDragons(waveIndex, effectActions))
        {
            Rules.ConnectEnemy(dragon);
            dragon.EventBus.Revived.Connect(Rules.DragonRevived);
            Rules.AddEnemy(dragon);
        }

        Battle.Logs?.LogNewWave.Invoke(waveIndex);
        Rules.TrackedDataStats.RegisterNewWave(Rules.CurrentTurn);
        Battle.EventBus.WaveCompleted.Invoke();
        var chain = new BattleActionChain(canSoftComplete: false);
        chain.Add(new SpawnWaveBattleAction(waveIndex, [.. Rules.AllEnemyDragons]));
        chain.Add(BattleAction.ConsolidateToGroup(effectActions, canSoftComplete: false));
        return chain;
    }

    /// <summary>Dragons are made one by one: each may draw before the next one does.</summary>
    private List<BattleDragonModel> CreateWaveDragons(int waveIndex, List<BattleAction> effectActions)
    {
        var wave = Battle.Model.GetWaveData(waveIndex).Dragons;
        var hasLeader = wave.Exists(static data => data.Type is not (CharacterType.Minion or CharacterType.Weakling));
        var countdowns = hasLeader ? LeaderCountdowns : MinionCountdowns;
        var dragons = new List<BattleDragonModel>(wave.Count);
        foreach (var data in wave)
        {
            var isAlpha = data.Data.Species.IsAlphaSpecies();
            // An alpha gets 1 but still uses up a place: with a leader in the wave, the dragon
            // after an alpha at index 0 reads index 1 and gets 3. From the fifth place on the
            // countdown is drawn, 3 to 4 with a leader and 1 to 4 without.
            var countdown = isAlpha ? 1
                : dragons.Count < countdowns.Length ? countdowns[dragons.Count]
                : Battle.Rng.Next(hasLeader ? 3 : 1, LargestCountdown + 1);
            var dragon = new BattleDragonModel(data, isPlayer: false, Battle, GetInitialDamage(data, isAlpha), countdown);
            dragons.Add(dragon);
            if (isAlpha)
            {
                MakeImmune(dragon, effectActions);
            }
        }

        return dragons;
    }

    /// <summary>An alpha keeps the damage of earlier battles.</summary>
    private int GetInitialDamage(BattleDragonData data, bool isAlpha) =>
        isAlpha && Battle.Type.IsAlpha() && data.InitialDamage <= 0
            ? Battle.Model.SetupInfo.AlphaDamageDealt
            : Math.Max(data.InitialDamage, 0);

    /// <summary>
    /// The effect answers to an ability cast, so it is triggered by hand right after the alpha
    /// gains it, instead of waiting for a cast.
    /// </summary>
    private static void MakeImmune(BattleDragonModel alpha, List<BattleAction> actions)
    {
        var effect = BattleUtil.CreateEffectLogic(
            "drg_" + alpha.DragonId,
            alpha,
            new EffectParameters(AbilityContextType.Dragon, TriggerType.AbilityCast, Duration: 1, TrackExpire: true),
            [new DragonBehaviourParameters(DragonBehaviourType.Immunity, DragonTargetType.Self, TriggerType.AbilityCast)],
            []);
        actions.AddIfNotNull(alpha.GainEffect(effect, out _));
        actions.AddIfNotNull(effect.OnTrigger(TriggerType.AbilityCast, skipAgeCheck: true));
    }
}
