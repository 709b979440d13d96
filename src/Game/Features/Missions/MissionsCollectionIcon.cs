/*
 * Chooses what the world map shows over the lodge: UpdateVisuals takes at most one sign from
 * FindSign and puts it beside a running timer or, without a timer, on the icon itself.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The icon over the lodge: its upgrade, its being new, a chest that can be opened, or a key that can be claimed.</summary>
public sealed class MissionsCollectionIcon(WorldMapIcon container) : IWorldMapIcon
{
    public void OnActivated()
    {
    }

    public void UpdateVisuals()
    {
        var sign = FindSign();
        if (container.ShowTimer(BuildingType.Missions))
        {
            container.ShowBesideTimer(sign);
            return;
        }

        // Without a sign the former picture stays, and only the Empty state tells that nothing is
        // waiting.
        container.IconImage.Art = sign ?? container.IconImage.Art;
        container.SetState(sign == null ? ResourceState.Empty : ResourceState.HalfFull);
    }

    public bool HandleTap() => false;

    private static Sprite? FindSign()
    {
        var missions = ApplicationFacade.GetModel<MissionsModel>();
        if (ApplicationFacade.GetModel<PlayerModel>().BuildingsState.IsBuildingNewlyUnlocked(BuildingType.Missions))
        {
            return AssetDatabase.IconAsset.GetSprite("Unlocked")?.LoadSync();
        }

        // Comes before the keys, because the lodge's screen lets no mission be claimed while the
        // chest is full.
        if (missions.CanOpenChest)
        {
            return AssetDatabase.IconAsset.GetSprite("Mission_Chest")?.LoadSync();
        }

        return missions.ClaimableCount > 0
            ? AssetDatabase.ResourceIcons.GetIcon(ResourceType.HallrimKeys)?.Icon.LoadSync()
            : null;
    }
}
