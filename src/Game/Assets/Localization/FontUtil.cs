using Kelvar.Data;

namespace Kelvar;

/// <summary>The markup that puts the picture of a resource or a landscape into a text.</summary>
public static class FontUtil
{
    private const int FirstScaleSign = 67;

    /// <summary>All that the player pays with, and the film that he may watch instead.</summary>
    private static readonly string[] PriceSigns = ["<style=btn-", .. new[] { 0, 1, 2, 3, 5, 6, 8, 22, 23, 28, 34 }.Select(static sign => $"<sprite={sign}>")];

    public static bool ShowsPrice(string text) => Array.Exists(PriceSigns, text.Contains);

    public static string GetFontIconString(FontIcon icon) => icon switch
    {
        FontIcon.Puzzle => "<style=btn-energy>",
        FontIcon.PvP => "<style=btn-energy-arena>",
        FontIcon.Alpha => "<style=btn-energy-guild>",
        _ => $"<sprite={(int)icon}>",
    };

    /// <summary>The same for texts on buttons.</summary>
    public static string GetButtonFontIconString(FontIcon icon) => icon switch
    {
        FontIcon.Egg => "<style=btn-eggs>",
        FontIcon.Rune => "<style=btn-runes>",
        FontIcon.Fish => "<style=btn-fish>",
        FontIcon.Coin => "<style=btn-coins>",
        _ => GetFontIconString(icon),
    };

    public static FontIcon GetFontIconFromResourceType(ResourceType resource) => resource switch
    {
        ResourceType.Rune => FontIcon.Rune,
        ResourceType.Fish => FontIcon.Fish,
        ResourceType.Egg => FontIcon.Egg,
        ResourceType.PuzzleEnergy => FontIcon.Puzzle,
        ResourceType.GuildEnergy => FontIcon.Alpha,
        ResourceType.PvPEnergy => FontIcon.PvP,
        _ => FontIcon.Coin,
    };

    public static string GetFontIconStringFromResourceType(ResourceType resource) => GetFontIconString(GetFontIconFromResourceType(resource));

    public static string GetButtonFontStringFromResourceType(ResourceType resource) =>
        GetButtonFontIconString(GetFontIconFromResourceType(resource));

    public static FontIcon GetFontIconFromEnvironmentId(EnvironmentId environment) => environment switch
    {
        EnvironmentId.Tundra => FontIcon.BlueGem,
        EnvironmentId.Volcanic => FontIcon.RedGem,
        EnvironmentId.Wild => FontIcon.YellowGem,
        EnvironmentId.Swamp => FontIcon.PurpleGem,
        _ => FontIcon.GreenGem,
    };

    public static string GetFontIconStringFromScale(ResourceType scale) => $"<sprite={FirstScaleSign + (scale - ResourceType.ScaleDefenderStandard)}>";

    /// <summary>The gem that a dragon of the class shares its colour with.</summary>
    public static FontIcon GetFontIconFromClass(DragonClass dragonClass) => dragonClass switch
    {
        DragonClass.Defender => FontIcon.BlueGem,
        DragonClass.Cunning => FontIcon.PurpleGem,
        DragonClass.Tactical => FontIcon.GreenGem,
        DragonClass.Savage => FontIcon.RedGem,
        _ => FontIcon.YellowGem,
    };

    /// <summary>A name behind its icon, on the same line and with a gap between them.</summary>
    public static string PutBefore(string icon, string name) => $"{icon}\u00A0{name}";

    public static string GetFontIconStringFromEnvironmentId(EnvironmentId environment) =>
        GetFontIconString(GetFontIconFromEnvironmentId(environment));
}
