using Kelvar.Data;
using OmbrelNet.Store;
using Zodireru.Mvc;

namespace Kelvar.Shop;

/// <summary>What is on offer.</summary>
public sealed class ShopModel : IModel
{
    /// <summary>The folder of the offers' pictures on the content server.</summary>
    public const string CdnUrlPath = "Shop/SpecialOffers/";

    public List<SectionData> Sections { get; } = [];

    /// <summary>The most important comes first.</summary>
    public List<IBannerableOffer> BannerableOffers { get; } = [];

    /// <summary>What the store sells for real money.</summary>
    public List<ResourceProduct> Products { get; } = [];

    /// <summary>The trust that a dragon of each rarity brings during a trust event, by the kind whose trust it is.</summary>
    public OrderedDictionary<DragonRarity, OrderedDictionary<string, int>> TrustRewardsByRarity { get; } = [];

    /// <summary>Whether the id is that of a draw which is always there.</summary>
    public bool GachaExist(string gachaId) => ShopDatabase.Get().GetGacha() is { } draws && (draws.Daily?.Id == gachaId || draws.Epic?.Id == gachaId);

    public bool CanGetDragonInDraft(DragonData dragon) => ShopDatabase.Get().GetGacha() is { } draws
        && ((Gacha?[])[draws.Daily, draws.Epic]).Any(draw => draw != null && RewardsDatabase.Get().EvaluateDragonList(draw.Rewards).Contains(dragon.Id!));

    /// <summary>The offer whose place a special one takes.</summary>
    public Offer? GetOriginalOffer(IBannerableOffer specialOffer) => FindSectionOffer(specialOffer.SlotTarget);

    public Offer? FindSectionOffer(string? offerId) => Sections.SelectMany(section => section.Offers ?? []).FirstOrDefault(offer => offer.Id == offerId);

    public void Clear()
    {
        Sections.Clear();
        BannerableOffers.Clear();
        Products.Clear();
    }
}
