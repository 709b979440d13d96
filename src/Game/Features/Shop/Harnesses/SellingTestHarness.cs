using OmbrelNet.Framework;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>A harness for a screen that sells, between the bars of the village. Nothing can be bought there.</summary>
public abstract partial class SellingTestHarness<T> : TestHarness<T>
    where T : NavigationView
{
    public override void Setup()
    {
        // It would put the offers of the server and the events of the calendar back.
        ApplicationFacade.UnregisterController<ShopController>();
        SetupLanguage(Language.English);
        SetupCamera();
        SetupCdn();
        SetupPlayer();
    }

    public override void SetupRerun() => SetupPlayer();

    protected override void Open()
    {
        Navigation.AddView<ZazAvadadTopBar>();
        Navigation.AddView<ZazAvadadBottomBar>();
        base.Open();
    }

    protected abstract void SetupPlayer();
}
