/*
 * Fills the membership cards according to whom they are shown to. Setup switches between the
 * newcomers' and the members' cards, shows the chest to both, and then looks up the exclusive
 * dragon. Newcomers see it in full figure beside the fan of extra roster room, while others see it
 * as a pooled card with a checkmark. Setup may be called again, since it first gives back what the
 * last call borrowed.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The cards that tell what members get: one large, and three small ones below it.</summary>
public sealed partial class VipDetailOffers : Component
{
    private const string DutiesChestId = "Rwd_DailyChestVIP3";

    [Authored] private GameObject[] _forNewcomers = [];
    [Authored] private GameObject[] _forMembers = [];
    [Authored] private ChestMfx _chest;
    [Authored] private VipDetailDragonOffer _dragonOffer;
    [Authored] private VipDetailRosterOffer _rosterOffer;
    [Authored] private RectTransform _cardAnchor;

    private DragonCardUI? _card;

    /// <summary>Whom they are shown to.</summary>
    public enum DisplayType
    {
        NeverSubscribed,
        Resubscribe,
        Subscribed,
    }

    public void Setup(DisplayType displayType)
    {
        // Must come before a new card is taken, or the one still held in the field would be
        // overwritten and not returned to its pool.
        Clear();
        // Resubscribe and Subscribed are treated alike here: both count as not new.
        var (isNew, config) = (displayType == DisplayType.NeverSubscribed, SubscriptionModel.Config);
        Array.ForEach(_forNewcomers, card => card.Active = isNew);
        Array.ForEach(_forMembers, card => card.Active = !isNew);
        _chest.ShowChest(DutiesChestId);
        _chest.SetButtonActive(false);
        if (DragonDatabase.Get().GetDragonById(config.ExclusiveDragonId) is not { } dragon)
        {
            return;
        }

        if (isNew)
        {
            _dragonOffer.Setup(dragon);
            _rosterOffer.Setup(config.ExtraRosterSpaces);
            return;
        }

        _card = ApplicationFacade.GetResource<DragonCardPool>().Get();
        _card.PlaceUnder(_cardAnchor);
        _card.ShowDragonBasics(dragon);
        _card.StarTiers.ShowWithMaxTier(dragon);
        // Set both ways, because a pooled card may still carry the mark of its last use.
        _card.Checkmark.GameObject.Active = ApplicationFacade.GetModel<SubscriptionModel>().Data.DragonsGiven.Contains(dragon.Id!);
    }

    public void Clear()
    {
        DragonCardPool.GiveBack(ref _card);
        _rosterOffer.Clear();
    }

    public void OnRunesInfo() => ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<VipInfoPopupHandler>();

    /// <summary>
    /// Leaves the roster's cards alone, as that component releases its own when destroyed.
    /// </summary>
    protected override void OnDestroyed() => DragonCardPool.GiveBack(ref _card);
}

/// <summary>The members' dragon in full figure.</summary>
public sealed partial class VipDetailDragonOffer : Component
{
    [Authored] private Label _name;
    [Authored] private Label _stars;
    [Authored] private GachaDragonAnchor _figure;

    /// <summary>
    /// The stars are one sprite tag per tier, so a MaxTier of 3 gives three in a row.
    /// </summary>
    public void Setup(DragonData dragon)
    {
        (_name.Text, _stars.Text) = (LocalizationUtils.GetDragonName(dragon.Id!), string.Concat(Enumerable.Repeat("<sprite=7>", dragon.MaxTier)));
        _figure.LoadDragon(dragon);
    }

    public void OnInfo() => DragonTooltips.ShowMaxedWithCard(_figure.DragonData);
}

/// <summary>More room for dragons: a fan of cards, and by how many.</summary>
public sealed partial class VipDetailRosterOffer : Component
{
    [Authored] private Label _amountText;
    [Authored] private RectTransform[] _cardAnchors = [];
    [Authored] private string[] _dragonIds = [];

    private LocalDragonCardPool? _cards;

    public void Setup(int amount)
    {
        Clear();
        _amountText.Text = $"+{amount}";
        // Ids without a dragon drop out before the pairing, so later ones move up: of three ids
        // with the second unknown, the third takes the second anchor. Zip stops at the shorter
        // side.
        foreach (var (anchor, dragon) in _cardAnchors.Zip(_dragonIds.Select(DragonDatabase.Get().GetDragonById).OfType<DragonData>()))
        {
            var card = (_cards ??= new()).Get();
            card.PlaceUnder(anchor);
            card.ShowDragonBasics(dragon);
        }
    }

    /// <summary>
    /// Before the first card is taken there is no pool, and nothing happens.
    /// </summary>
    public void Clear() => _cards?.ReleaseAll();

    protected override void OnDestroyed() => Clear();
}
