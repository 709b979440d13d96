using Kelvar.Data;
using OmbrelNet.GameServer;

namespace Kelvar;

/// <summary>A letter that brings something.</summary>
public abstract class GiftMailItemModelBase : PirroMailboxItemModelBase
{
    /// <param name="message">The letter.</param>
    /// <param name="type">Its kind.</param>
    /// <param name="amountKey">Where it says how much, if it does.</param>
    /// <param name="requiredTexts">Where it says of what.</param>
    protected GiftMailItemModelBase(InGameMessage message, MailboxItemType type, string? amountKey, params string[] requiredTexts)
        : base(message, type, requiredTexts)
    {
        Amount = amountKey == null ? 1 : Content.Number(amountKey) ?? 0;
        IsContentValid &= Amount > 0;
    }

    public long Amount { get; }

    public override bool MailGivesResources() => true;
}

/// <summary>Brings runes.</summary>
public sealed class GiveRunesMailItemModel(InGameMessage message) : GiftMailItemModelBase(message, MailboxItemType.GiveRunes, "param")
{
    public long RewardAmount => Amount;
}

/// <summary>Brings a reward of the content.</summary>
public sealed class GiveRewardMailItemModel(InGameMessage message) : GiftMailItemModelBase(message, MailboxItemType.GiveReward, null, "res_id")
{
    public string RewardNameId => Content.Text("res_id") ?? "";
}

/// <summary>Brings some of a resource.</summary>
public sealed class GiveResourceMailItemModel(InGameMessage message) : GiftMailItemModelBase(message, MailboxItemType.GiveResource, "amount", "resource")
{
    public ResourceType ResourceType => (ResourceType?)Content.Number("resource") ?? ResourceType.Invalid;
}

/// <summary>Brings dragons of one kind.</summary>
public sealed class GiveDragonMailItemModel(InGameMessage message) : GiftMailItemModelBase(message, MailboxItemType.GiveDragon, "amount", "dragon_id")
{
    public string DragonId => Content.Text("dragon_id") ?? "";
}

/// <summary>Brings the trust of a kind of dragon.</summary>
public sealed class GiveTrustMailItemModel(InGameMessage message) : GiftMailItemModelBase(message, MailboxItemType.GiveTrust, "amount", "dragon_id")
{
    public string DragonId => Content.Text("dragon_id") ?? "";
}
