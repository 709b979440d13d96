/*
 * Holds the two panels and keeps at most one of them open. Initialize connects the events, hands
 * the parameters to the panels and opens the first; from then on Open does the switching, and
 * UpdateActiveView redraws the counts and the open list when an event or regained focus calls for
 * it. Everything goes by _model and _openPanel: without a model Open does nothing, and without an
 * open panel only the counts are redrawn.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Engine;
using OmbrelNet.GameServer;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>News and mail on two tabs. What a tab holds counts as seen once the player leaves it.</summary>
public sealed partial class MessageCenterView : NavigationView
{
    private readonly BusConnections _whileOpen = new();

    [Authored] private NewsPanel _newsPanel;
    [Authored] private MailboxPanel _mailboxPanel;
    [Authored] private MessageCenterTabsPanel _tabsPanel;
    [Authored] private UITabs _uiTabs;

    private MessageCenterModel? _model;
    private MessagePanelBase? _openPanel;

    private static MessageCenterEventBus Events => SocialManager.Instance.GetEventBus<MessageCenterEventBus>();

    private static MessageCenterViewEventBus ViewEvents => SocialManager.Instance.GetEventBus<MessageCenterViewEventBus>();

    /// <summary>The lists are there at once; pictures that are still missing are filled in.</summary>
    public void Initialize(MessageParameters parameters)
    {
        _model = parameters.MessageCenterModel;
        // Drops what an earlier Initialize has connected, or each handler would run twice. The
        // same object is connected again at once, so this counts on it being usable after Dispose.
        _whileOpen.Dispose();
        _whileOpen.Connect(Events.NotificationsChanged, _ => OnNotificationsChanged());
        _whileOpen.Connect(Events.MessageCenterUpdated, UpdateActiveView);
        _whileOpen.Connect(ViewEvents.RefreshMessageCenter, _ => UpdateActiveView());
        _whileOpen.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess, Refresh);
        _newsPanel.Initialize(parameters);
        _mailboxPanel.Initialize(parameters);
        // Both panels need their parameters by now, as Open draws the list straight away.
        Open(_model.OpenNewsOnFirstOpen() ? _newsPanel : _mailboxPanel);
        parameters.LoadPictures();
    }

    public void OpenNews() => Open(_newsPanel);

    public void OpenMailbox() => Open(_mailboxPanel);

    public void OnConsumeAllMail() => Events.ConsumeAllMail.Invoke();

    public override IEnumerator OnEnterView()
    {
        SetBars();
        yield break;
    }

    /// <summary>What the player has done meanwhile, such as bought more than he has room for, may have brought new mail.</summary>
    public override IEnumerator OnGainFocus()
    {
        SetBars();
        // Draws what the model already holds before Refresh asks for newer messages.
        UpdateActiveView();
        Refresh();
        yield break;
    }

    public override IEnumerator OnLeaveView()
    {
        _whileOpen.Dispose();
        LeavePanel();
        ViewEvents.HideMessageCenter.Invoke();
        yield break;
    }

    protected override void OnDestroyed() => _whileOpen.Dispose();

    private static void Refresh() => SocialManager.Instance.GetManager<MessageCenterManager>().GetMessageCenter();

    private static void SetBars()
    {
        var bars = ApplicationFacade.GetEventBus<NavigationEventBus>();
        bars.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        bars.SetBottomBarLayout.Invoke(ButtonLayout.SimpleCloseButton, EnergiesLayout.None, OthersLayout.None);
    }

    private void Open(MessagePanelBase panel)
    {
        // A tap on the tab that is already open has to stop here, otherwise LeavePanel would mark
        // as seen what the player is still looking at.
        if (_model == null || panel == _openPanel)
        {
            return;
        }

        // Has to come before _openPanel changes, as it marks the entries of the panel in that
        // field.
        LeavePanel();
        var isNews = panel == _newsPanel;
        _openPanel = panel;
        _newsPanel.GameObject.Active = isNews;
        _mailboxPanel.GameObject.Active = !isNews;
        _uiTabs.SetButtonActive(isNews ? 0 : 1);
        // Comes after the panel is switched on, since UpdateActiveView draws only a panel that is
        // active in the hierarchy.
        UpdateActiveView();
        panel.ResetScrolling();
        ApplicationFacade.GetModel<AnalyticsModel>().CurrentFeature = isNews ? TrackingFeature.News : TrackingFeature.QuilletMail;
        MessageAnalytics.SendViewEvent(isNews ? NotifType.news : NotifType.quillet_mail, isNews ? _newsPanel.GetTrackingIds() : _mailboxPanel.GetMailIds());
    }

    private void LeavePanel()
    {
        (_openPanel as NewsPanel)?.MarkNewsAsSeen();
        (_openPanel as MailboxPanel)?.MarkMailsAsSeen();
        // With the field empty, a second call marks nothing, and Open doesn't take the same panel
        // for one that is still open.
        _openPanel = null;
    }

    private void UpdateActiveView()
    {
        UpdateNotifications();
        if (_openPanel is { GameObject.ActiveInHierarchy: true })
        {
            _openPanel.ShowPanel();
        }
    }

    /// <summary>
    /// Leaves the entries alone and redraws only what depends on the counts and on what is left to
    /// claim.
    /// </summary>
    private void OnNotificationsChanged()
    {
        UpdateNotifications();
        _mailboxPanel.RefreshClaimAll();
    }

    private void UpdateNotifications() => _tabsPanel.UpdateNotifications(_model?.NewsModel.NotificationCount ?? 0, _model?.MailboxModel.NotificationCount ?? 0);
}
