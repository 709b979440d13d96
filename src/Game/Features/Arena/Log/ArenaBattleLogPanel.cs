/*
 * Fills one row of the battle log from an ArenaBattleData and keeps its texts up to date.
 * Initialize sets the pictures once and subscribes to the opponent's PlayerInfo, whose changes run
 * Refresh again, until Clear ends the subscription.
 */
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>One battle of the log: against whom, when, and what it has brought.</summary>
public sealed partial class ArenaBattleLogPanel : Component
{
    [Authored] private Picture _battleTypeIcon;
    [Authored] private Label _playerAliasText;
    [Authored] private Label _trophyChangeText;
    [Authored] private Label _medalChangeText;
    [Authored] private Label _timeText;
    [Authored] private GameObject _newLogObject;
    [Authored] private Picture _trophyBackground;
    [Authored] private Picture _medalBackground;
    [Authored] private Sprite _victoryCell;
    [Authored] private Sprite _defeatCell;

    private ArenaBattleData _battleData = new();
    private PlayerInfo? _opponent;

    public void Initialize(ArenaBattleData data, bool newLog)
    {
        _battleData = data;
        _battleTypeIcon.Art = ArenaUtil.GetIcon(data.IsDefensiveBattle() ? "Arena_Player_Defense" : "Arena_Player_Offense");
        SetupColors();
        // An attack is never marked as new, even when the caller passes true.
        _newLogObject.Active = newLog && data.IsDefensiveBattle();
        (_opponent = PlayerInfo.GetPlayer(data.OpponentId)).OnChanged += Refresh;
        Refresh();
    }

    /// <summary>
    /// Has to be called before the row is initialized for another battle, because Initialize
    /// doesn't unsubscribe from the earlier opponent. Before the first Initialize it does nothing.
    /// </summary>
    public void Clear() => _opponent?.OnChanged -= Refresh;

    public void OnDetailClicked() => ArenaLogInfoPopupHandler.Show(_battleData);

    private void SetupColors() => _trophyBackground.Art = _medalBackground.Art = _battleData.PlayerWon ? _victoryCell : _defeatCell;

    private void Refresh()
    {
        _playerAliasText.Text = ArenaModel.GetOpponentName(_battleData.OpponentId, _battleData.BotId, _battleData.OpponentNoun, _battleData.OpponentAdjective);
        (_trophyChangeText.Text, _medalChangeText.Text) = (ArenaUtil.Signed(_battleData.TrophiesPlayer), ArenaUtil.Number(_battleData.MedalsPlayer));
        var (arena, age) = (ApplicationFacade.GetModel<ArenaModel>(), ArenaUtil.GetAge(_battleData));
        // The truce is mentioned when the battle has both a second chance and a truce; with one of
        // them alone, the plain age is shown.
        _timeText.Text = arena.HasSecondChance(_battleData) && arena.HasTruce(_battleData) ? Localization.Format("arena_log_truce", age) : age;
    }
}
