/*
 * Shows a storage's picture, with a warning if something would be lost. Show first resets the
 * block, then adds the warning and creates the picture before it makes the block visible. The
 * fishery and the meadery get their building's upgrade picture, the other storages a template of
 * their own. The picture is kept in _iconInstance, so that ResetState can destroy it.
 */
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>The picture of a storage that could grow, and a warning of what is lost if it doesn't.</summary>
public sealed partial class UpgradeCapacityUpsellComponentBlock : ComponentBlockBase
{
    [Authored] private WarningComponentBlock _warningText;
    [Authored] private RectTransform _upgradeTransform;
    [Authored] private RectTransform _capacityTransform;

    /// <summary>
    /// Created by CreateImageInstance and destroyed by ResetState. Null while there is no picture.
    /// </summary>
    private GameObject? _iconInstance;

    /// <summary>
    /// The storage decides which resource is named: the fishery loses fish, the meadery coins.
    /// Dragons have a text of their own without an icon, and an unknown type gives an empty text.
    /// </summary>
    public static string GetWarningText(CapacityType capacityType, int amount) => capacityType switch
    {
        CapacityType.Fishery => DescribeLoss(amount, ResourceType.Fish),
        CapacityType.Meadery => DescribeLoss(amount, ResourceType.Coin),
        CapacityType.Egg => DescribeLoss(amount, ResourceType.Egg),
        CapacityType.Roster => Numbers.Fill(LocalizationManager.GetLocalizedValue("popup_loss_warning_dragon"), amount),
        _ => "",
    };

    public void Show(CapacityType capacityType, int amountToBeLost)
    {
        // Has to come first: CreateImageInstance overwrites _iconInstance, and a picture still
        // held there could no longer be destroyed. It also hides an old warning, which matters
        // when nothing is lost this time.
        ResetState();
        if (amountToBeLost > 0)
        {
            _warningText.Show(GetWarningText(capacityType, amountToBeLost));
        }

        CreateImageInstance(capacityType);
        Show();
    }

    public override void ResetState()
    {
        _warningText.HideAndReset();
        _iconInstance?.Destroy();
        _iconInstance = null;
    }

    /// <summary>
    /// The text gets the amount as its first argument and the resource's font icon as its second.
    /// </summary>
    private static string DescribeLoss(int amount, ResourceType resource) =>
        Numbers.Fill(LocalizationManager.GetLocalizedValue("popup_loss_warning_var"), amount, FontUtil.GetFontIconStringFromResourceType(resource));

    private void CreateImageInstance(CapacityType capacityType)
    {
        // Null stands for a storage without a building picture. It also decides which of the two
        // areas is active, so that only one is seen at a time.
        BuildingType? building = capacityType switch
        {
            CapacityType.Fishery => BuildingType.Fishery,
            CapacityType.Meadery => BuildingType.Meadery,
            _ => null,
        };
        (_upgradeTransform.GameObject.Active, _capacityTransform.Parent!.GameObject.Active) = (building != null, building == null);
        // The template is found by the enum member's name, such as "Egg_Capacity", so renaming a
        // member means renaming its template too.
        _iconInstance = building is { } house
            ? BuildingUpgradeComponentBlock.CreatePicture(house, _upgradeTransform, withNext: true)
            : AssetDatabase.TemplateAsset.CreateInstance($"{capacityType}_Capacity", _capacityTransform);
    }
}

/// <summary>The storages that can grow.</summary>
public enum CapacityType
{
    Fishery = 0,
    Meadery = 1,
    Egg = 2,
    Roster = 3,
}
