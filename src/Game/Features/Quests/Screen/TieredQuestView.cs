/*
 * Builds the scrolling quest screen from three panel pools and keeps it in step with the quest
 * model. The static entry points leave in that model where the player came from and which line he
 * seeks; OnGainFocus and OnBackOut read it later. OnResolveView must have made the pools before
 * OnEnterView connects the buses and starts the price timer. From then on bus events either
 * rebuild the list through UpdateView or only refresh the panels that stand. OnLeaveView undoes
 * the connections, empties the pools and saves which lines were seen.
 */
using System.Collections;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The quests' screen: the early accesses that are on sale, and below them the quest lines.</summary>
public sealed partial class TieredQuestView : NavigationView
{
    /// <summary>As many as fill the chart below a newcomer's first quest.</summary>
    private const int LinesToCome = 2;

    private readonly BusConnections _connections = new();

    [Authored] private TieredQuestPanel _questPanelTemplate;
    [Authored] private EarlyAccessPanel _earlyAccessPanelTemplate;
    [Authored] private QuestToComePanel _toComePanelTemplate;
    [Authored] private ScrollView _scroll;

    private RetrievableGenericPool<TieredQuestPanel> _questPanels = null!;
    private RetrievableGenericPool<EarlyAccessPanel> _earlyAccessPanels = null!;
    private RetrievableGenericPool<QuestToComePanel> _toComePanels = null!;
    private RuntimeHook.TimedEvent? _priceUpdate;

    private static TieredQuestsModel Quests => ApplicationFacade.GetModel<TieredQuestsModel>();

    private static NurturingModel Care => ApplicationFacade.GetModel<NurturingModel>();

    /// <summary>Whether the player raises a dragon for the next battle of the map, or for a quest that he has looked into on the way.</summary>
    private static bool IsCareForMapBattle => !ComingBattle.IsBeingPrepared ? Care.IsForBattle : ApplicationFacade.GetModel<BattleModel>().SetupInfo.Type switch
    {
        BattleType.Exploration or BattleType.Alpha => true,
        BattleType.TieredQuest => Quests.IsVisitedForBattle,
        _ => false,
    };

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static LocalSaveFile SaveFile => ApplicationFacade.GetResource<LocalSaveFile>();

    /// <summary>Goes to the quests, or tells at which level they open.</summary>
    public static void TryOpen()
    {
        // Null unless the player comes from the dragon's screen. OnBackOut reads it to choose
        // between that dragon and home.
        Quests.Visited = Navigation.Model.CurrentView is NurturingView ? Care.CurrentPlayerDragonData : null;
        // IsCareForMapBattle may read the former IsVisitedForBattle, namely while a quest battle
        // is being prepared, so a true from the earlier visit carries over as long as a dragon is
        // visited.
        Quests.IsVisitedForBattle = Quests.Visited != null && IsCareForMapBattle;
        Navigation.TryGoToFeature<TieredQuestView>();
    }

    /// <summary>The same for the sake of one quest line, which may stand further down.</summary>
    public static void TryOpenAt(string questId)
    {
        // Must be set before the view gains focus, where ShowSoughtLine uses it up.
        Quests.SoughtLine = questId;
        TryOpen();
    }

    public override IEnumerator OnResolveView()
    {
        _questPanels = CreatePool(_questPanelTemplate, static panel => panel.Clear());
        _earlyAccessPanels = CreatePool(_earlyAccessPanelTemplate, static panel => panel.Clear());
        _toComePanels = CreatePool(_toComePanelTemplate, static _ => { });
        yield break;
    }

    public override IEnumerator OnEnterView()
    {
        // Without a yield in this method its lines run at the call itself, while the body of
        // OnGainFocus waits until the returned enumerator is stepped.
        var events = ApplicationFacade.GetEventBus<TieredQuestsEventBus>();
        _connections.Connect(events.QuestsUpdated, UpdateViewIfActive);
        _connections.Connect(events.QuestsReceived, ShowChangesIfActive);
        _connections.Connect(ApplicationFacade.GetEventBus<BrimloEventBus>().BrimloUpdated, UpdateViewIfActive);
        _connections.Connect(events.QuestStarted, RefreshChangedPanels);
        _connections.Connect(events.ResetEventProgressDone, RefreshChangedPanels);
        SaveFile.HasSeenQuestsUnlock = true;
        SaveFile.Save();
        Navigation.PreloadView<BattleInfoView>();
        _priceUpdate = new(UpdatePrices, 1, firstInvoke: false);
        return OnGainFocus();
    }

    public override IEnumerator OnGainFocus()
    {
        ApplicationFacade.GetModel<AnalyticsModel>().CurrentFeature = TrackingFeature.Quests;
        UpdateView();
        // Comes after UpdateView, because it scrolls among the panels that were just put up.
        ShowSoughtLine();
        SetupBottomBar();
        QuestTalk.TellIfDue();
        yield break;
    }

    public override IEnumerator OnLeaveView()
    {
        // Disconnected first, so that no bus event can fill the list again once it is cleared.
        Rest();
        ClearPanels();
        SaveSeenQuests();
        yield break;
    }

    /// <summary>Back to the dragon or home. Who comes back from a battle finds the list where it was; who comes from there finds its top.</summary>
    public override void OnBackOut()
    {
        _scroll.VerticalNormalizedPosition = 1;
        if (Quests.Visited is { } dragon)
        {
            // A dragon that Player.Dragons doesn't hold is opened by its Id instead of its Uid.
            ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing.Invoke(Player.Dragons.ContainsKey(dragon.Uid) ? dragon.Uid : dragon.Id, true);
            Care.IsForBattle = Quests.IsVisitedForBattle;
            return;
        }

        Navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
    }

    /// <summary>
    /// May follow OnLeaveView or come without any OnEnterView, hence the null check on the timer in
    /// Rest.
    /// </summary>
    protected override void OnDestroyed() => Rest();

    private static void SetupBottomBar()
    {
        var bars = ApplicationFacade.GetEventBus<NavigationEventBus>();
        bars.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        bars.SetBottomBarLayout.Invoke(ButtonLayout.SimpleCloseLayout, EnergiesLayout.ContextualEnergy, OthersLayout.None);
        bars.RefreshContextualEnergy.Invoke(new ContextualEnergyAttributes(ResourceType.PuzzleEnergy));
    }

    private static void SaveSeenQuests()
    {
        // Cleared first, so that lines which are no longer visible drop out of the save file. As
        // this runs on leaving, the saved end times stay those of the former visit while the
        // screen is open.
        SaveFile.QuestEndTimestampDict.Clear();
        foreach (var quest in Quests.GetTieredQuestState().Where(Quests.IsQuestVisible))
        {
            SaveFile.QuestEndTimestampDict[quest.QuestId] = quest.EndTimestamp;
        }

        SaveFile.Save();
    }

    /// <summary>
    /// A panel that is taken out goes to the end of the content, so the order of the Get calls is
    /// the order on the screen. A returned one is cleared and switched off, then kept for reuse.
    /// </summary>
    private RetrievableGenericPool<T> CreatePool<T>(T template, Action<T> clear)
        where T : Component => new(
        () => template.Instantiate(_scroll.Content, active: true),
        static panel =>
        {
            panel.GameObject.Active = true;
            panel.Transform.SetAsLastSibling();
        },
        panel =>
        {
            clear(panel);
            panel.GameObject.Active = false;
        },
        initialCapacity: 0);

    private void UpdateViewIfActive()
    {
        // A hidden screen can skip the change, since OnGainFocus rebuilds the list anyway.
        if (GameObject.ActiveInHierarchy)
        {
            UpdateView();
        }
    }

    /// <summary>With the player's whole state comes what he has done on another device.</summary>
    private void ShowChangesIfActive()
    {
        if (!GameObject.ActiveInHierarchy)
        {
            return;
        }

        // Order counts as well as content: a line that is new, gone, moved or has another end time
        // forces a rebuild. With the same pairs in the same order the panels stay and are merely
        // refreshed. Sales and lines to come are not compared.
        var lines = Quests.GetTieredQuestState().Where(Quests.IsQuestVisible).Select(static line => (line.QuestId, line.EndTimestamp));
        if (lines.SequenceEqual(_questPanels.Unpooled.Select(static panel => (panel.QuestId, panel.EndTimestamp))))
        {
            RefreshChangedPanels();
        }
        else
        {
            UpdateView();
        }
    }

    private void UpdatePrices()
    {
        foreach (var panel in _earlyAccessPanels.Unpooled)
        {
            panel.RefreshPrices();
        }

        foreach (var panel in _questPanels.Unpooled)
        {
            panel.RefreshResetPrice();
        }
    }

    private void Rest()
    {
        _connections.Dispose();
        _priceUpdate?.Dispose();
    }

    private void UpdateView()
    {
        // Get only adds panels, so without this each update would show the list once more below
        // itself.
        ClearPanels();
        SetupView();
    }

    private void SetupView()
    {
        foreach (var sale in Quests.BrimloEarlyAccessEvents.Where(Quests.IsOnSale))
        {
            var panel = _earlyAccessPanels.Get();
            panel.ShowDragonInfo = QuestEventInfoPopupHandler.Show;
            panel.Setup(sale);
        }

        // The index is counted after the filter, so the first visible line is the first, even if a
        // hidden one precedes it in the state.
        foreach (var (index, quest) in Quests.GetTieredQuestState().Where(Quests.IsQuestVisible).Index())
        {
            _questPanels.Get().Setup(quest, isFirst: index == 0);
        }

        foreach (var (line, level) in Quests.GetLinesToCome().Take(LinesToCome))
        {
            _toComePanels.Get().Setup(line, level);
        }
    }

    private void ShowSoughtLine()
    {
        var lines = Quests.GetTieredQuestState().Where(Quests.IsQuestVisible).ToList();
        // Neither a line that isn't found (-1) nor the top one (0) moves the list. An index above
        // 0 also means at least two lines, so the division below never meets zero.
        if (lines.FindIndex(static line => line.QuestId == Quests.SoughtLine) is > 0 and var index)
        {
            // The panels were added just now; the position is a share of the content's height,
            // which has to be laid out first.
            _scroll.Content.RebuildLayout();
            // 1 is the top and 0 the bottom. Among five lines, index 1 gives 1 - 1/4 = 0.75 and
            // index 4 gives 0.
            _scroll.VerticalNormalizedPosition = 1 - ((float)index / (lines.Count - 1));
        }

        // Forgotten even when it wasn't found, so that a later return of focus doesn't move the
        // list.
        Quests.SoughtLine = null;
    }

    private void RefreshChangedPanels()
    {
        foreach (var panel in _questPanels.Unpooled)
        {
            panel.RefreshTieredQuest();
        }

        // A start or a reset can make a talk due, and OnGainFocus doesn't run again for it.
        QuestTalk.TellIfDue();
    }

    private void ClearPanels()
    {
        _questPanels.RetrieveAll(reverseLoop: true);
        _earlyAccessPanels.RetrieveAll(reverseLoop: true);
        _toComePanels.RetrieveAll(reverseLoop: true);
    }
}
