using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>How the stars of each league shine.</summary>
public sealed partial class ArenaStarMaterialAsset : Component
{
    [Authored] private List<MaterialPair> _materials = [];

    /// <summary>The three standings of a league share the material of its lowest; those above the leagues that of the highest league.</summary>
    public MaterialBundledRef? GetMaterial(ArenaStanding standing)
    {
        var league = standing is < ArenaStanding.Wood1 or > ArenaStanding.Champion
            ? ArenaStanding.Wood1
            : (ArenaStanding)Math.Min((int)standing / 3 * 3, (int)ArenaStanding.Crystal1);
        return _materials.Find(pair => pair.ArenaStanding == league)?.Material;
    }

    /// <summary>A league and its material.</summary>
    public sealed partial class MaterialPair
    {
        [Authored]
        public ArenaStanding ArenaStanding { get; set; }

        [Authored]
        public MaterialBundledRef Material { get; set; } = new();
    }
}
