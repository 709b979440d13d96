/*
 * Fills the details of one arena battle: both teams, what it changed in trophies and medals, and
 * the button for a second chance. Show keeps the battle and, by whether the player attacked in it,
 * picks that button's caption and handler. FollowMatchmaking then decides in each frame whether
 * the button can be pressed. Both handlers only note the opponent in ArenaModel and raise an event
 * on ArenaEventBus, so the search for a battle is left to whoever listens there.
 */
using Kelvar.Data;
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

    /// <summary>
    /// Starts as an empty battle, so that a frame before the first Show has something to read.
    /// </summary>
    private ArenaBattleData _battle = new();
    private string _caption = "";
    private Action? _onSecondChance;

    private static ArenaModel Arena => ApplicationFacade.GetModel<ArenaModel>();

    public void Show(ArenaBattleData data)
    {
        _battle = data;
        Show();
        var isAttack = data.IsOffensiveBattle();
        // An alias that is missing or empty gives way to the localized name for the nameless.
        var ownName = PlayerInfo.GetPlayer(SocialManager.Services.GetAccountId()).GamerInfo?.Alias is { Length: > 0 } alias ? alias : Localization.Get("global_arena_log_nameless");
        _player.Info.Setup(data.TotalPlayerTrophies, ArenaModel.Shared.HighScoreSeason, ownName, opponentId: 0);

        // The trophies are those of the battle; the player's emblem is the one that he wears now.
        _player.Info.ShowLeague(ArenaModel.Trophies, ArenaModel.Shared.HighScoreSeason);
        _player.ShowTeam(data.PlayerTeam, defends: !isAttack, isAttack ? "Arena_Player_Offense" : "Arena_Player_Defense", data);
        _opponent.Info.Setup(
            data.TotalOpponentTrophies, data.OpponentHighScore, ArenaModel.GetOpponentName(data.OpponentId, data.BotId, data.OpponentNoun, data.OpponentAdjective), data.OpponentId);
        // Without deeds the opponent's cards keep their rows of damage and healing hidden.
        _opponent.ShowTeam(data.OpponentTeam, defends: isAttack, isAttack ? "Arena_Opponent_Defense" : "Arena_Opponent_Offense", deeds: null);
        _trophyChangeCount.Text = ArenaUtil.Signed(data.TrophiesPlayer);
        // The plus depends on the trophies, not on the medals: 12 trophies and 5 medals give "+5",
        // while a battle that cost trophies leaves the medals to ArenaUtil.Number.
        _medalsChangeCount.Text = data.TrophiesPlayer > 0 ? Numbers.Write($"+{data.MedalsPlayer}") : ArenaUtil.Number(data.MedalsPlayer);

        // Decided once for each Show; only the button inside the area follows the season and the
        // matchmaking from frame to frame.
        _revengeArea.Active = !data.PlayerWon && Arena.GetSeasonState() is not (ArenaSeasonState.DownTime or ArenaSeasonState.Unclaimed);
        _revengeInfoButton.Active = !isAttack;
        _caption = isAttack ? "global_arena_revenge_retry" : "global_arena_revenge_revenge";
        _onSecondChance = isAttack ? RetryPressed : RevengePressed;
        FollowMatchmaking();
    }

    public override void ResetState()
    {
        _player.Clear();
        _opponent.Clear();
    }

    /// <summary>
    /// Show has to come first, as the handler is null until then.
    /// </summary>
    public void OnSecondChancePressed() => _onSecondChance!();

    /// <summary>The search for an opponent is soon over, and needs no words.</summary>
    public void TellWhyNoSecondChance()
    {
        // What speaks against the battle itself goes before a truce, which is looked up only when
        // there is no such refusal.
        var refusal = ArenaModel.RefuseSecondChance(_battle) ?? (Arena.HasTruce(_battle) ? ErrorType.ArenaOpponentProtected : null);
        // Outside an active season the arena's own reason wins over any refusal. The key stays
        // null when only the matchmaking holds the button back, and then nothing is shown.
        var key = Arena.GetSeasonState() != ArenaSeasonState.Active ? Arena.ReasonToRest
            : refusal is { } error ? ApplicationFacade.GetModel<ErrorModel>().GetErrorDataForError(error).MessageLocId
            : null;
        if (key != null)
        {
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Localization.Get(key));
        }
    }

    /// <summary>
    /// A truce can run out and the matchmaking can finish while the block is open, and neither
    /// calls Show again.
    /// </summary>
    protected override void OnFrame() => FollowMatchmaking();

    private void RetryPressed()
    {
        (Arena.OpponentRetryMatchmaking, Arena.BotRetryMatchmaking) = (_battle.OpponentId, _battle.BotId ?? "");
        ApplicationFacade.GetEventBus<ArenaEventBus>().RetryPlayer.Invoke();
    }

    private void RevengePressed()
    {
        // Set before the event is raised, so that its listeners find the opponent in the model.
        Arena.OpponentRevengeMatchmaking = _battle.OpponentId;
        ApplicationFacade.GetEventBus<ArenaEventBus>().RevengePlayer.Invoke();
    }

    /// <summary>The search for the next opponent comes first, and takes no other wish meanwhile.</summary>
    private void FollowMatchmaking()
    {
        var hasSecondChance = Arena.HasSecondChance(_battle);
        // A truce counts only where there is a second chance that it could delay; otherwise the
        // usual caption stays on the disabled button.
        var hasTruce = hasSecondChance && Arena.HasTruce(_battle);
        _revengeText.Text = Localization.Get(hasTruce ? "global_arena_revenge_truce" : _caption);
        _revengeButton.Interactable = hasSecondChance && !hasTruce && Arena.MatchmakingState == ArenaMatchmakingState.MatchmakingDone;
    }

    public void RevengeInfoPressed()
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<InfoPopupHandler>(out var popup);
        popup.TitleLocalizationKey = "popup_revenge_title";
        popup.MessageText = Localization.Format("popup_revenge_description", OrvaneConfig.LoadedConfig?.ArenaMatchmakingConfig?.RevengeMaxInHours);
    }
}
