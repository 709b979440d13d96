/*
 * Runs the top bar as a navigation view: it listens to event buses, shows or hides counters by
 * layout, and holds a counter back while its resource is still flying in. OnResolveView makes the
 * connections that last until destruction and initializes the counters once the models are there;
 * OnEnterView adds those that last until OnLeaveView. Updates from events, focus and landed
 * flights meet in the private UpdateResource, which compares with _cachedResources before it
 * draws. The lock, _awaited and the gifts still to come each delay what the counters show, without
 * touching the player's model.
 */
using System.Collections;
using System.Numerics;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.GameServer;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The bar along the top of the menu screens: the player's level and what the player owns.</summary>
public sealed partial class ZazAvadadTopBar : NavigationView
{
    private const string FillClip = "Fill";
    private const string LevelUpClip = "LevelUp";
    private const string FillEnded = "End";
    private const string LevelShows = "Update";

    /// <summary>
    /// Types outside this list are turned away by UpdateCache, so a change event for one of them
    /// draws nothing.
    /// </summary>
    private static readonly ResourceType[] Tracked =
        [ResourceType.Xp, ResourceType.Coin, ResourceType.Rune, ResourceType.Fish, ResourceType.Egg, ResourceType.Medal];

    private readonly BusConnections _whileAlive = new();
    private readonly BusConnections _whileEntered = new();

    [Authored] private SlidingBar _bar;
    [Authored] private PlayerStats _playerStats;
    [Authored] private GameObject _fishResource;
    [Authored] private GameObject _runesResource;
    [Authored] private GameObject _moreRunes;
    [Authored] private GameObject _coinsResource;
    [Authored] private GameObject _eggsResource;
    [Authored] private GameObject _medalsResource;
    [Authored] private GameObject _xpResource;
    [Authored] private TopBarResourcesAnimationHandler _resourcesAnimationHandler;
    [Authored] private ResourceFlight _flight;

    private readonly Dictionary<ResourceType, (int Amount, int Capacity)> _cachedResources = [];

    /// <summary>Once for each handful on its way.</summary>
    private readonly List<ResourceType> _awaited = [];

    [Authored, AnimationNeeds(States = [FillClip, LevelUpClip], Events = [FillEnded, LevelShows])]
    private AnimationPlayer _xpMfxAnimation;

    [Authored] private AnimationEventListener _animationEventListener;
    [Authored] private Ease _xpFillEasing = Ease.Smooth;
    [Authored] private float _fillAnimDuration = 0.7f;

    private Routine? _xpFill;
    /// <summary>
    /// Set by InitializeTopBar. Until then updates return early, so entering the view before the
    /// models are bound reads nothing from them.
    /// </summary>
    private bool _modelsReady;
    private bool _resourceCanUpdate = true;

    /// <summary>The counters that a screen wants to see.</summary>
    [Flags]
    public enum Layout
    {
        None = 0,
        Fish = 1,
        Runes = 2,
        Coins = 4,
        Eggs = 8,
        Xp = 16,
        Medals = 32,
        /// <summary>
        /// The flags add up to 31 here and to 63 in All, so medals are the one counter that
        /// AllBasic leaves out.
        /// </summary>
        AllBasic = Fish | Runes | Coins | Eggs | Xp,
        All = AllBasic | Medals,
    }

    /// <summary>Seconds that the counters need after a battle before a popup may cover them.</summary>
    [Authored]
    public float LevelUpPopupDelay { get; set; } = 0.7f;

    public Layout CurrentLayout { get; private set; }

    public override bool CacheView => false;

    public override bool FullyOccludes => false;

    private static NavigationEventBus NavigationEvents => ApplicationFacade.GetEventBus<NavigationEventBus>();

    public override void OnOcclusionStateChanged(bool occluded)
    {
    }

    public override void OnBackOut()
    {
    }

    public override IEnumerator OnResolveView()
    {
        // These connections stay while the view is left, so that a lock or dimming sent in the
        // meantime still reaches the bar.
        _whileAlive.Connect(NavigationEvents.SetTopBarResourcesLocked, SetResourceLocked);
        _whileAlive.Connect(NavigationEvents.SetTopBarResourcesDimmed, _playerStats.SetAllDimmed);
        _whileAlive.Connect(ApplicationFacade.GetEventBus<ApplicationEventBus>().ModelsReady, InitializeTopBar);
        _animationEventListener.OnAnimationEvent = OnAnimationEvent;
        // The models may have been bound before this view connected to ModelsReady. Asking here
        // covers that case, as the bar would otherwise wait for an event that has already passed.
        if (ApplicationFacade.GetModel<ApplicationModel>().ModelsBound)
        {
            InitializeTopBar();
        }

        yield break;
    }

    /// <summary>Opens the profile, or closes it again.</summary>
    public void OnPlayerProfileClick()
    {
        // An open popup keeps the profile from being toggled beneath it. AnswerAt still reports
        // true then, since the tap did hit the level.
        if (KelvarNavigationModel.IsPopupDisplayed())
        {
            return;
        }

        var navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
        ApplicationFacade.GetEventBus<TooltipEventBus>().HideTooltip.Invoke();
        _ = navigation.Model.IsViewLoaded(typeof(KelvarPlayerProfileView)) ? navigation.RemoveView<KelvarPlayerProfileView>() : navigation.AddView<KelvarPlayerProfileView>();
    }

    /// <summary>For who taps his level, or asks what a counter counts, while a lesson holds the bar, which hears nothing itself then.</summary>
    /// <param name="place">In stage units.</param>
    /// <returns>Whether there is an answer.</returns>
    public bool AnswerAt(Vector2 place)
    {
        if (Covers(_xpResource, place))
        {
            OnPlayerProfileClick();
            return true;
        }

        // The place that leads to the shop is ruled out first, so a tap there gives false even if
        // it also lies within the rune counter. Otherwise the first counter in the list that
        // covers the place is inspected.
        var counter = LeadsToShop(place)
            ? null
            : Array.Find([_runesResource, _coinsResource, _fishResource, _eggsResource, _medalsResource], counter => Covers(counter, place));
        counter?.GetComponent<InspectableResource>()!.OnResourceInspected();
        return counter != null;
    }

    /// <param name="place">In stage units.</param>
    public bool LeadsToShop(Vector2 place) => Covers(_moreRunes, place);

    public override IEnumerator OnEnterView()
    {
        _whileEntered.Connect(ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated, UpdateResources);
        _whileEntered.Connect(ApplicationFacade.GetEventBus<ResourcesEventBus>().OnResourceChanged, UpdateResource);
        _whileEntered.Connect(ApplicationFacade.GetEventBus<SubscriptionEventBus>().SubscriptionUpdated, OnSubscriptionUpdated);
        _whileEntered.Connect(NavigationEvents.SetTopBarLayout, SetLayout);
        _whileEntered.Connect(NavigationEvents.SetTopBarInteractable, SetInteractable);
        _whileEntered.Connect(NavigationEvents.ForceTopBarResourceUpdate, ForceUpdateResource);
        _whileEntered.Connect(NavigationEvents.TopBarUpdate, UpdateResources);
        // Catches up with changes made while the view wasn't entered and these events weren't
        // connected. Counters whose cached pair still holds are left alone.
        UpdateResources();
        // The connection above brings later changes only, so the present state is read from the
        // model once.
        SetInteractable(ApplicationFacade.GetModel<KelvarNavigationModel>().TopBarInteractable);
        yield return 1f;

        // Announced after the yielded wait, so listeners hear of the view later than its counters
        // are updated.
        NavigationEvents.ViewLoaded.Invoke(typeof(ZazAvadadTopBar));
    }

    public override IEnumerator OnGainFocus()
    {
        UpdateResources();
        yield break;
    }

    public override IEnumerator OnLeaveView()
    {
        // Ends the updates by event but leaves _whileAlive connected, which OnDestroyed disposes
        // of.
        _whileEntered.Dispose();
        yield break;
    }

    /// <summary>Where a resource flies to that the player gets.</summary>
    public RectTransform GetResourceAnchor(ResourceType type) => _resourcesAnimationHandler.GetResourceAnchor(type);

    /// <summary>Lets a handful of the resource fly to its counter, which rolls up when the first piece is there.</summary>
    /// <param name="from">In the world.</param>
    public void FlyIn(ResourceType type, Vector3 from)
    {
        // An inactive bar starts no flight and adds nothing to _awaited, so its counter isn't held
        // back.
        if (IsActiveAndEnabled)
        {
            StartRoutine(AwaitArrival(type, from));
        }
    }

    public void SetLayout(Layout layout)
    {
        // Stored before the early return, so CurrentLayout also tells when the bar has been sent
        // out with None.
        CurrentLayout = layout;
        if (layout == Layout.None)
        {
            // The counters keep their active state while the bar slides out; switching them off
            // here would empty it in full view.
            _bar.SlideOut();
            return;
        }

        _fishResource.Active = layout.HasFlag(Layout.Fish);
        _runesResource.Active = layout.HasFlag(Layout.Runes);
        _coinsResource.Active = layout.HasFlag(Layout.Coins);
        _eggsResource.Active = layout.HasFlag(Layout.Eggs);
        _xpResource.Active = layout.HasFlag(Layout.Xp);
        _medalsResource.Active = layout.HasFlag(Layout.Medals);
        _bar.SlideIn();
    }

    public void SetInteractable(bool interactable) => _bar.Interactable = interactable;

    protected override void OnDestroyed()
    {
        // Also covers a view that is destroyed without having been left.
        _whileEntered.Dispose();
        _whileAlive.Dispose();
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>
    /// A hidden counter covers nothing. The place comes in stage units and WorldRect is in world
    /// units, hence the division.
    /// </summary>
    private static bool Covers(GameObject counter, Vector2 place) => counter.ActiveInHierarchy && counter.Transform.WorldRect.Contains(place / StageSpace.UnitsPerWorldUnit);

    /// <summary>Counters that stood still catch up by themselves.</summary>
    public void SetResourceLocked(bool locked)
    {
        _resourceCanUpdate = !locked;
        UpdateResources();
    }

    public void UpdateResources() => UpdateResources(force: false);

    public void UpdateResources(bool force) => Array.ForEach(Tracked, type => UpdateResource(type, force));

    public void UpdateResource(ResourceType type) => UpdateResource(type, force: false);

    /// <summary>
    /// Passes the lock and flights under way, but an unchanged pair is still not drawn again, and
    /// gifts to come are still subtracted.
    /// </summary>
    public void ForceUpdateResource(ResourceType type) => UpdateResource(type, force: true);

    private IEnumerator AwaitArrival(ResourceType type, Vector3 from)
    {
        // Entered before the flight starts, so that an update arriving meanwhile can't give the
        // new amount away early.
        _awaited.Add(type);
        try
        {
            yield return _flight.Fly(type, from, GetResourceAnchor(type).Position);
        }
        finally
        {
            // Removes a single entry, and must do so before the update, which would otherwise be
            // refused. With two handfuls of coins in the air, the first landing leaves one entry
            // and the counter waits for the second. Being in finally, this also runs if Fly
            // throws, so the counter isn't held for good.
            _awaited.Remove(type);
            UpdateResource(type);
        }
    }

    /// <summary>What the player has at first is there at once, without any ado.</summary>
    private void InitializeTopBar()
    {
        _modelsReady = true;
        // Cached and drawn without asking for a change, a lock or a flight, so that each tracked
        // type has an entry that ShowCached can read.
        foreach (var type in Tracked)
        {
            UpdateCache(type);
            ShowCached(type);
        }

        OnSubscriptionUpdated();
    }

    private void OnSubscriptionUpdated() => _playerStats.SetVipStatus(Player.SubscriptionData?.IsSubscribed() == true);

    private void UpdateResource(ResourceType type, bool force)
    {
        // The order matters: UpdateCache overwrites the known pair, so it may run only when the
        // result will be shown. A change refused for the lock or a flight stays out of the cache
        // and is found by the next update.
        if (!_modelsReady || !(force || (_resourceCanUpdate && !_awaited.Contains(type))) || !UpdateCache(type))
        {
            return;
        }

        // The gauge is animated only where it can be seen; a hidden one is set at once by
        // ShowCached.
        if (type == ResourceType.Xp && _xpResource.ActiveInHierarchy)
        {
            // Two fills at once would both move the gauge, so the older one gives way.
            _xpFill?.Stop();
            _xpFill = StartRoutine(_playerStats.XpBarAnim(_cachedResources[type].Amount, _fillAnimDuration, _xpFillEasing));
            _xpMfxAnimation.Play(FillClip);
        }
        else
        {
            ShowCached(type);
        }
    }

    /// <returns>Whether it has changed.</returns>
    private bool UpdateCache(ResourceType type)
    {
        if (!Tracked.Contains(type))
        {
            return false;
        }

        // Gifts that are already in the player's amount but not yet presented are held back. With
        // 500 coins owned and 80 to come the counter shows 420; a type without gifts subtracts 0,
        // and the result never falls below 0.
        var toCome = ApplicationFacade.GetModel<RewardSequenceModel>().GiftsToCome.GetValueOrDefault(type);
        var now = (Math.Max(Player.GetResourceAmount(type) - toCome, 0), Player.GetStorage(type));
        // The first look at a type counts as a change, whatever its amount.
        var hasChanged = !_cachedResources.TryGetValue(type, out var known) || known != now;
        _cachedResources[type] = now;
        return hasChanged;
    }

    private void ShowCached(ResourceType type)
    {
        // Needs an entry in the cache and throws without one, so UpdateCache has to have run for
        // the type.
        var (amount, capacity) = _cachedResources[type];
        if (type == ResourceType.Xp)
        {
            _xpFill?.Stop();
            _playerStats.SetExp(amount);
        }
        else
        {
            _playerStats.SetResource(type, amount, capacity);
        }
    }

    /// <summary>The gauge fills first; a new level bursts out of the full one.</summary>
    private void OnAnimationEvent(AnimationEventListener sender, AnimationEvent reached)
    {
        switch (AnimationEventUtil.GetText(reached))
        {
            // LevelChanged decides whether the level-up clip follows; if it says no, the event is
            // ignored.
            case FillEnded when _playerStats.LevelChanged():
                _xpMfxAnimation.Play(LevelUpClip);
                break;
            case LevelShows:
                // Draws the cached XP directly and stops a fill that is still running, so the
                // level display matches the cache from here on.
                ShowCached(ResourceType.Xp);
                break;
        }
    }
}
