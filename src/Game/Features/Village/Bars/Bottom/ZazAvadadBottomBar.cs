using System.Collections;
using AudioSystem;
using Kelvar.Core;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The bar along the bottom of every menu screen: the way to the other screens, or back, and what the screen itself offers.</summary>
public sealed partial class ZazAvadadBottomBar : NavigationView
{
    /// <summary>What lasts for as long as the bar is entered.</summary>
    private readonly BusConnections _connections = new();

    [Authored] private SlidingBar _bar;
    [Authored] private AudioEvent? _slideSFX;
    [Authored] private Picture[] _bgToDim = [];
    [Authored] private Color _dimmedDark = Color.Parse("#656565");
    [Authored] private GameObject _contextualProgressBarPanel;
    [Authored] private Slider _contextualProgressBar;
    [Authored] private TimerComponent _contextualProgressBarTimer;

    public override bool CacheView => false;

    public override bool FullyOccludes => false;

    private static NavigationEventBus NavigationEvents => ApplicationFacade.GetEventBus<NavigationEventBus>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public override void OnOcclusionStateChanged(bool occluded)
    {
    }

    public override void OnBackOut()
    {
    }

    public override IEnumerator OnEnterView()
    {
        _connections.Connect(NavigationEvents.SetBottomBarLayout, SetLayout);
        _connections.Connect(NavigationEvents.SetBottomBarBackgroundOnly, SetBackgroundOnly);
        _connections.Connect(NavigationEvents.SetBottomBarInteractable, SetInteractable);
        _connections.Connect(NavigationEvents.SetBottomBarDimmed, SetDimmed);
        _connections.Connect(NavigationEvents.SetProgressBarTimer, SetProgressBarTimer);
        _connections.Connect(NavigationEvents.SetProgressBarProgress, SetProgressBarProgress);
        ConnectTabs();
        ConnectButtons();
        ConnectBadges();
        ConnectEnergies();
        SetInteractable(Navigation.Model.BottomBarInteractable);
        yield return 1f;

        RefreshNotifications();
        StartEnergyRefresh();
        NavigationEvents.ViewLoaded.Invoke(typeof(ZazAvadadBottomBar));
    }

    public override IEnumerator OnLeaveView()
    {
        Disconnect();
        yield break;
    }

    public void SetLayout(ButtonLayout buttons, EnergiesLayout energies, OthersLayout others)
    {
        SetEnergyLayout(energies);
        SetOthersLayout(others);
        if (buttons == ButtonLayout.None)
        {
            _bar.SlideOut();
            return;
        }

        if (!_bar.IsShown)
        {
            AudioPlayer.PlayOnce(_slideSFX);
        }

        _bar.ShowAtOnce();
        SetButtonsActive(buttons);
        if (buttons == ButtonLayout.TabsLayout && Navigation.Model.CurrentView is HomeView)
        {
            ChangeTabs(_homeTab);
        }
    }

    protected override void OnDestroyed() => Disconnect();

    private void Disconnect()
    {
        _energyRefresh?.Dispose();
        _connections.Dispose();
    }

    private void SetOthersLayout(OthersLayout others) => _contextualProgressBarPanel.Active = others.HasFlag(OthersLayout.ProgressBar);

    private void SetBackgroundOnly()
    {
        SetButtonsActive(ButtonLayout.None);
        _bar.SlideIn();
    }

    private void SetInteractable(bool interactable) => _bar.Interactable = interactable;

    private void SetDimmed(bool dimmed)
    {
        Array.ForEach(_bgToDim, background => background.Color = dimmed ? _dimmedDark : Color.White);
        Array.ForEach(AllTabs, tab => tab.SetDimmed(dimmed, _dimmedDark));
    }

    private void SetProgressBarTimer(float seconds, Action? endCallback, bool start) =>
        _contextualProgressBarTimer.SetTime(seconds, endCallback, start);

    private void SetProgressBarProgress(float progress) => _contextualProgressBar.Value = progress;
}
