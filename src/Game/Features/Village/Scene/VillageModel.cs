using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the player has watched being built. The village is made anew after each battle, but nothing in it is news twice.</summary>
public sealed class VillageModel : IModel
{
    /// <summary>The level at which the player has seen each building last.</summary>
    public Dictionary<BuildingType, int> SeenLevels { get; } = [];

    /// <summary>When the work began whose scaffold the player has seen go up.</summary>
    public long SeenWork { get; set; }

    public void Clear()
    {
        SeenLevels.Clear();
        SeenWork = 0;
    }
}
