/*
 * Turns reward entities into cards under a given parent, borrowing them from one pool for each
 * family of cards. ShowCard picks the family from the reward's data and hands over to the method
 * for it, and the cards all pass through Place, which parents a card and then fills it. Each call
 * borrows a further card and leaves the earlier ones where they are. They go back together in
 * Release, so an owner that draws its content anew calls that first.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The cards of rewards that one owner has borrowed, whatever their kind.</summary>
public sealed class RewardCardSet
{
    /// <summary>What a dragon has when it comes. It earns the others with the player.</summary>
    private const int FirstStar = 1;

    /// <summary>
    /// The pools are made by the first card of their kind, so a set that shows only dragons never
    /// creates the other two.
    /// </summary>
    private LocalResourceCardPool? _resourceCards;
    private LocalDragonCardPool? _dragonCards;
    private LocalMiscCardPool? _miscCards;

    /// <summary>What the card tells when it is held.</summary>
    public static Action? GetDetails(CardUiBase? card) => card switch
    {
        DragonCardUI dragon => dragon.GetOrCreateInspector().OnHoldEnter,
        ResourceCardUI resource when resource.GetComponent<InspectableResource>() is { } inspectable => inspectable.OnResourceInspected,
        _ => null,
    };

    /// <returns>None for a reward that has no card.</returns>
    public CardUiBase? ShowCard(Entity reward, int amount, RectTransform parent, bool isSoldOut = false)
    {
        var dragons = DragonDatabase.Get();
        // Tries the guid as that of an entity first, then as the dragon's own. If neither matches,
        // the result is null and no card is borrowed.
        DragonData? KindOf(string? guid) => dragons.GetDragonByEntityGuid(guid) ?? dragons.GetDragonByGuid(guid);
        // The chest test stands first, so a chest gets the misc card whatever its RewardType says,
        // and its amount is dropped. A reward without RewardTypeData matches no pattern and ends
        // at null.
        return reward.GetComponent<RewardTypeData>() switch
        {
            { IsChest: true } chest => Place((_miscCards ??= new()).Get(), parent, card => card.SetChest(reward.Guid!, chest.AdditionalData!)),
            { RewardType: RewardType.Resource } => ShowResourceCard(reward.GetComponent<ResourceRewardData>()!.ResourceType, amount, parent, isSoldOut),
            { RewardType: RewardType.Dragon } => ShowDragonCard(KindOf(reward.GetComponent<DragonRewardData>()?.DragonGuid), amount, parent, isSoldOut),
            { RewardType: RewardType.Sheep } => ShowDragonCard(KindOf(reward.GetComponent<SheepRewardData>()?.SheepGuid), amount, parent, isSoldOut),
            { RewardType: RewardType.Trust } => ShowTrustCard(dragons.GetDragonById(reward.GetComponent<TrustRewardData>()?.DragonId), amount, parent, isSoldOut),
            _ => null,
        };
    }

    /// <summary>The card of a reward whose amount isn't told.</summary>
    public void ShowKind(Entity reward, RectTransform parent)
    {
        // The 1 only fills the parameter. Where it would read as an amount, on resources and
        // trust, it is wiped afterwards.
        switch (ShowCard(reward, 1, parent))
        {
            case ResourceCardUI card:
                card.AmountText.Text = "";
                break;
            // Dragons and trust share one card class, so the reward itself has to tell them apart.
            case DragonCardUI card when reward.GetComponent<TrustRewardData>() != null:
                card.Count.Hide();
                break;
        }
    }

    public CardUiBase ShowResourceCard(ResourceType resource, int amount, RectTransform parent, bool isSoldOut = false) =>
        Place((_resourceCards ??= new()).Get(), parent, card => card.SetCard(resource, amount, isFull: false, isSoldOut));

    /// <param name="amount">How many of it there are.</param>
    public DragonCardUI? ShowDragonCard(DragonData? kind, int amount, RectTransform parent, bool isSoldOut = false) => PlaceDragon(kind, parent, isSoldOut, (card, dragon) =>
    {
        card.ShowDragonBasics(dragon);
        // With a MaxTier of 5, a trainable dragon is shown with 1 of 5 tiers, any other with 5 of
        // 5.
        card.StarTiers.ShowWithActiveTiers(dragon.Species.CanBeTrained() ? FirstStar : dragon.MaxTier, dragon.MaxTier);
        card.Count.Show(card.Quantity = Numbers.Times(amount));
        if (!isSoldOut && dragon.Species.CanBeTrained() && ApplicationFacade.GetModel<PlayerModel>().Dragons.CountOwnedDragonOfSpecies(dragon.Id!) > 0)
        {
            card.OwnedBanner.Show();
        }
    });

    /// <param name="amount">The points of trust.</param>
    public DragonCardUI? ShowTrustCard(DragonData? kind, int amount, RectTransform parent, bool isSoldOut = false) =>
        PlaceDragon(kind, parent, isSoldOut, (card, dragon) =>
        {
            card.ShowDragonBasics(dragon);
            card.StarTiers.Hide();

            // A bare number of hearts reads as a price.
            card.TrustRewardAmount = Numbers.Write($"+{amount}");
            // The amount stands in TrustRewardAmount, 20 as "+20", so the count is shown without
            // text.
            card.Count.Show("");
            card.SetIconAndTextColors(active: true);
        });

    public void ShowProtectionCard(RectTransform parent, bool locked) => Place((_miscCards ??= new()).Get(), parent, card => card.SetProtectionCard(locked));

    /// <summary>Gives all cards back. The set can be used again.</summary>
    public void Release()
    {
        // A pool that was never needed is still null and is skipped. The others stay in their
        // fields for the next cards.
        _resourceCards?.ReleaseAll();
        _dragonCards?.ReleaseAll();
        _miscCards?.ReleaseAll();
    }

    /// <summary>
    /// An unknown dragon returns null before the pool is asked, so no blank card is left under the
    /// parent.
    /// </summary>
    private DragonCardUI? PlaceDragon(DragonData? kind, RectTransform parent, bool isSoldOut, Action<DragonCardUI, DragonData> fill) =>
        kind == null ? null : Place((_dragonCards ??= new()).Get(), parent, card =>
        {
            fill(card, kind);
            if (isSoldOut)
            {
                // Comes after the fill, so that the sold-out state is laid over the finished card.
                card.ShowWithState(CardState.SoldOut, kind);
            }

            // Readies the inspector that GetDetails later opens, for dragon and trust cards alike.
            card.GetOrCreateInspector().ReadyInspection(kind, isSoldOut ? DragonTooltips.Show : DragonTooltips.ShowMaxedWithCard);
        });

    private static TCard Place<TCard>(TCard card, RectTransform parent, Action<TCard> fill) where TCard : CardUiBase
    {
        card.PlaceUnder(parent);
        fill(card);
        return card;
    }
}
