using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The error popups, ready before anything can fail.</summary>
public sealed class ErrorPopupPool(ErrorPopupHandler template, int initialCapacity)
    : GenericPool<ErrorPopupHandler>(() => Create(template), initialCapacity), IResource
{
    protected override void OnPool(ErrorPopupHandler pooled) => pooled.GameObject.Active = false;

    private static ErrorPopupHandler Create(ErrorPopupHandler template) =>
        template.Instantiate(ApplicationFacade.GetModel<KelvarNavigationModel>().ErrorPopupRoot, active: false);
}
