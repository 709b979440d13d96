using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The popups for pages. It is there from the binding on, because the terms are read before the first login.</summary>
public sealed class WebViewPopupPool() : GenericPool<WebviewPopupHandler>(Create, initialCapacity: 0), IResource
{
    protected override void OnPool(WebviewPopupHandler pooled) => pooled.GameObject.Active = false;

    private static WebviewPopupHandler Create() => Templates.Get<WebviewPopupHandler>(nameof(WebviewPopupHandler))
        .Instantiate(ApplicationFacade.GetModel<KelvarNavigationModel>().ErrorPopupRoot, active: false);
}
