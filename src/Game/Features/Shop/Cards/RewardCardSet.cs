using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The cards of rewards that one owner has borrowed, whatever their kind.</summary>
public sealed class RewardCardSet
{
    private LocalResourceCardPool? _resourceCards;
    private LocalDragonCardPool? _dragonCards;
    private LocalMiscCardPool? _miscCards;

    /// <returns>None for a reward that has no card.</returns>
    public CardUiBase? Show(Entity reward, int amount, RectTransform parent, bool isSoldOut = false)
    {
        var dragons = DragonDatabase.Get();
        DragonData? KindOf(string? guid) => dragons.GetDragonByEntityGuid(guid) ?? dragons.GetDragonByGuid(guid);
        return reward.GetComponent<RewardTypeData>() switch
        {
            { IsChest: true } chest => Place((_miscCards ??= new()).Get(), parent, card => card.SetChest(reward.Guid!, chest.AdditionalData!)),
            { RewardType: RewardType.Resource } => ShowResource(reward.GetComponent<ResourceRewardData>()!.ResourceType, amount, parent, isSoldOut),
            { RewardType: RewardType.Dragon } => ShowDragon(KindOf(reward.GetComponent<DragonRewardData>()?.DragonGuid), amount, parent, isSoldOut),
            { RewardType: RewardType.Sheep } => ShowDragon(KindOf(reward.GetComponent<SheepRewardData>()?.SheepGuid), amount, parent, isSoldOut),
            { RewardType: RewardType.Trust } =>
                ShowDragon(dragons.GetDragonById(reward.GetComponent<TrustRewardData>()?.DragonId), amount, parent, isSoldOut, isTrust: true),
            _ => null,
        };
    }

    public CardUiBase ShowResource(ResourceType resource, int amount, RectTransform parent, bool isSoldOut = false) =>
        Place((_resourceCards ??= new()).Get(), parent, card => card.SetCard(resource, amount, isFull: false, isSoldOut));

    /// <param name="isTrust">Whether the amount is the dragon's trust, and not how many of it there are.</param>
    public DragonCardUI? ShowDragon(DragonData? kind, int amount, RectTransform parent, bool isSoldOut = false, bool isTrust = false) =>
        kind == null ? null : Place((_dragonCards ??= new()).Get(), parent, card =>
        {
            card.ShowDragonBasics(kind);
            if (isTrust)
            {
                card.ShowDragonTrust(kind, $"{amount}", useLootVariant: false);
            }
            else
            {
                card.StarTiers.ShowWithMaxTier(kind);
                card.Count.Show(card.Quantity = $"x{amount}");
            }

            if (isSoldOut)
            {
                card.ShowWithState(CardState.SoldOut, kind);
            }

            card.GetOrCreateInspector().ReadyInspection(kind, DragonTooltips.ShowMaxedWithCard);
        });

    public void ShowProtection(RectTransform parent, bool locked) => Place((_miscCards ??= new()).Get(), parent, card => card.SetProtectionCard(locked));

    /// <summary>Gives all cards back. The set can be used again.</summary>
    public void Release()
    {
        _resourceCards?.ReleaseAll();
        _dragonCards?.ReleaseAll();
        _miscCards?.ReleaseAll();
    }

    private static TCard Place<TCard>(TCard card, RectTransform parent, Action<TCard> fill) where TCard : CardUiBase
    {
        card.PlaceUnder(parent);
        fill(card);
        return card;
    }
}
