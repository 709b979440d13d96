using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Shop;
using OmbrelNet.Framework;
using Zodireru.Mvc;
using Zodireru.Shop;
using Gacha = Zodireru.Shop.Gacha;

namespace Kelvar;

/// <summary>Shows the three draws that its template writes down to a player who has never drawn. They need not be in the content.</summary>
public sealed partial class ShopGachaTestHarness : SellingTestHarness<ShopGachaView>
{
    /// <summary>The daily one, the royal one and the colour of the day.</summary>
    [Authored] private Gacha[] _gachaData;

    protected override void SetupPlayer()
    {
        if (_gachaData.Select(Data.Gacha.Convert).ToList() is not [var daily, var epic, var color])
        {
            throw new UserErrorException("The harness of the market needs three draws.");
        }

        ApplicationFacade.GetModel<PlayerModel>().ShopState = new ShopStateData();
        var shop = ApplicationFacade.GetModel<ShopModel>();
        shop.IsHarnessed = true;
        shop.DraftEvents = [];
        shop.DraftBoxEvents = [];
        shop.DailyGacha = daily;
        shop.EpicGacha = epic;
        shop.ColorGacha = color;
    }
}
