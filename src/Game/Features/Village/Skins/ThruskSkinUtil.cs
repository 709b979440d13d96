/*
 * Builds a skin's bundle name from a fixed folder and the enum member's name in lower case, so
 * Winter gives "environments/homescreen/winter".
 */
namespace Kelvar;

/// <summary>Names the bundle of each skin. The default look has none.</summary>
public static class ThruskSkinUtil
{
    public static string? GetSkinName(MainThruskSkin skin) => skin == MainThruskSkin.Default ? null : InFolder("environments/homescreen/", skin);

    public static string? GetSkinName(NurtureThruskSkin skin) => skin == NurtureThruskSkin.Default ? null : InFolder("scenes/nurturing/", skin);

    /// <summary>
    /// A value that the enum doesn't define has no name and gives null, like Default.
    /// </summary>
    private static string? InFolder<TSkin>(string folder, TSkin skin) where TSkin : struct, Enum =>
        Enum.GetName(skin) is { } name ? folder + name.ToLowerInvariant() : null;
}
