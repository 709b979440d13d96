using System.Collections;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar.Navigation;

/// <content>The permanent views, made once a boot.</content>
public sealed partial class KelvarNavigationManager
{
    protected override IEnumerator DoInitializeViews()
    {
        SetupPopupBackground();
        Model.PopupRoot = CreatePopupCanvas(Model.PopupRoot!, SortingLayer.Popups);
        Model.TopBannerRoot = CreateTopBannerCanvas(Model.TopBannerRoot!, SortingLayer.TopBanner);

        var blocks = new GameObject("RUNTIME-PopupElementPool");
        ApplicationFacade.RegisterResource(new PopupElementPoolRegistry(
            [Templates.Get<PopupElementManifest>(nameof(PopupElementManifest))],
            blocks.Transform));
        yield return InitializePopupPool<GenericPopupView>(1);
    }
}
