/*
 * Turns an unlock, an upgrade, a changed capacity or a gift into an icon, a localized text and an
 * optional figure. Each public method derives a template name and a localization key, mostly from
 * the enum member's name, and passes them to the private Show. An instance serves for one line:
 * tags are only switched on and icons only added.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>One line of what a new level brings.</summary>
public sealed partial class LevelUpDetail : Component
{
    private const string StatsFormat = "{0} <color=#2F9A3E><sprite=9> {1}";

    [Authored] private RectTransform _iconAnchor;
    [Authored] private Label _text;
    [Authored] private Label _stats;
    [Authored] private GameObject _newTag;
    [Authored] private GameObject _upgradeTag;

    public void ShowBuildingUnlock(BuildingType building)
    {
        _newTag.Active = true;
        // Missions is the exception, with a key that ends in "duties". Hatchery, for one, gives
        // the icon Hatchery_Unlock and the key popup_unlocked_hatchery.
        Show($"{building}_Unlock", $"popup_unlocked_{(building == BuildingType.Missions ? "duties" : NameOf(building))}");
    }

    public void ShowFeatureUnlock(Feature feature)
    {
        _newTag.Active = true;
        // Only the text key departs from the enum name for some features; the icon still follows
        // it, as in Guild_Unlock.
        Show($"{feature}_Unlock", feature switch
        {
            Feature.Guild => "popup_unlocked_clans",
            Feature.Subscription => "popup_unlocked_ruvadavevu",
            _ => $"popup_unlocked_{NameOf(feature)}",
        });
    }

    public void ShowUpgradeUnlock(BuildingType building)
    {
        _upgradeTag.Active = true;
        Show($"{building}_Unlock", $"global_hub_{NameOf(building)}");
    }

    public void ShowStats(string icon, string key, (int Before, int Now) capacity) =>
        Show(icon, key, Numbers.Fill(StatsFormat, capacity.Before, capacity.Now));

    public void ShowResourceAdded(ResourceType type, int amount)
    {
        // Puzzle energy fits neither naming pattern, so its icon and key are spelled out.
        if (type == ResourceType.PuzzleEnergy)
        {
            Show("Energy_Item", "global_level_up_energy", Numbers.Write($"+{amount}"));
        }
        else
        {
            Show($"{type}_Capacity", $"global_{NameOf(type)}", Numbers.Write($"+{amount}"));
        }
    }

    /// <summary>
    /// Lowering without regard to culture keeps the keys the same whatever language the device
    /// uses.
    /// </summary>
    private static string NameOf(Enum value) => value.ToString().ToLowerInvariant();

    private void Show(string icon, string key, string stats = "")
    {
        AssetDatabase.TemplateAsset.CreateInstance(icon, _iconAnchor);
        _text.Text = LocalizationManager.GetLocalizedValue(key);
        _stats.Text = stats;
    }
}
