using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Lets buttons that many screens share say why they are switched off. Those that a screen has to itself name an operation for it in their template.</summary>
public static class ButtonRefusal
{
    /// <param name="key">None for a button that is off only for a moment.</param>
    public static void SetReason(this Button button, string? key)
    {
        button.Refusal.RemoveAllListeners();
        if (key != null)
        {
            button.Refusal.AddListener(() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Localization.Get(key)));
        }
    }
}
