using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Offers to end a wait for runes.</summary>
public static class SpeedUpUtil
{
    /// <param name="timeLeft">Milliseconds until the wait is over, which tell its price too.</param>
    /// <param name="otherWay">The button of what the player can do instead, and what it does.</param>
    public static Question ShowSpeedUpPopup(string titleKey, string messageKey, Func<long> timeLeft, (string LocalizationKey, Action Action)? otherWay = null)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<SpeedUpPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.MessageLocalizationKey) = (titleKey, messageKey);
        (popup.TimeLeft, popup.OtherWay) = (timeLeft, otherWay);
        return popup.Question;
    }
}
