/*
 * Draws one card for a dragon, a kind or a place in a team. A card is emptied by ResetCard, filled
 * by a Show method and then given marks, which are borrowed when their property is read and go
 * back at the next reset. Behind the dragon methods stands ShowKind, which sets id, frame and gem
 * and has ShowDragonPortrait load the picture. The look methods then recolour the result, relying
 * on _frameColor and _kind. Late frames follow the download and the press of a finger, and OnClick
 * chooses its event by the ids that were set.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// A dragon, or a place for one, in every list of the game. Take a card from a pool, call one of the Show operations, then switch on the
/// marks it needs.
/// </summary>
public sealed partial class DragonCardUI : CardUiBase
{
    /// <summary>
    /// Lies outside the valid indexes, which lets OnClick tell a defence place from a plain empty
    /// card.
    /// </summary>
    public const int NoDefenseSlot = -1;

    private const string Star = "<sprite=7>";
    private const float PressedScale = 0.95f;
    private const float PressSeconds = 0.06f;
    private const float ReleaseSeconds = 0.14f;

    private static readonly Color Grey = new(0.5f, 0.5f, 0.5f);
    private static readonly Color DarkenedFrame = new(81 / 255f, 132 / 255f, 164 / 255f);
    private static readonly Vector3 RequiredScale = new(0.95f, 0.97f, 1);

    [Authored] private DragonCardElementManifest _manifest;
    [Authored] private UIHoldableButton _button;

    /// <summary>All that is seen. The card scales this, and leaves its own scale to its owner.</summary>
    [Authored] private RectTransform _body;

    /// <summary>What is seen only on the card of a dragon, and what only on that of a place.</summary>
    [Authored] private GameObject[] _withDragon = [];
    [Authored] private GameObject[] _withoutDragon = [];
    [Authored] private Picture _scenery;
    [Authored] private GameObject _foil;
    [Authored] private Animator _sheen;
    [Authored] private Picture _trim;

    /// <summary>From the uncommon dragons upward.</summary>
    [Authored] private Sprite[] _trims = [];

    /// <summary>Fills the plate while it has nothing to say.</summary>
    [Authored] private GameObject _plateMark;
    [Authored] private GameObject _normalBottomLayout;
    [Authored] private ObjectComponentBlock _debugMarker;
    [Authored] private GameObject _breedingPromo;
    [Authored] private GameObject _oddsRoot;
    [Authored] private TextComponentBlock _odds;
    [Authored] private TextComponentBlock _modifiedOdds;
    [Authored] private TextComponentBlock _oddsBonus;
    [Authored] private GameObject _topCardHighlight;

    [Authored] private RectTransform _footBannerRoot;
    [Authored] private RectTransform _levelUpIconRoot;
    [Authored] private RectTransform _breedIconRoot;
    [Authored] private RectTransform _teamTabRoot;
    [Authored] private RectTransform _defenseTeamRoot;
    [Authored] private RectTransform _tutorialArrowRoot;
    [Authored] private RectTransform _trustProgressRoot;
    [Authored] private RectTransform _shopMfxRoot;
    [Authored] private RectTransform _battleRoleRoot;
    [Authored] private RectTransform _loadingPortraitRoot;

    [Authored] private Material _grayscaleMaterial;
    [Authored] private Material _darkenMaterial;
    [Authored] private Material _soldOutMaterial;
    [Authored] private Material _requiredDragonMaterial;
    [Authored] private Material _inactiveDragonMaterial;
    [Authored] private Color _requiredDragonColor;
    [Authored] private AnimationEventListener _newCardMfx;
    [Authored] private AnimationEventListener _lockMfx;

    /// <summary>
    /// The colour that the looks return to. It is set in ShowFrameWithColor alone; TintFrames just
    /// paints, so a darkened or grey card still knows its true colour.
    /// </summary>
    private Color _frameColor = Grey;
    /// <summary>
    /// The size of the body without a finger on it. FollowPress multiplies it, so whoever changes
    /// the size of the body must change this too.
    /// </summary>
    private Vector3 _restingScale = Vector3.One;
    /// <summary>
    /// How far the card has given way, from 0 at rest to 1 fully pressed.
    /// </summary>
    private float _press;
    private Routine? _sway;
    private bool _initialized;
    private DragonData? _kind;

    /// <summary>Lists fill their cards anew after a choice, and who is about to tap one dragon would get another.</summary>
    private string _lastDragonUid = "";

    /// <summary>
    /// Built at the first reset and kept, since the blocks in it are authored and stay the same.
    /// The borrowed marks are not in it; ReturnBlocks sees to those.
    /// </summary>
    private ComponentBlockBase[]? _resettable;
    /// <summary>
    /// Set only while a download is being followed; null means that there is no bar to move.
    /// </summary>
    private AssetPromise<Sprite>? _portraitPromise;
    private BattleAbilityInspector? _inspector;

    /// <summary>Kept for the card's owner.</summary>
    public enum DisplayMode
    {
        Battle = 0,
        Roster = 5,
        Standard = 10,
        /// <summary>
        /// The same value as Standard, so code can't tell the two apart.
        /// </summary>
        EditTeam = Standard,
    }

    [Authored] public ImageComponentBlock[] Frames { get; set; } = [];
    [Authored] public ImageComponentBlock EmptyBase { get; set; }
    [Authored] public ImageComponentBlock DisabledBase { get; set; }
    [Authored] public ImageComponentBlock UndiscoveredBase { get; set; }
    [Authored] public ImageComponentBlock ParentsKnownBlock { get; set; }
    [Authored] public ImageComponentBlock Portrait { get; set; }
    [Authored] public ImageComponentBlock Checkmark { get; set; }
    [Authored] public ImageComponentBlock Gem { get; set; }
    [Authored] public ImageComponentBlock LockIcon { get; set; }
    [Authored] public ObjectComponentBlock Highlight { get; set; }
    [Authored] public TextComponentBlock Power { get; set; }
    [Authored] public TextComponentBlock PowerTrain { get; set; }
    [Authored] public StarTierComponentBlock StarTiers { get; set; }
    [Authored] public TextComponentBlock Count { get; set; }
    [Authored] public GameObject LootBottomLayout { get; set; }
    [Authored] public StarTierComponentBlock LootStarTiers { get; set; }
    [Authored] public TextComponentBlock LootCount { get; set; }
    [Authored] public ImageComponentBlock TrustImageBlock { get; set; }

    // Asking for one of these marks puts it on the card, until the next reset.
    public ImageComponentBlock NewBanner => GetBlock(_manifest.NewBanner, NewBannerRoot!);
    public ImageComponentBlock OwnedBanner => GetBlock(_manifest.OwnedBanner, _footBannerRoot);
    public override ImageComponentBlock FreeDraftBoxBanner => GetBlock(_manifest.FreeDraftBoxBanner, NewBannerRoot!);
    public ImageComponentBlock GuestBannerBlock => GetBlock(_manifest.GuestBannerBlock, _footBannerRoot);
    public AnimationComponentBlock LevelUpIcon => GetBlock(_manifest.LevelUpIcon, _levelUpIconRoot);
    public ImageComponentBlock BreedIcon => GetBlock(_manifest.BreedIcon, _breedIconRoot);
    public ImageComponentBlock BreedEventIcon => GetBlock(_manifest.BreedEventIcon, _breedIconRoot);
    public TextComponentBlock TeamTab => GetBlock(_manifest.TeamTab, _teamTabRoot);

    /// <summary>Beside the sign of its colour, which is what it is for.</summary>
    public TextComponentBlock Bonus => GetBlock(_manifest.Bonus, _battleRoleRoot);

    public ObjectComponentBlock TutorialArrow => GetBlock(_manifest.TutorialArrow, _tutorialArrowRoot);
    public TrustComponentBlock TrustProgressBlock => GetBlock(_manifest.TrustProgressBlock, _trustProgressRoot);
    public LoadingPortraitComponentBlock LoadingPortraitBlock => GetBlock(_manifest.LoadingPortraitComponentBlock, _loadingPortraitRoot);
    public BattleRoleComponentBlock DragonRole => GetBlock(_manifest.BattleRoleComponentBlock, _battleRoleRoot);
    public ObjectComponentBlock DefenseTeamTab => GetBlock(_manifest.DefenseTeamBlock, _defenseTeamRoot);
    public ObjectComponentBlock ShopMfx => GetBlock(_manifest.ShopMfx, _shopMfxRoot);

    public DragonCardEventBus EventBus { get; } = new();

    /// <summary>Empty unless it shows one of the player's dragons.</summary>
    public string DragonUid
    {
        get;
        set
        {
            field = value;
            // The empty uid of a reset is not remembered. A card that goes from dragon A through a
            // reset back to A keeps its button as it is, while one that goes on to B has it
            // renewed, so that a press begun on A doesn't count for B.
            if (value.Length > 0 && value != _lastDragonUid)
            {
                _lastDragonUid = value;
                _button.Renew();
            }
        }
    } = "";

    /// <summary>The id of the kind.</summary>
    public string DragonId { get; set; } = "";

    /// <summary>
    /// Where it is filled, SetIconAndTextColors writes it to the count and passes over Quantity.
    /// </summary>
    public string TrustRewardAmount { get; set; } = "";

    public string Quantity { get; set; } = "";

    public bool IsSelected { get; set; }

    /// <summary>Whether nobody has another use for a tap on it.</summary>
    private bool OnlyTells => EventBus.ButtonClick.ListenerCount == 0;

    public DisplayMode CardDisplayMode { get; set; }

    public int DefenseTeamIndex { get; set; } = NoDefenseSlot;

    /// <summary>Has a portrait drawn now, so that it is ready by the time that its card scrolls into sight.</summary>
    public static void PreparePortrait(DragonData? kind)
    {
        // A missing kind, asset or picture just means that there is nothing to prepare.
        if (kind != null && (Sprite?)AssetDatabase.GetDragon(kind.Id)?.AdultPortrait is { } portrait)
        {
            Sprites.Prepare(portrait);
        }
    }

    public bool TutorialArrowDisplayed() => IsBlockShown(_manifest.TutorialArrow);

    public override void ResetCard()
    {
        _initialized = true;
        DragonUid = DragonId = TrustRewardAmount = Quantity = "";
        DefenseTeamIndex = NoDefenseSlot;
        IsSelected = false;
        _kind = null;
        // Has to come before ReturnBlocks. Ending a load hides the bar through
        // LoadingPortraitBlock, and reading that property after the blocks went back would put a
        // new one on the card.
        CancelPortraitPromise();
        // The component stays on the card and is only emptied, so that a card used again doesn't
        // tell about its former dragon.
        _inspector?.ResetInspector();
        ReturnBlocks();
        _resettable ??=
        [
            EmptyBase, DisabledBase, UndiscoveredBase, ParentsKnownBlock, Portrait, Checkmark, LockIcon, Highlight, Gem, StarTiers, Power, PowerTrain,
            Count, _debugMarker, TrustImageBlock, LootCount, LootStarTiers, .. Frames,
        ];
        foreach (var block in _resettable)
        {
            block.HideAndReset();
        }

        _topCardHighlight.Active = _breedingPromo.Active = _oddsRoot.Active = false;
        _body.LocalScale = _restingScale = Vector3.One;
        ShowLootBottomLayout(false);
        ShowSurroundings(null);
    }

    /// <summary>
    /// Needs a dragon that has its data. The overload for a kind sets DragonId alone, so the uid is
    /// added here, and OnClick then prefers it.
    /// </summary>
    public void ShowDragonBasics(PlayerDragonData dragon)
    {
        ShowDragonBasics(dragon.Data!);
        DragonUid = dragon.Uid;
    }

    /// <summary>Frame, gem and portrait.</summary>
    public void ShowDragonBasics(DragonData kind, bool isLoot = false)
    {
        ShowKind(kind, null);
        ShowLootBottomLayout(isLoot);
        // Marks a kind that can be owned but is not in the release.
        _debugMarker.GameObject.Active = !kind.InRelease && kind.Species.CanBeOwned();
    }

    /// <summary>One of the player's dragons as most lists show it: with its stars, its power, and a heart while it sits on its nest.</summary>
    public void ShowOwnedDragon(PlayerDragonData dragon)
    {
        ShowDragonBasics(dragon);
        StarTiers.ShowWithActiveTiers(dragon);
        ShowPower(dragon.Data!, dragon.GetPowerRating());
        // BreedIcon is read only when it is needed, because reading it already puts it on the
        // card.
        if (dragon.BusySpot != null)
        {
            BreedIcon.Show();
        }
    }

    /// <summary>A sheep has no power, and tells what it is good for instead.</summary>
    public void ShowPower(DragonData kind, int power) =>
        Power.Show(kind.Species.CanBeTrained() ? Numbers.Write(power) : Localize("global_tooltip_xp_shp"));

    /// <summary>The numbers of the teams that it is in, and whether it defends in the arena.</summary>
    public void ShowTeams(PlayerDragonData dragon)
    {
        var teams = ApplicationFacade.GetModel<PlayerModel>().GetTeams().Index().Where(team => team.Item.ContainsDragon(dragon.Uid)).ToList();
        if (teams.Count > 0)
        {
            // Teams are counted from 1 for the player, so indexes 0 and 2 read as 1,3.
            TeamTab.Show(string.Join(',', teams.Select(static team => team.Index + 1)));
        }

        if (dragon.IsInDefenseTeam)
        {
            DefenseTeamTab.Show();
        }
    }

    public void ShowLootBottomLayout(bool showLoot) => (LootBottomLayout.Active, _normalBottomLayout.Active) = (showLoot, !showLoot);

    /// <summary>
    /// Keeps the colour as well as painting it, so that a look switched off later can return to it.
    /// </summary>
    public void ShowFrameWithColor(Color color) => TintFrames(_frameColor = color);

    /// <summary>A portrait that has to be downloaded shows a bar until it is there.</summary>
    public void ShowDragonPortrait(DragonData kind, Material? material)
    {
        // Drops a download still running for the former dragon, whose picture could otherwise
        // arrive on top of the new one.
        CancelPortraitPromise();
        // Comes before the material, since it sets _kind, from which SetPortraitMaterial decides
        // on foil and sheen. The other way round they would follow the former dragon.
        ShowSurroundings(kind);
        SetPortraitMaterial(material);
        if (AssetDatabase.GetDragon(kind.Id)?.AdultPortrait.Load() is not { } loading)
        {
            return;
        }

        // A picture that is there already needs no bar and is not followed.
        if (!loading.IsDone)
        {
            _portraitPromise = loading;
            LoadingPortraitBlock.Show(kind.ClassType);
        }

        loading.AddFulfilled(portrait => Portrait.ShowWithImage(portrait, null));
    }

    /// <summary>
    /// Only Undiscovered can do without a kind. The other states with a null kind end in the
    /// warning, and nothing is drawn.
    /// </summary>
    public void ShowWithState(CardState state, DragonData? kind)
    {
        EnsureInitialized();
        switch (state)
        {
            case CardState.Undiscovered:
                UndiscoveredBase.Show();
                break;
            case CardState.Owned when kind != null:
                ShowDragonBasics(kind);
                StarTiers.ShowWithMaxTier(kind);
                break;
            case CardState.ParentsKnown when kind != null:
                ShowDarkened(kind);
                StarTiers.ShowWithoutStars(kind);
                // ShowDarkened covers portrait, frames and trim. The stars are shown after it and
                // need the material for themselves.
                StarTiers.SetStarMaterial(_darkenMaterial);
                break;
            case CardState.Inactive when kind != null:
                ShowKind(kind, _inactiveDragonMaterial);
                break;
            case CardState.SoldOut when kind != null:
                ShowKind(kind, _soldOutMaterial);
                SetSoldOut(true);
                SetIconAndTextColors(false);
                break;
            default:
                Log.Warning("CardState not handled");
                break;
        }
    }

    public void ShowWithState(CardState state, PlayerDragonData dragon)
    {
        EnsureInitialized();
        switch (state)
        {
            case CardState.Undiscovered:
                UndiscoveredBase.Show();
                break;
            case CardState.ParentsKnown:
                ParentsKnownBlock.Show();
                ShowDragonBasics(dragon);
                StarTiers.ShowWithoutStars(dragon.Data!);
                break;
            case CardState.Owned:
                ShowOwnedDragon(dragon);
                break;
            default:
                Log.Warning("CardState not handled");
                break;
        }

        // Set for all states, even the undiscovered one that draws no dragon, so that a tap still
        // names the player's dragon.
        DragonUid = dragon.Uid;
    }

    /// <summary>
    /// The amount goes to the label of whichever lower layout is on, the loot count or the power,
    /// and the stars make way for it.
    /// </summary>
    public void ShowDragonTrust(DragonData kind, string trustAmount, bool useLootVariant)
    {
        ShowDragonBasics(kind, useLootVariant);
        StarTiers.Hide();
        (useLootVariant ? LootCount : Power).Show(Styled("trust_value", trustAmount));
    }

    /// <param name="totalOdds">In percent, like the bonus.</param>
    public void ShowDragonBreedingOdds(float totalOdds, float oddsBonus, bool isPromo)
    {
        _oddsRoot.Active = true;
        // The branches below fill only some of the labels, so all three are hidden first; a second
        // call on the same card would otherwise leave old numbers standing.
        _odds.Hide();
        _modifiedOdds.Hide();
        _oddsBonus.Hide();
        if (oddsBonus > 0)
        {
            // With a bonus the total and the bonus stand side by side: 12 and 2 give 12 percent
            // with (+2) next to it.
            _modifiedOdds.Show(Numbers.Percent(totalOdds));
            _oddsBonus.Show(Numbers.Write($"(+{oddsBonus})"));
        }
        else if (isPromo && totalOdds < 1)
        {
            // A promotion without a bonus rounds small chances up to a limit, so 0.3 reads as less
            // than 1 percent.
            _modifiedOdds.Show("< " + Numbers.Percent(1));
        }
        else
        {
            // The limit here is half a percent: 0.3 reads as less than 0.5, and 0.7 is written as
            // it is. A promotion of 1 percent or more also ends up here.
            _odds.Show(MathF.Abs(totalOdds) < 0.5f ? "< " + Numbers.Percent(0.5) : Numbers.Percent(totalOdds));
        }

        _breedingPromo.Active = isPromo;
    }

    public void ShowMaxedDragon(DragonData kind)
    {
        ShowDragonBasics(kind);
        StarTiers.ShowWithMaxTier(kind);
        ShowPower(kind, kind.GetMaxPowerRating());
    }

    public void ShowTrustDragon(DragonData kind, int trustPoints, int trustGiven)
    {
        ShowDragonBasics(kind);
        TrustProgressBlock.Show(kind, trustPoints, trustGiven);
    }

    /// <summary>
    /// Reads the block's property, so a card without a trust bar gets one.
    /// </summary>
    public void SetTrustValue(int trustPoints, int maxPoints) => TrustProgressBlock.SetValue(trustPoints, maxPoints);

    /// <summary>A parent that the player lacks, with the stars that it may have.</summary>
    public void ShowMissing(DragonData kind, DragonRarity maxRarity)
    {
        ShowDarkened(kind);
        // Stars are one more than the value of the rarity: a kind of value 1 with a highest rarity
        // of value 3 reads as 2 to 4.
        Power.Show($"<space=-0.5em><voffset=0.1em>{Star}</voffset><size=1.2em>{Numbers.Range((int)kind.Rarity + 1, (int)maxRarity + 1)}");
    }

    /// <summary>What a place of the team asks for.</summary>
    public void ShowWithRestriction(TeamRestrictionSlotData slot)
    {
        EnsureInitialized();
        // A place without a parameter is treated as having an empty one, so the methods below get
        // no null.
        var parameter = slot.Parameter ?? "";
        switch (slot.TeamRestrictionSlotType)
        {
            case TeamRestrictionSlotType.None:
                EmptyBase.Show();
                break;
            case TeamRestrictionSlotType.Disabled:
                ShowWithRestrictionDisabled();
                break;
            case TeamRestrictionSlotType.Color:
                ShowWithRestrictionColor(parameter);
                break;
            case TeamRestrictionSlotType.SpecificDragon:
                ShowWithRestrictionSpecificDragon(slot.GetWord(0));
                break;
            case TeamRestrictionSlotType.MaxRarity:
                ShowWithMaxRarity(parameter);
                break;
            case TeamRestrictionSlotType.MinRarity:
                ShowWithMinRarity(parameter);
                break;
            case TeamRestrictionSlotType.SpecificRarity:
                ShowWithSpecificRarity(parameter);
                break;
            case TeamRestrictionSlotType.Species:
                ShowWithSpecificSpecies(parameter);
                break;
        }
    }

    public void ShowWithRestrictionDisabled() => DisabledBase.Show();

    public void ShowWithRestrictionColor(string color)
    {
        EmptyBase.Show();
        // A colour that isn't known leaves the plain empty base, without a gem.
        if (GetDragonCardAssetFromParameter(color) is { } look)
        {
            Gem.ShowWithImage(look.FrameGem, null);
            EmptyBase.ShowWithColor(look.FrameColor);
        }
    }

    public void ShowWithRestrictionSpecificDragon(string dragonId)
    {
        if (DragonDatabase.Get().GetDragonById(dragonId) is not { } kind)
        {
            Log.Error($"Could not find dragon with ID: {dragonId}");
            return;
        }

        // Shown before ShowRequired, whose look also puts its material on the stars.
        StarTiers.ShowWithoutStars(kind);
        ShowRequired(kind);
    }

    public void ShowWithMaxRarity(string stars)
    {
        ShowWithSpecificRarity(stars);
        Power.ShowWithLocalization("global_max");
    }

    public void ShowWithMinRarity(string stars)
    {
        ShowWithSpecificRarity(stars);
        Power.ShowWithLocalization("global_min");
    }

    public void ShowWithSpecificRarity(string stars)
    {
        EmptyBase.Show();
        // A text that is no whole number counts as 0 instead of failing.
        StarTiers.ShowWithActiveTiers(0, int.TryParse(stars, CultureInfo.InvariantCulture, out var count) ? count : 0);
    }

    /// <summary>The humblest kind of the species stands for all of them.</summary>
    public void ShowWithSpecificSpecies(string code)
    {
        var species = EnumExtensions.GetSpeciesFromCode(code.ToLowerInvariant());
        if (species == DragonSpecies.Invalid)
        {
            Log.Error($"Could not find dragon species with ID: {code}");
        }
        else if (DragonDatabase.Get().GetAllDragonsOfSpecies(species) is { Count: > 0 } kinds)
        {
            // The list has at least one kind here, so there is a smallest one; among equals the
            // first is taken. Kinds with highest tiers 3, 5 and 6 show the one with 3 and the
            // range 3 to 6. The range is written last, onto the card that ShowRequired has drawn.
            var humblest = kinds.MinBy(static kind => kind.MaxTier)!;
            ShowRequired(humblest);
            Power.Show(Numbers.Range(humblest.MaxTier, kinds.Max(static kind => kind.MaxTier)) + Star);
        }
    }

    /// <summary>
    /// Gives null for a colour that belongs to no class, which callers have to expect.
    /// </summary>
    public static DragonsCardAssets? GetDragonCardAssetFromParameter(string color) =>
        DragonUtils.GetDragonClassForColorString(color) is var dragonClass and not DragonClass.Invalid ? AssetDatabase.GetDragonsCardAssets(dragonClass) : null;

    public void ShowRole(DragonData kind)
    {
        DragonRole.Hide();
        DragonRole.Show(kind.GetSpecialty(), null, null);
    }

    /// <summary>
    /// Leaves the stars as they are, unlike SetLook, and the gem too unless asked. Switching it off
    /// goes back to _frameColor.
    /// </summary>
    public void SetGrayscaleActive(bool grayscaleActive, bool includeGem)
    {
        var material = grayscaleActive ? _grayscaleMaterial : null;
        SetPortraitMaterial(material);
        _trim.Material = material;
        TintFrames(grayscaleActive ? Grey : _frameColor);
        if (includeGem)
        {
            Gem.ShowWithMaterial(material);
        }
    }

    /// <summary>
    /// The looks share the same materials and frames, so the last call wins, and switching one off
    /// brings back the true colours even if another was on.
    /// </summary>
    public void SetRequiredDragonActive(bool active) => SetLook(active ? _requiredDragonMaterial : null, active ? _requiredDragonColor : _frameColor);

    public void SetDarkenActive(bool active) => SetLook(active ? _darkenMaterial : null, active ? DarkenedFrame : _frameColor);

    /// <param name="active">False for a reward that was won already.</param>
    public void SetIconAndTextColors(bool active)
    {
        if (Power.GameObject.Active && _kind is { } kind)
        {
            // Built anew from the kind instead of wrapping the text on the card, so repeated calls
            // don't nest styles. It writes the kind's highest power, whatever number stood there
            // before.
            var power = kind.Species.CanBeTrained() ? Numbers.Write(kind.GetMaxPowerRating()) : Localize("global_tooltip_xp_shp");
            Power.Show(active ? power : Styled("box-earned", power));
        }

        StarTiers.SetStarMaterial(active ? null : _soldOutMaterial);
        if (TrustRewardAmount.Length > 0)
        {
            Count.SetText(Styled(active ? "trust_value" : "trust_value_off", TrustRewardAmount));
        }
        else if (Quantity.Length > 0)
        {
            Count.SetText(active ? Quantity : Styled("box-earned", Quantity));
        }
    }

    public override void SetEarnedColors(bool earned, bool isTopReward)
    {
        SetSoldOut(earned);
        SetIconAndTextColors(!earned);
        // The glow needs both, a top reward and one that is not yet earned.
        SetTopCardGlowActive(!earned && isTopReward);
    }

    public override void SetTopCardGlowActive(bool active) => _topCardHighlight.Active = active;

    public void PlayNewCardMfx(Action? callback = null) => PlayMfx(_newCardMfx, callback);

    public void PlayLockMfx(Action? callback = null) => PlayMfx(_lockMfx, callback);

    /// <summary>Sways again and again while the player reads why, so that he still sees it when he looks up. A tap ends it.</summary>
    public Routine Beckon()
    {
        // A second call starts over, so that two routines don't turn the same body.
        _sway?.Stop();
        return _sway = StartRoutine(Sway());
    }

    /// <summary>A tap that nobody has a use for tells what a longer press would.</summary>
    public void OnClick()
    {
        _sway?.Stop();
        // The player's own dragon goes before the kind: a card from ShowOwnedDragon reports the
        // uid, one drawn from a kind the id of the kind. Without either, a defence index such as 2
        // goes out as a locked tap, and what remains is an empty one.
        if ((DragonUid.Length > 0 ? DragonUid : DragonId) is { Length: > 0 } id)
        {
            if (OnlyTells)
            {
                _inspector?.OnHoldEnter();
            }
            else
            {
                EventBus.ButtonClick.Invoke(id, this);
            }
        }
        else if (DefenseTeamIndex != NoDefenseSlot)
        {
            EventBus.LockedButtonClick.Invoke(DefenseTeamIndex, this);
        }
        else
        {
            EventBus.EmptyClick.Invoke();
        }
    }

    public BattleAbilityInspector GetOrCreateInspector() => _inspector ??= GameObject.AddComponent<BattleAbilityInspector>();

    public void DeleteInspector()
    {
        _inspector?.Remove();
        // Forgotten as well as removed, so that GetOrCreateInspector makes a new one instead of
        // returning the removed one.
        _inspector = null;
    }

    /// <summary>
    /// The first Show call may have come earlier and done the reset itself. A second reset would
    /// wipe what it drew, so this goes through the flag.
    /// </summary>
    protected override void OnCreated() => EnsureInitialized();

    protected override void OnEnabled() => StaggerSheen();

    protected override void OnLateFrame()
    {
        FollowPortraitLoad();
        FollowPress();
        // Worked out each late frame, because owners show and hide the public blocks directly. The
        // trust bar is asked for by its template, since reading its property would put it on the
        // card.
        _plateMark.Active = !(Power.GameObject.ActiveInHierarchy || PowerTrain.GameObject.ActiveInHierarchy || Count.GameObject.ActiveInHierarchy
            || LootCount.GameObject.ActiveInHierarchy || _oddsRoot.Active || IsBlockShown(_manifest.TrustProgressBlock));
    }

    /// <summary>
    /// Keeps a picture that arrives late from being set on a card that no longer exists.
    /// </summary>
    protected override void OnDestroyed() => _portraitPromise?.Cancel();

    private static string Localize(string key) => LocalizationManager.GetLocalizedValue(key);

    private static string Styled(string style, string text) => $"<style={style}>{text}</style>";

    private void EnsureInitialized()
    {
        if (!_initialized)
        {
            ResetCard();
        }
    }

    private void ShowKind(DragonData kind, Material? portraitMaterial)
    {
        // Must come before the id is set, as a first reset would empty it again.
        EnsureInitialized();
        DragonId = kind.Id ?? "";
        if (AssetDatabase.GetDragonsCardAssets(kind.ClassType) is { } look)
        {
            ShowFrameWithColor(look.FrameColor);
            Gem.ShowWithImage(look.FrameGem, null);
        }

        ShowDragonPortrait(kind, portraitMaterial);
    }

    private void ShowDarkened(DragonData kind)
    {
        ShowKind(kind, _darkenMaterial);
        // Painted without touching _frameColor, so that the true colour can come back. The trim is
        // coloured last because ShowKind clears its material.
        TintFrames(DarkenedFrame);
        _trim.Material = _darkenMaterial;
    }

    private void ShowRequired(DragonData kind)
    {
        ShowDragonBasics(kind);
        SetRequiredDragonActive(true);
        // Both are set, because FollowPress works from _restingScale and would undo the smaller
        // size at the next press.
        _body.LocalScale = _restingScale = RequiredScale;
    }

    /// <summary>The land behind the portrait goes by colour, and the trim around it by rarity.</summary>
    private void ShowSurroundings(DragonData? kind)
    {
        _kind = kind;
        foreach (var part in _withDragon)
        {
            part.Active = kind != null;
        }

        foreach (var part in _withoutDragon)
        {
            part.Active = kind == null;
        }

        _scenery.Art = kind == null ? null : (Sprite?)AssetDatabase.GetDragonsCardAssets(kind.ClassType)?.Scenery;
        // A rarity of value 1 takes the first trim. Value 0 asks for index -1, for which
        // ElementAtOrDefault gives null instead of failing, so there is no trim.
        _trim.Art = kind == null ? null : _trims.ElementAtOrDefault((int)kind.Rarity - 1);
        _trim.Material = null;
        // With a dragon, foil and sheen are left to SetPortraitMaterial, which knows the material
        // as well.
        if (kind == null)
        {
            _foil.Active = _sheen.GameObject.Active = false;
        }
    }

    /// <summary>Only a dragon in its true colours glitters.</summary>
    private void SetPortraitMaterial(Material? material)
    {
        Portrait.SetMaterial(material);
        _scenery.Material = material;
        // Foil is for legendary alone, the sheen for epic and above. A null material means true
        // colours, and without a kind both comparisons are false.
        _foil.Active = material == null && _kind?.Rarity == DragonRarity.Legendary;
        _sheen.GameObject.Active = material == null && _kind?.Rarity >= DragonRarity.Epic;
        StaggerSheen();
    }

    private void StaggerSheen()
    {
        // An inactive animator is passed over, and OnEnabled calls again once the card is on. The
        // random start keeps cards that appear together from gleaming in step.
        if (_sheen.GameObject.ActiveInHierarchy)
        {
            _sheen.Play("cross", normalizedTime: Chance.Dice.NextSingle());
        }
    }

    /// <summary>
    /// One material for portrait, scenery, trim, gem and stars, while the frames just take a
    /// colour. Null restores the normal look.
    /// </summary>
    private void SetLook(Material? material, Color frameColor)
    {
        SetPortraitMaterial(material);
        _trim.Material = material;
        Gem.ShowWithMaterial(material);
        StarTiers.SetStarMaterial(material);
        TintFrames(frameColor);
    }

    private void SetSoldOut(bool soldOut)
    {
        var material = soldOut ? _soldOutMaterial : null;
        SetLook(material, soldOut ? Color.White : _frameColor);
        // The sold-out look also covers the frames with the material, which SetLook doesn't do;
        // with soldOut false, null takes it off again.
        foreach (var frame in Frames)
        {
            frame.SetMaterial(material);
        }
    }

    private void TintFrames(Color color)
    {
        foreach (var frame in Frames)
        {
            frame.ShowWithColor(color);
        }
    }

    private void CancelPortraitPromise()
    {
        _portraitPromise?.Cancel();
        // Counts on a cancelled load being done, so that the field is cleared and the bar hidden
        // at once rather than in the next late frame.
        FollowPortraitLoad();
    }

    private void FollowPortraitLoad()
    {
        // Without a promise neither branch runs, so a card that downloads nothing doesn't borrow
        // the loading block.
        if (_portraitPromise is { IsDone: false })
        {
            LoadingPortraitBlock.SetProgress(_portraitPromise.Progress);
        }
        else if (_portraitPromise != null)
        {
            _portraitPromise = null;
            LoadingPortraitBlock.Hide();
        }
    }

    /// <summary>A card gives way under the finger if a tap on it does something.</summary>
    private void FollowPress()
    {
        var isPressed = _button.State == WidgetState.Pressed && (!OnlyTells || _inspector is { HasAnswer: true });
        // A pressed card needs 0.06 seconds to give way and 0.14 to come back: a frame of 0.03
        // seconds adds half, and one of 0.07 takes half away. A finger lifted early starts back
        // from where the press stood.
        var press = Math.Clamp(_press + (FrameTime.DeltaTime / (isPressed ? PressSeconds : -ReleaseSeconds)), 0, 1);
        // The scale is written only while the press changes, so a card at rest keeps the size its
        // Show method gave it.
        if (press != _press)
        {
            _press = press;
            _body.LocalScale = _restingScale * float.Lerp(1, PressedScale, press);
        }
    }

    private IEnumerator Sway()
    {
        const int Times = 4;
        const float Seconds = 0.8f;
        const float Degrees = 9;
        var uid = DragonUid;
        try
        {
            // Runs for 3.2 seconds in all, and ends sooner when the card passes to another dragon.
            for (var time = 0f; time < Times * Seconds && DragonUid == uid; time += FrameTime.DeltaTime)
            {
                // Falls from 1 to 0 within each beat of 0.8 seconds, so three swings die away and
                // then begin again. At 0.2 seconds it is 0.75, where the sine is 1 and the card
                // leans 6.75 degrees.
                var left = 1 - (time / Seconds % 1);
                _body.LocalEulerAngles = new Vector3(0, 0, Degrees * left * MathF.Sin(left * MathF.Tau * 3));
                yield return null;
            }
        }
        finally
        {
            // Puts the card upright however the loop ends, so that the next dragon on it doesn't
            // hang askew.
            _body.LocalEulerAngles = Vector3.Zero;
        }
    }

    /// <summary>The effect tells the moment of the change before it ends.</summary>
    private void PlayMfx(AnimationEventListener template, Action? callback)
    {
        // A new copy for each call, placed under the body so that it shares its scale and sway.
        var effect = template.Instantiate(_body);
        effect.OnAnimationEnd = (_, _) => callback?.Invoke();
        effect.OnAnimationEvent = static (sender, _) => sender.GameObject.Destroy();
    }
}
