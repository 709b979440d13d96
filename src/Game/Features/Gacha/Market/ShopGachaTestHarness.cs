using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Shop;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Shows the standing draws to a player who has never drawn, with the colour of the day that its template names.</summary>
public sealed partial class ShopGachaTestHarness : TestHarness<ShopGachaView>
{
    [Authored] private DayOfWeek _day;

    public override void Setup()
    {
        // It would put the events of the calendar back, and sell.
        ApplicationFacade.UnregisterController<ShopController>();
        SetupLanguage(Language.English);
        SetupCamera();
        SetupCdn();
        SetupRerun();
    }

    public override void SetupRerun()
    {
        ApplicationFacade.GetModel<PlayerModel>().ShopState = new ShopStateData();
        var shop = ApplicationFacade.GetModel<ShopModel>();
        (shop.IsHarnessed, shop.DraftEvents, shop.DraftBoxEvents) = (true, [], []);
        shop.ForcedColorGacha = ShopDatabase.Get().GetTodaysGacha(_day);
    }

    protected override void Open()
    {
        Navigation.AddView<ZazAvadadTopBar>();
        Navigation.AddView<ZazAvadadBottomBar>();
        base.Open();
    }
}
