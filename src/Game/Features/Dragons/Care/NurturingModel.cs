using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the care for a dragon has brought about.</summary>
public sealed class NurturingModel : IModel
{
    /// <summary>The last result, for the popup that tells it.</summary>
    public LevelUpInfo LevelUpInformation { get; set; }

    /// <summary>The dragon on the care screen.</summary>
    public PlayerDragonData? CurrentPlayerDragonData { get; set; }

    public void Clear() => (LevelUpInformation, CurrentPlayerDragonData) = (default, null);
}
