using Kelvar.Data.OnlineOptions;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Floats over the way to the quests from their unlocking until the player's first visit.</summary>
public sealed class QuestsCollectionIcon(WorldMapIcon container) : IWorldMapIcon
{
    public void OnActivated()
    {
    }

    public void UpdateVisuals()
    {
        var isNew = ApplicationFacade.GetModel<PlayerModel>().IsFeatureUnlocked(Feature.Quests) && !ApplicationFacade.GetResource<LocalSaveFile>().HasSeenQuestsUnlock;
        container.IconImage.Art = AssetDatabase.IconAsset.GetSprite("Unlocked")?.LoadSync();
        container.SetState(isNew ? ResourceState.HalfFull : ResourceState.Empty);
    }

    public bool HandleTap() => false;
}
