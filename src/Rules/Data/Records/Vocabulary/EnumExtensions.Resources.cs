using Kelvar.Data;

namespace Kelvar;

/// <content>Which resources belong together.</content>
public static partial class EnumExtensions
{
    /// <summary>The resources of a group; the invalid one alone for a group without a list.</summary>
    public static List<ResourceType> GetTypes(this ResourceGroup group) => group switch
    {
        ResourceGroup.Currency =>
        [
            ResourceType.Rune, ResourceType.Coin, ResourceType.Fish, ResourceType.HallrimKeys,
            .. Enum.GetValues<ResourceType>().Where(static type => type is >= ResourceType.ScaleDefenderStandard and <= ResourceType.ScaleValorousFlawless),
            ResourceType.DragonTokenBasic, ResourceType.DragonTokenPremium, ResourceType.AlphaKeys, ResourceType.AlphaPoints,
            ResourceType.Medal, ResourceType.Trophy, ResourceType.ArenaReroll,
        ],
        ResourceGroup.Egg => [ResourceType.Egg],
        ResourceGroup.Energy => [ResourceType.PuzzleEnergy, ResourceType.GuildEnergy, ResourceType.PvPEnergy],
        _ => [ResourceType.Invalid],
    };
}
