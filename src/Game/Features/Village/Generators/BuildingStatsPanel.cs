using System.Numerics;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>What waits in a building, and the button that collects it.</summary>
public sealed partial class BuildingStatsPanel : Component
{
    private readonly BusConnections _connections = new();

    [Authored] private GameObject _wait;
    [Authored] private GameObject _waitClock;
    [Authored] private Label _waitText;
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

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public void SetUpgradeData(BuildingType type)
    {
        _resource = type == BuildingType.Meadery ? ResourceType.Coin : ResourceType.Fish;
        _progressUpdate?.Dispose();
        _progressUpdate = new RuntimeHook.TimedEvent(UpdatePanel, 1, firstInvoke: true);
    }

    public void OnCollectPressed() => ApplicationFacade.GetEventBus<ResourcesEventBus>().CollectResource.Invoke(_resource);

    public void TellWhatItWaitsFor() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(
        _warning.Active ? LocalizationManager.GetLocalizedValue("global_storage_full") : _waitText.Text);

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
        if (!this.IsAlive
            || Player.Buildings.GetValueOrDefault((int)_resource) is not { } producer
            || BuildingUtil.GetGenerator(_resource) is not { } generator)
        {
            return;
        }

        _building?.SetLockedState(false);
        var isUpgrading = producer.IsUpgrading();
        var production = isUpgrading ? producer.GetKeptProduction() : producer.GetResourceProduction();
        _progressText.Text = Numbers.Fill(LocalizationManager.GetLocalizedValue("village_waiting_here"), Numbers.OutOf(production, generator.BuildingStorage));
        _progress.Value = (float)production / generator.BuildingStorage;
        _level.Art = _progress.Value >= 1 ? _filled : _filling;
        _goods.Art = _progress.Value >= 1 ? _full : _progress.Value > 1 / 3f ? _much : _little;

        var hasRoom = Player.GetResourceAmount(_resource) < generator.PlayerStorage;
        var timeLeft = producer.GetTimeUntilCollection();
        _warning.Active = !hasRoom && !isUpgrading;
        ShowButton(
            hasRoom && timeLeft <= 0 && !isUpgrading,
            LocalizationManager.GetLocalizedValue(hasRoom || isUpgrading ? "global_collect_btn_grey" : "global_collect_btn_full"));
        _wait.Active = isUpgrading || (hasRoom && timeLeft > 0);
        _waitClock.Active = !isUpgrading;
        _waitText.Text = isUpgrading ? LocalizationManager.GetLocalizedValue("global_collect_after_upgrade")
            : Numbers.Fill(LocalizationManager.GetLocalizedValue("global_collect_in_var"), StringUtil.GetTimeString(timeLeft / TimeModel.SecondsToMsLong));
    }

    private void ShowButton(bool canCollect, string whyNot)
    {
        // Where there is nothing to say above it, the button takes that room too.
        var place = _collectButton.Transform;
        (place.Size, place.AnchoredPosition) = canCollect ? (new Vector2(608, 176), new Vector2(192, -120)) : (new Vector2(608, 144), new Vector2(192, -160));
        _collectButton.Interactable = canCollect;
        _collectLabel.Text = canCollect ? LocalizationManager.GetLocalizedValue("global_collect_btn") : whyNot;
    }
}
