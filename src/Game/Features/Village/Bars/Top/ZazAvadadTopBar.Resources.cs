/*
 * Compares the player's amounts and capacities with a cache and redraws a counter when its pair
 * differs. The public update methods all lead to the private UpdateResource, which checks
 * readiness and the lock, lets UpdateCache store the new pair, and then either animates the XP
 * gauge or calls ShowCached. InitializeTopBar has to run first: it fills the cache, draws without
 * animation and sets _modelsReady, before which updates are ignored. Animation events carry the XP
 * display on from the filled gauge to the level-up clip.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <content>Keeps the counters and the level up with the player's state. Only what has changed is shown anew.</content>
public sealed partial class ZazAvadadTopBar
{
    private const string FillClip = "Fill";
    private const string LevelUpClip = "LevelUp";
    private const string FillEnded = "End";
    private const string LevelShows = "Update";

    private static readonly ResourceType[] Tracked =
        [ResourceType.Xp, ResourceType.Coin, ResourceType.Rune, ResourceType.Fish, ResourceType.Egg, ResourceType.Medal];

    /// <summary>
    /// The pair last accepted for display. Capacity is part of it, so a larger store redraws the
    /// counter even when the amount stays the same.
    /// </summary>
    private readonly Dictionary<ResourceType, (int Amount, int Capacity)> _cachedResources = [];

    [Authored, AnimationNeeds(States = [FillClip, LevelUpClip], Events = [FillEnded, LevelShows])]
    private AnimationPlayer _xpMfxAnimation;

    [Authored] private AnimationEventListener _animationEventListener;
    [Authored] private Ease _xpFillEasing = Ease.Smooth;
    [Authored] private float _fillAnimDuration = 0.7f;

    private Routine? _xpFill;
    private bool _modelsReady;
    private bool _resourceCanUpdate = true;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>Freezes the counters, such as while rewards are still on their way.</summary>
    public void SetResourceLocked(bool locked) => _resourceCanUpdate = !locked;

    public void UpdateResources() => UpdateResources(force: false);

    public void UpdateResources(bool force) => Array.ForEach(Tracked, type => UpdateResource(type, force));

    public void UpdateResource(ResourceType type) => UpdateResource(type, force: false);

    public void ForceUpdateResource(ResourceType type) => UpdateResource(type, force: true);

    /// <summary>
    /// 0 means that there is no capacity to show: so for runes, medals and XP, and for coins or
    /// fish while their building has no generator.
    /// </summary>
    private static int GetCapacity(ResourceType type) => type switch
    {
        ResourceType.Egg => Player.GetEggCapacity(),
        ResourceType.Coin or ResourceType.Fish => BuildingUtil.GetGenerator(type)?.PlayerStorage ?? 0,
        _ => 0,
    };

    /// <summary>What the player has at first is there at once, without any ado.</summary>
    private void InitializeTopBar()
    {
        _modelsReady = true;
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
        // UpdateCache must come last because it overwrites the known pair. If it ran while the
        // counters are locked, the change would count as seen and a later update would skip it.
        // Force passes the lock, but not the readiness check or the test for a change.
        if (!_modelsReady || !(force || _resourceCanUpdate) || !UpdateCache(type))
        {
            return;
        }

        if (type == ResourceType.Xp && _xpResource.ActiveInHierarchy)
        {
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

        var now = (Player.GetResourceAmount(type), GetCapacity(type));
        // A type without an entry counts as changed, so its first pair is reported even if it is
        // (0, 0).
        var hasChanged = !_cachedResources.TryGetValue(type, out var known) || known != now;
        _cachedResources[type] = now;
        return hasChanged;
    }

    private void ShowCached(ResourceType type)
    {
        var (amount, capacity) = _cachedResources[type];
        if (type == ResourceType.Xp)
        {
            // A running fill would go on moving the gauge after the amount is set here.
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
            // Without a new level the end of the fill matches no case, and the gauge stays as it
            // is.
            case FillEnded when _playerStats.LevelChanged():
                _xpMfxAnimation.Play(LevelUpClip);
                break;
            case LevelShows:
                ShowCached(ResourceType.Xp);
                break;
        }
    }
}
