/*
 * Stocks error popups, each instantiated inactive under the navigation model's ErrorPopupRoot and
 * switched off again when it is returned.
 */
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The error popups, ready before anything can fail.</summary>
public sealed class ErrorPopupPool(int initialCapacity) : GenericPool<ErrorPopupHandler>(Create, initialCapacity), IResource
{
    protected override void OnPool(ErrorPopupHandler pooled) => pooled.GameObject.Active = false;

    /// <summary>
    /// Needs KelvarNavigationModel to be registered before the pool makes its first popup.
    /// </summary>
    private static ErrorPopupHandler Create() => Templates.Get<ErrorPopupHandler>(nameof(ErrorPopupHandler))
        .Instantiate(ApplicationFacade.GetModel<KelvarNavigationModel>().ErrorPopupRoot, active: false);
}
