using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The picture of a building, with all that its levels have brought.</summary>
public sealed partial class BuildingUpgradeComponentBlock : ComponentBlockBase
{
    [Authored] private RectTransform _anchor;

    /// <param name="withNext">Also what the next level would bring.</param>
    public static GameObject? CreatePicture(BuildingType type, Transform anchor, bool withNext)
    {
        var picture = AssetDatabase.TemplateAsset.CreateInstance($"{type}_Upgrade", anchor);
        var level = BuildingUtil.GetLevel(type);
        foreach (var signs in picture?.GetComponentsInChildren<GrowthSigns>() ?? [])
        {
            signs.Show(level);
            if (withNext)
            {
                signs.Offer(level + 1);
            }
        }

        return picture;
    }

    public void Show(BuildingType type, bool withNext = false)
    {
        CreatePicture(type, _anchor, withNext);
        Show();
    }

    public override void ResetState() => _anchor.DestroyChildren();
}
