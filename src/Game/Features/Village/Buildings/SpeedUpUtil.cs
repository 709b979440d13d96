using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Offers to end a wait for runes.</summary>
public static class SpeedUpUtil
{
    /// <param name="price">What the rest of the wait costs; 0 once it is over.</param>
    public static Question ShowSpeedUpPopup(string titleKey, string messageKey, Func<int> price)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<SpeedUpPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.MessageLocalizationKey) = (titleKey, messageKey);
        popup.Price = price;
        return popup.Question;
    }
}
