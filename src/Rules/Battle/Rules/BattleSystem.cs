using System.Diagnostics.CodeAnalysis;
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
    private readonly List<BattleDragonModel>?[] _playerDragonMap = new List<BattleDragonModel>?[Enum.GetValues<TileColor>().Length - 1];
    private readonly List<BattleAction> _stepsOfEvents = [];
    private BattleSpawnModule _battleSpawnModule;
    private BattleTickHandler _tickHandler;

    public BattleSystem(BattleManager battle)
    {
        _battle = battle;
        ComboSystem = new BattleComboSystem(battle.Content.BattleConfig.ComboCurve);
        Initialize();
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

    public BattleTrackedData TrackedDataStats { get; private set; }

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

    /// <summary>Back to before the first wave. The dragons of the team stay the same objects, because the screen holds them.</summary>
    internal void Restart()
    {
        DismissEnemies();
        Initialize();
        ComboSystem.ResetCombo();
        _stepsOfEvents.Clear();
        _enemiesCounterAttacks.Clear();
        _newlyMaxedSpiritEnemies.Clear();
        (FocusedDragon, FocusOfLastCast) = (null, null);
        (CurrentWave, CurrentTurn, StunCounter, ResourceGainedAmount) = (0, 0, 0, 0);
        foreach (var dragon in AllPlayerDragons)
        {
            dragon.Restart();
            TrackedDataStats.RegisterPlayerDragonInfo(dragon, dragon.Data.Level, dragon.Data.Tier);
        }

        ActivePlayerDragons.Clear();
        ActivePlayerDragons.AddRange(AllPlayerDragons.Where(static dragon => !dragon.Exhausted));
    }

    [MemberNotNull(nameof(_battleSpawnModule), nameof(_tickHandler), nameof(TrackedDataStats))]
    private void Initialize()
    {
        _battleSpawnModule = _battle.Type.IsPvpBattleType() ? new PvpSpawnModule(_battle) : new PveSpawnModule(_battle);
        _tickHandler = new BattleTickHandler();
        TrackedDataStats = new BattleTrackedData();
        TurnsRemaining = _battle.Content.AlphaConfig.TotalMatchTurns;
        AlphaCurrentDamageDealt = _battle.Type == BattleType.Alpha ? _battle.Model.SetupInfo.AlphaDamageDealt : 0;
    }

    private BattleAction Lose()
    {
        _battle.InstanceData.End(isVictory: false, AlphaCurrentDamageDealt);
        return new TeamDefeatedBattleAction(isVictory: false, AlphaCurrentDamageDealt);
    }

    private static void Count<T>(OrderedDictionary<T, int> counts, T key)
        where T : notnull => counts[key] = counts.GetValueOrDefault(key) + 1;
}
