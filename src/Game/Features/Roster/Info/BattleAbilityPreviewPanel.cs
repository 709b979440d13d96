using System.Numerics;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Mvc;
using static OmbrelNet.Localization.LocalizationManager;

namespace Kelvar;

/// <summary>
/// The tooltip of a dragon, wherever one is held. Who asks for it fills it: by one of the set-ups, or by <see cref="SetupCommon"/> and the blocks.
/// </summary>
public sealed partial class BattleAbilityPreviewPanel : Component
{
    /// <summary>Room for the tag above the panel, and the same below.</summary>
    private const float Margin = 70;

    private const float CardBesideNumbers = -302;

    [Authored] private RectTransform _panel;
    [Authored] private ObjectComponentBlock _cardBlock;
    [Authored] private RectTransform _cardAnchor;
    [Authored] private TextComponentBlock _storyBlock;
    [Authored] private TextComponentBlock _useBlock;
    [Authored] private TextComponentBlock _maxTextComponentBlock;
    [Authored] private BattleRolePanel _battleRole;
    [Authored] private GameObject _levelRow;

    /// <summary>The numbers stand beside the card, or across the panel when there is none.</summary>
    [Authored] private GameObject _statTiles;
    [Authored] private StatusEffectComponentBlock _statusEffectTemplate;
    [Authored] private RectTransform _statusEffectRoot;

    private DragonCardUI? _cardInstance;

    [Authored] public ObjectComponentBlock EnemyTag { get; set; }
    [Authored] public ImageComponentBlock Frame { get; set; }
    [Authored] public ImageComponentBlock TopFrame { get; set; }
    [Authored] public ImageComponentBlock Gem { get; set; }
    [Authored] public TextComponentBlock Name { get; set; }
    [Authored] public TextComponentBlock Specie { get; set; }
    [Authored] public TextComponentBlock Attack { get; set; }
    [Authored] public TextComponentBlock Defense { get; set; }
    [Authored] public TextComponentBlock Stamina { get; set; }
    [Authored] public TextComponentBlock Power { get; set; }
    [Authored] public TextComponentBlock Level { get; set; }
    [Authored] public SliderComponentBlock Progress { get; set; }
    [Authored] public StarTierComponentBlock StarTiers { get; set; }
    [Authored] public AbilityComponentBlock Ability { get; set; }
    [Authored] public AvailabilityComponentBlock AvailabilityBlocks { get; set; }

    private static int AbilityRankMax => OrvaneConfig.LoadedConfig?.NurturingConfig?.AbilityRankMax ?? 0;

    public void ResetState()
    {
        ComponentBlockBase[] blocks =
        [
            EnemyTag, Frame, TopFrame, Gem, _cardBlock, Name, Specie, Attack, Defense, Stamina, Power, Level, Progress, StarTiers, Ability,
            AvailabilityBlocks, _battleRole, _storyBlock, _useBlock, _maxTextComponentBlock,
        ];
        Array.ForEach(blocks, static block => block.HideAndReset());
        DragonCardPool.GiveBack(ref _cardInstance);
        _statusEffectRoot.DestroyChildren();
        _statusEffectRoot.GameObject.Active = false;
    }

    /// <summary>Adds a line about something that is at work on the dragon in a battle.</summary>
    public void AddStatusEffect(Battle.EffectLogic effect) => AddStatusLine().ShowEffect(effect);

    /// <summary>Adds a line about the shield in the dragon's health bar.</summary>
    public void AddShield(int amount, bool isOnEnemy) => AddStatusLine().ShowShield(amount, isOnEnemy);

    /// <summary>A sentence below the numbers.</summary>
    public void ShowNote(string text) => _useBlock.Show(text);

    /// <param name="text">What the bar means. Without it, an empty one looks unfinished.</param>
    public void ShowProgress(int points, int needed, string text)
    {
        Progress.ShowWithValues(points, needed);
        _maxTextComponentBlock.Show(text);
    }

    /// <summary>For an enemy that never uses its ability, and so plays no role.</summary>
    public void HideRole() => _battleRole.Hide();

    /// <summary>Closes the gaps that are left once the panel is filled.</summary>
    public void Arrange()
    {
        _levelRow.Active = Level.GameObject.Active || Progress.GameObject.Active;
        _statTiles.Active = _cardInstance == null && (Attack.GameObject.Active || Stamina.GameObject.Active);

        // Sheep have no numbers to stand beside their card.
        var hasNumbers = Power.GameObject.Active || Attack.GameObject.Active || Stamina.GameObject.Active;
        _cardAnchor.AnchoredPosition = _cardAnchor.AnchoredPosition with { X = hasNumbers ? CardBesideNumbers : 0 };
    }

    public void Close() => ApplicationFacade.GetEventBus<TooltipEventBus>().HideTooltip.Invoke();

    /// <summary>Many effects may be at work on a dragon at once. Called when the panel has its height.</summary>
    public void FitIntoScreen() =>
        _panel.Parent!.LocalScale = Vector3.One * Math.Min(1, (StageSpace.Size.Y - (2 * Margin)) / _panel.Size.Y);

    /// <summary>Name, species, roles and colours.</summary>
    public void SetupCommon(DragonData data, bool isEnemy = false)
    {
        Name.Show(LocalizationUtils.GetDragonName(data.Id!));
        if (data.Species.IsAlphaSpecies())
        {
            Power.Hide();
        }
        else
        {
            Specie.Show(LocalizationUtils.GetDragonSpecies(data.Species));
            if (data.Species.CanBeTrained())
            {
                _battleRole.ShowRoleInfo(data, description: false, isEnemy);
            }
            else
            {
                _useBlock.ShowWithLocalization("global_tooltip_shp_xp");
            }
        }

        var look = AssetDatabase.GetDragonsCardAssets(data.ClassType);
        Frame.ShowWithColor(Swatches.DragonClasses.GetBannerBackground(data.ClassType));
        TopFrame.ShowWithColor(look?.FrameColor ?? Color.White);
        Gem.ShowWithImage(look?.FrameGem, null);
    }

    /// <summary>A kind as it could be, who it is, and where it can be had.</summary>
    /// <param name="showPopup">Leads the way to breeding it.</param>
    /// <param name="showUnmaxed">As it is when it is won, instead of at its best.</param>
    public void SetupPotentialDragon(DragonData dragonData, Action<DragonData>? showPopup, bool showUnmaxed, bool isLoot)
    {
        SetupCommon(dragonData);
        var (level, tier, rank) = ProgressOf(dragonData, showUnmaxed);
        StarTiers.ShowWithActiveTiers(tier, dragonData.MaxTier);
        if (dragonData.Species != DragonSpecies.Sheep)
        {
            ShowNumbers(dragonData, level, tier, rank);
        }

        if (!showUnmaxed)
        {
            SayThatItIsTrained(dragonData);
        }

        TellStory(dragonData);
        if (!isLoot)
        {
            ShowAvailability(dragonData, showPopup);
        }

        SetDragonCard(dragonData, showUnmaxed);
    }

    public void SetupMaxedDragon(DragonData dragonData)
    {
        if (dragonData.Species.CanBeTrained())
        {
            ShowNumbers(dragonData, dragonData.MaxLevel, dragonData.MaxTier, AbilityRankMax);
            Level.Show(dragonData.MaxLevel - DragonData.GetTrainLevel(dragonData.MaxTier));
            ShowProgress(1, 1, GetLocalizedValue("hatch_unlock_max_btn"));
        }

        SetupCommon(dragonData);
        TellStory(dragonData);
        SayThatItIsTrained(dragonData);
        StarTiers.ShowWithMaxTier(dragonData);
    }

    public void SetupPlayerDragon(PlayerDragonData dragon)
    {
        var kind = dragon.Data!;
        if (kind.Species.CanBeTrained())
        {
            ShowNumbers(kind, dragon.Level, dragon.Tier, dragon.AbilityRank);
            Level.Show(dragon.FakeLevel);
            var isAtTop = dragon.IsAtMaxLevel || dragon.IsReadyToTrain;
            ShowProgress(isAtTop ? 1 : dragon.ExpPoints, isAtTop ? 1 : dragon.ExpRequirementForNextLevel, TellLevel(dragon));
        }

        SetupCommon(kind);
        StarTiers.ShowWithActiveTiers(dragon);
    }

    public void SetDragonCard(DragonData dragonData, bool isLootPreview)
    {
        var (level, tier, rank) = ProgressOf(dragonData, isLootPreview);
        var card = ShowCard();
        card.ShowDragonBasics(dragonData);
        card.StarTiers.ShowWithActiveTiers(tier, dragonData.MaxTier);
        card.ShowPower(dragonData, dragonData.GetPowerRating(level, tier, rank));
    }

    public void SetDragonCard(PlayerDragonData dragon) => ShowCard().ShowOwnedDragon(dragon);

    protected override void OnDestroyed() => DragonCardPool.GiveBack(ref _cardInstance);

    /// <summary>Guests and the dragons of others learn nothing from the player's sheep. How far those could bring his own would read like an offer that a tap takes up.</summary>
    private static string TellLevel(PlayerDragonData dragon) =>
        dragon.Tier == 0 ? GetLocalizedValue("nur_train_baby")
        : dragon.IsAtMaxLevel || dragon.IsReadyToTrain ? GetLocalizedValue("hatch_unlock_max_btn")
        : ApplicationFacade.GetModel<PlayerModel>().Dragons.ContainsKey(dragon.Uid) && Lesson.AreSheepKnown ? GetLocalizedValue("roster_preview_learns")
        : Numbers.Fill(GetLocalizedValue("roster_preview_level"), dragon.FakeLevel);

    private static (int Level, int Tier, int Rank) ProgressOf(DragonData kind, bool unmaxed) => unmaxed ? (1, 0, 0) : (kind.MaxLevel, kind.MaxTier, AbilityRankMax);

    /// <summary>Of a great dragon the map tells.</summary>
    private void TellStory(DragonData kind)
    {
        if (!kind.Species.IsAlphaSpecies())
        {
            _storyBlock.Show($"<color=#A22640>{LocalizationUtils.GetDragonSaying(kind.Id!)}</color><br>{LocalizationUtils.GetDragonAnecdote(kind.Id!)}");
        }
    }

    private void SayThatItIsTrained(DragonData kind)
    {
        if (kind.Species.CanBeTrained())
        {
            _useBlock.Show(DragonTooltips.TellThatItIsTrained(kind));
        }
    }

    private void ShowNumbers(DragonData kind, int level, int tier, int rank)
    {
        if (kind.GetAbility() is { } ability)
        {
            Ability.Show(ability, rank, hideRank: false, Swatches.DragonClasses.GetPalette(kind.ClassType), "", TurnRestriction.Player);
        }

        Attack.Show(kind.GetAttack(level, tier));
        Defense.Show(kind.GetDefense(level, tier));
        Stamina.Show(kind.GetHp(level, tier));
        Power.Show(kind.GetPowerRating(level, tier, rank));
    }

    private void ShowAvailability(DragonData kind, Action<DragonData>? showPopup)
    {
        var availability = DragonUtils.GetAvailability(kind);
        Action? action = availability.HasFlag(Availability.Vip) ? OfferMembership
            : availability.HasFlag(Availability.Breedery) && showPopup != null ? () => showPopup(kind)
            : null;
        var player = ApplicationFacade.GetModel<PlayerModel>();
        AvailabilityBlocks.Show(
            availability, DragonBreeding.IsGreen(player.GetDragonBreeding(kind).Status), action, NextDragon.TellPlacesOf(kind), player.BuildingsState.GetBuildingUnlocked(BuildingType.Breedery));
    }

    private static void OfferMembership()
    {
        ApplicationFacade.GetEventBus<TooltipEventBus>().HideTooltip.Invoke();
        ApplicationFacade.GetEventBus<SubscriptionEventBus>().ShowSubscriptionPopup.Invoke(SubscriptionPurchaseEntryPoint.BookOfDragons, null);
    }

    private StatusEffectComponentBlock AddStatusLine()
    {
        _statusEffectRoot.GameObject.Active = true;
        return _statusEffectTemplate.Instantiate(_statusEffectRoot);
    }

    private DragonCardUI ShowCard()
    {
        _cardInstance ??= ApplicationFacade.GetResource<DragonCardPool>().Get();
        _cardInstance.PlaceUnder(_cardAnchor);
        _cardBlock.Show();
        return _cardInstance;
    }
}
