/*
 * Registers the shared pools as resources of ApplicationFacade, where code such as
 * DragonCardPool.GiveBack looks them up. On creation the component subscribes once to two
 * application events. The second starts a coroutine that loads the card templates, registers a
 * pool for each one that arrives and then raises GlobalPoolsInitialized.
 */
using System.Collections;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Makes the pools that all screens share: that of the error popups as soon as the game is bound, the cards' when the boot asks.</summary>
public sealed partial class GlobalPoolRegister : Component
{
    [Authored] private int _initialDragonCards = 20;
    [Authored] private DragonCardBundledRef _dragonCardTemplate;
    [Authored] private int _initialMiscCards;
    [Authored] private MiscCardBundledRef _miscCardTemplate;
    [Authored] private int _initialResourceCards;
    [Authored] private ResourceCardBundledRef _resourceCardTemplate;
    [Authored] private int _initialErrorPopups;
    [Authored] private ErrorPopupHandler _errorPopupTemplate;

    private static ApplicationEventBus Application => ApplicationFacade.GetEventBus<ApplicationEventBus>();

    protected override void OnCreated()
    {
        // The coroutine runs on this object and the card pools are given its Transform, so both
        // need it to outlast the scene.
        GameObject.SurviveSceneLoads();
        // This template is referenced directly and needs no loading. Creating a popup reads
        // KelvarNavigationModel for its parent, so that model must be registered by then.
        Application.BindingDone.ConnectOnce(() => ApplicationFacade.RegisterResource(new ErrorPopupPool(_errorPopupTemplate, _initialErrorPopups)));
        Application.InitializeGlobalPools.ConnectOnce(() => StartRoutine(CreatePools()));
    }

    /// <summary>A card that cannot be loaded has no pool, and doesn't hold up the boot.</summary>
    private IEnumerator CreatePools()
    {
        var (dragonCard, resourceCard, miscCard) = (_dragonCardTemplate.Load(), _resourceCardTemplate.Load(), _miscCardTemplate.Load());
        // A null handle doesn't match the pattern, so it counts as finished; only a load still
        // under way costs another frame.
        while (dragonCard is { IsDone: false } || resourceCard is { IsDone: false } || miscCard is { IsDone: false })
        {
            yield return null;
        }

        if (dragonCard?.Payload is { } dragon)
        {
            ApplicationFacade.RegisterResource(new DragonCardPool(new(Transform, dragon), _initialDragonCards));
        }

        if (resourceCard?.Payload is { } resource)
        {
            ApplicationFacade.RegisterResource(new ResourceCardPool(new(Transform, resource), _initialResourceCards));
        }

        if (miscCard?.Payload is { } misc)
        {
            ApplicationFacade.RegisterResource(new MiscCardPool(new(Transform, misc), _initialMiscCards));
        }

        // Raised even if a template was missing, so listeners can't take it as proof that each
        // pool exists.
        Application.GlobalPoolsInitialized.Invoke();
    }

    public sealed class DragonCardBundledRef : BundledReference<DragonCardUI>;

    public sealed class ResourceCardBundledRef : BundledReference<ResourceCardUI>;

    public sealed class MiscCardBundledRef : BundledReference<MiscCardUI>;
}
