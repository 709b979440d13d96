using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Offers to end a wait for runes.</summary>
public static class SpeedUpUtil
{
    public static void ShowSpeedUpPopup(string titleKey, string messageKey, int runeCost, Action? confirmCallback)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<SpeedUpPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.MessageLocalizationKey) = (titleKey, messageKey);
        (popup.RuneCost, popup.ButtonCallback) = (runeCost, confirmCallback);
    }
}
