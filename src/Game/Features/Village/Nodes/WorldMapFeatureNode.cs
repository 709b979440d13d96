using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What lies over a place of the village that stands for a feature. While that is closed, it tells when it opens.</summary>
public sealed partial class WorldMapFeatureNode : Component
{
    [Authored] private Feature _feature;
    [Authored] private LockSign _lock;
    [Authored] private CountBadge _notificationBadge;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public bool IsOpen => Player.IsFeatureOpen(_feature);

    /// <summary>Below 1 for a feature that no level opens, as when the server has switched it off.</summary>
    public int GetFeatureUnlockLevel() => Player.IsFeatureAvailable(_feature) ? OrvaneConfig.GetFeatureUnlockLevel(_feature) : 0;

    public void UpdateVisuals()
    {
        _lock.Show(!IsOpen, GetFeatureUnlockLevel());
        UpdateNotificationBadge();
    }

    public void UpdateNotificationBadge() =>
        _notificationBadge.ShowCounts(_feature == Feature.Quests && IsOpen ? ApplicationFacade.GetModel<TieredQuestsModel>().GetNewQuestCount() : 0);

    public void Tap()
    {
        if (!IsOpen)
        {
            BuildingLockedPopupHandler.Show(_feature, GetFeatureUnlockLevel());
        }
    }
}
