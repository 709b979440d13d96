/*
 * Keeps the list of enemy plates in step with the enemies on the field. A new wave clears the list
 * and then adds its arrivals one by one, along the same path that a single later arrival takes.
 * That path picks the art, instantiates the plate found on it, ties it to its dragon and puts all
 * plates in order again. Plates leave through one removal method, which takes them off the list
 * before they are destroyed.
 */
using Kelvar.Battle;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The plates of the enemies on the field.</summary>
public sealed partial class BattleEnemyTeamUI : Component
{
    [Authored] private BattleProjectilesLayer _layer;
    [Authored] private DamageTextDisplay _damageTextDisplay;
    [Authored] private BattleLootDrops _lootDrops;

    private readonly List<BattleEnemyUi> _enemyBattleUi = [];

    public IReadOnlyList<BattleEnemyUi> Plates => _enemyBattleUi;

    public BattleEnemyUi? GetEnemyUi(IBattleDragon? dragon) => _enemyBattleUi.Find(plate => plate.Dragon == dragon);

    /// <summary>For a new wave.</summary>
    public void Initialize(List<EnemyArrival> wave)
    {
        Deinitialize();
        // A leader who comes alone gets the alpha bar, but in a wave of two the boss bar.
        wave.ForEach(arrival => Initialize(arrival, isAlone: wave.Count == 1));
    }

    /// <summary>For one more enemy. An earlier plate of the same dragon goes.</summary>
    public void Initialize(EnemyArrival arrival, bool isAlone = false)
    {
        Remove(plate => plate.Dragon.Model == arrival.Dragon);
        var visualData = BattleDragonVisualData.CreateForEnemy(arrival.Dragon, isAlone);
        // Without a template the enemy has no plate, damage texts or loot drops connected here,
        // and its earlier plate is gone already.
        if (FindTemplate(visualData)?.Instantiate(Transform) is not { } plate)
        {
            return;
        }

        var dragon = (BattleDragon)arrival.Dragon.DragonInstance!;
        plate.Initialize(visualData, dragon, arrival, _layer);
        _enemyBattleUi.Add(plate);
        _damageTextDisplay.ConnectEvents(dragon);
        dragon.EventBus.Exhausted.Connect(_ => _lootDrops.OnDragonExhausted(dragon));

        // Those in front take the taps where figures overlap.
        foreach (var other in _enemyBattleUi.OrderByDescending(static other => other.Transform.AnchoredPosition.Y))
        {
            // The lowest plate is moved last and ends on top: of heights 40 and -10, that at -10.
            other.Transform.SetAsLastSibling();
            // A newcomer may stand behind older plates, so all are measured again. A mark already
            // lowered below a plate no longer meets it and keeps its size.
            other.LowerFocusBelow(_enemyBattleUi);
        }
    }

    /// <summary>Whether somebody else than the newcomers is due to act.</summary>
    public bool IsAnyoneNext(List<EnemyArrival> newcomers) => _enemyBattleUi
        .Exists(plate => plate is { Turn.Moves: 1, Dragon.IsDown: false } && !newcomers.Exists(newcomer => newcomer.Dragon == plate.Dragon.Model));

    public void Deinitialize() => Remove(static _ => true);

    public static void Prepare(BattleDragonModel enemy, bool isAlone)
    {
        // Must be told the same isAlone as the later arrival, or a leader's other bar is prepared.
        if (FindTemplate(BattleDragonVisualData.CreateForEnemy(enemy, isAlone)) is { } template)
        {
            template.Prepare(enemy);
        }
    }

    private static BattleEnemyUi? FindTemplate(BattleDragonVisualData visualData) => visualData.HealthBarVfx?.Vfx.LoadSync()?.GetComponent<BattleEnemyUi>();

    private void Remove(Predicate<BattleEnemyUi> match)
    {
        // FindAll returns a list of its own, so plates can be removed during the loop.
        foreach (var plate in _enemyBattleUi.FindAll(match))
        {
            _enemyBattleUi.Remove(plate);
            plate.Deinitialize();
            plate.GameObject.Destroy();
        }
    }
}
