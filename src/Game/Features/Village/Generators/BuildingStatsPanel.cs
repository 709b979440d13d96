/*
 * Shows how full a producing building is and whether its goods can be collected. SetUpgradeData
 * picks the resource and starts a timer that redraws the panel every second; a collection also
 * redraws it, one frame later. Each redraw computes the state anew from the player model and
 * leaves behind the explanation that TellWhatItWaitsFor shows.
 */
using System.Numerics;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>What waits in a building, and the button that collects it.</summary>
public sealed partial class BuildingStatsPanel : Component
{
    private readonly BusConnections _connections = new();

    [Authored] private Slider _progress;
    [Authored] private Label _progressText;
    [Authored] private Button _collectButton;
    [Authored] private Label _collectLabel;
    [Authored] private GameObject _warning;
    [Authored] private Picture _level;
    [Authored] private Sprite _filling;
    [Authored] private Sprite _filled;

    /// <summary>Shows one of the three heaps that follow.</summary>
    [Authored] private Picture _goods;
    [Authored] private Sprite _little;
    [Authored] private Sprite _much;
    [Authored] private Sprite _full;

    /// <summary>Shows the same at a glance.</summary>
    [Authored] private WorldMapSceneNodeGeneratorView? _building;

    private RuntimeHook.TimedEvent? _progressUpdate;
    private ResourceType _resource;
    /// <summary>
    /// Written by each redraw, read when the player asks why he can't collect.
    /// </summary>
    private string _whyNot = "";

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public void SetUpgradeData(BuildingType type)
    {
        // Any type other than the Meadery is treated as a producer of fish.
        _resource = type == BuildingType.Meadery ? ResourceType.Coin : ResourceType.Fish;
        // Ends the timer of an earlier call, so that two never redraw the panel side by side.
        _progressUpdate?.Dispose();
        _progressUpdate = new RuntimeHook.TimedEvent(UpdatePanel, 1, firstInvoke: true);
    }

    public void OnCollectPressed() => ApplicationFacade.GetEventBus<ResourcesEventBus>().CollectResource.Invoke(_resource);

    /// <summary>
    /// A full storage goes first, since waiting doesn't help there.
    /// </summary>
    public void TellWhatItWaitsFor() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(
        _warning.Active ? Localization.Get("global_storage_full") : _whyNot);

    protected override void OnCreated() =>
        _connections.Connect(ApplicationFacade.GetEventBus<ResourcesEventBus>().ResourceCollected, OnResourceCollected);

    protected override void OnDestroyed()
    {
        _connections.Dispose();
        _progressUpdate?.Dispose();
    }

    /// <summary>The model takes the new amount right after this event.</summary>
    private void OnResourceCollected(ResourceType resource, int amount) => RuntimeHook.ExecuteNextFrame(UpdatePanel);

    private void UpdatePanel()
    {
        // While the producer or its generator is missing, the panel keeps what it shows and the
        // next tick tries again.
        if (!this.IsAlive
            || Player.Buildings.GetValueOrDefault((int)_resource) is not { } producer
            || BuildingUtil.GetGenerator(_resource) is not { } generator)
        {
            return;
        }

        _building?.SetLockedState(false);
        var isUpgrading = producer.IsUpgrading();
        // GetResourceProduction gives 0 during an upgrade, so the kept amount is shown instead.
        var production = isUpgrading ? producer.GetKeptProduction() : producer.GetResourceProduction();
        _progress.Value = (float)production / generator.BuildingStorage;
        _level.Art = _progress.Value >= 1 ? _filled : _filling;
        // With a storage of 300, 100 is still little, 101 is much and 300 is full.
        _goods.Art = _progress.Value >= 1 ? _full : _progress.Value > 1 / 3f ? _much : _little;

        var hasRoom = Player.GetResourceAmount(_resource) < generator.PlayerStorage;
        var timeLeft = producer.GetTimeUntilCollection();
        _progressText.Text = Numbers.Fill(Localization.Get("village_waiting_here"), Numbers.OutOf(production, generator.BuildingStorage));
        // During an upgrade nothing can be collected anyway, so a full storage isn't reported.
        _warning.Active = !hasRoom && !isUpgrading;
        // The time left is in milliseconds and is divided down to seconds for the text.
        var wait = isUpgrading ? Localization.Get("global_collect_after_upgrade")
            : Numbers.Fill(Localization.Get("global_collect_in_var"), StringUtil.GetTimeString(timeLeft / TimeModel.SecondsToMsLong));
        var canCollect = hasRoom && timeLeft <= 0 && !isUpgrading;
        // The first match wins: a full storage hides the time until the next collection, and only
        // an idle wait names the amount to come.
        var label = canCollect ? Localization.Get("global_collect_btn")
            : _warning.Active ? Localization.Get("global_collect_btn_full")
            : isUpgrading ? Localization.Get("global_collect_btn_grey")
            : Numbers.Fill(Localization.Get("village_next_collection"), FontUtil.GetFontIconStringFromResourceType(_resource) + Numbers.Write(producer.GetNextCollection()));
        _whyNot = $"{label} {wait}";
        // The wait gets a second, smaller line only where time is what's missing.
        _collectLabel.Text = canCollect || _warning.Active ? label : $"{label}<br><size=46>{wait}</size>";
        _collectButton.Interactable = canCollect;

        // Without a warning above it, the button takes that room too.
        var place = _collectButton.Transform;
        (place.Size, place.AnchoredPosition) = _warning.Active ? (new Vector2(608, 144), new Vector2(192, -160)) : (new Vector2(608, 176), new Vector2(192, -120));
    }
}
