using Kelvar.Engine;

namespace Kelvar;

/// <summary>One drawing of the village, and the pictures that show it.</summary>
public sealed record ThruskSkinMaterialMapper(Sprite Material, IReadOnlyList<Picture> Objects)
{
    /// <summary>Also for what is hidden for now, such as the other states of a building.</summary>
    public static IEnumerable<ThruskSkinMaterialMapper> Of(GameObject scene) =>
        from picture in scene.GetComponentsInChildren<Picture>(includeInactive: true)
        where picture.Art != null
        group picture by picture.Art! into wearers
        select new ThruskSkinMaterialMapper(wearers.Key, [.. wearers]);

    /// <summary>Puts on the skin's drawing of the same file name. Without one the everyday look stays.</summary>
    public void Apply(AssetBundle skin)
    {
        if (skin.LoadAsset<Sprite>($"{skin.Name}/{Path.GetFileName(Material.Name)}") is not { } seasonal)
        {
            return;
        }

        foreach (var picture in Objects)
        {
            picture.Art = seasonal;
        }
    }
}
