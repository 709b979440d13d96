/*
 * Builds the content's own draws from two kinds of source: a written Gacha and a DraftObjectV2.
 * Both Convert overloads are static extension members, so callers reach them through the content
 * type as if it declared them. Each copies the plain fields and hands rewards, trust and prices to
 * the private helpers, which turn reward names into guids through RewardsDatabase. No state is
 * kept between calls.
 */
using Kelvar;
using Kelvar.Data;
using ContentGacha = Kelvar.Data.Gacha;
using ContentPricePriority = Kelvar.Data.PricePriority;

namespace Zodireru.Shop;

/// <summary>Makes draws like the standing ones of those that are written down elsewhere.</summary>
public static class GachaConversions
{
    extension(ContentGacha)
    {
        // The slot is cast by its number, so GachaSlot has to keep the numbers of GachaType. The
        // list of promoted dragons is passed on without a copy being made here.
        public static ContentGacha Convert(Gacha source) => new()
        {
            Id = source.Id,
            Title = source.Title,
            Description = source.Description,
            Art = source.Art,
            Rewards = GuidOf(source.Rewards),
            Priority = source.Priority,
            LevelLock = source.LevelLock,
            Type = (GachaType)source.Slot,
            GlowColor = source.GlowColor,
            BackgroundColor = source.BackgroundColor,
            PromoDragons = source.PromoDragons,
            Prices = source.PricePriorities.ConvertAll(ConvertPrice),
            RewardsByRarity = TrustOf(source.RewardForRareDragon, source.RewardForEpicDragon, source.RewardForLegendaryDragon),
        };

        // A draft has no slot and becomes an Event draw. Missing lists turn into empty ones, and
        // promoted dragons without an id are dropped.
        public static ContentGacha Convert(DraftObjectV2 draft) => new()
        {
            Id = draft.UniqueId,
            Title = draft.TitleLocalization,
            Description = draft.DescriptionLocalization,
            Art = draft.ArtImage,
            Rewards = GuidOf(draft.Reward?.Id),
            Priority = draft.Priority,
            LevelLock = draft.LevelLock,
            Type = GachaType.Event,
            GlowColor = draft.GlowColor.ToString(),
            BackgroundColor = draft.BackgroundColor.ToString(),
            PromoDragons = [.. (draft.PromoDragons ?? []).Select(dragon => dragon.Id).OfType<string>()],
            Prices = [.. (draft.PricePriority ?? []).Select(ConvertPrice)],
            RewardsByRarity = TrustOf(draft.RewardForRareDragon?.Id, draft.RewardForEpicDragon?.Id, draft.RewardForLegendaryDragon?.Id),
        };
    }

    /// <summary>
    /// A name that the database doesn't know falls back to a text, so callers never get null.
    /// </summary>
    private static string GuidOf(string? rewardName) => RewardsDatabase.Get().GetEntityByName(rewardName)?.Guid ?? "";

    /// <summary>
    /// All three rarities get an entry, even one whose reward wasn't found.
    /// </summary>
    private static OrderedDictionary<DragonRarity, string> TrustOf(string? rare, string? epic, string? legendary) => new()
    {
        [DragonRarity.Rare] = GuidOf(rare),
        [DragonRarity.Epic] = GuidOf(epic),
        [DragonRarity.Legendary] = GuidOf(legendary),
    };

    private static ContentPricePriority ConvertPrice(PricePriority step) => new()
    {
        Price = new() { Currency = (Kelvar.Data.Currency)step.Price.Currency, Amount = step.Price.Amount },
        HasPurchaseLimit = step.HasPurchaseLimit,
        PurchaseLimit = step.PurchaseLimit,
        HasCooldown = step.HasCooldown,
        Cooldown = step.Cooldown,
    };

    /// <summary>
    /// A draft has no flags, so they follow from the numbers: a BuyLimit of 3 with a cooldown of -1
    /// gives a limit of 3, no cooldown, and a Cooldown of 0.
    /// </summary>
    private static ContentPricePriority ConvertPrice(PricePriorityObjectV2 step) => new()
    {
        Price = new() { Currency = (Kelvar.Data.Currency)step.Currency, Amount = step.Cost },
        HasPurchaseLimit = step.BuyLimit > 0,
        PurchaseLimit = step.BuyLimit,
        HasCooldown = step.BuyLimitCooldown > 0,
        Cooldown = Math.Max(step.BuyLimitCooldown, 0),
    };
}
