/*
 * Lists the battles of the shared history in recycled rows. OnEnterView creates the rows, listens
 * for changes of the arena's storage and goes on as OnGainFocus does; each Refresh empties the
 * list and fills it anew. OnLeaveView stores the start of the latest battle, and on the next visit
 * the rows compare themselves with that.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The player's attacks and defences of this season, the newest first. Defences are new until the list has been left.</summary>
public sealed partial class ArenaLogsView : NavigationView
{
    private readonly BusConnections _connections = new();

    [Authored] private ArenaBattleLogPanel _arenaBattleLogPanelTemplate;
    [Authored] private RectTransform _content;
    [Authored] private RectTransform _clipRect;
    [Authored] private ScrollView _scroll;
    [Authored] private GameObject _emptyLogsText;

    private RecycledViews<ArenaBattleLogPanel, ArenaBattleData>? _rows;

    private static long LastSeen => SocialManager.Services.GetPreference<long>(ArenaModel.LastLogSeenTimestamp);

    public override IEnumerator OnEnterView()
    {
        // Has to come before OnGainFocus, whose Refresh relies on the rows being there.
        InitializeView();
        _connections.Connect(ApplicationFacade.GetEventBus<ArenaEventBus>().ArenaStorageUpdated, Refresh);
        return OnGainFocus();
    }

    public override IEnumerator OnGainFocus()
    {
        ArenaUtil.SetBars(ZazAvadadTopBar.Layout.AllBasic, ButtonLayout.SimpleCloseButton);
        Refresh();
        return End();
    }

    public override IEnumerator OnLeaveView()
    {
        _connections.Dispose();
        _rows!.Clear();
        if (ArenaModel.Shared.BattleHistory is { Count: > 0 } history)
        {
            // The maximum doesn't depend on the order of the history. An empty history would have
            // none, so it leaves the former mark alone.
            SocialManager.Services.SetPreference(ArenaModel.LastLogSeenTimestamp, history.Max(static battle => battle.StartTimestamp));
            SocialManager.Services.SavePreferences();
        }

        return End();
    }

    protected override void OnDestroyed()
    {
        _connections.Dispose();
        _rows?.Dispose();
    }

    private void InitializeView()
    {
        // Created on the first visit and kept for later ones. With a mark of 1000, a battle that
        // started at 1000 is old and one at 1001 is new.
        _rows ??= new(_arenaBattleLogPanelTemplate, _content, _clipRect, static (row, battle, _) => row.Initialize(battle, LastSeen < battle.StartTimestamp), static row => row.Clear());
        _rows.Slots.SetElementSize(_arenaBattleLogPanelTemplate.Transform.Size);
        _scroll.VerticalNormalizedPosition = 1;
    }

    private void Refresh()
    {
        LoadLogs();
        _emptyLogsText.Active = _rows!.Count == 0;
    }

    private void LoadLogs()
    {
        _rows!.Clear();
        // Inserting at the current count appends, so the rows keep the history's order.
        ArenaModel.Shared.BattleHistory.ForEach(battle => _rows.Insert(_rows.Count, battle));
    }
}
