using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Both sides of a battle, what it has brought, and after a defeat the second chance.</summary>
public sealed partial class ArenaLogInfoComponentBlock : ComponentBlockBase
{
    [Authored] private ArenaLogSide _player;
    [Authored] private ArenaLogSide _opponent;
    [Authored] private Label _trophyChangeCount;
    [Authored] private Label _medalsChangeCount;
    [Authored] private GameObject _revengeArea;
    [Authored] private Button _revengeButton;
    [Authored] private Label _revengeText;
    [Authored] private GameObject _revengeInfoButton;

    private ArenaBattleData _battle = new();
    private bool _hasSecondChance;

    private static ArenaModel Arena => ApplicationFacade.GetModel<ArenaModel>();

    public void Show(ArenaBattleData data)
    {
        _battle = data;
        Show();
        var isAttack = data.IsOffensiveBattle();
        var ownName = PlayerInfo.GetPlayer(SocialManager.Services.GetAccountId()).GamerInfo?.Alias is { Length: > 0 } alias ? alias : Localization.Get("gamerid_fallback_name");
        _player.Info.Setup(data.TotalPlayerTrophies, ArenaModel.Shared.HighScoreSeason, ownName, opponentId: 0);
        _player.ShowTeam(data.PlayerTeam, defends: !isAttack, isAttack ? "Arena_Player_Offense" : "Arena_Player_Defense", data);
        _opponent.Info.Setup(
            data.TotalOpponentTrophies, data.OpponentHighScore, ArenaModel.GetOpponentName(data.OpponentId, data.BotId, data.OpponentNoun, data.OpponentAdjective), data.OpponentId);
        _opponent.ShowTeam(data.OpponentTeam, defends: isAttack, isAttack ? "Arena_Opponent_Defense" : "Arena_Opponent_Offense", deeds: null);
        _trophyChangeCount.Text = ArenaUtil.Signed(data.TrophiesPlayer);
        _medalsChangeCount.Text = data.TrophiesPlayer > 0 ? $"+{data.MedalsPlayer}" : ArenaUtil.Number(data.MedalsPlayer);

        var season = Arena.GetSeasonState();
        _revengeArea.Active = !data.PlayerWon && season is not (ArenaSeasonState.DownTime or ArenaSeasonState.Unclaimed);
        _revengeInfoButton.Active = !isAttack;
        _revengeText.Text = Localization.Get(isAttack ? "global_arena_revenge_retry" : "global_arena_revenge_revenge");
        _hasSecondChance = season == ArenaSeasonState.Active
            && (isAttack ? ArenaModel.CanDoRetry(data.OpponentId, data.BotId) : ArenaModel.CanDoRevenge(data.OpponentId));
        FollowMatchmaking();
    }

    public override void ResetState()
    {
        _player.Clear();
        _opponent.Clear();
    }

    public void OnSecondChancePressed()
    {
        var events = ApplicationFacade.GetEventBus<ArenaEventBus>();
        if (_battle.IsOffensiveBattle())
        {
            (Arena.OpponentRetryMatchmaking, Arena.BotRetryMatchmaking) = (_battle.OpponentId, _battle.BotId ?? "");
            events.RetryPlayer.Invoke();
        }
        else
        {
            Arena.OpponentRevengeMatchmaking = _battle.OpponentId;
            events.RevengePlayer.Invoke();
        }
    }

    protected override void OnFrame() => FollowMatchmaking();

    /// <summary>The search for the next opponent comes first, and takes no other wish meanwhile.</summary>
    private void FollowMatchmaking() => _revengeButton.Interactable = _hasSecondChance && Arena.MatchmakingState == ArenaMatchmakingState.MatchmakingDone;

    public void RevengeInfoPressed()
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<InfoPopupHandler>(out var popup);
        popup.TitleLocalizationKey = "popup_revenge_title";
        popup.MessageText = Localization.Format("popup_revenge_description", OrvaneConfig.LoadedConfig?.ArenaMatchmakingConfig?.RevengeMaxInHours);
    }
}
