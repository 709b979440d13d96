/*
 * Finds the tooltip entry of a resource through one switch over authored fields. A new resource
 * type needs an arm there, or it falls through to null and callers get no entry.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>What the tooltips of all resources tell. The scales share one entry.</summary>
public sealed partial class ResourceInspectableAsset : Component
{
    /// <summary>
    /// The switch hands out the stored object itself, as it does for the other fields, so a change
    /// made by one caller is seen by the next.
    /// </summary>
    [Authored] private ResourceInspectable _rune;
    [Authored] private ResourceInspectable _fish;
    [Authored] private ResourceInspectable _coin;
    [Authored] private ResourceInspectable _egg;
    [Authored] private ResourceInspectable _puzzleEnergy;
    [Authored] private ResourceInspectable _guildEnergy;
    [Authored] private ResourceInspectable _pvpEnergy;
    [Authored] private ResourceInspectable _xp;
    /// <summary>
    /// Picked by a range of enum values with both ends included, so it depends on their numeric
    /// order: a type numbered between ScaleDefenderStandard and ScaleValorousFlawless gets this
    /// entry as well.
    /// </summary>
    [Authored] private ResourceInspectable _scales;
    [Authored] private ResourceInspectable _dragonTokenBasic;
    [Authored] private ResourceInspectable _dragonTokenPremium;
    [Authored] private ResourceInspectable _keys;
    [Authored] private ResourceInspectable _medals;
    [Authored] private ResourceInspectable _trophies;

    /// <summary>None for what has no tooltip.</summary>
    public ResourceInspectable? GetInspectableForResource(ResourceType resourceType) => resourceType switch
    {
        ResourceType.Rune => _rune,
        ResourceType.Coin => _coin,
        ResourceType.Fish => _fish,
        ResourceType.Egg => _egg,
        ResourceType.PuzzleEnergy => _puzzleEnergy,
        ResourceType.GuildEnergy => _guildEnergy,
        ResourceType.PvPEnergy => _pvpEnergy,
        ResourceType.Xp => _xp,
        >= ResourceType.ScaleDefenderStandard and <= ResourceType.ScaleValorousFlawless => _scales,
        ResourceType.DragonTokenBasic => _dragonTokenBasic,
        ResourceType.DragonTokenPremium => _dragonTokenPremium,
        ResourceType.HallrimKeys => _keys,
        ResourceType.Medal => _medals,
        ResourceType.Trophy => _trophies,
        _ => null,
    };
}
