/*
 * Draws one reward as a picture with text, a dragon card, a chest or a level. The setups for
 * pictures end in ShowPicture and those for cards in ShowDragonCardUI; both go through
 * ShowContainer, which leaves at most one of the three card containers active. Setups write over
 * the same label, picture and tooltip, so their order counts: a card hides the label and the
 * picture, and whatever belongs to it has to be added afterwards. The setups for chests, empty
 * cards and payloads reset the icon themselves, while the others keep what an earlier use left
 * behind. The card is borrowed from DragonCardPool and held until Clear.
 */
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// One reward of any kind, wherever rewards are listed. Owners that use an icon again call <see cref="ResetImage"/> and <see cref="Clear"/> first.
/// </summary>
public sealed partial class RewardIconUI : Component
{
    [Authored] private Sprite _trustSprite;
    [Authored] private Sprite _protectionSprite;
    [Authored] private Sprite _randomScale;
    [Authored] private Sprite _randomOneStarScale;
    [Authored] private Sprite _randomTwoStarsScale;
    [Authored] private Sprite _randomThreeStarsScale;
    [Authored] private Sprite _randomDragonCard;
    [Authored] private Sprite _randomOneStarSheep;
    [Authored] private Sprite _randomTwoStarSheep;
    [Authored] private Sprite _randomThreeStarSheep;
    [Authored] private Sprite _randomFourStarSheep;
    [Authored] private Sprite _randomFiveStarSheep;

    /// <summary>Any dragon of one star, of two, and so on.</summary>
    [Authored] private Sprite[] _dragonRarityCard = [];
    /// <summary>
    /// Marks rare resources in SetupLootItem; rare dragons and trust get the glow of their card
    /// instead.
    /// </summary>
    [Authored] private GameObject _rareLootHighlight;
    [Authored] private Picture _rewardImage;
    [Authored] private Label _rewardAmount;
    [Authored] private RectTransform _dragonCardContainer;
    [Authored] private RectTransform _smallDragonCardContainer;
    [Authored] private RectTransform _lootDragonCardContainer;

    /// <summary>For icons so small that the number of dragons couldn't be read on their card.</summary>
    [Authored] private bool _countsBelowCard;
    [Authored] private TextComponentBlock _levelTextBlock;
    [Authored] private InspectableResource _inspectableResource;
    [Authored] private GameObject _chestContainer;
    [Authored] private ChestMfx _chestMfx;

    /// <summary>
    /// Borrowed when a dragon is first shown and used again by later setups. Tell goes by whether
    /// it is set, not by what is visible.
    /// </summary>
    private DragonCardUI? _dragonCardUIInstance;

    /// <summary>For screens to tell their icons apart.</summary>
    public string RewardUID { get; set; } = "";

    /// <summary>
    /// Can be passed to the setups that take a container.
    /// </summary>
    public RectTransform DragonCardContainer => _dragonCardContainer;

    private static DragonDatabase Dragons => DragonDatabase.Get();

    public void SetupResource(ResourceType type, long amount, bool showAmount)
    {
        // SetupText always turns the label on, so showAmount has to be applied last. An amount of
        // 0 is written as an empty text.
        SetupResource(type);
        SetupText(AmountText(amount));
        _rewardAmount.GameObject.Active = showAmount;
    }

    /// <summary>A resource without an icon leaves the picture as it was.</summary>
    public void SetupResource(ResourceType type) => ShowPicture(AssetDatabase.ResourceIcons.GetIcon(type)?.Icon, type);

    public void SetupLootResourceReward(ResourceAmountPair pair, bool showAmount) => SetupResource(pair.Type, pair.Amount, showAmount);

    public void SetupTrust() => ShowSign(_trustSprite);

    public void SetupProtection() => ShowSign(_protectionSprite);

    public void SetupRandomDragonCard() => ShowSign(_randomDragonCard);

    /// <summary>Any scale of the same grade as this one.</summary>
    public void SetupRandomScale(ResourceType type)
    {
        SetupText("");
        // A type that is no scale of one to three stars gives null, for which ShowPicture keeps
        // the art that is there.
        var sprite = type.IsOneStarScale() ? _randomOneStarScale : type.IsTwoStarsScale() ? _randomTwoStarsScale : type.IsThreeStarsScale() ? _randomThreeStarsScale : null;
        ShowPicture(sprite, ResourceType.ScaleValorousStandard, isOfAnyColour: true);
    }

    public void SetupUIAllScale(int min, int max)
    {
        // Writes the range first; ShowPicture leaves the label alone, so a negative bound still
        // hides it.
        SetupCommonUI(min, max);
        ShowPicture(_randomScale, ResourceType.ScaleValorousStandard, isOfAnyColour: true);
    }

    public void SetupRandomSheep(DragonRarity rarity, int amount)
    {
        SetupText(AmountText(amount));
        // Common and any rarity not listed fall through to one star. No resource is passed on, so
        // the tooltip gets ResourceType.Invalid.
        ShowPicture(rarity switch
        {
            DragonRarity.Legendary => _randomFiveStarSheep,
            DragonRarity.Epic => _randomFourStarSheep,
            DragonRarity.Rare => _randomThreeStarSheep,
            DragonRarity.Uncommon => _randomTwoStarSheep,
            _ => _randomOneStarSheep,
        });
    }

    /// <summary>A chest that has no look leaves the icon as it was.</summary>
    public void SetupChest(string? chestName, string chestGuid)
    {
        // Both the entry and its model have to be found before anything is reset, or a chest
        // without a look would wipe the icon.
        if (AssetDatabase.ChestTemplateAsset.GetChestInfo(chestName) is not { } info || info.Chest.LoadSync() is not { } model)
        {
            return;
        }

        // Also hides the amount that SetupUI has written just before, so a chest shows no number.
        ResetImage();
        _chestContainer.Active = true;
        _chestMfx.SetChest(model.Instantiate());
        _chestMfx.SetButtonActive(true);
        _chestMfx.SetButtonCallback(() => ApplicationFacade.GetEventBus<TooltipEventBus>().ShowDirectChestTooltip.Invoke(info.ChestId, chestGuid));
        _chestMfx.PlayAnimation(info.AnimationName);
    }

    public void SetupLevel(int level, int reached)
    {
        // Goes to its own text block, and the label below adds the progress: level 5 with 3
        // reached reads as the level label and "3/5", while NoAmount leaves the label alone. The
        // picture isn't touched, so it has to be hidden already.
        _levelTextBlock.Show(level);
        SetupText(reached == RewardComponentBlock.NoAmount ? LocalizationManager.GetLocalizedValue("global_level_label")
            : $"{LocalizationManager.GetLocalizedValue("global_level_label")} {CountText(level, reached, "")}");
    }

    public void SetupText(string text) => (_rewardAmount.Text, _rewardAmount.GameObject.Active) = (text, true);

    public void HideText() => _rewardAmount.GameObject.Active = false;

    /// <summary>Any dragon with so many stars.</summary>
    public void SetupDragonCardEmpty(int tier)
    {
        ResetImage();
        // Tier 1 is the first entry. A tier of 0 or one past the end gives null, and the picture
        // then keeps its former art, because ResetImage hides the picture without removing the
        // art.
        ShowPicture(_dragonRarityCard.ElementAtOrDefault(tier - 1));
    }

    public void SetupDragonCard(string dragonId, bool withTrust, bool withLevel, bool noStars, bool inspectable) => SetupDragonCard(
        _smallDragonCardContainer, Dragons.GetDragonById(dragonId), withTrust, withLevel, noStars, inspectable, activateGlow: false, showUnmaxed: false);

    /// <param name="withLevel">Keeps the text below the card.</param>
    /// <param name="showUnmaxed">Its tooltip shows it as loot.</param>
    public void SetupDragonCard(
        RectTransform container, DragonData? dragonData, bool withTrust, bool withLevel, bool noStars, bool inspectable, bool activateGlow, bool showUnmaxed)
    {
        // An unknown dragon leaves the icon as it was, which lets callers pass the result of a
        // lookup unchecked.
        if (dragonData == null)
        {
            return;
        }

        // Without inspectable the card gets no action at all, whatever showUnmaxed says.
        var card = ShowDragonCardUI(container, dragonData, activateGlow, !inspectable ? null : showUnmaxed ? InspectTrustLoot : DragonTooltips.Show);
        // ShowDragonCardUI has hidden the label but not emptied it, so this brings back the text
        // that was written before the call.
        _rewardAmount.GameObject.Active = withLevel;
        ShowStars(card.StarTiers, dragonData, lit: !noStars);
        card.TrustImageBlock.GameObject.Active = withTrust;
    }

    /// <param name="inBag">Whether it is listed, and not just flying by.</param>
    public void SetupLootDragonCard(DragonData? dragonData, bool inBag, bool activateGlow, int count = 1)
    {
        if (dragonData == null)
        {
            return;
        }

        var card = ShowDragonCardUI(_lootDragonCardContainer, dragonData, activateGlow, inBag ? InspectLoot : null);
        card.ShowLootBottomLayout(true);
        // Loot has its own row of stars, unlit except for sheep.
        ShowStars(card.LootStarTiers, dragonData, lit: false);
        if (inBag)
        {
            card.LootCount.Show(Numbers.Times(count));
        }
    }

    public void SetupLootTrustReward(TrustPointsData trustPoints, bool isRare, bool hasTooltip) =>
        SetupTrustForExploration(_lootDragonCardContainer, trustPoints.DragonId, Numbers.Write($"{trustPoints.Points}"), isRare, hasTooltip, isLoot: true);

    public void SetupTrustForExploration(RectTransform container, string? dragonId, string amount, bool activateGlow, bool inspectable, bool isLoot)
    {
        // An unknown dragon changes nothing. The amount arrives as finished text, so a sign such
        // as "+" is up to the caller.
        if (Dragons.GetDragonById(dragonId) is { } kind)
        {
            ShowDragonCardUI(container, kind, activateGlow, inspectable ? DragonTooltips.ShowHearts : null).ShowDragonTrust(kind, amount, isLoot);
        }
    }

    public void SetupMediumTrustCard(string dragonId, string trustAmount, bool useLootVariant, bool inspectable) =>
        SetupTrustForExploration(_lootDragonCardContainer, dragonId, trustAmount, activateGlow: false, inspectable, useLootVariant);

    public void SetupLootItem(LootItem lootItem, bool showForBag)
    {
        // showForBag means something else for each type: a dragon gets its count and tooltip,
        // trust its tooltip, and a resource its amount and highlight. Other types only have the
        // icon turned on.
        switch (lootItem.LootType)
        {
            case LootItemType.Dragon:
                SetupLootDragonCard(DragonOf(lootItem.DragonGuid), showForBag, lootItem.IsRare);
                break;
            case LootItemType.Trust:
                SetupLootTrustReward(lootItem.TrustPoints!, lootItem.IsRare, showForBag);
                break;
            case LootItemType.Resource:
                SetupLootResourceReward(lootItem.ResourcePair!, showForBag);
                _rareLootHighlight.Active = showForBag && lootItem.IsRare;
                break;
        }

        GameObject.Active = true;
    }

    /// <summary>A reward of the content.</summary>
    /// <param name="typeData">None takes that of the reward itself.</param>
    public void SetupUI(Payload payload, RewardTypeData? typeData = null)
    {
        // The amounts are written before the switch because its cases build on them: trust for
        // exploration reads the label back, so that "5" becomes "+5", and the cards and chests
        // hide it again. IsChest is tested first, so it wins over whatever RewardType the same
        // data has.
        var reward = payload.RewardEntity;
        typeData ??= reward.GetComponent<RewardTypeData>();
        ResetImage();
        SetupCommonUI(payload.MinRewardAmount, payload.MaxRewardAmount);
        switch (typeData)
        {
            case { IsChest: true }:
                SetupChest(typeData.AdditionalData, reward.Guid!);
                break;
            case { RewardType: RewardType.Resource }:
                SetupResource(reward.GetComponent<ResourceRewardData>()?.ResourceType ?? ResourceType.Invalid);
                break;
            case { RewardType: RewardType.Dragon }:
                ShowRewardedDragon(DragonOf(reward.GetComponent<DragonRewardData>()?.DragonGuid), payload);
                break;
            case { RewardType: RewardType.Sheep }:
                ShowRewardedDragon(DragonOf(reward.GetComponent<SheepRewardData>()?.SheepGuid), payload);
                break;
            case { RewardType: RewardType.Trust } when payload.ForExploration:
                // A bare number of hearts on a dragon's card reads like its health.
                SetupTrustForExploration(
                    _dragonCardContainer, reward.GetComponent<TrustRewardData>()?.DragonId, $"+{_rewardAmount.Text}", activateGlow: false, inspectable: true, isLoot: false);
                break;
            case { RewardType: RewardType.Trust }:
                ShowPicture(_trustSprite);
                // Has to follow ShowPicture, which sets HeartsOf to null.
                _inspectableResource.HeartsOf = Dragons.GetDragonById(reward.GetComponent<TrustRewardData>()?.DragonId);
                break;
        }
    }

    /// <param name="availableAmount">What the player has of it; below 0 it isn't told.</param>
    public void SetupUI(ResourceType resource, int totalAmount, int availableAmount)
    {
        SetupResource(resource);
        // The tooltip is told of a need only if the player's own amount is known; 0 stands for
        // none.
        _inspectableResource.Needed = availableAmount == RewardComponentBlock.NoAmount ? 0 : totalAmount;
        // Experience shows just its total, even if the player's amount is given: a total of 50
        // with 20 available reads "50" and not "20/50".
        var count = CountText(totalAmount, resource == ResourceType.Xp ? RewardComponentBlock.NoAmount : availableAmount, "");

        // Nobody knows their signs before he has won some, while coins and fish stand above every screen.
        SetupText(resource.IsScale() && availableAmount == 0 ? $"{LocalizationManager.GetLocalizedValue("reward_scale")} {count}" : count);
    }

    public void SetupUI(DragonData dragonData, int totalAmount, int availableAmount)
    {
        var count = CountText(totalAmount, availableAmount, "×");
        var card = ShowDragonCardUI(_countsBelowCard ? _smallDragonCardContainer : _dragonCardContainer, dragonData, glow: false, null);
        // The label is written only now because ShowDragonCardUI has just hidden it. The other
        // branch puts the same count on the card itself.
        if (_countsBelowCard)
        {
            SetupText(count);
        }
        else
        {
            card.Count.Show(count);
        }
    }

    /// <summary>
    /// ResetImage sets the material back to null, so this has to come after any setup that resets.
    /// </summary>
    public void SetupRewardImageMaterial(Material? material) => _rewardImage.Material = material;

    /// <summary>
    /// Keeps the art of the picture and the borrowed card, whose container is merely hidden. An
    /// icon that goes from a dragon to a resource therefore needs Clear too, or Tell would still
    /// ask the card.
    /// </summary>
    public void ResetImage()
    {
        (_rewardImage.GameObject.Active, _rewardImage.Material) = (false, null);
        (_rewardAmount.GameObject.Active, _rewardAmount.Text) = (false, "");
        ShowContainer(null);
        _chestMfx.ClearChest();
        _chestContainer.Active = _rareLootHighlight.Active = false;
        _levelTextBlock.HideAndReset();
        _inspectableResource.Clear();
    }

    /// <summary>Tells about the reward, for owners that take the taps themselves.</summary>
    public void Tell()
    {
        if (_dragonCardUIInstance is { } card)
        {
            card.GetOrCreateInspector().OnHoldEnter();
        }
        else
        {
            _inspectableResource.OnResourceInspected();
        }
    }

    /// <summary>Gives back the dragon card, if it has one.</summary>
    public void Clear() => DragonCardPool.GiveBack(ref _dragonCardUIInstance);

    /// <summary>
    /// The card belongs to the pool, so an icon that goes away has to hand it back.
    /// </summary>
    protected override void OnDestroyed() => Clear();

    /// <summary>
    /// Content may name a dragon by the guid of its entity or by its own; the entity's is tried
    /// first. The result is null if neither is known, and callers have to allow for that.
    /// </summary>
    internal static DragonData? DragonOf(string? guid) => Dragons.GetDragonByEntityGuid(guid) ?? Dragons.GetDragonByGuid(guid);

    private static string AmountText(long amount) => amount < 1 ? "" : Numbers.Write(amount);

    /// <summary>
    /// With a total of 10 and "×" as prefix, -1 available gives "×10", 4 gives "4/10" with the 4 in
    /// the negative colour, and 10 gives "10/10" in the positive one. A total below 1 gives an
    /// empty text, whatever is available.
    /// </summary>
    private static string CountText(int total, int available, string plainPrefix)
    {
        Color color = available < total ? Swatches.PositiveNegativeText.GetNegative() : Swatches.PositiveNegativeText.GetPositive();
        return total < 1 ? "" : available < 0 ? Numbers.Write($"{plainPrefix}{total}") : Numbers.Write($"<color={color}>{available}</color>/{total}");
    }

    /// <summary>A sheep has all its stars from the start.</summary>
    private static void ShowStars(StarTierComponentBlock stars, DragonData kind, bool lit) =>
        stars.ShowWithActiveTiers(lit || kind.Species == DragonSpecies.Sheep ? kind.MaxTier : 0, kind.MaxTier);

    /// <summary>
    /// The casts rely on ShowDragonCardUI, which readies the inspection with the DragonData itself.
    /// Sheep never count as unmaxed, in line with ShowStars.
    /// </summary>
    private static void InspectLoot(IInspectable item) => InspectPotential((DragonData)item, showUnmaxed: ((DragonData)item).Species != DragonSpecies.Sheep);

    private static void InspectTrustLoot(IInspectable item) => InspectPotential((DragonData)item, showUnmaxed: false);

    private static void InspectPotential(DragonData kind, bool showUnmaxed) =>
        DragonTooltips.Open(kind, panel => panel.SetupPotentialDragon(kind, null, showUnmaxed, isLoot: true));

    private void SetupCommonUI(int min, int max)
    {
        // One negative bound is enough to hide the amount: -1 to 5 shows nothing. SetupText turns
        // the label on in either case, so its state is set again after it.
        var isTold = min >= 0 && max >= 0;
        // The outlines of the digits would leave nothing of a dash between them.
        SetupText(!isTold ? "" : Numbers.Range(min, max).Replace("–", "\u200A–\u200A", StringComparison.Ordinal));
        (_rewardImage.GameObject.Active, _rewardAmount.GameObject.Active) = (true, isTold);
    }

    /// <summary>
    /// Turns the label on without writing to it: it shows what was set before, or nothing after
    /// ResetImage.
    /// </summary>
    private void ShowSign(Sprite sprite)
    {
        ShowPicture(sprite);
        _rewardAmount.GameObject.Active = true;
    }

    private void ShowPicture(Sprite? sprite, ResourceType tooltip = ResourceType.Invalid, bool isOfAnyColour = false)
    {
        // Replaces whatever card was showing. All three tooltip values are written each time, so
        // that none of an earlier reward is left; the label is up to the caller.
        ShowContainer(null);
        _rewardImage.Art = sprite ?? _rewardImage.Art;
        _rewardImage.GameObject.Active = true;
        (_inspectableResource.ResourceType, _inspectableResource.IsOfAnyColour, _inspectableResource.HeartsOf) = (tooltip, isOfAnyColour, null);
    }

    private void ShowRewardedDragon(DragonData? kind, Payload payload)
    {
        if (kind == null)
        {
            return;
        }

        var card = ShowDragonCardUI(_dragonCardContainer, kind, glow: false, payload.Inspectable ? DragonTooltips.Show : null);
        // Stars are added only here, after the card has been reset and given its basics. Sheep get
        // them even if the payload doesn't ask.
        if (payload.ShowMaxedTier || kind.Species == DragonSpecies.Sheep)
        {
            card.StarTiers.ShowWithMaxTier(kind);
        }

        if (payload.ShowMaxedPower)
        {
            card.ShowPower(kind, kind.GetMaxPowerRating());
        }
    }

    /// <summary>Puts a fresh card with the dragon's basics in place of the picture and its text.</summary>
    private DragonCardUI ShowDragonCardUI(RectTransform container, DragonData kind, bool glow, Action<IInspectable>? inspect)
    {
        _rewardImage.GameObject.Active = _rewardAmount.GameObject.Active = false;
        ShowContainer(container);
        // One card serves the icon until Clear, even when it moves to another container. It may
        // carry stars, counts or trust from its last use, so it is reset before anything is put on
        // it.
        var card = _dragonCardUIInstance ??= ApplicationFacade.GetResource<DragonCardPool>().Get();
        card.ResetCard();
        card.PlaceUnder(container);
        card.ShowDragonBasics(kind);
        card.SetTopCardGlowActive(glow);
        card.GetOrCreateInspector().ReadyInspection(kind, inspect);
        return card;
    }

    /// <summary>
    /// Null hides all three. A container that isn't one of them is not turned on here, so it has to
    /// be active already.
    /// </summary>
    private void ShowContainer(RectTransform? shown)
    {
        foreach (var container in (ReadOnlySpan<RectTransform>)[_dragonCardContainer, _smallDragonCardContainer, _lootDragonCardContainer])
        {
            container.GameObject.Active = container == shown;
        }
    }

    /// <summary>A reward of the content, and how it is shown. A negative amount isn't told.</summary>
    public sealed record Payload(Entity RewardEntity, int MinRewardAmount, int MaxRewardAmount)
    {
        /// <summary>Shows trust as the card of its dragon.</summary>
        public bool ForExploration { get; init; }

        public bool ShowMaxedPower { get; init; }

        public bool ShowMaxedTier { get; init; }

        /// <summary>
        /// SetupUI heeds this for dragons and sheep; trust for exploration can be inspected
        /// regardless.
        /// </summary>
        public bool Inspectable { get; init; }
    }
}
