using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>One thing that an enemy drops: a resource, trust or a dragon.</summary>
public sealed class LootItem : ISelfValidating, IComparable<LootItem>
{
    private const int NotReceived = -1;

    [SfcParameter("isRareDrop")] public bool IsRare { get; set; }
    [SfcParameter("resource", optional: true)] public ResourceAmountPair? ResourcePair { get; set; }
    [SfcParameter("trustPoints", optional: true)] public TrustPointsData? TrustPoints { get; set; }
    [SfcParameter("dragon", optional: true)] public string? DragonGuid { get; set; }

    /// <summary>The place in the order in which the player got the loot; -1 before that.</summary>
    public int ReceivedOrderIndex { get; set; } = NotReceived;

    public bool CanStack => !IsRare;

    public LootItemType LootType => (ResourcePair, TrustPoints, DragonGuid) switch
    {
        (not null, null, null or "") => LootItemType.Resource,
        (null, not null, null or "") => LootItemType.Trust,
        (null, null, not (null or "")) => LootItemType.Dragon,
        _ => LootItemType.Invalid,
    };

    public bool IsValid(string? fallbackName = null) => LootType != LootItemType.Invalid;

    public LootItem Copy() => new()
    {
        IsRare = IsRare,
        ResourcePair = ResourcePair is { } pair ? new ResourceAmountPair { Type = pair.Type, Amount = pair.Amount } : null,
        TrustPoints = TrustPoints is { } trust ? new TrustPointsData { DragonId = trust.DragonId, Points = trust.Points } : null,
        DragonGuid = DragonGuid,
    };

    /// <summary>Adds this to another item of the same kind. False when they have to stay apart.</summary>
    public bool StackOnto(LootItem otherLoot)
    {
        if (!CanStack || !otherLoot.CanStack || LootType != otherLoot.LootType)
        {
            return false;
        }

        if (ResourcePair is { } resource && otherLoot.ResourcePair is { } otherResource && resource.Type == otherResource.Type)
        {
            otherResource.Amount += resource.Amount;
            return true;
        }

        if (TrustPoints is { } trust && otherLoot.TrustPoints is { } otherTrust && trust.DragonId == otherTrust.DragonId)
        {
            otherTrust.Points += trust.Points;
            return true;
        }

        return false;
    }

    /// <summary>Rare things come first, then each kind in the order in which it was received.</summary>
    public int CompareTo(LootItem? otherLoot) => otherLoot == null
        ? 0
        : (!IsRare, LootType, ReceivedOrderIndex).CompareTo((!otherLoot.IsRare, otherLoot.LootType, otherLoot.ReceivedOrderIndex));
}

public enum LootItemType
{
    Invalid = 0,
    Dragon = 1,
    Trust = 2,
    Resource = 3,
}
