using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>
/// The rules of one battle. Every operation changes the battle at once and gives back what there is to show of it, if anything.
/// </summary>
public sealed partial class BattleSystem
{
    public const int GridWidth = 7;
    public const int GridHeight = 5;

    private readonly BattleManager _battle;
    private readonly BattleSpawnModule _battleSpawnModule;
    private readonly BattleTickHandler _tickHandler = new();
    private readonly List<BattleDragonModel>?[] _playerDragonMap = new List<BattleDragonModel>?[Enum.GetValues<TileColor>().Length - 1];
    private readonly List<BattleAction> _stepsOfEvents = [];

    public BattleSystem(BattleManager battle)
    {
        _battle = battle;
        _battleSpawnModule = battle.Type.IsPvpBattleType() ? new PvpSpawnModule(battle) : new PveSpawnModule(battle);
        ComboSystem = new BattleComboSystem(battle.Content.BattleConfig.ComboCurve);
        TurnsRemaining = battle.Content.AlphaConfig.TotalMatchTurns;
        AlphaCurrentDamageDealt = battle.Type == BattleType.Alpha ? battle.Model.SetupInfo.AlphaDamageDealt : 0;
    }

    /// <summary>The wave being fought, from 0.</summary>
    public int CurrentWave { get; set; }

    /// <summary>Raised at the start of every player turn, the first included.</summary>
    public int CurrentTurn { get; private set; }

    /// <summary>Turns left in an alpha battle.</summary>
    public int TurnsRemaining { get; private set; }

    /// <summary>Damage dealt to alphas; in the story, together with that of earlier battles.</summary>
    public int AlphaCurrentDamageDealt { get; private set; }

    public int ResourceGainedAmount { get; private set; }

    public BattleComboSystem ComboSystem { get; }

    public BattleTrackedData TrackedDataStats { get; } = new();

    /// <summary>The player's team in order.</summary>
    public List<BattleDragonModel> AllPlayerDragons { get; } = [];

    /// <summary>Those that stand.</summary>
    public List<BattleDragonModel> ActivePlayerDragons { get; } = [];

    /// <summary>The enemies of the wave.</summary>
    public List<BattleDragonModel> AllEnemyDragons { get; } = [];

    public List<BattleDragonModel> ActiveEnemyDragons { get; } = [];

    /// <summary>The enemy that the player has chosen for abilities.</summary>
    public BattleDragonModel? FocusedDragon { get; private set; }

    /// <summary>
    /// The one that was chosen at the last cast. Abilities at work go on aiming at it: the choice itself may change at any time, and a
    /// server or a replay learns of it with the next cast only.
    /// </summary>
    public BattleDragonModel? FocusOfLastCast { get; internal set; }

    public bool IsLastWave => CurrentWave >= _battle.Model.GetAllWaveDatas().Count - 1;

    public bool IsLastAlphaTurn => _battle.Type.IsAlpha() && TurnsRemaining < 2;

    public bool IsGameOver =>
        (_battle.Type.IsAlpha() && TurnsRemaining < 1)
        || ActivePlayerDragons.Count == 0
        || (IsLastWave && !_battleSpawnModule.HasEnemiesLeft());

    public BattleAction CreateInitialWave() => _battleSpawnModule.CreateInitialWave();

    public BattleAction? CheckActiveEnemies(out bool breaksFlow) => _battleSpawnModule.CheckActiveEnemies(out breaksFlow);

    public int GetAvailableSpotsCount() => _battleSpawnModule.GetAvailableSpotsCount();

    /// <summary>The defeat, when no dragon of the player stands.</summary>
    public BattleAction? CheckActivePlayerDragons() => ActivePlayerDragons.Count > 0 ? null : Lose();

    public BattleAction? DecreaseTurnRemaining() =>
        _battle.Type.IsAlpha() ? new ChangeAlphaCountdownBattleAction(--TurnsRemaining) : null;

    /// <summary>An alpha battle ends when its turns run out; the damage dealt is what counts.</summary>
    public BattleAction? CheckAlphaTurnCountReached() => _battle.Type.IsAlpha() && TurnsRemaining <= 0 ? Lose() : null;

    public BattleAction ResetTurnsRemaining()
    {
        TurnsRemaining = _battle.Content.AlphaConfig.TotalMatchTurns;
        return new ChangeAlphaCountdownBattleAction(TurnsRemaining);
    }

    /// <summary>Arena opponents are worth medals.</summary>
    public BattleAction? IncrementResourceGainedCount()
    {
        if (_battle.Type != BattleType.PvP)
        {
            return null;
        }

        ResourceGainedAmount += _battle.Content.ArenaConfig.MedalsOpponentDragonDeafeated;
        return new GainResourceBattleAction(ResourceType.Medal, ResourceGainedAmount);
    }

    /// <summary>Keeps what the handler of an event has to show until whoever raised the event takes it.</summary>
    internal void ShowWithEvent(BattleAction? action) => _stepsOfEvents.AddStep(action);

    internal void TakeStepsOfEvents(List<BattleAction> actions)
    {
        actions.AddRange(_stepsOfEvents);
        _stepsOfEvents.Clear();
    }

    private BattleAction Lose()
    {
        _battle.InstanceData.End(isVictory: false, AlphaCurrentDamageDealt);
        return new TeamDefeatedBattleAction(isVictory: false, AlphaCurrentDamageDealt);
    }

    private static void Count<T>(OrderedDictionary<T, int> counts, T key)
        where T : notnull => counts[key] = counts.GetValueOrDefault(key) + 1;
}
