/*
 * Makes the loading screen and the tooltip view as a coroutine, then registers the popup blocks
 * and sets up the two popup pools. Both views go through one helper that preloads a template,
 * instantiates it below the context root and hands it to the model before resolving it. Where
 * blocks or a template are missing, the coroutine yields the reason as a string and stops.
 */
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
        yield return LoadTooltipView();

        yield return AssetDatabase.LateBindPopupElementManifest();
        if (AssetDatabase.PopupElementManifest is not { } popupBlocks || AssetDatabase.InterstitialPopupElementManifest is not { } interstitialBlocks)
        {
            yield return "The blocks of the popups could not be loaded; the warning before this says why.";
            yield break;
        }

        var pool = new GameObject("RUNTIME-PopupElementPool");
        ApplicationFacade.RegisterResource(new PopupElementPoolRegistry([popupBlocks, interstitialBlocks], pool.Transform));
        yield return InitializePopupPool<GenericPopupView>(1);
        yield return InitializePopupPool<InterstitialGenericPopupView>(1);
    }

    private IEnumerator LoadLoadingScreen()
    {
        yield return LoadPermanentView<LoadingView>(view => Model.LoadingView = view);
        // The helper instantiates the view active, so it is switched off only once its resolve
        // step has run.
        Model.LoadingView!.GameObject.Active = false;
    }

    private IEnumerator LoadTooltipView() => LoadPermanentView<TooltipView>(view => Model.TooltipView = view);

    /// <summary>Makes a view that never comes on the stack.</summary>
    private IEnumerator LoadPermanentView<TView>(Action<TView> keep) where TView : NavigationView
    {
        var load = PreloadView<TView>()!;
        while (!load.IsDone)
        {
            yield return load.Progress;
        }

        if (load.Payload is not TView template)
        {
            yield return $"The view <{typeof(TView).Name}> could not be loaded";
            yield break;
        }

        var view = template.Instantiate(Model.ContextRoot, active: true);
        // Stored before it resolves, so that code run by OnResolveView already finds the view in
        // the model.
        keep(view);
        yield return view.OnResolveView();
    }
}
