/*
 * Turns the draw object of a live event into a Gacha. Convert evaluates the texts and art as it
 * runs, swaps reward references for guids from RewardsDatabase, and sends each price step through
 * ConvertPrice. It doesn't call IsValid itself, but null lists become empty ones.
 */
using Kelvar;
using Kelvar.Data;

namespace Zodireru.Shop;

/// <summary>Makes a draw like the standing ones of that of a live event.</summary>
public static class GachaConversions
{
    extension(Gacha)
    {
        public static Gacha Convert(DraftObjectV2 draft) => new()
        {
            Id = draft.UniqueId,
            Title = draft.TitleLocalization,
            Description = draft.DescriptionLocalization,
            Art = draft.ArtImage,
            Rewards = GuidOf(draft.Reward),
            Priority = draft.Priority,
            LevelLock = draft.LevelLock,
            Type = GachaType.Event,
            GlowColor = draft.GlowColor.ToString(),
            BackgroundColor = draft.BackgroundColor.ToString(),
            PromoDragons = [.. (draft.PromoDragons ?? []).Select(dragon => dragon.Id).OfType<string>()],
            Prices = [.. (draft.PricePriority ?? []).Select(ConvertPrice)],
            RewardsByRarity = new()
            {
                [DragonRarity.Rare] = GuidOf(draft.RewardForRareDragon),
                [DragonRarity.Epic] = GuidOf(draft.RewardForEpicDragon),
                [DragonRarity.Legendary] = GuidOf(draft.RewardForLegendaryDragon),
            },
        };
    }

    /// <summary>
    /// A reward that is null or isn't found gives an empty string, never null.
    /// </summary>
    private static string GuidOf(RewardsDatabaseReference? reward) => RewardsDatabase.Get().GetEntityByName(reward?.Id)?.Guid ?? "";

    /// <summary>
    /// Zero or less means no limit and no cooldown. A cooldown of -5 gives HasCooldown false and
    /// Cooldown 0, while PurchaseLimit keeps the raw number, so read it together with
    /// HasPurchaseLimit.
    /// </summary>
    private static PricePriority ConvertPrice(PricePriorityObjectV2 step) => new()
    {
        Price = new() { Currency = (Kelvar.Data.Currency)step.Currency, Amount = step.Cost },
        HasPurchaseLimit = step.BuyLimit > 0,
        PurchaseLimit = step.BuyLimit,
        HasCooldown = step.BuyLimitCooldown > 0,
        Cooldown = Math.Max(step.BuyLimitCooldown, 0),
    };
}
