using System.Collections;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The screen of the events, between the bars of the home screen. Going back always leads home.</summary>
public sealed class EventsView : NavigationView
{
    public override IEnumerator OnEnterView() => SetBars();

    public override IEnumerator OnGainFocus() => SetBars();

    public override void OnBackOut() =>
        ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<HomeView>(removeLoadScreen: true);

    private static IEnumerator SetBars()
    {
        var navigation = ApplicationFacade.GetEventBus<NavigationEventBus>();
        navigation.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        navigation.SetBottomBarLayout.Invoke(ButtonLayout.TabsLayout, EnergiesLayout.PvpEnergy, OthersLayout.None);
        yield break;
    }
}
