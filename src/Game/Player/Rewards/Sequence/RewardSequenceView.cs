using System.Collections;
using System.Numerics;
using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Kelvar.Shop;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// The screen on which rewards are shown, one card at a time. Its animation reveals a card and decides how long it stays; then the card
/// flies to the counter or tab where the reward belongs, and the next one is asked for.
/// </summary>
public sealed partial class RewardSequenceView : NavigationView
{
    /// <summary>Where the ribbon lies above a panel of the usual height.</summary>
    private const float RibbonHeight = -126;
    private const float UsualPanelHeight = 606;

    private const string ChestTrigger = "Chest";
    private const string ResourceTrigger = "Resources_cards";
    private const string DragonTrigger = "Dragons_cards";
    private const string UniqueTrigger = "Unique_cards";
    private const string SkipTrigger = "Skip";
    private const string CollectedTrigger = "Collected";
    private const string ResetTrigger = "Reset";
    private const string BurnBoolean = "Burn";
    private const string HatchBoolean = "Hatch";
    private const string FromChestBoolean = "FromChest";
    private const string QuickBoolean = "Quick";
    private const string PassesBoolean = "Passes";
    private const string ListedBoolean = "Listed";
    private const string MailBoolean = "Mail";
    private const string StaysBoolean = "Stays";
    private const string AgainBoolean = "Again";
    private const string BriskBoolean = "Brisk";
    private const string CountInteger = "Count";
    private const string StarsInteger = "Stars";
    private const string UniqueUnlocked = "Unique_cards_unlocked";
    private const string FirstHeartBoolean = "FirstHeart";
    private const string ChestEndState = "chest_open";
    private const string ResourceEndState = "anm_mfx_rewardsequence_idle_ressources_cards_end";
    private const string ResourceBurnState = "anm_mfx_rewardsequence_burn_resources_cards";
    private const string DragonEndState = "anm_mfx_rewardsequence_idle_end";
    private const string TrustEndState = "anm_mfx_rewardsequence_uniques_end";
    private const string CounterZeroState = "anm_mfx_rewardsequence_counter_0remaining";

    /// <summary>The splendour of a heap and of trust: that of a rare dragon.</summary>
    private const int Notable = 3;
    private const float ShakeSeconds = 0.18f;

    /// <summary>How much faster a card is turned for whoever taps before it has been.</summary>
    private const float Hurry = 4;

    /// <summary>Until somebody who taps through the cards sees that they are over. Where something is sold he would pay for more.</summary>
    private const float SecondsToStop = 0.5f;

    /// <summary>Until a tap is no longer for the card before, which may have gone by itself just then.</summary>
    private const float SecondsToSee = 0.8f;

    /// <summary>Whoever taps an egg or a chest open goes on tapping, and would miss who or what was in it.</summary>
    private const float SecondsToRead = 1.2f;

    /// <summary>Fewer are seen as quickly as the way to skip them.</summary>
    private const int FewestToSkip = 3;

    private readonly BusConnections _connections = new();

    [Authored]
    [AnimationNeeds(
        Parameters =
        [
            ChestTrigger, ResourceTrigger, DragonTrigger, UniqueTrigger, SkipTrigger, CollectedTrigger, ResetTrigger,
            BurnBoolean, HatchBoolean, FromChestBoolean, QuickBoolean, PassesBoolean, ListedBoolean, MailBoolean, StaysBoolean, AgainBoolean, BriskBoolean,
            CountInteger, StarsInteger, UniqueUnlocked, FirstHeartBoolean,
        ],
        States = [ChestEndState, ResourceEndState, ResourceBurnState, DragonEndState, TrustEndState, CounterZeroState])]
    private Animator _animator;
    [Authored] private AnimationEventListener _animationEvents;
    [Authored] private Label _countLeft;
    [Authored] private GameObject _skipRest;
    [Authored] private GameObject _spinner;
    [Authored] private RevealLight _light;
    [Authored] private RewardHeap _heap;
    [Authored] private HatchingScene _hatching;

    /// <summary>Stands open below the cards for as long as they come.</summary>
    [Authored] private ChestMfx _chest;
    [Authored] private RewardOverview _overview;

    /// <summary>What flies: the card and its trail. On its way it lies over the bars.</summary>
    [Authored] private RectTransform _cardAnchor;
    [Authored] private Canvas _front;
    [Authored] private int _flightSortingOrder = 30;
    [Authored] private RectTransform _dragonAnchor;
    [Authored] private RectTransform _resourceAnchor;
    [Authored] private ImagesContainer _trailImages;
    [Authored] private float _cardAnimTime = 0.45f;
    [Authored] private AnimationCurve _cardMovementEasing;
    [Authored] private AnimationCurve _cardScaling;

    /// <summary>One for each that a dragon can earn, stamped on its card: golden are those that it has.</summary>
    [Authored] private StarTierComponentBlock _rarityStars;
    [Authored] private AudioEvent? _starSound;
    [Authored] private AudioEvent? _chestSound;
    [Authored] private GameObject _dragonTitles;
    [Authored] private Label _dragonNameText;
    [Authored] private Label _dragonSpeciesText;

    /// <summary>The first words of one that the player never had.</summary>
    [Authored] private Label _dragonSaying;

    [Authored] private GameObject _eliteRoot;
    [Authored] private GameObject _newDragonIndicator;
    [Authored] private NewDragonPanel _newDragonPanel;

    /// <summary>Tells what a gain is called, or what it is good for when the player can't use it yet.</summary>
    [Authored] private Label _note;

    /// <summary>Tells where the rest is of what had no room.</summary>
    [Authored] private GameObject _mailNote;

    [Authored] private RectTransform _shakeRoot;

    /// <summary>How far the screen shakes for a resource, and then for each rarity.</summary>
    [Authored] private float[] _shakes = [];

    private LocalDragonCardPool _dragonCardPool = null!;
    private LocalResourceCardPool _resourceCardPool = null!;
    private LocalMiscCardPool _miscCardPool = null!;
    private DragonCardUI? _dragonCard;
    private DragonData? _newDragon;
    private bool _hasNote;
    private Sight _sight;
    private DragonRarity _currentRarity = DragonRarity.Invalid;
    private AudioEvent? _turnSound;
    private Routine? _shake;
    private int _currentCount;
    private bool _skipped = true;
    private bool _wasCovered;

    /// <summary>Whoever empties many nests at once doesn't want to watch every egg.</summary>
    private bool _isFirstDragon = true;

    /// <summary>Who has read them on one card needn't read them on the next.</summary>
    private readonly HashSet<string> _notesTold = [];

    public override bool CacheView => false;

    public override bool AdmitsUnasked => false;

    /// <summary>Eggs and cards come flying by themselves, and would do so on a dark sheet that is pushed over the last screen.</summary>
    public override bool ChangesPicture => false;

    private static RewardSequenceEventBus SequenceEvents => ApplicationFacade.GetEventBus<RewardSequenceEventBus>();

    private static NavigationEventBus NavigationEvents => ApplicationFacade.GetEventBus<NavigationEventBus>();

    private static RewardSequenceModel Model => ApplicationFacade.GetModel<RewardSequenceModel>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>
    /// The bar of the screen below has nothing but the button that closes it. One screen fades into the other, and the tabs would be seen behind that
    /// button: they come after it, and go before it.
    /// </summary>
    public static bool LiesOverCloseButton => Navigation.Model.ViewStack.ElementAtOrDefault(1) is ShopView or GachaView or DraftBoxView;

    private static ZazAvadadBottomBar? BottomBar => Navigation.Model.GetView<ZazAvadadBottomBar>();

    public override IEnumerator OnResolveView()
    {
        _animationEvents.OnAnimationEvent = OnAnimationEvent;
        _dragonCardPool = new(card => card.PlaceUnder(_dragonAnchor));
        _resourceCardPool = new(card => card.PlaceUnder(_resourceAnchor));
        _miscCardPool = new(card => card.PlaceUnder(_resourceAnchor));
        yield break;
    }

    public override IEnumerator OnEnterView()
    {
        (Model.SequenceWillPlay, Model.IsPlayingSequence) = (false, true);
        _spinner.Active = true;
        _connections.Connect(SequenceEvents.HideCardCount, HideCardCount);
        _connections.Connect(SequenceEvents.OpenChest, OpenChest);
        _connections.Connect(SequenceEvents.PlayResourceSequence, PlayResourceSequence);
        _connections.Connect(SequenceEvents.PlayDragonSequence, PlayDragonSequence);
        _connections.Connect(SequenceEvents.PlayTrustSequence, PlayTrustSequence);
        _connections.Connect(SequenceEvents.PlayOverview, PlayOverview);
        _connections.Connect(SequenceEvents.SimulateTap, GoOnAfterLesson);
        _connections.Connect(SequenceEvents.SequenceDone, _overview.Clear);
        RemoveBanners();
        NavigationEvents.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        ShowTabs();
        NavigationEvents.ForceBottomBarTab.Invoke(Tabs.None, EnergiesLayout.None, OthersLayout.None, true);
        if (LiesOverCloseButton)
        {
            NavigationEvents.SetBottomBarBackgroundOnly.Invoke();
            RuntimeHook.StartRoutine(ShowTabsAfterFade());
        }

        NavigationEvents.EnableTopBannerNotifications.HoldBy(this);
        Array.ForEach(NavigationEvents.WhileRewardsArrive(), part => part.HoldBy(this));
        ApplicationFacade.GetEventBus<TutorialsEventBus>().EnterView.Invoke(TutorialView.RewardSequence);
        Navigation.ShowLoadingScreen(false);
        yield break;
    }

    /// <summary>The cards that were left went when it was covered. So there is nothing to come back to but an offer after them, from which the player went for runes.</summary>
    public override IEnumerator OnGainFocus()
    {
        var hasOffer = !Model.AutoExitNextSequence && ApplicationFacade.GetModel<ShopModel>().Spending is { IsDone: false };
        _wasCovered &= !Model.SequenceWillPlay && !hasOffer;
        if (_wasCovered)
        {
            // Whoever is on his way to another screen may have left this one too before its turn comes.
            Navigation.RemoveTopView();
        }

        yield break;
    }

    public override void OnOcclusionStateChanged(bool occluded)
    {
        base.OnOcclusionStateChanged(occluded);
        if (occluded)
        {
            _wasCovered = true;
            ClearCard();
            _overview.Clear();
            SequenceEvents.FocusLost.Invoke();
        }
    }

    public override IEnumerator OnLeaveView()
    {
        var hasLeftByItself = !_skipped;
        SequenceEvents.FocusLost.Invoke();
        _connections.Dispose();
        ClearCard();
        _overview.Clear();
        if (Navigation.Model.CurrentView is (GachaView or DraftBoxView or ShopView or HatcheryView or BreedingView) and var shop)
        {
            Widget.RenewAll(shop.GameObject, SecondsToStop);
            if (hasLeftByItself)
            {
                PressGuard.ExpectPress();
            }
        }

        ApplicationFacade.GetEventBus<DragonCardStateEventBus>().RefreshCardsState.Invoke();
        ApplicationFacade.GetEventBus<NotificationEventBus>().RefreshNotificationBadges.Invoke();
        SequenceEvents.ViewRemoved.Invoke();
        Model.IsPlayingSequence = false;
        ApplicationFacade.GetEventBus<TutorialsEventBus>().LeaveView.Invoke(TutorialView.RewardSequence);
        yield break;
    }

    public override void OnBackOut() => OnTap();

    /// <summary>Opens an egg, and sends a card on its way that has been seen. One that is still to come only comes sooner.</summary>
    public void OnTap()
    {
        if (_sight is Sight.Seen or Sight.InEgg)
        {
            SendAway();
        }
        else if (_sight == Sight.Coming)
        {
            _animator.Timeline.Speed = Hurry;
        }
    }

    /// <summary>The cards that are left go straight to where all lie side by side. Only who is new to the player comes by himself before, and out of no egg.</summary>
    public void ShowRestAtOnce()
    {
        Model.ShowsRestAtOnce = true;
        _skipRest.Active = false;
        if (_newDragon == null)
        {
            SendAway();
        }
        else
        {
            OnTap();
        }
    }

    protected override void OnDestroyed() => _connections.Dispose();

    private static void ShowTabs() => NavigationEvents.SetBottomBarLayout.Invoke(ButtonLayout.TabsLayout, EnergiesLayout.None, OthersLayout.None);

    /// <summary>Each card stops the routines of the view.</summary>
    private static IEnumerator ShowTabsAfterFade()
    {
        while (Navigation.Model.ScreenFade is { GameObject.Active: true })
        {
            yield return null;
        }

        if (Model.IsPlayingSequence)
        {
            ShowTabs();
        }
    }

    private static RectTransform? TargetOf(RewardSequenceResource resource) => resource.Type switch
    {
        _ when resource.ContainsFreeDraftBoxPull => BottomBar?.ShopAnchor,
        ResourceType.DragonTokenBasic or ResourceType.DragonTokenPremium => BottomBar?.ShopAnchor,
        ResourceType.PuzzleEnergy => BottomBar?.HomeAnchor,
        ResourceType.GuildEnergy => BottomBar?.GuildAnchor,
        ResourceType.PvPEnergy => BottomBar?.ArenaAnchor,
        var type when type.IsScale() => BottomBar?.DragonsAnchor,
        var type => Navigation.Model.GetView<ZazAvadadTopBar>()?.GetResourceAnchor(type),
    };

    /// <summary>They lie over the cards, and a tap that is meant for those would lead away.</summary>
    private static void RemoveBanners()
    {
        foreach (var banner in Navigation.Model.TopBannerRoot!.GameObject.GetComponentsInChildren<TopBannerViewBase>())
        {
            banner.GameObject.Active = false;
            Navigation.CloseTopBanner(banner);
        }
    }

    /// <summary>A lesson's last word sends on what lies there, but never a new dragon that the player hasn't met yet.</summary>
    private void GoOnAfterLesson()
    {
        if (_newDragon == null || _newDragonIndicator.Active)
        {
            SendAway();
        }
    }

    /// <summary>One that is still hidden is shown for a moment first.</summary>
    private void SendAway()
    {
        if (!_skipped)
        {
            _skipped = true;
            AudioPlayer.PlayOnce(AudioEvents.Rewards.GetDismiss());
            _animator.SetTrigger(SkipTrigger);
        }
    }

    private void HideCardCount()
    {
        _currentCount = 0;
        _animator.Play(CounterZeroState, normalizedTime: 1);
    }

    private void OpenChest()
    {
        ClearCard();
        _spinner.Active = false;
        _chest.GameObject.Active = _chest.ShowChest(Model.ChestId);
        if (!_chest.GameObject.Active)
        {
            SequenceEvents.PlayNextInSequence.Invoke();
            return;
        }

        _chest.SetButtonActive(false);
        _chest.PlayAnimation("Still");
        _light.Show(RevealLight.Shade.Gold, Notable);
        _skipped = false;
        _animator.Timeline.ResetParameters();
        _animator.SetTrigger(ResetTrigger);
        _animator.SetTrigger(ChestTrigger);
        StartRoutine(WaitForOpenChest());
    }

    private IEnumerator WaitForOpenChest()
    {
        PrepareArt();
        while (_animator.Timeline.GetState().Name != ChestEndState)
        {
            yield return null;
        }

        // Who didn't wait for the lid sees it up all the same.
        _chest.PlayAnimation("Opened");
        SequenceEvents.PlayNextInSequence.Invoke();
    }

    /// <summary>The player will find it among all the others.</summary>
    private static void PassOver(DragonData kind)
    {
        Model.KindsToCome.Remove(kind.Id!);
        SequenceEvents.PlayNextInSequence.Invoke();
    }

    private void PassOver(RewardSequenceResource resource)
    {
        foreach (var gain in resource.Others.Prepend(resource))
        {
            _overview.Add(gain);
            NavigationEvents.ForceTopBarResourceUpdate.Invoke(gain.Type);
        }

        SequenceEvents.PlayNextInSequence.Invoke();
    }

    private void PlayResourceSequence(RewardSequenceResource resource, int rewardsLeft)
    {
        if (Model.ShowsRestAtOnce)
        {
            PassOver(resource);
            return;
        }

        if (resource.Others.Count > 0)
        {
            PlayResources([resource, .. resource.Others], rewardsLeft);
            return;
        }

        SetCommon(rewardsLeft, ResourceTrigger, Swatches.RewardSequence.GetTrail(resource.Type));
        _currentRarity = DragonRarity.Invalid;
        if (resource.ContainsFreeDraftBoxPull)
        {
            _miscCardPool.Get().SetFreeDraftCard();
        }
        else
        {
            _resourceCardPool.Get().SetCard(resource.Type, resource.Whole, resource.IsFull, locked: false);
        }

        _overview.Add(resource);
        NewResources.Explain([resource]);
        var light = _heap.Show(resource);
        _light.Show(light ?? RevealLight.Shade.Pale, light == null ? 1 : Notable);
        _note.GameObject.Active = !resource.ContainsFreeDraftBoxPull;
        _note.Text = LocalizationUtils.GetNameOfAmount(resource.Type, resource.Whole);
        var stays = SetStay(rewardsLeft);
        TellOfMail(resource.TellsOfMail, stays);
        LetBeSeen(stays);
        _animator.SetBool(BurnBoolean, resource.IsFull);
        _animator.SetBool(ListedBoolean, Model.WasListed);
        _animator.SetBool(AgainBoolean, Model.IsRepeated);
        AudioPlayer.PlayOnce(AudioEvents.Rewards.GetReveal());
        StartRoutine(WaitForEndOfAnim(
            resource.IsFull ? ResourceBurnState : ResourceEndState,
            () => resource.IsFull ? null : FlyTo(TargetOf(resource)),
            onArrival: () => NavigationEvents.ForceTopBarResourceUpdate.Invoke(resource.Type)));
    }

    private void PlayResources(List<RewardSequenceResource> resources, int rewardsLeft)
    {
        SetCommon(rewardsLeft, ResourceTrigger, Color.White);
        _currentRarity = DragonRarity.Invalid;
        var spread = new ResourceSpread(resources, _resourceCardPool);
        StartRoutine(spread.Deal());
        resources.ForEach(_overview.Add);
        NewResources.Explain(resources);
        var light = resources.Select(_heap.Show).FirstOrDefault(static light => light != null);
        _light.Show(light ?? RevealLight.Shade.Pale, light == null ? 1 : Notable);
        var stays = SetStay(rewardsLeft, isAllTogether: true);
        TellOfMail(resources[0].TellsOfMail, stays);
        LetBeSeen(stays);
        _animator.SetBool(ListedBoolean, Model.WasListed);
        AudioPlayer.PlayOnce(AudioEvents.Rewards.GetReveal());
        StartRoutine(WaitForEndOfAnim(ResourceEndState, () => AboveBars(spread.Fly(static resource => resource.IsFull ? null : TargetOf(resource), _cardAnimTime, _cardMovementEasing, _cardScaling))));
    }

    /// <summary>A card that would go by itself waits for the note to be read: once, or each time that it comes out of a chest.</summary>
    private void TellOfMail(bool tells, bool stays)
    {
        var isToBeRead = tells && (!Model.KnowsOfMail || (Model.EndsWithTap && !stays));
        _animator.SetBool(MailBoolean, isToBeRead);
        _mailNote.Active = isToBeRead || (tells && stays);
    }

    /// <returns>Whether the card waits for a tap.</returns>
    private bool SetStay(int rewardsLeft, bool isAllTogether = false)
    {
        var stays = Model.EndsWithTap && (isAllTogether || rewardsLeft == 0);
        _animator.SetBool(StaysBoolean, stays);
        return stays;
    }

    /// <summary>Who knows one sheep knows them all, whatever their colour.</summary>
    private static bool IsFirstSheep(DragonData kind) => kind.Species == DragonSpecies.Sheep
        && ApplicationFacade.GetModel<PlayerModel>().Dragons.OwnedDragons.All(owned => owned == kind.Id || DragonDatabase.Get().GetDragonById(owned)?.Species != DragonSpecies.Sheep);

    private void PlayDragonSequence(DragonData dragon, int amount, int rewardsLeft, bool isNew)
    {
        isNew &= dragon.Species != DragonSpecies.Sheep || IsFirstSheep(dragon);
        _overview.Add(dragon, amount, isNew);
        if (Model.ShowsRestAtOnce && !(isNew && dragon.Species.CanBeTrained()))
        {
            PassOver(dragon);
            return;
        }

        var card = SetCommon(rewardsLeft, DragonTrigger, dragon, isNew);
        var stars = Math.Clamp((int)dragon.Rarity + 1, 1, 5);
        card.ShowDragonBasics(dragon);
        if (amount > 1)
        {
            _dragonNameText.Text += " " + Numbers.Times(amount);
        }

        // Of a kind that the player has had before, there may be no other left.
        var use = isNew ? null
            : dragon.Species == DragonSpecies.Sheep ? Social.Localization.Get("rewards_first_sheep")
            : DragonUtils.TellUseOfOneMore(dragon, arrived: amount);
        (_hasNote, _note.Text) = (use != null, use ?? "");
        _currentRarity = dragon.Rarity;
        _turnSound = AudioEvents.Rewards.GetDragonCard(dragon.Rarity);
        _rarityStars.ShowWithActiveTiers(dragon.Species.CanBeTrained() ? ApplicationFacade.GetModel<PlayerModel>().Dragons.GetFewestStars(dragon.Id!) : stars, stars);
        _light.Show((RevealLight.Shade)(stars - 1), stars);
        _animator.SetInteger(StarsInteger, stars);

        // What is rare or new keeps its moment, however many have come before it.
        var isUsual = Model.IsRepeated && !isNew && dragon.Rarity < DragonRarity.Rare;
        var isQuick = !isNew || (!_isFirstDragon && dragon.Rarity < DragonRarity.Rare);
        _animator.SetBool(QuickBoolean, isQuick);

        // For one that hatches alone the player has waited. In a row, tap after tap would be a burden.
        var isAwaited = SetStay(rewardsLeft) || (Model.HatchesDragons && _isFirstDragon && rewardsLeft == 0);
        var passes = !isNew && !isAwaited && dragon.Rarity < DragonRarity.Rare;
        _animator.SetBool(PassesBoolean, passes);

        // A row of known ones flies by, too fast for more than a name. They can be looked at in the end.
        var fliesBy = Model is { HatchesDragons: true, IsSummedUp: true } && passes;
        var isBrisk = passes && !_isFirstDragon && (use == null || _notesTold.Contains(use));
        _animator.SetBool(BriskBoolean, isBrisk);
        _hasNote &= !fliesBy && !isBrisk;
        if (_hasNote)
        {
            _notesTold.Add(use!);
        }

        _animator.SetBool(ListedBoolean, fliesBy || (Model.WasListed && !isNew && !dragon.Species.CanBeTrained()));
        if (Model.HatchesDragons && !Model.ShowsRestAtOnce && (isNew || (_isFirstDragon && !isUsual)))
        {
            _hatching.Prepare(dragon, isQuick, Model.Nests?.TryGetValue(dragon.Id!, out var nest) == true ? nest : null);
            _animator.SetBool(HatchBoolean, true);
            _sight = Sight.InEgg;
        }

        _isFirstDragon = false;
        StartRoutine(WaitForEndOfAnim(DragonEndState, () => FlyTo(BottomBar?.DragonsAnchor), onLeaving: () =>
            card.StarTiers.ShowWithActiveTiers(dragon.Species == DragonSpecies.Sheep ? dragon.MaxTier : 0, dragon.MaxTier)));
    }

    private void PlayTrustSequence(RewardSequenceTrust trust, int rewardsLeft)
    {
        var (dragon, start) = (trust.DragonData, trust.NewTrustValue - trust.TrustGiven);
        var isNew = trust.IsUnlocked && ApplicationFacade.GetModel<PlayerModel>().Dragons.CountOwnedDragonOfSpecies(dragon.Id!) == 1;
        _overview.Add(trust, isNew);
        if (Model.ShowsRestAtOnce && !isNew)
        {
            PassOver(dragon);
            return;
        }

        var card = SetCommon(rewardsLeft, UniqueTrigger, dragon, isNew);
        card.ShowTrustDragon(dragon, start, trust.TrustGiven);
        card.TrustProgressBlock.SetupAnimValues(start, trust.NewTrustValue, dragon.RequiredTrust, card.TrustProgressBlock.ClipLength);
        card.StarTiers.ShowWithoutStars(dragon);
        _light.Show(RevealLight.Shade.Rose, Notable);
        _animator.SetBool(UniqueUnlocked, trust.IsUnlocked);
        _animator.SetBool(FirstHeartBoolean, start == 0);
        SetStay(rewardsLeft);
        _hasNote = !trust.IsUnlocked;
        var quests = ApplicationFacade.GetModel<TieredQuestsModel>();
        var toCome = quests.GetHeartsToCome(dragon.Id!);
        var note = ApplicationFacade.GetModel<PlayerModel>().Dragons.IsOwned(dragon.Id!) ? "rewards_trust_note_again"
            : DragonUtils.IsMapDragon(dragon) ? "rewards_trust_note_map"
            : quests.GetHeartsOfOneRun(dragon.Id!) == 0 ? "rewards_trust_note"
            : !quests.HasTimeFor(dragon) ? "rewards_trust_note_quest"
            : toCome >= dragon.RequiredTrust - trust.NewTrustValue ? "rewards_trust_note_quest_rest"
            : !quests.CanHeartsComeAgain(dragon.Id!) ? "rewards_trust_note_quest"
            : toCome > 0 ? "rewards_trust_note"
            : "rewards_trust_note_quest_again";
        _note.Text = Social.Localization.Format(note, dragon.RequiredTrust, LocalizationUtils.GetDragonName(dragon.Id!));
        StartRoutine(WaitForEndOfAnim(trust.IsUnlocked ? DragonEndState : TrustEndState, () => FlyTo(BottomBar?.DragonsAnchor), onLeaving: () =>
            card.SetTrustValue(trust.NewTrustValue, dragon.RequiredTrust)));
    }

    private void PlayOverview()
    {
        ClearCard();
        _chest.GameObject.Active = false;
        _animator.SetInteger(CountInteger, 0);
        HideCardCount();
        _overview.Show(OnTap);
        AudioPlayer.PlayOnce(AudioEvents.Rewards.GetReveal());
        StartRoutine(WaitForTap());
    }

    /// <summary>Whoever taps through the cards doesn't mean this one yet.</summary>
    private IEnumerator WaitForTap()
    {
        yield return new WaitForSeconds(SecondsToRead);
        _skipped = false;
        while (!_skipped)
        {
            yield return null;
        }

        _overview.Clear();
        SequenceEvents.PlayNextInSequence.Invoke();
    }

    private DragonCardUI SetCommon(int rewardsLeft, string trigger, DragonData dragon, bool isNew)
    {
        Model.KindsToCome.Remove(dragon.Id!);
        SetCommon(rewardsLeft, trigger, Swatches.RewardSequence.GetTrail(dragon.ClassType));
        _dragonNameText.Text = LocalizationUtils.GetDragonName(dragon.Id!);
        _dragonSpeciesText.Text = LocalizationUtils.GetDragonSpecies(dragon.Species);
        _eliteRoot.Active = dragon.IsElite;
        _newDragon = isNew && dragon.Species.CanBeTrained() ? dragon : null;
        _sight = Sight.Coming;
        _dragonSaying.Text = !isNew ? ""
            : dragon.Species == DragonSpecies.Sheep ? Social.Localization.Get("rewards_first_sheep")
            : LocalizationUtils.GetDragonSaying(dragon.Id!);
        return _dragonCard = _dragonCardPool.Get();
    }

    private void SetCommon(int rewardsLeft, string trigger, Color trail)
    {
        ClearCard();
        _skipped = false;
        _currentCount = rewardsLeft;
        _spinner.Active = false;
        _skipRest.Active = rewardsLeft - CountNewToCome() >= FewestToSkip && !Model.ShowsRestAtOnce && !ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive();
        _trailImages.SetColor(trail);
        _animator.Timeline.ResetParameters();
        _animator.SetTrigger(ResetTrigger);
        _animator.SetTrigger(trigger);
        _animator.SetInteger(CountInteger, rewardsLeft);
        _chest.GameObject.Active &= Model.ChestId != null;
        _animator.SetBool(FromChestBoolean, _chest.GameObject.Active);
        ShowCount();
    }

    /// <summary>They are introduced in any case.</summary>
    private static int CountNewToCome() => Model.KindsToCome.Count(static kind => DragonDatabase.Get().GetDragonById(kind)?.Species.CanBeTrained() == true);

    private void ClearCard()
    {
        StopAllRoutines();
        _skipped = true;
        _dragonCard = null;
        _newDragon = null;
        _hasNote = false;
        _sight = Sight.Seen;
        _turnSound = null;
        _animator.Timeline.Speed = 1;
        _dragonCardPool.ReleaseAll();
        _resourceCardPool.ReleaseAll();
        _miscCardPool.ReleaseAll();
        _newDragonPanel.Clear();
        _heap.Hide();
        _rarityStars.Hide();
        _dragonTitles.Active = _newDragonIndicator.Active = _note.GameObject.Active = _mailNote.Active = _trailImages.GameObject.Active = _skipRest.Active = false;
        _cardAnchor.ResetLocal();
        _shakeRoot.AnchoredPosition = Vector2.Zero;
    }

    /// <param name="fly">None for a card that doesn't fly.</param>
    private IEnumerator WaitForEndOfAnim(string endState, Func<IEnumerator?> fly, Action? onLeaving = null, Action? onArrival = null)
    {
        PrepareArt();

        // A dragon waits for the player for as long as it takes.
        while (_animator.Timeline.GetState().Name != endState)
        {
            yield return null;
        }

        _dragonTitles.Active = _newDragonIndicator.Active = _note.GameObject.Active = _mailNote.Active = false;
        _newDragonPanel.Leave();
        onLeaving?.Invoke();
        if (fly() is { } flight)
        {
            yield return flight;
        }

        onArrival?.Invoke();
        _animator.SetTrigger(CollectedTrigger);
        while (_animator.Timeline.GetState().Name == endState)
        {
            yield return null;
        }

        _trailImages.GameObject.Active = false;
        SequenceEvents.PlayNextInSequence.Invoke();
    }

    /// <summary>What is still hidden has to be sharp from its first frame.</summary>
    private void PrepareArt()
    {
        foreach (var picture in _shakeRoot.GetComponentsInChildren<Picture>(includeInactive: true).Where(static picture => picture is { Art: not null, GameObject.Active: true }))
        {
            Sprites.Prepare(picture.Art!, picture.Transform.IsChildOf(_cardAnchor) ? _dragonAnchor.LocalScale.X : 1);
        }
    }

    private IEnumerator? FlyTo(RectTransform? target) => target == null ? null : AboveBars(Fly(target.Position));

    private IEnumerator AboveBars(IEnumerator flight)
    {
        var order = _front.SortingOrder;
        _front.SortingOrder = _flightSortingOrder;
        try
        {
            while (flight.MoveNext())
            {
                yield return null;
            }
        }
        finally
        {
            _front.SortingOrder = order;
        }
    }

    private IEnumerator Fly(Vector3 target)
    {
        var start = _cardAnchor.Position;
        _trailImages.Transform.LocalEulerAngles = new Vector3(0, 0, float.RadiansToDegrees(MathF.Atan2(start.Y - target.Y, start.X - target.X)));
        _trailImages.GameObject.Active = true;
        for (var t = 0f; t < 1;)
        {
            t = Math.Min(t + (FrameTime.DeltaTime / _cardAnimTime), 1);
            _cardAnchor.Position = Vector3.Lerp(start, target, _cardMovementEasing.Evaluate(t));
            _cardAnchor.LocalScale = Vector3.One * _cardScaling.Evaluate(t);
            yield return null;
        }
    }

    private void OnAnimationEvent(AnimationEventListener sender, AnimationEvent reached)
    {
        switch (AnimationEventUtil.GetText(reached))
        {
            case "Hatched":
                // The tap that has opened the egg, or was meant to, doesn't send away who was in it.
                _animator.ResetTrigger(SkipTrigger);
                (_skipped, _sight) = (false, Sight.Coming);
                break;
            case "Open_Chest":
                _chest.PlayAnimation("Open");
                break;
            case "Shake_Chest":
                AudioPlayer.PlayOnce(_chestSound);
                ShakeScreen();
                break;
            case "Shake_Egg" when _currentRarity >= DragonRarity.Rare:
                ShakeScreen();
                break;
            case "Turn":
                AudioPlayer.PlayOnce(_turnSound);
                _turnSound = null;
                break;
            case "Shake":
                ShakeScreen();
                AudioPlayer.PlayOnce(_starSound);
                break;
            case "Shake_Name":
                _dragonTitles.Active = true;
                _note.GameObject.Active = _hasNote;
                ShakeScreen();
                Introduce();
                break;
            case "Shake_Trust":
                _dragonTitles.Active = true;
                _note.GameObject.Active = _hasNote;
                ShakeScreen();
                if (_newDragon == null)
                {
                    LetBeSeen(toRead: false);
                }

                break;
            case "Shake_Trust_New":
                AudioPlayer.PlayOnce(AudioEvents.Rewards.GetDragonCard(DragonRarity.Legendary));
                ShakeScreen();
                Introduce();
                break;
            case "Increase_TrustPoints" when _dragonCard != null:
                StartRoutine(TrustProgressBarAnim(_dragonCard.TrustProgressBlock));
                break;
        }
    }

    /// <summary>The last number stays while the counter fades.</summary>
    private void ShowCount()
    {
        if (_currentCount > 0)
        {
            _countLeft.Text = Numbers.Write(_currentCount);
        }
    }

    private void Introduce()
    {
        _newDragonIndicator.Active = _newDragon != null;
        LetBeSeen(toRead: _newDragon != null);
        if (_newDragon == null)
        {
            return;
        }

        Introductions.Remember(_newDragon.Id!);
        _chest.GameObject.Active = false;
        if (!_skipped)
        {
            _newDragonPanel.Show(_newDragon);
            KeepRibbonInSight();
        }
    }

    /// <summary>The more there is to say about a dragon, the higher its panel is.</summary>
    private void KeepRibbonInSight()
    {
        var (panel, ribbon) = (_newDragonPanel.Transform, _newDragonIndicator.Transform);
        panel.RebuildLayout();
        ribbon.AnchoredPosition = ribbon.AnchoredPosition with { Y = RibbonHeight + Math.Max(0, panel.Size.Y - UsualPanelHeight) };
    }

    private void LetBeSeen(bool toRead)
    {
        _animator.Timeline.Speed = 1;
        _sight = Sight.JustCome;
        StartRoutine(EndSight());

        IEnumerator EndSight()
        {
            yield return new WaitForSeconds(toRead ? SecondsToRead : SecondsToSee);
            _sight = Sight.Seen;
        }
    }

    private static IEnumerator TrustProgressBarAnim(TrustComponentBlock bar)
    {
        bar.PlayTrustAnim();
        for (var t = 0f; t < 1;)
        {
            t = Math.Min(t + (FrameTime.DeltaTime / bar.AnimDuration), 1);
            bar.SetValue((int)MathF.Round(float.Lerp(bar.StartingTrustValue, bar.FinalTrustValue, Easing.Apply(Ease.Smooth, t))), bar.MaxTrustValue);
            yield return null;
        }
    }

    private void ShakeScreen()
    {
        _shake?.Stop();
        _shake = StartRoutine(Shake(_shakes.ElementAtOrDefault((int)_currentRarity + 1)));
    }

    private IEnumerator Shake(float strength)
    {
        for (var left = ShakeSeconds; left > 0; left -= FrameTime.DeltaTime)
        {
            var (sin, cos) = MathF.SinCos(Chance.Dice.NextSingle() * MathF.Tau);
            _shakeRoot.AnchoredPosition = new Vector2(cos, sin) * (strength * left / ShakeSeconds);
            yield return null;
        }

        _shakeRoot.AnchoredPosition = Vector2.Zero;
    }

    /// <summary>How far the player has come in seeing a card.</summary>
    private enum Sight
    {
        Seen,
        InEgg,
        Coming,
        JustCome,
    }
}
