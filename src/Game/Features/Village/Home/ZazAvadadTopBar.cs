/*
 * Keeps the counters for coins, runes, fish and eggs and the player's level in step with the
 * PlayerModel. Bus events connected in OnEnterView, and the return of focus, all end in the
 * private UpdateResource. It checks the lock and the databases, compares with what was last shown,
 * and then hands the amount to a counter or, for experience, to PlayerStats. The bar also tells
 * where the counters are, so that collected resources can fly to them.
 */
using System.Collections;
using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The bar along the top of the menu screens: the player's level and what the player owns.</summary>
public sealed partial class ZazAvadadTopBar : NavigationView
{
    /// <summary>
    /// Xp is the only entry without a counter in FindCounter. Another type added here needs a case
    /// there too, or its amount would reach PlayerStats as experience.
    /// </summary>
    private static readonly ResourceType[] Tracked =
        [ResourceType.Xp, ResourceType.Coin, ResourceType.Rune, ResourceType.Fish, ResourceType.Egg];

    /// <summary>
    /// What was last handed to each counter. Capacity is part of it, so a larger store redraws the
    /// gauge though the amount is the same: (200, 500) differs from (200, 800).
    /// </summary>
    private readonly Dictionary<ResourceType, (int Amount, int? Capacity)> _cachedResources = [];

    [Authored] private PlayerStats _playerStats;
    [Authored] private ResourceUiElement _coins;
    [Authored] private ResourceUiElement _runes;
    [Authored] private ResourceUiElement _fishes;
    [Authored] private ResourceUiElement _eggs;
    [Authored] private CanvasGroup _raycaster;
    [Authored] private ResourceFlight _flight;

    private bool _resourceCanUpdate = true;

    private static NavigationEventBus NavigationEvents => ApplicationFacade.GetEventBus<NavigationEventBus>();

    private static ApplicationEventBus ApplicationEvents => ApplicationFacade.GetEventBus<ApplicationEventBus>();

    private static ResourcesEventBus ResourceEvents => ApplicationFacade.GetEventBus<ResourcesEventBus>();

    /// <summary>Seconds that the counters need after a battle before a popup may cover them.</summary>
    [Authored]
    public float LevelUpPopupDelay { get; set; } = 1.2f;

    public override bool CacheView => false;

    public override bool FullyOccludes => false;

    public override void OnOcclusionStateChanged(bool occluded)
    {
    }

    public override void OnBackOut()
    {
    }

    public override IEnumerator OnEnterView()
    {
        ApplicationEvents.PlayerGameUpdated.Connect(UpdateResources);
        ResourceEvents.OnResourceChanged.Connect(UpdateResource);
        NavigationEvents.SetTopBarLayout.Connect(SetLayout);
        NavigationEvents.SetTopBarInteractable.Connect(SetInteractable);
        NavigationEvents.SetTopBarResourcesLocked.Connect(SetResourceLocked);
        NavigationEvents.ForceTopBarResourceUpdate.Connect(ForceUpdateResource);
        NavigationEvents.TopBarUpdate.Connect(UpdateResources);
        // The event reports only later changes, so the present state comes from the model.
        SetInteractable(ApplicationFacade.GetModel<KelvarNavigationModel>().TopBarInteractable);
        // Fills the counters on entry without waiting for the next event.
        UpdateResources();
        NavigationEvents.ViewLoaded.Invoke(typeof(ZazAvadadTopBar));
        yield return 1f;
    }

    public override IEnumerator OnGainFocus()
    {
        // Catches up on whatever changed meanwhile; unchanged resources are skipped by the
        // comparison in UpdateResource.
        UpdateResources();
        yield break;
    }

    public override IEnumerator OnLeaveView()
    {
        // Mirrors the connections of OnEnterView one by one; a handler added there must be taken
        // off here.
        ApplicationEvents.PlayerGameUpdated.Disconnect(UpdateResources);
        ResourceEvents.OnResourceChanged.Disconnect(UpdateResource);
        NavigationEvents.SetTopBarLayout.Disconnect(SetLayout);
        NavigationEvents.SetTopBarInteractable.Disconnect(SetInteractable);
        NavigationEvents.SetTopBarResourcesLocked.Disconnect(SetResourceLocked);
        NavigationEvents.ForceTopBarResourceUpdate.Disconnect(ForceUpdateResource);
        NavigationEvents.TopBarUpdate.Disconnect(UpdateResources);
        yield break;
    }

    /// <summary>Where a resource flies to that the player gets.</summary>
    public RectTransform GetResourceAnchor(ResourceType type) => FindCounter(type)?.Anchor ?? _playerStats.Transform;

    /// <summary>Lets a handful of the resource fly to its counter.</summary>
    /// <param name="from">In the world.</param>
    public void FlyIn(ResourceType type, Vector3 from) => _flight.Fly(type, from, GetResourceAnchor(type).Position);

    public void SetLayout(TopBarLayout layout)
    {
        _playerStats.GameObject.Active = layout.HasFlag(TopBarLayout.Xp);
        _coins.GameObject.Active = layout.HasFlag(TopBarLayout.Coins);
        _runes.GameObject.Active = layout.HasFlag(TopBarLayout.Runes);
        _fishes.GameObject.Active = layout.HasFlag(TopBarLayout.Fish);
        _eggs.GameObject.Active = layout.HasFlag(TopBarLayout.Eggs);
    }

    /// <summary>Freezes the counters, such as while rewards are still on their way.</summary>
    public void SetResourceLocked(bool locked) => _resourceCanUpdate = !locked;

    public void SetInteractable(bool interactable) => _raycaster.CatchesPointer = interactable;

    /// <summary>
    /// Without a parameter, so that it fits the events that carry none. It respects the lock.
    /// </summary>
    public void UpdateResources() => UpdateResources(force: false);

    public void UpdateResources(bool force)
    {
        foreach (var type in Tracked)
        {
            UpdateResource(type, force);
        }
    }

    public void UpdateResource(ResourceType type) => UpdateResource(type, force: false);

    /// <summary>
    /// Gets past the lock for a single resource, so one counter can move while the others stay
    /// frozen.
    /// </summary>
    public void ForceUpdateResource(ResourceType type) => UpdateResource(type, force: true);

    /// <summary>
    /// Null means that there is no store. A coin or fish building without generator data gives 0
    /// instead, for which the counter leaves its gauge empty and takes the full colour from an
    /// amount of 1 on.
    /// </summary>
    private static int? GetCapacity(PlayerModel player, ResourceType type) => type switch
    {
        ResourceType.Egg => player.GetEggCapacity(),
        ResourceType.Coin or ResourceType.Fish => BuildingDatabase.Get()
            .GetGenerator(type, BuildingUtil.GetLevel(BuildingUtil.GetGeneratorBuildingTypeForResource(type)))?.Generator?.PlayerStorage ?? 0,
        _ => null,
    };

    private void UpdateResource(ResourceType type, bool force)
    {
        // The databases must be there before GetCapacity reads them. An update turned away here
        // leaves the cache as it was, so the next one that gets through still sees the difference.
        // Unlocking alone redraws nothing.
        if ((!force && !_resourceCanUpdate) || !Tracked.Contains(type) || !ApplicationFacade.GetModel<ApplicationModel>().DatabasesLoaded)
        {
            return;
        }

        var player = ApplicationFacade.GetModel<PlayerModel>();
        var state = (player.GetResourceAmount(type), GetCapacity(player, type));
        // Applies to forced updates as well. Handing over the same amount again would cut a
        // rolling number short and start the filling of the level gauge anew.
        if (_cachedResources.TryGetValue(type, out var known) && known == state)
        {
            return;
        }

        _cachedResources[type] = state;
        if (FindCounter(type) is { } counter)
        {
            counter.SetResource(state.Item1, state.Item2);
        }
        else
        {
            // Only Xp gets here, as it is the one tracked type without a counter.
            _playerStats.GainExp(state.Item1);
        }
    }

    /// <summary>
    /// Null also serves GetResourceAnchor, which then lets the resource fly to the player's level.
    /// </summary>
    private ResourceUiElement? FindCounter(ResourceType type) => type switch
    {
        ResourceType.Coin => _coins,
        ResourceType.Rune => _runes,
        ResourceType.Fish => _fishes,
        ResourceType.Egg => _eggs,
        _ => null,
    };
}
