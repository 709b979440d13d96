using Kelvar.Battle;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The plates of the enemies on the field.</summary>
public sealed partial class BattleEnemyTeamUI : Component
{
    private const string BossHealthBar = "healthBarBoss";

    [Authored] private BattleProjectilesLayer _layer;
    [Authored] private DamageTextDisplay _damageTextDisplay;
    [Authored] private BattleLootDrops _lootDrops;

    private readonly List<BattleEnemyUi> _enemyBattleUi = [];

    public IReadOnlyList<BattleEnemyUi> Plates => _enemyBattleUi;

    public BattleEnemyUi? GetEnemyUi(IBattleDragon? dragon) => _enemyBattleUi.Find(plate => plate.Dragon == dragon);

    /// <summary>An earlier plate of the same dragon goes.</summary>
    public void Add(BattleDragon dragon, EnemyArrival arrival, bool isAlone)
    {
        Remove(plate => plate.Dragon.Model == dragon.Model);
        if (FindTemplate(dragon.Model, isAlone)?.Instantiate(Transform) is not { } plate)
        {
            return;
        }

        plate.Initialize(dragon, arrival, _layer);
        _enemyBattleUi.Add(plate);
        _damageTextDisplay.ConnectEvents(dragon);
        dragon.EventBus.Exhausted.Connect(_ => _lootDrops.OnDragonExhausted(dragon));

        // Those in front take the taps where figures overlap.
        foreach (var other in _enemyBattleUi.OrderByDescending(static other => other.Transform.AnchoredPosition.Y))
        {
            other.Transform.SetAsLastSibling();
        }
    }

    public void Deinitialize() => Remove(static _ => true);

    public static void Prepare(BattleDragonModel enemy, bool isAlone)
    {
        if (FindTemplate(enemy, isAlone) is { } template)
        {
            Sprites.Prepare(template.GameObject);
        }
    }

    private static BattleEnemyUi? FindTemplate(BattleDragonModel enemy, bool isAlone)
    {
        var bar = enemy.IsAlpha && isAlone ? AssetDatabase.GetBattleVfx("healthBarAlpha")
            : enemy.IsAlpha || enemy.Type.IsBossCharacter() && enemy.Size >= 3 ? AssetDatabase.GetBattleVfx(BossHealthBar)
            : AssetDatabase.GetHealthBarVfx((int)enemy.Size, isAlpha: false);
        return bar?.Vfx.LoadSync()?.GetComponent<BattleEnemyUi>();
    }

    private void Remove(Predicate<BattleEnemyUi> match)
    {
        foreach (var plate in _enemyBattleUi.FindAll(match))
        {
            _enemyBattleUi.Remove(plate);
            plate.Deinitialize();
            plate.GameObject.Destroy();
        }
    }
}
