/*
 * Sets up one of two counters when the battle starts, and lets the battle's events drive it from
 * then on. In the arena a running number of opponents steps with each loss or revival and is set
 * anew from the battle whenever that comes to rest; elsewhere the wave text follows each spawn.
 * Deinitialize ends what Initialize has connected.
 */
using System.Globalization;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>How far the battle is: which wave of how many, or in the arena how many opponents are left.</summary>
public sealed partial class BattleProgressDisplay : Component
{
    [Authored] private GameObject _waves;
    [Authored] private Label _waveText;
    [Authored, AnimationNeeds(Parameters = ["DragonDown", "DragonUp"])] private Animator _pvpDragonCounterAnimator;
    [Authored] private Label _opponentsText;

    private readonly BusConnections _connections = new();
    /// <summary>
    /// The number on the label, kept so that Count can step from it; only Show writes it.
    /// </summary>
    private int _opponents;

    /// <summary>
    /// The index counts from zero, so index 0 of three waves fills in 1 and 3.
    /// </summary>
    public static string GetWaveText(BattleModel model, int waveIndex) =>
        Numbers.Fill(LocalizationManager.GetLocalizedValue("battle_ui_waves"), waveIndex + 1, model.GetAllWaveDatas().Count);

    public void Initialize(BattleManager battle, bool showsWaves)
    {
        var isArena = battle.Type.IsPvpBattleType();
        // Hidden waves still get their text below.
        _waves.Active = showsWaves && !isArena && !battle.Type.IsAlpha();
        _pvpDragonCounterAnimator.GameObject.Active = isArena;
        if (isArena)
        {
            Recount(battle);
            _connections.Connect(battle.EventBus.EnemyExhausted, () => Count(-1, "DragonDown"));
            _connections.Connect(battle.EventBus.EnemyRevived, () => Count(1, "DragonUp"));
            // Replaces the stepped number with the battle's own, without an animation.
            _connections.Connect(battle.EventBus.CameToRest, () => Recount(battle));
        }
        else
        {
            _waveText.Text = GetWaveText(battle.Model, 0);
            _connections.Connect(battle.EventBus.EnemiesSpawned, (wave, _) => _waveText.Text = GetWaveText(battle.Model, wave));
        }
    }

    public void Deinitialize() => _connections.Dispose();

    private void Recount(BattleManager battle) => Show(battle.GetRemainingEnemiesQty());

    /// <summary>
    /// The trigger has to be one of the parameters named at the animator's field.
    /// </summary>
    private void Count(int change, string trigger)
    {
        Show(_opponents + change);
        _pvpDragonCounterAnimator.SetTrigger(trigger);
    }

    private void Show(int opponents) => _opponentsText.Text = (_opponents = opponents).ToString(CultureInfo.InvariantCulture);
}
