using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Offers to end a wait for runes.</summary>
public static class SpeedUpUtil
{
    public static Question ShowSpeedUpPopup(string titleKey, string messageKey, int runeCost)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<SpeedUpPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.MessageLocalizationKey) = (titleKey, messageKey);
        popup.RuneCost = runeCost;
        return popup.Question;
    }
}
