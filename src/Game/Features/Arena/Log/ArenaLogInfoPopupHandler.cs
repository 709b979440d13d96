/*
 * Shows one battle of the log in a popup. The static Show opens it and then sets the battle, the
 * result and the age, which OnShow needs when it fills the view. From OnShow until OnClose the
 * popup listens to the matchmaking, and closes itself in favour of BattleInfoView when that has
 * arranged a battle.
 */
using Kelvar.Core;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The details of one battle. It gives way to the team screen as soon as a revenge or a retry is arranged.</summary>
public sealed class ArenaLogInfoPopupHandler : PopupHandlerBase<GenericPopupView>
{
    private readonly BusConnections _connections = new();

    public ArenaBattleData BattleData { get; set; } = new();

    public string Result { get; set; } = "";

    public string Time { get; set; } = "";

    public override bool CanBackOut => true;

    public static void Show(ArenaBattleData battle)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ArenaLogInfoPopupHandler>(out var popup);
        (popup.BattleData, popup.Time) = (battle, ArenaUtil.GetAge(battle));
        popup.Result = Localization.Get(battle.PlayerWon ? "global_arena_log_summary_victory" : "global_arena_log_summary_defeat");
    }

    public override void OnShow()
    {
        PopupView.Title.Show(Result);
        PopupView.Title.SubtitleText.Show(Time);
        PopupView.ArenaLog.Show(BattleData);
        PopupView.Close.Show();
        _connections.Connect(ApplicationFacade.GetEventBus<ArenaEventBus>().OnMatchmakingUpdated, GoToBattleInfoView);
        base.OnShow();
    }

    public override void OnClose() => _connections.Dispose();

    private void GoToBattleInfoView()
    {
        // Nothing happens while the active battle is an offensive one, and an update that finds
        // the popup already dismissed doesn't navigate a second time.
        if (ArenaModel.Own.GetActiveBattleType() != ArenaBattleType.Offensive && !IsDismissed)
        {
            Close();
            ApplicationFacade.GetManager<KelvarNavigationManager>().GoToView<BattleInfoView>();
        }
    }
}
