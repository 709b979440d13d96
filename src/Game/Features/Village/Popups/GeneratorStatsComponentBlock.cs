/*
 * Writes an hourly production and a storage capacity as pairs of present and next value, and
 * places an icon of the resource beside each. Show fills labels and anchors together, and
 * ResetState empties both texts and removes the icons, which would otherwise pile up with each
 * Show.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>What a building produces and allows the player to hold: now, and at its next level.</summary>
public sealed partial class GeneratorStatsComponentBlock : ComponentBlockBase
{
    [Authored] private Label _production;
    [Authored] private Label _storage;
    [Authored] private RectTransform _productionIcon;
    [Authored] private RectTransform _storageIcon;
    [Authored] private Label _storageLimit;

    /// <summary>
    /// Show fills {0} with the font icon, {1} with the present value and {2} with the next. An
    /// authored text has to keep that order.
    /// </summary>
    [Authored]
    public string ProductionLoc { get; set; } = "{0}{1}/h<size=40><voffset=0.1em><sprite=9></size><color=#EFF658>{2}/h";

    [Authored]
    public string StorageLoc { get; set; } = "{0}MAX {1}<size=40><voffset=0.1em><sprite=9></size><color=#EFF658>MAX {2}";

    public void Show(ResourceType resource, int currentProdPerHour, int nextProdPerHour, int currentStorageCapacity, int nextStorageCapacity)
    {
        var icon = FontUtil.GetFontIconStringFromResourceType(resource);
        _production.Text = Numbers.Fill(ProductionLoc, icon, currentProdPerHour, nextProdPerHour);
        _storage.Text = Numbers.Fill(StorageLoc, icon, currentStorageCapacity, nextStorageCapacity);
        _storageLimit.Text = BuildingUpgradeDetail.Limit;
        foreach (var place in new[] { _productionIcon, _storageIcon })
        {
            // The template is found by the enum member's name plus "_Capacity", so renaming a
            // member of ResourceType also changes which asset is asked for.
            AssetDatabase.TemplateAsset.CreateInstance($"{resource}_Capacity", place);
        }

        Show();
    }

    public override void ResetState()
    {
        _production.Text = _storage.Text = "";
        _productionIcon.DestroyChildren();
        _storageIcon.DestroyChildren();
    }
}
