using System.Globalization;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>One thing that an upgrade has improved.</summary>
public sealed partial class BuildingUpgradeDetail : Component
{
    [Authored] private RectTransform _iconAnchor;
    [Authored] private Label _count;
    [Authored] private Label _description;
    [Authored] private Label _statistics;

    [Authored]
    public string GeneratorProdFormat { get; set; } = "{0}<color=#EFF658>{1}/{2}</color> (+{3})";

    [Authored]
    public string GeneratorStorFormat { get; set; } = "{0}<color=#EFF658>{1}</color> (+{2})";

    public void ShowProduction(BuildingType type)
    {
        var (now, before) = GetGenerators(type);
        Show($"{now.ResourceType}_Capacity", Localize("popup_production_upgraded"), Format(
            GeneratorProdFormat, IconOf(now.ResourceType), now.ProductionPerHour, "h", now.ProductionPerHour - before.ProductionPerHour));
    }

    public void ShowStorage(BuildingType type)
    {
        var (now, before) = GetGenerators(type);
        var statistics = Format(GeneratorStorFormat, IconOf(now.ResourceType), now.PlayerStorage, now.PlayerStorage - before.PlayerStorage);
        Show($"{now.ResourceType}_Capacity", Localize("popup_storage_upgraded"), statistics, count: "MAX");
    }

    public void ShowMissions()
    {
        var slot = BuildingDatabase.Get().Get<MissionsBuildingData>(BuildingType.Missions, BuildingUtil.GetLevel(BuildingType.Missions))?.Slot;
        Show($"Mission_{slot?.Character}", "", Localize("popup_missions_upgraded"));
    }

    public void ShowBreeding()
    {
        var statistics = GetBreederyUpgradeDescription(next: false, out var percentage);
        Show($"Breeding_{AtLevel(BreedingLevelSuffix, BuildingUtil.GetLevel(BuildingType.Breedery))}", "", statistics, percentage);
    }

    public void ShowHatchery()
    {
        var level = BuildingUtil.GetLevel(BuildingType.Hatchery);
        Show(AtLevel(HatcheryIcons, level), "", Localize(AtLevel(HatcheryLocKeys, level)));
    }

    public void ShowVip()
    {
        var level = ApplicationFacade.GetModel<PlayerModel>().SubscriptionData?.SubscriptionLevel ?? 0;
        var (now, before) = (OrvaneConfig.GetDailyRunesForSubscriptionLevel(level), OrvaneConfig.GetDailyRunesForSubscriptionLevel(level - 1));
        Show("Vip_Production", Localize("popup_production_upgraded"), Format(GeneratorProdFormat, IconOf(ResourceType.Rune), now, "d", now - before));
    }

    private static string IconOf(ResourceType resource) => FontUtil.GetFontIconStringFromResourceType(resource);

    private static string Localize(string key) => key.Length == 0 ? "" : LocalizationManager.GetLocalizedValue(key);

    private static string Format(string format, params object[] values) => string.Format(CultureInfo.InvariantCulture, format, values);

    /// <summary>Of the level that the building has, and the one before.</summary>
    private static (Generator Now, Generator Before) GetGenerators(BuildingType type)
    {
        var level = BuildingUtil.GetLevel(type);
        return (At(level), At(level - 1));

        Generator At(int level) => BuildingDatabase.Get().Get<GeneratorBuildingData>(type, level)?.Generator ?? new Generator();
    }

    private void Show(string picture, string description, string statistics, string count = "")
    {
        AssetDatabase.TemplateAsset.CreateInstance(picture, _iconAnchor);
        (_count.Text, _count.GameObject.Active) = (count, count.Length > 0);
        (_description.Text, _description.GameObject.Active) = (description, description.Length > 0);
        _statistics.Text = statistics;
    }
}
