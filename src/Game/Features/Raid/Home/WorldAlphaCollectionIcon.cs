using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Floats over the island while the keys of a defeated alpha wait for the player.</summary>
public sealed class WorldAlphaCollectionIcon(WorldMapIcon container) : IWorldMapIcon
{
    public void OnActivated()
    {
        container.IconImage.Art = AssetDatabase.ResourceIcons.GetIcon(ResourceType.AlphaKeys)?.Icon.LoadSync();
        UpdateVisuals();
    }

    public void UpdateVisuals() => container.SetState(
        RaidDisplay.HasRaids && ApplicationFacade.GetModel<WorldAlphaModel>().GetLatestBattle()?.State == WorldAlphaState.Defeated ? ResourceState.HalfFull : ResourceState.Empty);

    public bool HandleTap() => false;
}
