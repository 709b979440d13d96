using System.Globalization;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;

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
        Show(now, "popup_production_upgraded", Format(
            GeneratorProdFormat, IconOf(now), now.ProductionPerHour, "h", now.ProductionPerHour - before.ProductionPerHour));
    }

    public void ShowStorage(BuildingType type)
    {
        var (now, before) = GetGenerators(type);
        Show(now, "popup_storage_upgraded", Format(
            GeneratorStorFormat, IconOf(now), now.PlayerStorage, now.PlayerStorage - before.PlayerStorage));
        _count.GameObject.Active = true;
        _count.Text = "MAX";
    }

    private static string IconOf(Generator generator) => FontUtil.GetFontIconStringFromResourceType(generator.ResourceType);

    private static string Format(string format, params object[] values) => string.Format(CultureInfo.InvariantCulture, format, values);

    /// <summary>Of the level that the building has, and the one before.</summary>
    private static (Generator Now, Generator Before) GetGenerators(BuildingType type)
    {
        var level = BuildingUtil.GetLevel(type);
        return (At(level), At(level - 1));

        Generator At(int level) => BuildingDatabase.Get().Get<GeneratorBuildingData>(type, level)?.Generator ?? new Generator();
    }

    private void Show(Generator generator, string descriptionKey, string statistics)
    {
        Templates.Find($"{generator.ResourceType}_Capacity")?.Instantiate(_iconAnchor);
        _count.GameObject.Active = false;
        _description.Text = LocalizationManager.GetLocalizedValue(descriptionKey);
        _statistics.Text = statistics;
    }
}
