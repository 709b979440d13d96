using System.Collections;
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>
/// Brings enemies onto the field once the fallen have left it: a banner names the wave or the alpha, they fly in one after the other, and
/// get their plates.
/// </summary>
public sealed partial class EnemyEntrance : Component
{
    [Authored] private BattleProjectilesLayer _layer;
    [Authored] private BattleEnemyTeamUI _plates;
    [Authored] private Veil _boardVeil;
    [Authored] private AnimatedEffectView _waveBanner;
    [Authored] private AnimatedEffectView _bossBanner;
    [Authored] private float _dragonsFadeInDuration = 0.12f;

    /// <summary>Leaves the last of the wave before his end to himself: he is still burning when the next wave is sent.</summary>
    [Authored] private float _waveDelay = 0.45f;
    [Authored] private float _secondsBetweenDragons = 0.07f;

    /// <summary>From the start of a dragon's flight until it lands.</summary>
    [Authored] private float _flightTime = 0.62f;

    /// <summary>How much longer an alpha's name is to be read.</summary>
    [Authored] private float _bossTime = 0.8f;

    private readonly BusConnections _connections = new();
    private BattleManager _battle = null!;
    private BattleSceneView _field = null!;
    private int _shownWave = -1;

    public void Initialize(BattleManager battle, BattleSceneView field)
    {
        (_battle, _field) = (battle, field);
        _layer.Pools.Prepare(battle.Type.IsAlpha() ? _bossBanner : _waveBanner);
        _connections.Connect(battle.EventBus.EnemiesSpawned, (wave, arrivals) => StartRoutine(OnEnemiesSpawned(wave, arrivals)));
        _connections.Connect(battle.EventBus.EnemySpawned, arrival => StartRoutine(FlyIn([arrival], isWave: false)));
    }

    public void Deinitialize()
    {
        _connections.Dispose();
        StopAllRoutines();
    }

    /// <summary>A rollback brings a wave again that has been announced before.</summary>
    private IEnumerator OnEnemiesSpawned(int waveIndex, List<EnemyArrival> arrivals)
    {
        var alpha = arrivals.Find(static arrival => arrival.Dragon.IsAlpha).Dragon;
        var hasBanner = waveIndex != _shownWave && (alpha is not null || waveIndex > 0);
        _shownWave = waveIndex;
        if (hasBanner)
        {
            _boardVeil.Show();
            yield return new WaitForSeconds(_waveDelay);
            ShowBanner(waveIndex, alpha, arrivals.Count(IsLeader));
        }

        yield return FlyIn(arrivals, isWave: true, hasBanner && alpha is not null ? _bossTime : 0);
        if (hasBanner)
        {
            _boardVeil.Hide();
        }
    }

    private static bool IsLeader(EnemyArrival arrival) => arrival.Dragon.Type.IsBossCharacter();

    /// <summary>How many waves there are stands above the field, but hardly anybody sees from the hat alone who leads the last one.</summary>
    private void ShowBanner(int waveIndex, BattleDragonModel? alpha, int leaders)
    {
        if (alpha is null)
        {
            BattleSounds.Play(AudioEvents.Battle.GetNextWave());
            _layer.Play(_waveBanner, Vector3.Zero, parent: Transform).Text!.Text = leaders switch
            {
                0 => BattleProgressDisplay.GetWaveText(_battle.Model, waveIndex),
                1 => Localization.Get("battle_ui_leader"),
                _ => Localization.Get("battle_ui_leaders"),
            };
            return;
        }

        var banner = _layer.Play(_bossBanner, Vector3.Zero, parent: Transform);
        banner.Text!.Text = LocalizationUtils.GetDragonName(alpha.DragonId);
        banner.Picture!.Art = AssetDatabase.GetDragonsCardAssets(alpha.ElementColor)?.Gem.LoadSync();
    }

    private IEnumerator FlyIn(List<EnemyArrival> arrivals, bool isWave, float afterwards = 0)
    {
        while (_field.IsAnyoneFalling)
        {
            yield return null;
        }

        // Whoever leads them lands last, and heavily.
        foreach (var arrival in arrivals.OrderBy(IsLeader))
        {
            var dragon = (BattleDragon)arrival.Dragon.DragonInstance!;
            if (arrival.Stamina < 1)
            {
                dragon.ForceExhaust();
                continue;
            }

            dragon.PlayIntroAnimation(_dragonsFadeInDuration);
            yield return new WaitForSeconds(isWave ? _secondsBetweenDragons : 0);
        }

        yield return new WaitForSeconds(_flightTime - _secondsBetweenDragons);
        if (isWave)
        {
            _plates.Initialize(arrivals);
            if (arrivals.Exists(IsLeader))
            {
                _layer.ShakeScreen(2);
            }
        }
        else
        {
            arrivals.ForEach(arrival => _plates.Initialize(arrival));
            TellOfPause(arrivals);
        }

        if (afterwards > 0)
        {
            _layer.ShakeScreen(3);
            yield return new WaitForSeconds(afterwards);
        }

        _battle.EventBus.EnemiesAppeared.Invoke();
    }

    /// <summary>While a fallen defender is replaced the others don't attack, even those whose badge says so.</summary>
    private void TellOfPause(List<EnemyArrival> newcomers)
    {
        if (newcomers.Exists(static newcomer => newcomer.TakesTurn) && _plates.IsAnyoneNext(newcomers))
        {
            BattleRemarks.SayOnce(_battle, "battle_float_pause");
        }
    }
}
