using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The icon over a building in which eggs are waited for. Its upgrade and its being new come before the eggs.</summary>
public abstract class NestingIcon(WorldMapIcon container, BuildingType building) : IWorldMapIcon
{
    protected abstract bool IsReady { get; }

    /// <summary>In milliseconds; none when nothing is under way.</summary>
    protected abstract (long Left, long Total)? Wait { get; }

    protected abstract Sprite? WaitingSign { get; }

    public void OnActivated()
    {
    }

    public void UpdateVisuals()
    {
        if (container.ShowTimer(building))
        {
            return;
        }

        var isNew = ApplicationFacade.GetModel<PlayerModel>().BuildingsState.IsBuildingNewlyUnlocked(building);
        container.IconImage.Art = GetIcon(isNew ? "Unlocked" : "Breeding");
        container.SetState(isNew ? ResourceState.HalfFull : IsReady ? ResourceState.Full : ResourceState.Empty);
        if (!isNew && !IsReady && Wait is var (left, total))
        {
            container.ShowWait((long)Math.Ceiling(left * TimeModel.MsToSeconds), 1 - ((float)left / Math.Max(total, 1)), WaitingSign);
        }
    }

    public bool HandleTap()
    {
        if (!IsReady)
        {
            return false;
        }

        Collect();
        return true;
    }

    protected static Sprite? GetIcon(string id) => AssetDatabase.IconAsset.GetSprite(id)?.LoadSync();

    protected abstract void Collect();
}
