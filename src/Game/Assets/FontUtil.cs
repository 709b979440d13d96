using Kelvar.Data;

namespace Kelvar;

/// <summary>Icons for use inside texts.</summary>
public static class FontUtil
{
    /// <summary>Nothing for a resource without an icon of that kind.</summary>
    public static string GetFontIconStringFromResourceType(ResourceType type) => type switch
    {
        ResourceType.Egg => "<sprite=0>",
        ResourceType.Rune => "<sprite=1>",
        ResourceType.Fish => "<sprite=2>",
        ResourceType.Coin => "<sprite=3>",
        ResourceType.PvPEnergy => "<sprite=5>",
        ResourceType.GuildEnergy => "<sprite=6>",
        ResourceType.PuzzleEnergy => "<sprite=8>",
        ResourceType.Medal => "<sprite=28>",
        _ => "",
    };
}
