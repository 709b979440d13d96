namespace Kelvar.Data;

/// <summary>Tells the scales from other resources, and their three grades apart.</summary>
public static class ResourceTypeExtensions
{
    public static bool IsScale(this ResourceType type) =>
        type is >= ResourceType.ScaleDefenderStandard and <= ResourceType.ScaleValorousFlawless;

    public static bool IsOneStarScale(this ResourceType type) => GradeOf(type) == 0;

    public static bool IsTwoStarsScale(this ResourceType type) => GradeOf(type) == 1;

    public static bool IsThreeStarsScale(this ResourceType type) => GradeOf(type) == 2;

    // Each class has its three grades in a row.
    private static int? GradeOf(ResourceType type) => type.IsScale() ? (type - ResourceType.ScaleDefenderStandard) % 3 : null;
}
