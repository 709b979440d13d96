/*
 * Leads from the game's name for a wall to the open wall. Prepare translates the name through the
 * options, and CreatePlacement makes the placement or reuses it. ShowContent opens it at once or
 * leaves it in _showImmediately until OnContentReady sees it. When the player closes a wall, a
 * routine asks the server several times for his resources. The wall's events are held from the
 * constructor until Dispose.
 */
using System.Collections;
using System.Globalization;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.Framework;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Opens the walls of offers that the shop lists, and afterwards asks the server what the player has earned there.</summary>
public sealed class TapjoyManager : IManager
{
    private const int GetCurrencyRetryCount = 5;
    private const float SecondsBetweenFetches = 10;
    private const string ServiceName = "TAPJOY";

    private readonly IOfferWall _wall;
    /// <summary>
    /// Keyed by the service's name, not the game's.
    /// </summary>
    private readonly Dictionary<string, IOfferWall.IPlacement> _placements = [];
    /// <summary>
    /// The placement that should open as soon as it is ready, or null when nobody waits for one.
    /// </summary>
    private IOfferWall.IPlacement? _showImmediately;

    public TapjoyManager(IOfferWall wall)
    {
        _wall = wall;
        wall.Connected += OnConnected;
        wall.ContentReady += OnContentReady;
        wall.ContentDismissed += OnContentDismissed;
    }

    public bool IsConnected => _wall.IsConnected;

    public void Connect()
    {
        if (ApplicationFacade.GetService<IDisabledServices>()!.IsDisabled(ServiceName))
        {
            return;
        }

        if (!_wall.IsConnected)
        {
            _wall.Connect(OrvaneConfig.LoadedConfig?.TapjoyConfig?.Android);
        }

        // Covers a wall that was connected before this call and so raises no event now. A wall
        // that connects at once may have run OnConnected already, so that method must bear being
        // called twice.
        if (_wall.IsConnected)
        {
            OnConnected();
        }
    }

    /// <param name="placementName">The game's name for it; one that the options don't know is ignored.</param>
    public void PreloadPlacement(string placementName) => Prepare(placementName);

    /// <summary>Shows a wall now, or else as soon as it is ready.</summary>
    public void ShowContent(string placementName)
    {
        if (Prepare(placementName) is not { } placement)
        {
            return;
        }

        if (placement.IsContentReady)
        {
            placement.ShowContent();
            return;
        }

        // Set before the request, because a wall may report its content during that call. There is
        // room for one: a second ShowContent replaces a placement that still waits, and the first
        // then won't open by itself.
        _showImmediately = placement;
        placement.RequestContent();
    }

    /// <param name="name">The service's name for it.</param>
    public IOfferWall.IPlacement CreatePlacement(string name)
    {
        // The same name has to give the same object, since OnContentReady compares placements with
        // the one that waits.
        if (!_placements.TryGetValue(name, out var placement))
        {
            _placements[name] = placement = _wall.CreatePlacement(name);
        }

        // Before the connection nothing is requested here, and the placement is only made and
        // kept.
        if (_wall.IsConnected)
        {
            placement.RequestContent();
        }

        return placement;
    }

    public void Update()
    {
    }

    public void Dispose()
    {
        _wall.Connected -= OnConnected;
        _wall.ContentReady -= OnContentReady;
        _wall.ContentDismissed -= OnContentDismissed;
    }

    private static void OnContentDismissed(IOfferWall.IPlacement placement) => RuntimeHook.StartRoutine(FetchResources());

    /// <summary>What was earned takes an unknown while to reach the server.</summary>
    private static IEnumerator FetchResources()
    {
        // The wait comes before each fetch, so the five requests go out after about 10, 20, 30, 40
        // and 50 seconds. The loop doesn't end early when something has arrived, as more may
        // follow.
        for (var fetch = 0; fetch < GetCurrencyRetryCount; fetch++)
        {
            yield return new WaitForSeconds(SecondsBetweenFetches);
            ApplicationFacade.GetManager<IBackend>().GetPlayerResources(new GetPlayerResourcesRequest())
                .AddFulfilled(answer => ApplicationFacade.GetModel<PlayerModel>().SetResources(answer.Resources));
        }
    }

    /// <summary>
    /// Null when the options aren't loaded or don't list the name, and the callers then do nothing.
    /// </summary>
    private IOfferWall.IPlacement? Prepare(string placementName) =>
        OrvaneConfig.OrvaneEnvConfig?.TapjoyIndirections?.GetValueOrDefault(placementName) is { } name ? CreatePlacement(name) : null;

    private void OnConnected() =>
        _wall.SetUserId(ApplicationFacade.GetService<IAccountInformation>()!.AccountId().ToString(CultureInfo.InvariantCulture));

    private void OnContentReady(IOfferWall.IPlacement placement)
    {
        if (placement == _showImmediately)
        {
            // Cleared before the wall opens, so that the content requested below doesn't open it
            // again when it is ready.
            _showImmediately = null;
            placement.ShowContent();
            // Fetches the next content ahead, so a later ShowContent may find it ready.
            placement.RequestContent();
        }
    }
}
