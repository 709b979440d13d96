/*
 * Shows a dragon's name, stats, progress and star costs, and while the selection is open also the
 * strip of other dragons with a preview of what the chosen ones would bring. Setup stores the
 * dragon that nearly everything else reads, so it has to come before the selection opens. Who is
 * chosen is kept in NurturingModel.ConsumedDragons, not here. A tap on a card passes the refusals
 * and the confirmation questions, then raises DragonSelected, after which the preview is worked
 * out anew from the model and the cards are drawn from its result.
 */
using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using static Kelvar.SortDragons;
using static OmbrelNet.Localization.LocalizationManager;

namespace Kelvar;

/// <summary>
/// All that the care screen tells of its dragon. For a release the panel becomes a strip of the other dragons: it says which of them may go,
/// and what the dragon would gain by those that are chosen.
/// </summary>
public sealed partial class DragonInfoPanel : Component
{
    /// <summary>
    /// These three are names of animator parameters, the first two set as bools and StatsBounce as
    /// a trigger. The attribute on _animator lists them, so a new one belongs there as well.
    /// </summary>
    private const string Open = "open";
    private const string Hidden = "hidden";
    private const string StatsBounce = "stats_updated";
    private const string GainFormat = "+{0}";
    private const string Nobody = "nur_leveling_nobody";

    /// <summary>
    /// SortSelection puts the proposed teachers and the regret before whichever of these is
    /// current, so a sorting decides the order among dragons that are equal in both.
    /// </summary>
    private readonly DragonSortings _sortings = new(
        (SortStrategy.Power, [PowerLowToHighSort, SpeciesSort]),
        (SortStrategy.Class, [SameClassSort, ClassSort, RarityLowToHighSort, PowerLowToHighSort]),
        (SortStrategy.RarityHighToLow, [RarityLowToHighSort, PowerLowToHighSort, SpeciesSort]),
        (SortStrategy.Role, [RolesSort, PowerHighToLowSort]));

    [Authored] private Label _nameHeader;
    [Authored] private Label _species;
    [Authored] private Picture _gem;
    [Authored] private StarTierComponentBlock _stars;
    [Authored] private TimerComponent _nestTime;
    [Authored] private ScrollView _scroll;

    /// <summary>What a sheep doesn't have.</summary>
    [Authored] private GameObject[] _dragonParts = [];
    [Authored] private BannerComponentBlock _banner;
    [Authored] private ExperienceBars _experience;
    [Authored] private GameObject _levelProgress;
    [Authored] private Label _experienceInfo;
    [Authored] private Label _levelTitle;
    [Authored] private TrustComponentBlock _trust;
    [Authored] private DragonStatUI _power;
    [Authored] private DragonStatUI _attack;
    [Authored] private DragonStatUI _defense;
    [Authored] private DragonStatUI _stamina;
    [Authored] private AbilityComponentBlock _ability;

    /// <summary>What charges the ability, where its rank isn't told yet.</summary>
    [Authored] private Picture _abilityGem;
    [Authored] private BattleRolePanel _roles;
    [Authored] private GameObject _requirementsTitle;
    [Authored] private Label _requirementsText;

    /// <summary>Says that a tap on the line leads to what is missing.</summary>
    [Authored] private GameObject _requirementsArrow;

    /// <summary>The same while teachers are chosen.</summary>
    [Authored] private GameObject _teachersArrow;

    /// <summary>On a sheep's page the line that leads to who is to learn from it.</summary>
    [Authored] private GameObject _pupil;
    [Authored] private Label _pupilText;
    [Authored] private RewardComponentBlock _requirements;
    [Authored] private Label _allStars;
    [Authored] private DragonBiography _biography;
    [Authored] private DragonSelection _dragonSelection;
    [Authored] private AudioEvent _selectSound;
    [Authored] private Picture _abilityUpIcon;
    [Authored] private Label _abilityUpLevel;
    [Authored] private Label _abilityUpChance;
    [Authored] private Label _selectedCount;

    [Authored, AnimationNeeds(Parameters = [Open, Hidden, StatsBounce])]
    private Animator _animator;

    /// <summary>
    /// Not null even before the first Setup, so OnCloseSelection has just its Data to test.
    /// </summary>
    private PlayerDragonData _dragon = new();
    /// <summary>
    /// SetProgress fills in the real values from the dragon, RefreshPreview the preview values from
    /// the chosen teachers. The second builds on RealLevel, so SetProgress has to have run for this
    /// dragon first.
    /// </summary>
    private DragonPreview _dragonPreviewInfo;
    /// <summary>
    /// Changed by SetOpen alone. It tells Setup to renew the strip and the preview too when the
    /// dragon is set up again in the middle of a choice.
    /// </summary>
    private bool _isPanelOpened;

    /// <summary>The strip's order stays while dragons are picked, so that no card moves away under the finger.</summary>
    private List<string> _order = [];

    /// <summary>The teachers that take the dragon as far as it can come today. They stand first.</summary>
    private Lesson? _proposal;

    private Action? _goToRequirement;

    /// <summary>
    /// Null for a dragon that can be trained, which also hides the _pupil line.
    /// </summary>
    private WayToGrow? _wayToPupil;

    /// <summary>Only when there is nobody to spare.</summary>
    private WayToGrow? _wayToSheep;

    /// <summary>To the sheep for the levels that the next star takes. None while somebody can teach them.</summary>
    private WayToGrow? _wayToLevels;

    /// <summary>Those that are chosen teach the dragon all that it can learn before its next star.</summary>
    private bool _isTaughtAll;

    /// <summary>Not even its ability would be any better for one more.</summary>
    private bool _needsNoMore;

    /// <summary>The key of the text that tells why the dragon can't learn yet. Without anybody to spare, it would be no use to choose.</summary>
    public string WhyNoTeacher => IsAnybodyFree ? "nur_no_teacher_yet" : Nobody;

    /// <summary>The only one of its kind, and who is needed for another's star, may go too, but nobody is asked to send them.</summary>
    public bool IsAnybodyFree => Player.Dragons.AllDragons.Any(other => other != Model.CurrentPlayerDragonData && !IsDragonLocked(other) && !IsLastOfItsKind(other) && !IsNeededForStar(other));

    /// <summary>
    /// True for a dragon at tier 2 with a third star ahead that isn't ready for it. One without its
    /// first star doesn't count, nor one with no star left to earn.
    /// </summary>
    private bool IsOnWayToStar => _dragon is { Tier: > 0, NextTier: >= 1, IsReadyToTrain: false };

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static NurturingModel Model => ApplicationFacade.GetModel<NurturingModel>();

    /// <summary>
    /// Builds a new list at each call by looking up every chosen uid among the player's dragons.
    /// Who has left the player must therefore be out of ConsumedDragons before this is read.
    /// </summary>
    private static List<PlayerDragonData> Teachers => Model.ConsumedDragons.ConvertAll(static chosen => Player.Dragons[chosen.DragonUid]);

    /// <summary>In percent, what a teacher of the pupil's colour teaches more than another.</summary>
    private static double SameColorBonus => Math.Round(100 * ((OrvaneConfig.LoadedConfig?.NurturingConfig ?? new()).SameColorXpCoefficient - 1));

    /// <summary>
    /// Empty without private arena data. IsLastDragonOfDefenseTeam then counts 0, so a dragon that
    /// is marked as a defender is refused and not let go.
    /// </summary>
    private static List<PlayerTeamData.Member> Defenders => Player.ArenaData.Private?.DefensiveTeam ?? [];

    public static Question AskAboutTeamMember(PlayerDragonData dragon) => AskToLetGo(dragon, "nur_ros_lock_team");

    /// <summary>Its card is shown, for the player may take it for another of its kind.</summary>
    public static Question AskToLetGo(PlayerDragonData dragon, string topic) => AskToLetGo(topic, keepKey: null, box => box.SingleCard.ShowPlayerDragon(dragon));

    public void RegisterEvents(BusConnections connections)
    {
        var events = ApplicationFacade.GetEventBus<NurturingEventBus>();
        connections.Connect(events.OpenSelection, OnOpenSelection);
        connections.Connect(events.CloseSelection, OnCloseSelection);
    }

    public void Setup(PlayerDragonData dragon)
    {
        // Comes before everything else, for IsOnWayToStar and the setters below read the field and
        // not the parameter.
        _dragon = dragon;
        var isDragon = dragon.Data!.Species.CanBeTrained();
        SetBasicInfo();
        _dragonParts.SetActiveAll(isDragon);
        _wayToPupil = isDragon ? null : WayToGrow.ToPupil();
        (_pupil.Active, _pupilText.Text) = (_wayToPupil != null, _wayToPupil?.Text ?? "");
        if (isDragon)
        {
            // Both ways are looked up before SetProgress and SetRankUpRequirements, which read
            // _wayToLevels. IsAnybodyFree leaves out the model's current dragon and not this
            // panel's field, so both have to mean the same dragon by now.
            _wayToSheep = IsAnybodyFree || !Lesson.AreSheepKnown ? null : WayToSheep.FindAny();
            // With int.MaxValue as the fish at hand, a lack of fish doesn't pass for a lack of
            // teachers. OnOpenSelection searches with the fish that the player really has.
            _wayToLevels = IsOnWayToStar && Lesson.AreSheepKnown && Lesson.Find(dragon, Lesson.FindTeachers(), int.MaxValue) == null ? WayToSheep.FindAny() : null;
            // Has to follow SetBasicInfo, because the ability's gem takes over the art that was
            // put into _gem there.
            SetDragon();
            SetProgress();
            SetRankUpRequirements();
        }

        if (_isPanelOpened)
        {
            // Teachers that have been released are still listed as chosen. They have to go before
            // RefreshPreview, which looks up each of them.
            Model.ConsumedDragons.RemoveAll(static chosen => !Player.Dragons.ContainsKey(chosen.DragonUid));
            _animator.SetBool(Open, true);
            RefreshPreview();
            // Sorts again only for somebody whom the strip doesn't know yet. With an order of a
            // and b, owning a and c sorts anew, while owning just a keeps the order and b is
            // skipped when the cards are drawn.
            if (Player.Dragons.AllDragonUids.Except(_order).Any(uid => uid != dragon.Uid))
            {
                SortSelection();
            }
            else
            {
                RefreshDragonSelection();
            }
        }
    }

    /// <summary>
    /// The counterpart of HideDragonSelection. The panel comes back closed, and for a trainable
    /// dragon OnCloseSelection puts its real progress in place of the preview.
    /// </summary>
    public void RevealDragonSelection()
    {
        _animator.SetBool(Hidden, false);
        OnCloseSelection();
    }

    /// <summary>Leaves the screen to the dragon.</summary>
    public void HideDragonSelection() => _animator.SetBool(Hidden, true);

    public void OnSortSelection()
    {
        _sortings.Step();
        SortSelection();
        _dragonSelection.ShowNewOrder();
    }

    /// <summary>Asks once about all teachers who would go for nothing. Unless they are to go all the same, they are no longer chosen.</summary>
    public Question AskAboutSpareTeachers()
    {
        // With nobody to spare the answer is an agreement and no popup is opened, so a caller can
        // treat both cases alike.
        var spare = ReleasePreview.FindSpareTeachers(_dragon, Teachers);
        return spare.Count == 0 ? Question.Agreed() : AskAboutSpare(spare).Otherwise(why =>
        {
            // Only a plain refusal takes them out of the choice; after any other hindrance it
            // stays as it was. Of four chosen with one to spare, a refusal leaves three.
            if (why == Hindrance.Declined)
            {
                Model.ConsumedDragons.RemoveAll(chosen => spare.Exists(teacher => teacher.Uid == chosen.DragonUid));
                RefreshPreview();
                RefreshDragonSelection();
            }
        });
    }

    public void OnRoleButton() => ApplicationFacade.GetEventBus<TooltipEventBus>().ShowRoleTooltip.Invoke(_dragon.Data!);

    /// <summary>What the ability does stands further down, where a newcomer doesn't look.</summary>
    public void OnAbilityButton() => DragonTooltips.Show(_dragon);

    public void OnWayToRequirement() => Go(_goToRequirement);

    public void OnWayToPupil() => Go(_wayToPupil?.Go);

    /// <summary>
    /// The label beside the arrow also shows advice and chances. A tap leads to the sheep only
    /// while the arrow is there, that is, while the text speaks of that way.
    /// </summary>
    public void OnWayToSheep() => Go(_teachersArrow.Active ? _wayToSheep?.Go : null);

    public void OnPowerButton() => Explain("nur_stat_power_note");

    public void OnAttackButton() => Explain("nur_stat_attack_note");

    public void OnDefenseButton() => Explain("nur_stat_defense_note");

    public void OnHealthButton() => Explain("nur_stat_health_note");

    public void Clear()
    {
        _dragonSelection.Clear();
        _biography.Clear();
        _requirements.HideAndReset();
    }

    private static Question AskAboutSpare(List<PlayerDragonData> teachers)
    {
        const string keep = "nur_spare_teacher_keep";
        // A single teacher is shown as a card, several as a roster with the strongest first. The
        // caller has dealt with an empty list before.
        return teachers is [var single]
            ? AskToLetGo("nur_spare_teacher", keep, box => box.SingleCard.ShowPlayerDragon(single))
            : AskToLetGo("nur_spare_teachers", keep, box => box.DefeatRedirectionRoster.Show(teachers
                .OrderByDescending(static teacher => teacher.GetPowerRating())
                .Select(static teacher => teacher.Uid)));
    }

    /// <param name="keepKey">The text of a button that keeps who is shown. None where closing the popup says enough.</param>
    private static Question AskToLetGo(string topic, string? keepKey, Action<InfoBoxComponentBlock> showLeaving)
    {
        // Calls ShowPopup at once, so it must not be called before the question is due. The topic
        // is the stem of two text keys: "nur_spare_teacher" needs both "nur_spare_teacher_title"
        // and "nur_spare_teacher_content".
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ConfirmationPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.MessageLocalizationKey) = (topic + "_title", topic + "_content");
        (popup.ButtonLocalizationKey, popup.DeclineLocalizationKey) = ("nur_release_btn", keepKey);
        (popup.ButtonColor, popup.ShowClose) = (Swatches.Buttons.GetNo(), true);
        // The info block belongs to the popup that is shown, so it can be filled no sooner than
        // here. It gets its content first and is shown after that.
        popup.OnShowCallback = shown =>
        {
            showLeaving(shown.InfoBlock);
            shown.InfoBlock.Show();
        };
        return popup.Question;
    }

    private void SetBasicInfo()
    {
        var kind = _dragon.Data!;
        (_nameHeader.Text, _species.Text) = (LocalizationUtils.GetDragonName(_dragon.Id), LocalizationUtils.GetDragonSpecies(kind.Species));
        _gem.Art = Sprites.Get($"icons/kind_{NurturingUtils.GetColorName(kind.ClassType)}");
        _stars.ShowWithActiveTiers(_dragon);
        // Without a BusySpot the time is 0. The cast to double keeps the part of a second that a
        // division of whole numbers would drop.
        _nestTime.SetTime((_dragon.BusySpot?.TimeLeft ?? 0) / (double)TimeModel.SecondsToMsLong, TimerComponent.JustGo);
        _biography.Show(_dragon);
    }

    private void SetDragon()
    {
        var kind = _dragon.Data!;
        _banner.Show(kind.ClassType);
        _power.SetValue(_dragon.GetPowerRating());
        _attack.SetValue(_dragon.Attack);
        _defense.SetValue(_dragon.Defense);
        _stamina.SetValue(_dragon.MaxHp);
        _roles.ResetState();
        _roles.ShowRoleInfo(kind, description: false);
        _ability.ResetState();
        // A dragon without its first star hides its ability's rank, and so does every other until
        // sheep are known. The gem takes the place of the rank, and a rank below 1 is handed on as
        // 1.
        var hidesRank = _dragon.Tier == 0 || !Lesson.AreSheepKnown;
        (_abilityGem.GameObject.Active, _abilityGem.Art) = (hidesRank, _gem.Art);
        _ability.Show(kind.GetAbility()!, Math.Max(_dragon.AbilityRank, 1), hidesRank, Swatches.DragonClasses.GetPalette(kind.ClassType), "", TurnRestriction.Player);
    }

    private void SetProgress()
    {
        // At the top means that lessons end here for now, either at the last level or because the
        // next star is due. Both sides test the tier, so a baby is never at the top.
        var (isBaby, isAtTop) = (_dragon.Tier == 0, _dragon.Tier > 0 && (_dragon.IsAtMaxLevel || _dragon.IsReadyToTrain));
        // The panel may show a dragon that hasn't joined the player yet. It then tells the trust
        // that is needed and gathered, and the level progress is hidden.
        var isOwned = Player.Dragons.ContainsKey(_dragon.Uid);
        _levelProgress.Active = isOwned;
        _levelTitle.Text = isOwned ? GetLocalizedValue("nur_stat_level") : Numbers.Fill(GetLocalizedValue("nur_joins_with_hearts"), _dragon.Data!.RequiredTrust);
        _trust.HideAndReset();
        if (!isOwned)
        {
            _trust.Show(_dragon.Data!, _dragon.TrustPoints);
        }

        var requirement = _dragon.Data!.GetXpRequirement(_dragon.Level);
        // A baby and a dragon at the top get the whole requirement as their experience, so with a
        // requirement of 500 they have 500 of 500, where another might have 120 of 500. Levels for
        // display come from FakeLevel, but the requirement is looked up by Level; the two must not
        // be mixed.
        _dragonPreviewInfo = new() { RealLevel = _dragon.FakeLevel, RealXpRequirement = requirement, RealCurrentXp = isAtTop || isBaby ? requirement : _dragon.ExpPoints };
        _experienceInfo.Text = isAtTop ? TellLimit()
            : isBaby ? NurturingUtils.TellFirstTraining(_dragon)
            : !Lesson.AreSheepKnown ? ""
            : NurturingUtils.TellNextLevels(_dragon, isWayTold: _wayToLevels != null);
        // Draws the bar from _dragonPreviewInfo, so it has to follow the assignment above.
        HideAllPreviews();
    }

    /// <summary>Where lessons end, a star leads on to further levels, as long as there is one to earn.</summary>
    private string TellLimit() => GetLocalizedValue(_dragon.NextTier >= 1 ? "nur_train_due" : "hatch_unlock_max_btn");

    private void SetRankUpRequirements()
    {
        var isGrown = _dragon.NextTier < 1;
        (_allStars.GameObject.Active, _requirementsTitle.Active) = (isGrown, !isGrown);
        _requirements.HideAndReset();
        if (!isGrown)
        {
            // A level is listed only for a dragon that has a star already. The first star shows
            // nothing but its costs.
            RewardComponentBlock.BaseReward[] level = _dragon.Tier > 0 ? [new RewardComponentBlock.LevelReward(_dragon.FakeNextTrainLevel, _dragon.FakeLevel)] : [];
            var costs = NurturingUtils.GetRequirements(_dragon, withPrice: true);
            _requirements.Show([.. level, .. costs], randomizedRewards: true);
            // Looks at the first scale that is short, even if several are. Where none is, Find
            // gives null, the pattern fails and there is no way to show.
            var wayToScales = costs.Find(IsMissingScale) is RewardComponentBlock.ResourceReward missing ? WayToScales.Find(_dragon.Data!.ClassType, missing.Type) : null;
            if (IsOnWayToStar && wayToScales is { LiesAhead: false })
            {
                // Nobody makes a detour for what is of no use yet.
                wayToScales = null;
            }

            // Missing levels go before missing scales. The text and the action have to be picked
            // in the same order, or a tap would lead elsewhere than the line says. Without either
            // way a general text stands here, and the arrow is hidden.
            _requirementsText.Text = _wayToLevels?.Text ?? wayToScales?.Text ?? GetLocalizedValue(_dragon.Tier > 0 ? "nur_leveling_training_reqs_subtitle" : "nur_leveling_first_star_subtitle");
            _goToRequirement = _wayToLevels?.Go ?? wayToScales?.Go;
            _requirementsArrow.Active = _goToRequirement != null;
        }
        else if (_dragon.IsAtMaxLevel)
        {
            _allStars.Text = GetLocalizedValue("nur_train_max_reach");
        }
        else
        {
            // No star is left, but levels are. They are counted from the level that belongs to the
            // current tier, not from the dragon's own: a MaxLevel of 40 and a train level of 30
            // give 10, however far the dragon has come since.
            _allStars.Text = Numbers.Fill(GetLocalizedValue("nur_train_levels_left"), _dragon.Data!.MaxLevel - DatabaseManager.Content.GetTrainLevel(_dragon.Tier));
        }
    }

    /// <summary>Nothing else that a star takes has to be explained to who sees it for the first time.</summary>
    private static bool IsMissingScale(RewardComponentBlock.BaseReward cost) =>
        cost is RewardComponentBlock.ResourceReward resource && resource.Type.IsScale() && resource.AvailableAmount < resource.Amount;

    private static void Go(Action? way)
    {
        // A tap at another time is dropped and not kept for later. A line without a way ends here
        // too, as a null action does nothing.
        if (ScreenGate.IsAtLeisure)
        {
            way?.Invoke();
        }
    }

    private static void Explain(string key) => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(GetLocalizedValue(key));

    private void OnOpenSelection()
    {
        SetOpen(true);
        var isInLesson = ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial();
        // The order of these steps matters. ChooseProposedSheep does nothing without a proposal,
        // RefreshPreview counts the sheep that it chose, and SortSelection puts the proposed
        // teachers first and draws cards that depend on the preview. In the basic tutorial nothing
        // is proposed, so nobody is chosen beforehand either.
        _proposal = isInLesson ? null : Lesson.Find(_dragon, Lesson.FindTeachers(), Player.GetResourceAmount(ResourceType.Fish));
        ChooseProposedSheep();
        _sortings.Adopt(isInLesson ? SortStrategy.Power : SortStrategy.Class);
        RefreshPreview();
        SortSelection();
    }

    /// <summary>Nobody misses them, and a tap takes one out again. Everybody else goes only when the player says so, and so do those of whom much would be lost.</summary>
    private void ChooseProposedSheep()
    {
        // The proposal only tells that some lesson is within reach; the sheep come from a search
        // of their own and may be others than those proposed. They are entered in the model
        // directly, without a DragonSelected event, and not at all if the lesson would be
        // wasteful.
        if (_proposal != null && Lesson.FindWithSheep(_dragon, Player.GetResourceAmount(ResourceType.Fish)) is { Teachers: var chosen } && !ReleasePreview.Of(_dragon, chosen).IsWasteful)
        {
            Model.ConsumedDragons.AddRange(chosen.Select(static teacher => new ConsumedDragonIds(teacher.Uid, teacher.Id)));
        }
    }

    private void OnCloseSelection()
    {
        SetOpen(false);
        // Puts the real progress back in place of the preview. A species that can't be trained has
        // none, and Setup skips it in the same way. The chosen dragons stay in the model.
        if (_dragon.Data is { } kind && kind.Species.CanBeTrained())
        {
            SetProgress();
        }
    }

    private void SetOpen(bool isOpen)
    {
        _isPanelOpened = isOpen;
        // The panel itself doesn't scroll while the strip is open, and its position is reset at
        // opening as well as at closing.
        _scroll.Vertical = !isOpen;
        _scroll.VerticalNormalizedPosition = 1;
        _animator.SetBool(Open, isOpen);
    }

    private void SortSelection()
    {
        // LINQ sorts stably, so the player's sorting survives among dragons of equal regret.
        // Without a proposal the first test is false for all, and regret leads. GetRegret tests
        // for what has to stay before anything else, so a locked sheep gets 4 and stands last,
        // though a free one gets 0.
        _order = [.. _sortings.Sort(Player.Dragons.AllDragons.Where(dragon => dragon.Uid != _dragon.Uid))
            .OrderByDescending(dragon => _proposal?.Teachers.Exists(teacher => teacher.Uid == dragon.Uid) == true)
            .ThenBy(GetRegret)
            .Select(static dragon => dragon.Uid)];
        RefreshDragonSelection();
        // Belongs to a new order alone. A pick goes through RefreshDragonSelection, which doesn't
        // ask for it.
        _dragonSelection.ResetScroll();
    }

    /// <summary>How much the player would miss it. What exists to teach comes first, then doubles, and last what has to stay.</summary>
    private int GetRegret(PlayerDragonData dragon) =>
        dragon.IsLocked || IsDragonLocked(dragon) || IsNeededForStar(dragon) ? 4
        : !dragon.Data!.Species.CanBeTrained() ? 0
        : IsDragonTrainedLocked(dragon) ? 3
        : Player.Dragons.GetAllCopiesCount(dragon) > 0 ? 1
        : 2;

    private void RefreshDragonSelection()
    {
        _dragonSelection.SetOnClickActions(OnValidateDragonSelected, DragonTooltips.Show);
        _dragonSelection.StartReplacingContent();
        // The order may still name dragons that have left since it was made, so they are sifted
        // out before the lookup. Reading them by uid gives each card the dragon as it is now.
        foreach (var entry in _dragonSelection.AddDragons(_order.Where(Player.Dragons.ContainsKey).Select(static uid => Player.Dragons[uid]), updateCount: false))
        {
            entry.OnButtonSet = OnDragonButtonSet;
        }

        _dragonSelection.StopReplacingContent();
    }

    private void OnDragonButtonSet(DragonSelection.ButtonData entry)
    {
        var (card, dragon) = (entry.Button!, entry.PlayerDragon!);
        card.ShowOwnedDragon(dragon);
        card.ShowTeams(dragon);
        // A chosen dragon keeps its normal look, as it can still be taken out. Dimming the others
        // is no refusal: OnValidateDragonSelected asks _needsNoMore, which also wants nothing left
        // to gain for the ability.
        if (Model.IsConsumed(dragon.Uid))
        {
            card.Checkmark.Show();
        }
        else if (_isTaughtAll)
        {
            card.ShowWithState(CardState.Inactive, dragon.Data);
        }

        // A dragon with a lock doesn't show its colour bonus, even if it has the pupil's class.
        // For the others SameColorBonus turns a coefficient of 1.25 into 25.
        if (IsDragonLocked(dragon))
        {
            card.LockIcon.Show();
        }
        else if (dragon.Data!.ClassType == _dragon.Data!.ClassType)
        {
            card.Bonus.Show(Numbers.Fill(GetLocalizedValue("nur_leveling_same_color"), Numbers.Percent(SameColorBonus)));
        }
    }

    private void OnValidateDragonSelected(string uid, DragonCardUI card)
    {
        var dragon = Player.Dragons[uid];
        // Taking a dragon out again needs no check and no question. For a new one, having nothing
        // left to teach is told before any reason that lies in the dragon itself.
        if (Model.IsConsumed(uid))
        {
            OnDragonSelected(uid, card);
        }
        else if ((_needsNoMore ? "nur_nothing_to_teach" : GetRefusal(dragon)) is { } refusal)
        {
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(GetLocalizedValue(refusal));
        }
        else
        {
            ValidateConfirmationChain(dragon, () => OnDragonSelected(uid, card));
        }
    }

    private static void ValidateConfirmationChain(PlayerDragonData dragon, Action final)
    {
        // At most one of the first three questions is asked, the first that fits, while those
        // about the teams are added to it. The last of its kind that is in both teams thus brings
        // three questions. They are added as functions because AskToLetGo calls up its popup as
        // soon as it runs.
        var chain = new ConfirmationChain(final);
        if (IsLastOfItsKind(dragon))
        {
            chain.Add(() => AskToLetGo(dragon, "nur_ros_lock_last"));
        }
        else if (IsNeededForStar(dragon))
        {
            chain.Add(() => AskToLetGo(dragon, "nur_ros_lock_needed"));
        }
        else if (IsDragonTrainedLocked(dragon))
        {
            chain.Add(() => AskToLetGo(dragon, "nur_ros_lock_trained"));
        }

        if (dragon.IsInTeam)
        {
            chain.Add(() => AskAboutTeamMember(dragon));
        }

        if (dragon.IsInDefenseTeam)
        {
            chain.Add(() => DefenseTeamReleasePopupHandler.Show([dragon]));
        }

        chain.Run();
    }

    private void OnDragonSelected(string uid, DragonCardUI card)
    {
        AudioPlayer.PlayOnce(_selectSound);
        // Serves for choosing and for taking out alike. The list of chosen dragons isn't changed
        // in this class here, so the event has to come before RefreshPreview, which reads it from
        // the model. The cards come last, because OnDragonButtonSet reads _isTaughtAll from that
        // preview.
        ApplicationFacade.GetEventBus<NurturingEventBus>().DragonSelected.Invoke(uid, card);
        RefreshPreview();
        RefreshDragonSelection();
    }

    /// <summary>The key of the text that tells why a dragon has to stay; none when it may go.</summary>
    private string? GetRefusal(PlayerDragonData dragon) =>
        !dragon.Data!.Species.CanBeTrained() ? null
        : !PlayerWillHaveEnoughDragons() ? "nur_ros_lock_not_enough_dragons_left"
        : IsDragonHigherRarity(dragon) ? "nur_leveling_rarity_block_floater"
        : IsDragonBreedingLocked(dragon) ? "nur_ros_lock_busy_title"
        : IsLastDragonOfDefenseTeam(dragon) ? "global_arena_release_last_defense_dragon"
        : null;

    /// <summary>Whether its card has a lock. That of a team's member can be opened.</summary>
    private bool IsDragonLocked(PlayerDragonData dragon) => !Model.IsConsumed(dragon.Uid) && (dragon.IsInTeam || GetRefusal(dragon) != null);

    /// <summary>
    /// Asks whether one more may go, hence the strict comparison. With 5 to keep, 7 trainable
    /// dragons and 1 chosen, 6 &gt; 5 lets another go; with 2 chosen, 5 &gt; 5 doesn't. The basic
    /// tutorial lifts the limit.
    /// </summary>
    private static bool PlayerWillHaveEnoughDragons() =>
        Player.Dragons.TrainableCount - Model.ConsumedTrainableDragons.Count() > ReleaseYield.DragonsToKeep || ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial();

    /// <summary>
    /// Compares the highest tiers that both can reach, not their present ones. A teacher with a
    /// MaxTier of 5 is refused to a pupil with 4, while an equal one may teach.
    /// </summary>
    private static bool IsDragonHigherRarity(PlayerDragonData dragon) => dragon.Data!.MaxTier > Model.CurrentPlayerDragonData!.Data!.MaxTier;

    private static bool IsDragonBreedingLocked(PlayerDragonData dragon) => !string.IsNullOrEmpty(dragon.BreedSpot);

    /// <summary>
    /// The dragon itself is among those counted, so fewer than 2 means that nobody else would be
    /// left. Of three defenders with two chosen, the third is refused.
    /// </summary>
    private static bool IsLastDragonOfDefenseTeam(PlayerDragonData dragon) => dragon.IsInDefenseTeam && Defenders.Count(static member => !Model.IsConsumed(member.Uid)) < 2;

    /// <summary>Whether the player has put work into it, or had luck to get it.</summary>
    private static bool IsDragonTrainedLocked(PlayerDragonData dragon) => dragon.Data!.IsTooGoodToTeach(dragon.Level);

    /// <summary>Those that are chosen already are as good as gone. In the first lessons the player does as he is told.</summary>
    private static bool IsLastOfItsKind(PlayerDragonData dragon) => dragon.Data!.Species.CanBeTrained()
        && !Player.Dragons.AllDragons.Any(other => other.Id == dragon.Id && other != dragon && !Model.IsConsumed(other.Uid))
        && !ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial();

    /// <summary>
    /// Counts the chosen as gone already, so the answer for one dragon can change with every pick.
    /// </summary>
    private static bool IsNeededForStar(PlayerDragonData dragon) => Player.Dragons.NeedsOthers(dragon.Id, isLeaving: static other => Model.IsConsumed(other.Uid));

    private void RefreshPreview()
    {
        var preview = ReleasePreview.Of(_dragon, Teachers);
        var (gain, walk, cost) = preview;
        var requirement = _dragon.Data!.GetXpRequirement(walk.Level);
        // walk.Level counts like Level, but the panel shows FakeLevel, so the levels gained are
        // added to the shown one. At Level 12, shown as 2, a walk to 14 gives 2 + 14 - 12 = 4. A
        // Level above MaxLevel counts as MaxLevel.
        _dragonPreviewInfo.PreviewLevel = _dragonPreviewInfo.RealLevel + walk.Level - Math.Min(_dragon.Level, _dragon.Data!.MaxLevel);
        (_dragonPreviewInfo.PreviewXpRequirement, _dragonPreviewInfo.PreviewCurrentXp) = (requirement, walk.IsAtLimit ? requirement : walk.Rest);
        var bringsLevel = _dragonPreviewInfo.LevelDifference > 0;
        // Being at the limit isn't enough: a dragon that stood there before the choice is taught
        // no level, and all the other cards would be dimmed while its ability can still gain.
        _isTaughtAll = walk.IsAtLimit && bringsLevel;
        _levelProgress.Active = true;
        _experience.SetExpPreviewSlider(_dragonPreviewInfo, isWasteful: _isTaughtAll && walk.Lost > 0);
        // A chance of 1 is certain, so more teachers can't improve it. Both halves are needed, as
        // a teacher may still be of use for either the level or the ability.
        _needsNoMore = walk.IsAtLimit && (_dragon.IsAtMaxAbilityRank || gain.Chance >= 1);
        // The loss has to be tested before the limit: _isTaughtAll implies that the limit is
        // reached, so in the other order the loss would never be told.
        _experienceInfo.Text = _isTaughtAll && walk.Lost > 0 ? Numbers.Fill(GetLocalizedValue("nur_leveling_xp_lost"), walk.Lost)
            : walk.IsAtLimit ? TellLimit()
            : Teachers.Count == 0 && _proposal is { } lesson ? NurturingUtils.TellLevelInReach(_dragon, lesson)
            : bringsLevel ? ""
            : NurturingUtils.TellProgress(_dragonPreviewInfo.PreviewLevel + 1);
        ShowGains(walk.Level, preview.GetPowerGain(_dragon));
        ShowChance(gain.Chance);
        var navigation = ApplicationFacade.GetEventBus<NavigationEventBus>();
        // Below a cost of 1 the button names the lesson and can't be pressed. Otherwise a new
        // level is named first, then mere experience, and the ability only once the level is at
        // its limit.
        navigation.SetContextualButtonText.Invoke(cost < 1 ? NurturingUtils.GetLessonText(_dragon)
            : Numbers.Fill(GetLocalizedValue(
                bringsLevel ? "nur_leveling_fish_cost_btn"
                : !walk.IsAtLimit ? "nur_leveling_experience_btn"
                : gain.Chance < 1 ? "nur_leveling_try_btn"
                : "nur_leveling_ability_cost_btn"), cost));
        navigation.SetContextualButtonAsInteractable.Invoke(cost > 0);
    }

    private void HideAllPreviews()
    {
        _dragonPreviewInfo.Reset();
        _experience.SetExpSlider(_dragonPreviewInfo);
        ShowGains(_dragon.Level, power: 0);
    }

    private void ShowGains(int level, int power)
    {
        // The tier stays as it is, so the three stats below differ by the level alone: an attack
        // of 100 that would be 130 at the new level shows +30. They appear only with a higher
        // level, while power has a condition of its own.
        var (kind, tier, isHigher) = (_dragon.Data!, _dragon.Tier, _dragonPreviewInfo.LevelDifference > 0);
        _power.SetPreviewVisible(power > 0);
        _power.SetPreview(power, GainFormat);
        Show(_attack, kind.GetAttack(level, tier) - _dragon.Attack);
        Show(_defense, kind.GetDefense(level, tier) - _dragon.Defense);
        Show(_stamina, kind.GetHp(level, tier) - _dragon.MaxHp);
        if (isHigher)
        {
            // Runs at every refresh that still shows a higher level, so also when a teacher is
            // taken out and the rest bring one.
            _animator.SetTrigger(StatsBounce);
        }

        void Show(DragonStatUI stat, int gain)
        {
            stat.SetPreviewVisible(isHigher);
            stat.SetPreview(gain, GainFormat);
        }
    }

    private void ShowChance(double chance)
    {
        var (chosen, most) = (Model.ConsumedDragons.Count, OrvaneConfig.LoadedConfig?.NurturingConfig?.ReleasingDragonsMaxCount);
        _selectedCount.GameObject.Active = chosen > 0;
        _selectedCount.Text = Numbers.Fill(GetLocalizedValue("nur_leveling_selected_dragons_subtitle"), chosen, most);
        _abilityUpIcon.Color = Swatches.DragonClasses.GetAbilityIcon(_dragon.Data!.ClassType);
        _abilityUpLevel.Text = Numbers.Write(_dragon.AbilityRank);
        // Set before the icon and the text, which both read it. The way to the sheep shows only
        // while nobody is chosen and gives place to the chance after that.
        _teachersArrow.Active = chosen < 1 && _wayToSheep != null;
        _abilityUpIcon.GameObject.Active = !_teachersArrow.Active && chance > 0;
        _abilityUpChance.Align = _abilityUpIcon.GameObject.Active ? TextAlign.Left : TextAlign.Center;
        // The first case that fits is told. The chance is capped at 1 and rounded, so 0.256 reads
        // 26 and 1.3 reads 100.
        _abilityUpChance.Text = _teachersArrow.Active ? _wayToSheep!.Text
            : chance <= 0 ? TellWhomToChoose()
            : _dragon.IsAtMaxAbilityRank ? GetLocalizedValue("nur_leveling_ability_max")
            : Numbers.Fill(GetLocalizedValue("nur_leveling_ability_chance_subtitle"), $"<color=#63F559>{Math.Round(100 * Math.Min(chance, 1))}") + "</color>";
        if (chance > 0 && _proposal != null)
        {
            // The player hasn't read it before, where sheep were chosen already.
            _abilityUpChance.Text += $"\n{TellFarewell(Teachers)}";
        }
    }

    /// <summary>Where much of what they teach is lost, the player may rather wait for smaller sheep.</summary>
    private string TellWhomToChoose()
    {
        if (_proposal is not { } lesson)
        {
            return GetLocalizedValue("nur_leveling_choose");
        }

        // Works out the proposed lesson, not the choice, since this text is for a player whose
        // choice brings no chance yet.
        var preview = ReleasePreview.Of(_dragon, lesson.Teachers);
        // The level is turned into the shown count as in RefreshPreview: a dragon at Level 12,
        // shown as 2, with a lesson up to 15 is promised 5.
        var advice = Numbers.Fill(
            GetLocalizedValue(lesson.Teachers switch
            {
                [var single] => single.Data!.Species.CanBeTrained() ? "nur_leveling_choose_first" : "nur_leveling_choose_first_sheep",
                _ => "nur_leveling_choose_some",
            }),
            _dragon.FakeLevel + lesson.Level - _dragon.Level,
            lesson.Teachers.Count);
        // A wasteful lesson tells what would be lost in place of the farewell, so there are two
        // lines in either case.
        var warning = preview.IsWasteful
            ? Numbers.Fill(GetLocalizedValue("nur_leveling_choose_lost"), preview.Walk.Lost)
            : TellFarewell(lesson.Teachers);
        return $"{advice}\n{warning}";
    }

    /// <summary>
    /// A single trainable dragon among them decides the text, however many sheep go along. Sheep by
    /// themselves are told apart as one or several.
    /// </summary>
    private static string TellFarewell(List<PlayerDragonData> teachers) => GetLocalizedValue(
        teachers.Exists(static teacher => teacher.Data!.Species.CanBeTrained()) ? "nur_leveling_choose_farewell"
        : teachers.Count == 1 ? "nur_leveling_choose_farewell_sheep"
        : "nur_leveling_choose_farewell_flock");
}
