/*
 * Passes events between the battle's own bus and those of the game: defeats, analytics and
 * tutorial signals go out, while flight, disconnection and login come in. The constructor makes
 * the connections and Dispose ends them. BattleView creates the relay in Initialize and disposes
 * it in Deinitialize. Bus events are gathered in _connections, but Disconnected is an ordinary
 * event and has to be removed by hand.
 */
using System.Collections;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Navigation;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Joins a battle to the rest of the game for as long as it is on the screen. The battle knows its own bus only, as a server runs it too.
/// </summary>
internal sealed class BattleRelay : IDisposable
{
    private readonly BusConnections _connections = new();
    private readonly BattleManager _battle;
    private readonly Bootstrap? _bootstrap = ApplicationFacade.GetService<Bootstrap>();
    private readonly TutorialsEventBus _tutorialEvents = ApplicationFacade.GetEventBus<TutorialsEventBus>();
    private readonly TutorialsModel _tutorials = ApplicationFacade.GetModel<TutorialsModel>();

    public BattleRelay(BattleManager battle, BattleSceneView field, BattleVoices voices)
    {
        _battle = battle;
        var (own, game) = (battle.EventBus, ApplicationFacade.GetEventBus<BattleEventBus>());
        _connections.Connect(own.TeamDefeated, game.TeamDefeated.Invoke);
        // This one runs inwards: BattleView.OnFlee raises BattleFled on the game's bus, and the
        // battle learns of it here.
        _connections.Connect(game.BattleFled, _ => battle.OnFleeBattle());
        _connections.Connect(own.DragonDefeated, ApplicationFacade.GetEventBus<TrackingEventBus>().DragonDefeated.Invoke);
        // The object isn't kept. It receives _connections, so what it connects there ends together
        // with the relay.
        _ = new BattleRemarks(battle, voices, _connections);
        _connections.Connect(own.StateReset, ShowDesyncPopup);
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().LoginSuccess, PlayerConnect);
        // Skipped when there is no Bootstrap. Dispose must remove the same handler, or the service
        // would keep this relay and its battle alive.
        _bootstrap?.Disconnected += PlayerDisconnect;
        ConnectAnalytics(own, ApplicationFacade.GetEventBus<AnalyticsEventBus>());
        ConnectTutorials(own);
        _connections.Connect(own.GridReady, () => field.StartRoutine(TellLessons(field)));
    }

    public void Dispose()
    {
        _bootstrap?.Disconnected -= PlayerDisconnect;
        _connections.Dispose();
    }

    private static void ShowDesyncPopup()
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ConfirmationPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.MessageLocalizationKey) = ("popup_desync_title", "popup_desync_content");
        (popup.Illustration, popup.ButtonLocalizationKey) = ("icons/alert", "popup_desync_btn");
    }

    private void ConnectAnalytics(Battle4EventBus own, AnalyticsEventBus analytics)
    {
        _connections.Connect(own.PlayerTurn, analytics.PlayerTurn.Invoke);
        _connections.Connect(own.WaveCompleted, analytics.WaveCompleted.Invoke);
        _connections.Connect(own.AbilityLaunched, analytics.BattleOnAbilityLaunched.Invoke);
        // Damage is dealt to dragons that survive it too, so only those left exhausted are
        // reported.
        _connections.Connect(own.DamageDealt, (dragon, _) =>
        {
            if (dragon.Exhausted)
            {
                analytics.BattleOnDragonExhausted.Invoke(dragon);
            }
        });
        _connections.Connect(own.AutoPlayStatusChanged, mode =>
        {
            // Switching autoplay off raises the same event but isn't counted.
            if (mode != AutoplayMode.Off)
            {
                analytics.AutoPlayEnabled.Invoke();
            }
        });
    }

    private void ConnectTutorials(Battle4EventBus own)
    {
        _connections.Connect(own.BattleOpened, () => _tutorialEvents.EnterView.Invoke(TutorialView.Battle));
        _connections.Connect(own.FocusedDragonChanged, _ => _tutorialEvents.LookedAround.Invoke());
        _connections.Connect(ApplicationFacade.GetEventBus<TooltipEventBus>().ShowDragonTooltip, (_, _, _) => _tutorialEvents.LookedAround.Invoke());
        _connections.Connect(own.GridAction, _tutorialEvents.GridAction.Invoke);
        _connections.Connect(own.GridActionCompleted, _tutorialEvents.GridActionCompleted.Invoke);
        // The flag only ever goes from false to true here. A kill at another step adds false and
        // changes nothing, and a later kill can't take back the first.
        _connections.Connect(own.EnemyExhausted, () => _tutorials.ArenaTutorialFirstDragonKilled |= WaitsForFirstKill);
    }

    /// <summary>A lesson may darken the field. It lets the player see first whom he has felled.</summary>
    private IEnumerator TellLessons(BattleSceneView field)
    {
        // Runs anew each time the grid is ready, and holds back both signals below until nobody is
        // falling.
        while (field.IsAnyoneFalling)
        {
            yield return null;
        }

        _tutorialEvents.GridEvent.Invoke();
        // Both are needed: the step alone says that no kill has come yet, and the flag alone stays
        // true after the lesson has moved on.
        if (WaitsForFirstKill && _tutorials.ArenaTutorialFirstDragonKilled)
        {
            _tutorialEvents.HardCodedTrigger.Invoke(TutorialsModel.TutorialStepFirstKill);
        }
    }

    /// <summary>
    /// Read at the moment of each event, since the tutorial may change its step during the battle.
    /// </summary>
    private bool WaitsForFirstKill => _battle.Type == BattleType.PvP && _tutorials.IsAtStep(TutorialsModel.ArenaTutorialId, TutorialsModel.TutorialStepFirstKill);

    private void PlayerDisconnect(object sender, DisconnectionException? error) => _battle.PlayerDisconnect();

    /// <summary>A battle that the server checks goes on by itself only when the server has agreed with it again.</summary>
    private void PlayerConnect()
    {
        // For a battle the server doesn't check, a successful login is enough to bring autoplay
        // back.
        if (!_battle.Model.IsServerAuthoritative)
        {
            _battle.RestoreAutoplay();
        }
    }
}
