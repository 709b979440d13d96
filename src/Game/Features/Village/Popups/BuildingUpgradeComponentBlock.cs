using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The picture of a building.</summary>
public sealed partial class BuildingUpgradeComponentBlock : ComponentBlockBase
{
    [Authored] private RectTransform _anchor;

    public void Show(BuildingType type)
    {
        AssetDatabase.TemplateAsset.CreateInstance($"{type}_Upgrade", _anchor);
        Show();
    }

    public override void ResetState() => _anchor.DestroyChildren();
}
