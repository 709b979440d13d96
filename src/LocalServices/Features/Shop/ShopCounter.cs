using Kelvar.Data;
using Kelvar.LocalServices.GameServer;
using Zodireru.Toolbox;

namespace Kelvar.LocalServices.Features;

/// <summary>Sells the offers of the shop: those of its sections, of the calendar, of the arena, and those that the player has triggered.</summary>
public sealed class ShopCounter(Player player)
{
    internal const string SpecialOffers = "SpecialOfferEventV2";
    internal const string MultiOffers = "MultiOfferEventV2";
    internal const long Day = 24 * 60 * 60 * 1000;

    public ChestShelf Chests { get; } = new(player);

    public ArenaShelf Arena { get; } = new(player);

    public TriggeredOffers Triggered { get; } = new(player);

    public ShopStateData State => player.Game.ShopState;

    /// <summary>The offers whose purchases are counted in the list of ordinary offers.</summary>
    private IEnumerable<Ware> Wares => player.Content.Shop.GetAllSections().SelectMany(section => section.Offers ?? []).Select(Ware.Of)
        .Concat(player.Running(SpecialOffers).Concat(player.Running(MultiOffers)).Select(Ware.Of));

    /// <summary>Does what time has done to the shop.</summary>
    public void Restock()
    {
        ForgetEnded();
        var wares = Wares.ToDictionary(ware => ware.Id);
        foreach (var entry in State.Offers.Where(entry => HasCooledDown(wares[entry.OfferID], entry)))
        {
            entry.BuyCount = 0;
        }

        // An offer counts as new only while it has an entry that is not seen.
        foreach (var live in player.Running(SpecialOffers))
        {
            EntryOf(Ware.Of(live).Id, State.Offers);
        }

        Chests.Restock();
        Arena.Restock();
        Triggered.Expire();
    }

    /// <summary>Closes the offers that are over, and sends what the player has earned there.</summary>
    public void ForgetEnded()
    {
        var onSale = Wares.Select(ware => ware.Id).ToHashSet();
        foreach (var ended in State.Offers.FindAll(entry => !onSale.Contains(entry.OfferID)))
        {
            SendEarnedGifts(ended);
            State.Offers.Remove(ended);
        }
    }

    /// <param name="parentId">The multi-offer that it belongs to, if any.</param>
    /// <param name="isPaid">Whether the store has taken real money for it.</param>
    public RewardPayload Buy(string offerId, string? parentId = null, bool isPaid = false)
    {
        var ware = string.IsNullOrEmpty(parentId) ? Take(offerId) : TakeMember(offerId, parentId);
        if (!ware.IsSold || isPaid != (ware.Currency == Currency.RealCash) || (ware.IsVip && !player.Game.SubscriptionData.IsSubscribed()))
        {
            throw new CommandException($"{offerId} is not sold this way.", ErrorType.ShopNoSuchOffer);
        }

        if (ware.Currency is not (Currency.RealCash or Currency.Free))
        {
            Pay(ware.Currency.ToResource(), ware.Cost);
        }

        player.Rewards.Source = isPaid ? RewardSource.RealMoney : RewardSource.Shop;
        var bought = ware.Members.Select(member => member.Reward).DefaultIfEmpty(ware.Reward).Select(reward => player.Rewards.Give(reward)).Aggregate(RewardPayload.Add);

        // The store does so itself for all that it delivers.
        return isPaid ? bought : player.Lessons.Keep(bought);
    }

    /// <summary>Refuses unless <see cref="Restock"/> has made the offer available again.</summary>
    public void ConfirmReset(string offerId)
    {
        var ware = Wares.FirstOrDefault(ware => ware.Id == offerId);
        var entry = State.Offers.Find(entry => entry.OfferID == offerId);
        ErrorType? fault = ware == null ? ErrorType.ShopResetOfferDoesntExist
            : ware.Cooldown == 0 ? ErrorType.ShopResetNoCooldown
            : entry == null ? ErrorType.ShopResetOfferNotFoundInSave
            : ware.IsSoldOut(entry.BuyCount) ? ErrorType.ShopResetCooldownNotDone
            : null;
        if (fault is { } reason)
        {
            throw new CommandException($"{offerId} can't begin anew.", reason);
        }
    }

    public void MarkSeen(ICollection<string> offerIds)
    {
        foreach (var entry in State.Offers.Concat(State.DynamicOffers).Where(entry => offerIds.Contains(entry.OfferID)))
        {
            entry.Seen = true;
        }
    }

    internal static CommandException SoldOut(string offerId) => new($"{offerId} is sold out.", ErrorType.ShopOfferOutOfStock);

    internal void Pay(ResourceType resource, int cost)
    {
        player.Wallet.Spend(resource, cost, resource == ResourceType.Rune ? ErrorType.ShopNotEnoughRunes : ErrorType.ShopNotEnoughResources);
        player.State.CheckPoint?.Pay(resource, cost);
    }

    /// <summary>The running multi-offer that has such a member, if any.</summary>
    internal string? ParentOf(string offerId) => Wares.FirstOrDefault(ware => ware.Members.Any(member => member.Id == offerId))?.Id;

    private static CommandException Unknown(string offerId) => new($"{offerId} is not on offer.", ErrorType.ShopNoSuchOffer);

    private static ShopStateData.Offer EntryOf(string offerId, List<ShopStateData.Offer> entries)
    {
        var entry = entries.Find(entry => entry.OfferID == offerId);
        if (entry == null)
        {
            entries.Add(entry = new() { OfferID = offerId });
        }

        return entry;
    }

    /// <summary>The locked members of a multi-offer open when all others are bought.</summary>
    private static bool HasUnlocked(IEnumerable<Ware> members, List<ShopStateData.Offer> entries) =>
        members.All(member => member.IsLocked || EntryOf(member.Id, entries).BuyCount >= Math.Max(member.Limit, 1));

    /// <summary>Whoever has bought the rest of a multi-offer has earned its gift, also when it ends before he has taken that.</summary>
    private void SendEarnedGifts(ShopStateData.Offer panel)
    {
        if (panel.SubOffers.Count == 0)
        {
            return;
        }

        var lastPurchase = panel.SubOffers.Max(static entry => entry.LastBuyTime);
        var members = player.Content.Calendar.Running(lastPurchase, MultiOffers).Select(Ware.Of).FirstOrDefault(ware => ware.Id == panel.OfferID)?.Members ?? [];
        if (HasUnlocked(members, panel.SubOffers))
        {
            members.Where(member => member is { IsLocked: true, Currency: Currency.Free } && EntryOf(member.Id, panel.SubOffers).BuyCount == 0)
                .SelectMany(member => player.Rewards.Unpack(member.Reward)).ToList()
                .ForEach(gift => player.Mail.Keep(gift, RewardSource.Shop, "mail_offer_gift_title", "mail_offer_gift_text"));
        }
    }

    private bool HasCooledDown(Ware ware, ShopStateData.Offer entry) => ware.Cooldown > 0 && player.Now >= entry.LastBuyTime + ware.Cooldown;

    /// <summary>Counts a purchase, wherever the offer stands. A whole panel counts as one purchase of each member.</summary>
    private Ware Take(string offerId)
    {
        if (Wares.FirstOrDefault(ware => ware.Id == offerId) is not { } ware)
        {
            return Triggered.Take(offerId) ?? Arena.Take(offerId) ?? throw Unknown(offerId);
        }

        var entry = Count(ware, State.Offers);
        foreach (var member in ware.Members)
        {
            Count(member, entry.SubOffers);
        }

        return ware;
    }

    private Ware TakeMember(string offerId, string parentId)
    {
        var members = Wares.FirstOrDefault(ware => ware.Id == parentId)?.Members ?? [];
        var ware = members.FirstOrDefault(member => member.Id == offerId) ?? throw Unknown(offerId);
        var entries = EntryOf(parentId, State.Offers).SubOffers;
        if (ware.IsLocked && !HasUnlocked(members, entries))
        {
            throw new CommandException($"{offerId} is sold only after the other offers of {parentId}.", ErrorType.ShopNoSuchOffer);
        }

        Count(ware, entries);
        return ware;
    }

    private ShopStateData.Offer Count(Ware ware, List<ShopStateData.Offer> entries)
    {
        var entry = EntryOf(ware.Id, entries);
        if (ware.IsSoldOut(entry.BuyCount))
        {
            throw SoldOut(ware.Id);
        }

        entry.BuyCount++;
        entry.LastBuyTime = player.Now;
        entry.Seen = true;
        return entry;
    }
}
