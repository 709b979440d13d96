/*
 * Runs the guild screen and switches between chat, guild and raid. A tab handler notes the choice
 * and then asks for content over an event bus; the content comes back through an Initialize
 * overload, which shows the matching panel, while the raid panel is shown directly. OpenPage is
 * the common step that closes the old content and records ActiveTab and _showsMembership, so it
 * has to run before a new panel is shown. OnEnterView connects the buses and OnLeaveView lets them
 * go; OnGainFocus catches up with a membership that changed meanwhile.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.GameServer;
using Social;
using Social.Chat;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The screen of the guild, with tabs for its chat and its raid. The guild manager decides what the middle tab shows.</summary>
public sealed partial class GuildView : NavigationView
{
    /// <summary>
    /// In milliseconds: the raid's refresh rate is 20,000 while the screen is open and 120,000
    /// after it is left.
    /// </summary>
    private const long RaidRefreshWhileOpen = 20 * TimeSpan.MillisecondsPerSecond;
    private const long RaidRefreshWhileClosed = 2 * TimeSpan.MillisecondsPerMinute;

    private readonly BusConnections _whileEntered = new();

    [Authored] private UITabs _uiTabs;
    [Authored] private ListTab _chatTab;
    [Authored] private ListTab _alphaTab;
    [Authored] private GameObject _chatPage;
    [Authored] private ChatPanel _chatPanel;
    [Authored] private ChatDisabledPanel _chatDisabledPanel;
    [Authored] private WorldAlphaPanel _worldAlphaPanel;
    [Authored] private GuildLockedPanel _guildLockedPanel;
    [Authored] private GuildBrowserPanel _guildBrowserPanel;
    [Authored] private GuildProfilePanel _guildProfilePanel;

    /// <summary>Whether the tabs are those of a member.</summary>
    private bool _showsMembership;

    /// <summary>In the order of the strip.</summary>
    public enum Tabs
    {
        None = -1,
        Chat = 0,
        Guild = 1,
        Alpha = 2,
    }

    public Tabs ActiveTab { get; private set; } = Tabs.None;

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    private static GuildViewEventBus Views => SocialManager.Instance.GetEventBus<GuildViewEventBus>();

    private static GuildChatViewEventBus ChatViews => SocialManager.Instance.GetEventBus<GuildChatViewEventBus>();

    private static GuildModel Guild => SocialManager.Instance.GetModel<GuildModel>();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>
    /// A guild alone isn't enough: while the feature isn't open to the player, the tabs are those
    /// of somebody without a guild.
    /// </summary>
    private static bool IsMember => Guild.IsGuilded && Player.IsFeatureOpen(Feature.Guild);

    /// <summary>Shows the gate.</summary>
    public GuildLockedPanel Initialize(bool inMaintenance)
    {
        // Comes first, since its Clear would switch off a gate that is already shown. The panel is
        // returned so that the caller can Unlock it.
        OpenPage(Tabs.Guild);
        _guildLockedPanel.Show(PlayerModel.GetUnlockLevelForFeature(Feature.Guild), inMaintenance);
        return _guildLockedPanel;
    }

    public void Initialize(Func<GuildBrowserBindings, GuildBrowserParameters> callback)
    {
        OpenPage(Tabs.Guild);
        _guildBrowserPanel.Show(callback);
    }

    public void Initialize(Func<PrivateGuildProfileBindings, PrivateGuildProfileParameters> callback)
    {
        OpenPage(Tabs.Guild);
        _guildProfilePanel.Show(callback);
    }

    /// <summary>The browser waits behind another guild's profile, as the player has left it.</summary>
    public void Initialize(Func<PublicGuildProfileBindings, PublicGuildProfileParameters> callback)
    {
        // Only switched off, without HideGuildBrowserView, so that OnBackOut can switch it on
        // again. OpenPage isn't used here, as its Clear would send that event if the browser is
        // open.
        _guildBrowserPanel.GameObject.Active = false;
        _guildProfilePanel.Show(callback);
        BarSetup();
    }

    public void Initialize(Func<ChatBindings, ChatParameters> callback)
    {
        // Set before Show, so that a message added during it already reaches the notification
        // model.
        _chatPanel.OnMessageAdded = ApplicationFacade.GetModel<NotificationModel>().UpdateChatMessageSeen;
        _chatPanel.Show(callback);
    }

    public void Initialize(Func<ChatDisabledBindings, ChatDisabledParameters> callback) => _chatDisabledPanel.Show(callback);

    public void OnChat()
    {
        Choose(Tabs.Chat, TrackingFeature.Chat);
        // Sends the hide events of the chat, so it has to precede ShowChatView.
        OpenPage(Tabs.Chat);
        ChatViews.ShowChatView.Invoke();
    }

    public void OnGuild()
    {
        // No OpenPage here: an Initialize overload opens the page when the content arrives, and
        // the old content stays until then.
        Choose(Tabs.Guild, TrackingFeature.Clan);
        Views.ShowGuildView.Invoke();
    }

    public void OnAlpha()
    {
        // A second tap would otherwise close and show the open raid panel again.
        if (ActiveTab != Tabs.Alpha)
        {
            Choose(Tabs.Alpha, TrackingFeature.Alpha);
            OpenPage(Tabs.Alpha);
            _worldAlphaPanel.Show();
        }
    }

    /// <summary>
    /// A member finds the chat locked only because of the content rule in UpdateTabs; others have
    /// to join a guild first.
    /// </summary>
    public void TellWhyNoChat() => TellWhyLocked(IsMember ? "global_chat_coppa" : "guild_join_first");

    public void TellWhyNoRaid() => TellWhyLocked("guild_join_first_raid");

    /// <summary>A player without a guild stays with the browser, and is told why he is there.</summary>
    public void GoToAlphaTab()
    {
        // Before the guild model is Initialized a player without a guild is told nothing, since
        // its absence isn't certain yet.
        if (IsMember)
        {
            OnAlpha();
        }
        else if (Guild.Initialized)
        {
            TellWhyNoRaid();
        }
    }

    public override IEnumerator OnEnterView()
    {
        _whileEntered.Connect(ApplicationFacade.GetEventBus<NotificationEventBus>().NotificationBadgesUpdated, UpdateNotifications);
        _whileEntered.Connect(ApplicationFacade.GetEventBus<WorldAlphaEventBus>().UpdateAlphaChestView, _worldAlphaPanel.UpdateAlphaChest);
        _whileEntered.Connect(ApplicationFacade.GetEventBus<WorldAlphaEventBus>().UpdateAlphaDetailView, _worldAlphaPanel.UpdateAlphaPanel);
        // The event only tells of later changes, so the badges are filled once by hand.
        UpdateNotifications();
        ApplicationFacade.GetEventBus<TutorialsEventBus>().EnterView.Invoke(TutorialView.Guild);
        ApplicationFacade.GetModel<GameSyncModel>().UpdateSyncRefreshRate(GameSyncType.WorldAlpha, RaidRefreshWhileOpen);
        if (!Guild.Initialized)
        {
            SocialManager.Instance.GetManager<GuildManager>().ShowRefreshPopup();
        }

        if (IsMember && SocialUtil.AreAgeGatesOff)
        {
            OnChat();
        }
        else
        {
            OnGuild();
        }

        // Not BarSetup, which does nothing unless navigation already counts this view as the
        // current one.
        SetBars();
        yield break;
    }

    public override IEnumerator OnGainFocus()
    {
        // A player who was removed from the guild behind another screen has _showsMembership true
        // and IsMember false, and is sent to the guild tab.
        if (_showsMembership != IsMember)
        {
            OnGuild();
        }

        SetBars();

        // Keys that were flying to the chest when the screen was covered haven't arrived.
        _worldAlphaPanel.UpdateAlphaChest();
        _worldAlphaPanel.UpdateAlphaPanel();
        yield break;
    }

    public override IEnumerator OnLeaveView()
    {
        ApplicationFacade.GetModel<GameSyncModel>().UpdateSyncRefreshRate(GameSyncType.WorldAlpha, RaidRefreshWhileClosed);
        _whileEntered.Dispose();
        Clear();
        yield break;
    }

    public override void OnBackOut()
    {
        // Back leaves the screen, except from another guild's profile, where it returns to the
        // waiting browser.
        if (!_guildProfilePanel.DisplayingPublicGuild)
        {
            Navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
            return;
        }

        Views.HideProfileView.Invoke();
        _guildBrowserPanel.GameObject.Active = true;
        // Last, as SetBars chooses the layout by DisplayingPublicGuild.
        BarSetup();
    }

    /// <summary>
    /// Covers a view that is destroyed without being left.
    /// </summary>
    protected override void OnDestroyed() => _whileEntered.Dispose();

    private static void ShowBadge(ListTab tab, int count) => tab.Badge.Show(count, isRed: true, NotificationModel.GetDisplayedNotificationValue(count));

    private void Choose(Tabs tab, TrackingFeature feature)
    {
        ApplicationFacade.GetModel<AnalyticsModel>().CurrentFeature = feature;
        AnalyticsViewUtils.SendHudViewEvent(feature, HudEntryPoint.ClanHUD, ViewType.user_select);
        // Set here as well as in OpenPage, because the guild tab opens its page only when its
        // content arrives.
        ActiveTab = tab;
    }

    /// <summary>Closes what is shown, and makes room for the content of a tab.</summary>
    private void OpenPage(Tabs tab)
    {
        Clear();
        (ActiveTab, _showsMembership) = (tab, IsMember);
        _chatPage.Active = tab == Tabs.Chat;
        // The value is the index in the strip: Chat 0, Guild 1, Alpha 2.
        _uiTabs.SetButtonActive((int)tab);
        UpdateTabs(_showsMembership);
        BarSetup();
    }

    private void UpdateTabs(bool isGuilded)
    {
        _chatTab.SetLocked(!isGuilded || !CoppaGdprUtil.GetUserCanBeShownContent());
        _alphaTab.SetLocked(!isGuilded);
    }

    /// <summary>Near the tabs, since the guilds come into the middle of the screen a moment later.</summary>
    private static void TellWhyLocked(string key) => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowInSky(
        !Player.IsFeatureAvailable(Feature.Guild) ? Localization.Get("global_guild_maintenance")
        : !Player.IsFeatureUnlocked(Feature.Guild) ? OpeningLevel.Tell("global_guild_locked", Feature.Guild)
        : Localization.Get(key));

    private void Clear()
    {
        ChatViews.HideConnectedView.Invoke();
        ChatViews.HideDisabledView.Invoke();
        if (_guildLockedPanel.GameObject.Active)
        {
            Views.HideLockedView.Invoke();
            _guildLockedPanel.GameObject.Active = false;
        }

        if (_guildBrowserPanel.IsOpen)
        {
            Views.HideGuildBrowserView.Invoke();
        }

        if (_guildProfilePanel.IsOpen)
        {
            Views.HideGuildedView.Invoke();
        }

        _worldAlphaPanel.Close();
    }

    private void UpdateNotifications()
    {
        var counts = ApplicationFacade.GetModel<NotificationModel>();
        ShowBadge(_chatTab, counts.ChatRedBadgeCount);
        // While the raid feature is unavailable its badge keeps what it showed.
        if (Player.IsFeatureAvailable(Feature.Guild_WorldAlpha))
        {
            ShowBadge(_alphaTab, counts.WorldAlphaRedBadgeCount);
        }
    }

    /// <summary>The pages also change behind another screen, whose bars must stay.</summary>
    private void BarSetup()
    {
        if (Navigation.Model.CurrentView == this)
        {
            SetBars();
        }
    }

    /// <summary>
    /// ActiveTab can still be Alpha after the membership has ended, so the energy needs both: a
    /// member on Alpha gets AlphaEnergy, the same player after leaving the guild gets None.
    /// </summary>
    private void SetBars()
    {
        var bars = ApplicationFacade.GetEventBus<NavigationEventBus>();
        bars.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        // Another guild's profile has a close button in place of the tabs, so the guild tab isn't
        // forced for it.
        if (_guildProfilePanel.DisplayingPublicGuild)
        {
            bars.SetBottomBarLayout.Invoke(ButtonLayout.SimpleCloseButton, EnergiesLayout.None, OthersLayout.None);
            return;
        }

        // Elsewhere the attacks would lie on the list of members, or on the chat.
        var energies = IsMember && ActiveTab == Tabs.Alpha ? EnergiesLayout.AlphaEnergy : EnergiesLayout.None;
        bars.SetBottomBarLayout.Invoke(ButtonLayout.TabsLayout, energies, OthersLayout.None);
        bars.ForceBottomBarTab.Invoke(Kelvar.Tabs.GuildTab, energies, OthersLayout.None, false);
    }
}
