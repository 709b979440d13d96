using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The error popups, ready before anything can fail.</summary>
public sealed class ErrorPopupPool(ErrorPopupHandler template, int initialCapacity)
    : GenericPool<ErrorPopupHandler>(() => Create(template), initialCapacity), IResource
{
    /// <summary>Tells what went wrong. A popup that says so already speaks for both, and a restart under way has made up for it.</summary>
    /// <param name="onClose">Runs when the player has closed it.</param>
    public void Show(ErrorType errorType, Action? onClose = null)
    {
        if (!Startup.IsRestarting && !CorePopup.AllOpen.OfType<ErrorPopupHandler>().Any(popup => popup.TryJoin(errorType, onClose)))
        {
            Get().Show(errorType, onClose);
        }
    }

    protected override void OnPool(ErrorPopupHandler pooled) => pooled.GameObject.Active = false;

    private static ErrorPopupHandler Create(ErrorPopupHandler template) =>
        template.Instantiate(ApplicationFacade.GetModel<KelvarNavigationModel>().ErrorPopupRoot, active: false);
}
