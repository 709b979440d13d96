using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The way from the village to the raid, with the time until it begins or ends, and a key when there is something to claim.</summary>
public sealed partial class WorldMapWorldAlphaNode : Component
{
    [Authored] private TimerComponent _topTimer;
    [Authored] private TimerComponent _bottomTimer;
    [Authored] private WorldMapIcon _icon;
    [Authored] private LockSign _lock;

    public void SetupCollectionIcon() => _icon.Setup(new WorldAlphaCollectionIcon(_icon));

    /// <summary>Shows how the player's guild stands. Until that is known the node isn't there.</summary>
    public void Setup()
    {
        var (player, raids) = (ApplicationFacade.GetModel<PlayerModel>(), ApplicationFacade.GetModel<WorldAlphaModel>());
        GameObject.Active = player.IsFeatureAvailable(Feature.Guild_WorldAlpha) && (WorldAlphaModel.Guild.Initialized || !player.IsFeatureUnlocked(Feature.Guild));
        _lock.Show(!player.IsFeatureUnlocked(Feature.Guild), PlayerModel.GetUnlockLevelForFeature(Feature.Guild));
        if (!RaidDisplay.HasRaids)
        {
            SetupUnguilded();
        }
        else if (raids.GetLatestBattle() is { } battle)
        {
            SetupInProgress(battle);
        }
        else
        {
            SetupIncoming(raids.GetTimeToNextAlpha());
        }

        _icon.UpdateVisuals();
    }

    public void HandleTap() => RaidDisplay.OpenTab();

    private void SetupUnguilded() => _topTimer.GameObject.Active = _bottomTimer.GameObject.Active = false;

    private void SetupIncoming(long time)
    {
        SetupUnguilded();
        _topTimer.SetTime(time * TimeModel.MsToSeconds, TimerComponent.JustGo);
    }

    private void SetupInProgress(WorldAlphaData.Battle battle)
    {
        SetupUnguilded();
        var left = battle.State == WorldAlphaState.InProgress ? battle.EndTimestamp - WorldAlphaModel.Now : 0;
        _bottomTimer.SetTime(left * TimeModel.MsToSeconds, TimerComponent.JustGo);
    }
}
