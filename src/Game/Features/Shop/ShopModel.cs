using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using OmbrelNet.Store;
using Zodireru.Mvc;
using Zodireru.Shop;
using Gacha = Kelvar.Data.Gacha;
using Offer = Kelvar.Data.Offer;

namespace Kelvar.Shop;

/// <summary>What is on offer.</summary>
public sealed class ShopModel : IModel
{
    /// <summary>The folder of the offers' pictures on the content server.</summary>
    public const string CdnUrlPath = "Shop/SpecialOffers/";

    /// <summary>The preference with the ids of the trust events that were explained to the player.</summary>
    public const string TrustGachaSeen = "LastGachaSeen";

    /// <summary>The same for their boosts.</summary>
    public const string TrustBoostSeen = "TrustBoostSeen";

    /// <summary>Of the packs that would do, the one so many places up is proposed besides the smallest.</summary>
    private const int EXTRA_UPSELL_RUNE_INDEX = 2;

    public List<SectionData> Sections { get; } = [];

    /// <summary>The most important comes first.</summary>
    public List<IBannerableOffer> BannerableOffers { get; } = [];

    /// <summary>What the store sells for real money.</summary>
    public List<ResourceProduct> Products { get; } = [];

    /// <summary>The trust that a dragon of each rarity brings during a trust event, by the kind whose trust it is.</summary>
    public OrderedDictionary<DragonRarity, OrderedDictionary<string, int>> TrustRewardsByRarity { get; } = [];

    /// <summary>The sales in the section of the runes.</summary>
    public List<IBannerableOffer> RunePromoOffers { get; set; } = [];

    public List<DirectChestData> DirectChests { get; set; } = [];

    /// <summary>The arena's offers of today.</summary>
    public List<Offer> FeaturedOffers { get; set; } = [];

    /// <summary>The arena's offers of the season.</summary>
    public SectionData MiscOffers { get; set; } = new();

    public List<PvpOfferEventV2> MiscOfferEvents { get; set; } = [];

    /// <summary>The tab that the shop shows, or is to open with.</summary>
    public ShopView.Tabs ActiveTab { get; set; } = ShopView.Tabs.None;

    /// <summary>A harness shows the shop: both of its halves are open, and nothing is sold.</summary>
    public bool IsHarnessed { get; set; }

    public bool ScrollToRunesRequested { get; set; }

    /// <summary>The id of another section that the shop is to show first.</summary>
    public string? RequestedSection { get; set; }

    /// <summary>The id of an offer in that section, which may stand in one of its lower rows.</summary>
    public string? RequestedOffer { get; set; }

    /// <summary>When the traders from afar have something for the player again, as far as he has asked them.</summary>
    public long NextGiftTime { get; set; }

    /// <summary>
    /// For something that is sold here. It is open while the player is asked about it, or fetches the runes for it. What he gets on the way there
    /// is no reason to forget it.
    /// </summary>
    public Question? Spending
    {
        get;
        set => field = field is { IsDone: false } ? field : value;
    }

    // The standing draws are those of the content, unless a harness brings its own.

    public Gacha? DailyGacha { get => field ?? ShopDatabase.Get().GetGacha()?.Daily; set; }

    public Gacha? EpicGacha { get => field ?? ShopDatabase.Get().GetGacha()?.Epic; set; }

    /// <summary>That of the server's day.</summary>
    public Gacha? ColorGacha { get => field ?? ShopDatabase.Get().GetTodaysGacha(ApplicationFacade.GetModel<TimeModel>().GetToday()); set; }

    /// <summary>Those that have ended drop out when it is read.</summary>
    public List<DraftEventV2> DraftEvents
    {
        get
        {
            field.RemoveAll(static draft => ShopUtil.GetTimeLeft(draft) < 1);
            return field;
        }

        set;
    } = [];

    public List<DraftBoxEvent> DraftBoxEvents { get; set; } = [];

    /// <summary>The draw or box whose screen is open.</summary>
    public IGacha? CurrentGachaData { get; set; }

    /// <summary>The ids of the dragons on its stage.</summary>
    public IReadOnlyList<string> CurrentCarouselDragons { get; set; } = [];

    private IEnumerable<Gacha> EventGachas => DraftEvents.Select(static draft => Gacha.Convert(draft.DraftObject!));

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>A triggered offer without a time of its own is there for one look only.</summary>
    public static bool IsFlash(IBannerableOffer? offer) => offer is DynamicBannerableOffer { Offer.HasCooldown: false };

    public void SetSectionsFromDatabase()
    {
        Sections.Clear();
        Sections.AddRange(ShopDatabase.Get().GetAllSections());
        MiscOffers = ShopDatabase.Get().GetPvpSection() ?? new();
    }

    /// <summary>Whether a resource is to be had now, be it only by luck in a chest.</summary>
    public bool Sells(ResourceType resource)
    {
        var ownOffers = Sections.SelectMany(static section => section.Offers ?? []).Where(static offer => ShopUtil.IsOfferVisible(offer) && !ShopUtil.IsSoldOut(offer));
        var specialOffers = BannerableOffers.Where(static banner => banner.ShopTarget != ShopTarget.PvpSpecial && ShopUtil.IsOfferVisible(banner))
            .SelectMany(static banner => (banner.Offer.SubOffers ?? []).Prepend(banner.Offer));
        return ownOffers.Concat(specialOffers).Select(static offer => offer.Rewards).Concat(DirectChests.Select(static chest => chest.Rewards))
            .Any(reward => CanGive(reward, resource));
    }

    /// <summary>The ids of where a resource is to be had now, at best without any luck. None if only special offers have it, which come first anyway.</summary>
    public (string? Section, string? Offer) FindPlaceOf(ResourceType resource)
    {
        foreach (var section in Sections)
        {
            var offers = (section.Offers ?? []).Where(static offer => !offer.IsOfferwall).Select(offer => CombineOfferWithOverride(offer, section.Id).Shown);
            if (offers.FirstOrDefault(offer => ShopUtil.IsOfferVisible(offer) && !ShopUtil.IsSoldOut(offer) && CanGive(offer.Rewards, resource)) is { } found)
            {
                return (section.Id, found.Id);
            }
        }

        return (DirectChests.Exists(chest => CanGive(chest.Rewards, resource)) ? OrvaneConfig.LoadedConfig?.ShopConfig?.DirectChestsSectionId : null, null);
    }

    /// <summary>Until the traders from afar have runes for the player again; not above zero when they have some, or have not been asked.</summary>
    public double SecondsUntilGift => (NextGiftTime - ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp) * TimeModel.MsToSeconds;

    /// <summary>The traders from afar, when they have today's runes for the player; none before they have been asked.</summary>
    public Offer? FindFreeRunes() => NextGiftTime > 0 && NextGiftTime <= ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp
        ? Sections.SelectMany(static section => section.Offers ?? []).FirstOrDefault(static offer => offer.IsOfferwall && ShopUtil.IsOfferVisible(offer))
        : null;

    public string? FindGiftsSection() => Sections.Find(static section => section.Offers?.Exists(ShopUtil.IsGift) == true)?.Id;

    /// <summary>Whether the arena's shop hands out a resource for medals now, without any luck.</summary>
    public bool SellsForMedals(ResourceType resource) => Player.IsFeatureOpen(Feature.Arena) && GetArenaSupplies().Concat(FeaturedOffers).Any(offer =>
        !ShopUtil.IsSoldOut(offer) && RewardsDatabase.Get().GetCertainResources(RewardsDatabase.Get().GetEntity(offer.Rewards)).ContainsKey(resource));

    public bool HasOffer(string offerId) => BannerableOffers.Exists(banner => string.Equals(banner.Offer.Id, offerId, StringComparison.InvariantCultureIgnoreCase));

    /// <summary>Any offer that is on, wherever it stands, but for the members of multi-offers.</summary>
    public Offer? FindOffer(string offerId) => ShopUtil.GetBannerableOffer(offerId)?.Offer
        ?? FindSectionOffer(offerId)
        ?? GetArenaSupplies().Concat(FeaturedOffers).FirstOrDefault(offer => offer.Id == offerId);

    /// <summary>Those of live events come first.</summary>
    public IEnumerable<Offer> GetArenaSupplies() => MiscOfferEvents.Select(Offer.Create).OfType<Offer>().Concat(MiscOffers.Offers ?? []);

    /// <summary>The offers that stand in the place of others now.</summary>
    public List<IBannerableOffer> GetBannerableOffers() => BannerableOffers.FindAll(banner => banner.ShopTarget == ShopTarget.RuneSlot && ShopUtil.IsOfferVisible(banner));

    /// <summary>For the home screen: of those that are featured, the one that ends first.</summary>
    public IBannerableOffer? GetFeaturedOffer() =>
        BannerableOffers.Where(banner => banner.Offer.Featured && ShopUtil.IsOfferVisible(banner)).OrderBy(Player.GetRemainingTime).FirstOrDefault();

    /// <summary>Multi-offers are never new.</summary>
    public bool IsUnseen(IBannerableOffer banner) => banner is not MultiOfferBannerableEvent && Player.ShopState is { } state
        && state.Offers.Concat(state.DynamicOffers).Any(entry => entry.OfferID == banner.Offer.Id && !entry.Seen);

    public int GetNewOfferCount() => BannerableOffers.Count(banner =>
        IsUnseen(banner) && ShopUtil.IsOfferVisible(banner) && (banner.ShopTarget != ShopTarget.PvpSpecial || Player.IsFeatureOpen(Feature.Arena)));

    public int GetUnseenChestsCount() => Player.ShopState?.DirectChestStateData.Chests.Count(entry => !entry.Seen) ?? 0;

    /// <summary>The shop's gifts that can be taken now.</summary>
    public int GetWaitingGiftCount() => Sections.SelectMany(static section => section.Offers ?? [])
        .Count(static offer => ShopUtil.IsGift(offer) && !offer.IsOfferwall && ShopUtil.IsOfferVisible(offer) && !ShopUtil.IsSoldOut(offer));

    /// <summary>Whether new chests would bring one that isn't there, or that is sold out.</summary>
    public static bool CanChestsChange() => DirectChestsDatabase.Get().AllChests
        .Any(static chest => !chest.IsAlwaysVisible && chest.IsSoldAt(Player.GetCurrentLevel()) && (ShopUtil.FindEntry(chest) == null || ShopUtil.IsSoldOut(chest)));

    public int GetChestCost(DirectChestData chest) => ShopUtil.FindEntry(chest) is { } entry ? chest.GetCost(entry.BuyCount, CurvesDatabase.Get()) : chest.DefaultCost;

    public IBannerableOffer? FindBannerableOfferOnOffer(Offer offer, string? sectionId) =>
        GetBannerableOffers().Find(banner => banner.SlotTarget == offer.Id && banner.SectionTarget == sectionId);

    public OverridenOffer CombineOfferWithOverride(Offer defaultOffer, string? sectionId) => new(defaultOffer, FindBannerableOfferOnOffer(defaultOffer, sectionId)?.Offer);

    /// <summary>Of the packs that can be bought now, the smallest that has so many runes, and a larger one. When none has, the largest.</summary>
    public List<OverridenOffer> GetUpsellRuneOffers(int runesAmount)
    {
        var packs = GetRunePacks();
        var enough = packs.FindAll(pack => HoldsRunes(pack, runesAmount));
        if (enough.Count < 2)
        {
            return [.. packs.TakeLast(1)];
        }

        var onSale = OrvaneConfig.LoadedConfig?.ShopConfig?.PromoteRuneUpsell == true ? enough.Skip(1).FirstOrDefault(pack => pack.NewSpecialOffer != null) : null;
        return [enough[0], onSale ?? enough[Math.Min(EXTRA_UPSELL_RUNE_INDEX, enough.Count - 1)]];
    }

    /// <summary>Those that can be bought now, the smallest first.</summary>
    private List<OverridenOffer> GetRunePacks() =>
    [
        .. from section in Sections
           from offer in section.Offers ?? []
           where RunesOf(offer) > 0 && !offer.IsOfferwall && (!offer.IsVip() || ShopUtil.IsMember)
           let pack = CombineOfferWithOverride(offer, section.Id)
           where !ShopUtil.IsSoldOut(pack.Shown)
           orderby RunesOf(pack.Shown), offer.Price?.Amount
           select pack,
    ];

    /// <summary>How many runes the packs that can be bought now hold together. After a pack on sale, the usual one is there again.</summary>
    public int GetRunesForSale() => GetRunePacks().Sum(static pack =>
        RunesOf(pack.Shown) + (pack.NewSpecialOffer == null || ShopUtil.IsSoldOut(pack.DefaultOffer) ? 0 : RunesOf(pack.DefaultOffer)));

    public static bool HoldsRunes(OverridenOffer pack, int amount) => RunesOf(pack.Shown) >= amount;

    /// <summary>Of the sales that are on, the one with the most runes.</summary>
    public IBannerableOffer? GetPromoRuneOffer() => GetBannerableOffers().Where(banner => GetOriginalOffer(banner) != null).MaxBy(banner => RunesOf(banner.Offer));

    public bool PlayerCanSeeARunePromo() => !ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive()
        && RunePromoOffers.Exists(static promo => ShopUtil.IsOfferVisible(promo) && (!promo.Offer.IsVip() || Player.IsFeatureOpen(Feature.Subscription)));

    /// <summary>The draws that the player's level has opened, and the draft boxes. The first tutorial keeps all events away.</summary>
    /// <param name="order">Whether they come by rising priority.</param>
    public List<IGacha> GetDisplayableGachas(bool order)
    {
        var showsEvents = !ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial();
        Gacha?[] draws = [DailyGacha, EpicGacha, ColorGacha, .. showsEvents ? EventGachas : []];
        List<IGacha> gachas =
        [
            .. draws.OfType<Gacha>().Where(IsOpen),
            .. DraftBoxEvents.Where(box => showsEvents && ShopUtil.GetTimeLeft(box) > 0).Select(static box => new DraftBoxModel(box)),
        ];
        return order ? [.. gachas.OrderBy(static gacha => gacha.Priority)] : gachas;
    }

    /// <summary>Whether the player's level has opened a draw.</summary>
    public bool IsOpen(Gacha draw) => Player.GetCurrentLevel() >= draw.LevelLock || IsHarnessed;

    /// <summary>The draw that takes a token. None for any other resource.</summary>
    public Gacha? FindDrawFor(ResourceType token) => token switch
    {
        ResourceType.DragonTokenBasic => DailyGacha,
        ResourceType.DragonTokenPremium => EpicGacha,
        _ => null,
    };

    public IGacha? GetGachaById(string? gachaId) => GetDisplayableGachas(order: false).Find(gacha => gacha.Id == gachaId);

    /// <summary>The colour of the day and the draft boxes don't count.</summary>
    public bool GachaExist(string gachaId) =>
        DailyGacha?.Id == gachaId || EpicGacha?.Id == gachaId || DraftEvents.Exists(draft => draft.DraftObject!.UniqueId == gachaId);

    public bool CanGetDragonInDraft(DragonData dragon) =>
        EventGachas.Append(DailyGacha).Append(EpicGacha).Any(draw => draw != null && RewardsDatabase.Get().EvaluateDragonList(draw.Rewards).Contains(dragon.Id!));

    /// <summary>Fills <see cref="TrustRewardsByRarity"/> with what the draws bring now, which is more while their boost is on.</summary>
    /// <param name="gacha">None for all trust events together.</param>
    public void UpdateCachedTrustRewards(Gacha? gacha)
    {
        var gachas = gacha == null ? ShopUtil.GetTrustEvents() : [gacha];
        foreach (var rarity in (DragonRarity[])[DragonRarity.Rare, DragonRarity.Epic, DragonRarity.Legendary])
        {
            var all = TrustRewardsByRarity[rarity] = [];
            foreach (var draw in gachas)
            {
                var trusts = new Dictionary<string, int>();
                RewardUtil.ExtractDragonTrust(draw.RewardsByRarity?.GetValueOrDefault(rarity), trusts, 1);
                foreach (var (dragon, trust) in trusts)
                {
                    all[dragon] = all.GetValueOrDefault(dragon) + (int)Math.Round(trust * ShopUtil.GetTrustBoost(draw));
                }
            }
        }
    }

    /// <summary>The offer whose place a special one takes.</summary>
    public Offer? GetOriginalOffer(IBannerableOffer specialOffer) => FindSectionOffer(specialOffer.SlotTarget);

    public Offer? FindSectionOffer(string? offerId) => Sections.SelectMany(section => section.Offers ?? []).FirstOrDefault(offer => offer.Id == offerId);

    public void Clear()
    {
        Sections.Clear();
        BannerableOffers.Clear();
        Products.Clear();
        NextGiftTime = 0;
    }

    private static bool CanGive(string? reward, ResourceType resource) => RewardsDatabase.Get().CanGive(RewardsDatabase.Get().GetEntity(reward), resource);

    private static int RunesOf(Offer offer) => ApplicationFacade.GetModel<IapModel>().RunePerOfferCache.GetValueOrDefault(offer.Id!);
}
