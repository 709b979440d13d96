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
        yield return LoadLoadingScreen();

        var blocks = new GameObject("RUNTIME-PopupElementPool");
        ApplicationFacade.RegisterResource(new PopupElementPoolRegistry(
            [Templates.Get<PopupElementManifest>(nameof(PopupElementManifest))],
            blocks.Transform));
        yield return InitializePopupPool<GenericPopupView>(1);
        yield return InitializePopupPool<InterstitialGenericPopupView>(1);
    }

    private IEnumerator LoadLoadingScreen()
    {
        var load = PreloadView<LoadingView>()!;
        while (!load.IsDone)
        {
            yield return load.Progress;
        }

        var view = ((LoadingView)load.Payload!).Instantiate(Model.ContextRoot, active: true);
        Model.LoadingView = view;
        yield return view.OnResolveView();
        view.GameObject.Active = false;
    }
}
