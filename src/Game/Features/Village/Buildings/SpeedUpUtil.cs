using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Offers to end a wait for runes.</summary>
public static class SpeedUpUtil
{
    /// <param name="price">What the rest of the wait costs; 0 once it is over.</param>
    /// <param name="otherWay">The button of what the player can do instead, and what it does.</param>
    public static Question ShowSpeedUpPopup(string titleKey, string messageKey, Func<int> price, (string LocalizationKey, Action Action)? otherWay = null)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<SpeedUpPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.MessageLocalizationKey) = (titleKey, messageKey);
        (popup.Price, popup.OtherWay) = (price, otherWay);
        return popup.Question;
    }
}
