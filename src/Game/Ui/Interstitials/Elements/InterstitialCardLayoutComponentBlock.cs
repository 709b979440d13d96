/*
 * Lays out one card for each different dragon of an offer, together with the featured one.
 * FindDragons collects them with their amounts and the sum of trust; Show then takes the
 * arrangement with exactly that many cards and fills them in order. If none fits, all arrangements
 * stay hidden.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The cards of the dragons that an offer gives, and of the featured one. Each number of cards has its own arrangement.</summary>
public sealed partial class InterstitialCardLayoutComponentBlock : ComponentBlockBase, IInterstitialElement
{
    [Authored] private RectTransform[] _cardLayoutAnchors = [];

    /// <summary>
    /// Built on first use and kept, so cards added below an anchor later are not noticed.
    /// </summary>
    private List<CardLayout> CardLayouts => field ??= [.. _cardLayoutAnchors.Select(static anchor => new CardLayout(anchor))];

    public void Show(InterstitialElementInfo info)
    {
        ResetState();
        Show();
        var (dragons, trust) = FindDragons(info);
        // An offer of two dragons with a third one featured needs an arrangement of three cards;
        // one of four would not do.
        if (CardLayouts.Find(layout => layout.CardAnchors.Count == dragons.Count) is not { } fitting)
        {
            return;
        }

        fitting.Anchor.GameObject.Active = true;
        foreach (var (card, (id, amount)) in fitting.CardAnchors.Zip(dragons))
        {
            // Trust is one sum for the whole offer, so each card shows the same number, and no
            // count.
            if (trust > 0)
            {
                card.ShowBasicCardWithTrust(id);
                card.ShowTrustAmount(trust);
                continue;
            }

            card.Show(id);
            if (amount > 0)
            {
                card.ShowCount(amount);
            }
        }
    }

    public override void ResetState() => CardLayouts.ForEach(static layout => layout.Reset());

    private static (OrderedDictionary<string, int> Dragons, int Trust) FindDragons(InterstitialElementInfo info)
    {
        // Cards follow the order in which dragons are added here, so the featured one comes last
        // unless the offer gives it.
        OrderedDictionary<string, int> dragons = [];
        var trust = 0;
        foreach (var (reward, amount) in info.OptionalOffer is { Offer: var offer } ? RewardsDatabase.Get().FlattenRewards(offer.Rewards) : [])
        {
            var guid = reward.GetComponent<DragonRewardData>()?.DragonGuid ?? reward.GetComponent<SheepRewardData>()?.SheepGuid;
            if ((DragonDatabase.Get().GetDragonByEntityGuid(guid) ?? DragonDatabase.Get().GetDragonByGuid(guid)) is { } kind)
            {
                dragons[kind.Id!] = (int)amount;
            }

            trust += reward.GetComponent<TrustRewardData>() == null ? 0 : (int)amount;
        }

        if (info.EventData.DragonId.Length > 0)
        {
            // Zero means shown but not given, so its card gets no count. TryAdd keeps the amount
            // of a dragon that the offer already gives.
            dragons.TryAdd(info.EventData.DragonId, 0);
        }

        return (dragons, trust);
    }

    /// <summary>One arrangement with its cards.</summary>
    private sealed class CardLayout(RectTransform anchor)
    {
        public RectTransform Anchor => anchor;

        /// <summary>
        /// Arrangements are hidden most of the time, so their inactive cards must be found too.
        /// </summary>
        public List<SingleCardComponentBlock> CardAnchors { get; } = anchor.GetComponentsInChildren<SingleCardComponentBlock>(includeInactive: true);

        public void Reset()
        {
            CardAnchors.ForEach(static card => card.ResetState());
            anchor.GameObject.Active = false;
        }
    }
}
