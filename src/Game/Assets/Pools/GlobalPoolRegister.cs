using System.Collections;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Makes the pools that all screens share: that of the error popups as soon as the game is bound, the cards' when the boot asks.</summary>
public sealed partial class GlobalPoolRegister : Component
{
    [Authored] private int _initialResourceCards;
    [Authored] private ResourceCardBundledRef _resourceCardTemplate;
    [Authored] private int _initialErrorPopups;
    [Authored] private ErrorPopupHandler _errorPopupTemplate;

    private static ApplicationEventBus Application => ApplicationFacade.GetEventBus<ApplicationEventBus>();

    protected override void OnCreated()
    {
        GameObject.SurviveSceneLoads();
        Application.BindingDone.ConnectOnce(() => ApplicationFacade.RegisterResource(new ErrorPopupPool(_errorPopupTemplate, _initialErrorPopups)));
        Application.InitializeGlobalPools.ConnectOnce(() => StartRoutine(CreatePools()));
    }

    /// <summary>A card that cannot be loaded has no pool, and doesn't hold up the boot.</summary>
    private IEnumerator CreatePools()
    {
        var resourceCard = _resourceCardTemplate.Load();
        while (resourceCard is { IsDone: false })
        {
            yield return null;
        }

        if (resourceCard?.Payload is { } template)
        {
            ApplicationFacade.RegisterResource(new ResourceCardPool(new PoolInfo<ResourceCardUI>(Transform, template), _initialResourceCards));
        }

        Application.GlobalPoolsInitialized.Invoke();
    }

    public sealed class ResourceCardBundledRef : BundledReference<ResourceCardUI>;
}
