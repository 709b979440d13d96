using Kelvar.Data;
using Kelvar.Navigation;
using Kelvar.Shop;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Leads the player out of a draw, or of a draft box, that ends while its screen is open.</summary>
public static class EndedDraws
{
    private static KelvarNavigationModel Screen => ApplicationFacade.GetModel<KelvarNavigationModel>();

    /// <summary>Tells him once nothing stands before the screen any more, such as what he has just drawn.</summary>
    /// <returns>Whether the draw is over.</returns>
    public static bool LeadOut(NavigationView screen, IGacha gacha)
    {
        var isOver = ApplicationFacade.GetModel<ShopModel>().GetGachaById(gacha.Id) == null || gacha is DraftBoxModel { HasEnded: true };
        if (isOver && ScreenGate.IsOnTop(screen))
        {
            ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ConfirmationPopupHandler>(out var popup);
            popup.TitleLocalizationKey = gacha.Title;
            popup.MessageLocalizationKey = "global_error_gacha_not_available";
            (popup.Illustration, popup.ButtonLocalizationKey) = ("icons/clock", "global_ok");
            popup.Question.Finally(() => Leave(screen));
        }

        return isOver;
    }

    private static void Leave(NavigationView screen)
    {
        if (Screen.CurrentView == screen)
        {
            screen.OnBackOut();
        }
    }
}
