/*
 * Draws one tier as complete, locked or in progress. Setup clears the old look, stores quest and
 * tier, and shows the seal if all battles are won; otherwise it looks up the next battle with its
 * economy and fills the button, the markers, the reward and the promised dragon from them. _next
 * is set only for a tier with a battle to come, and a press on the button acts on it by raising an
 * event. A dragon card is borrowed from the pool, so Clear and OnDestroyed give it back.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Localization = Social.Localization;

namespace Kelvar;

/// <summary>One tier of a quest line: what its next battle gives and costs, and how many there are; or the seal that all are won.</summary>
public sealed partial class TieredQuestTierPanel : Component
{
    /// <summary>
    /// Only grows. Markers that a smaller tier doesn't need are hidden and kept for later.
    /// </summary>
    private readonly List<TieredQuestCompletion> _stones = [];

    [Authored] private Label _title;
    [Authored] private GameObject _lockedLook;
    [Authored] private GameObject _completedLook;
    [Authored] private AnimationPlayer _seal;

    [Authored] private RewardIconUI _rewardIcon;
    [Authored] private RectTransform _dragonCardContainer;
    [Authored] private RectTransform _trustCardContainer;
    [Authored] private Label _trustText;

    /// <summary>The dragon that a later battle of the tier brings, at the end of the stones that lead to it, where the quest's own dragon is out of reach.</summary>
    [Authored] private RewardIconUI _promise;

    /// <summary>Lets the number of the battle jump.</summary>
    [Authored] private AnimationPlayer _growth;

    /// <summary>The word below the number, for a picture doesn't tell what it is.</summary>
    [Authored] private GameObject _experience;

    /// <summary>Lies at the corner of another reward that a sheep comes with, for some come for nothing else.</summary>
    [Authored] private GameObject _sheep;
    [Authored] private Material _greyMaterial;
    [Authored] private RectTransform _markers;
    [Authored] private Label _battle;
    [Authored] private RectTransform _completionContainer;
    [Authored] private TieredQuestCompletion _completionTemplate;
    [Authored] private Button _button;
    [Authored] private Button _suggestedButton;

    private TieredQuestState _quest = new();
    private TieredQuestTierState _tier = new();
    private TieredQuestCompletionInfo? _next;
    /// <summary>
    /// Written when a locked tier is set up, and read by the tap on the lock and by the text of the
    /// markers.
    /// </summary>
    private string _wayToOpen = "";
    private string _meaningOfMarkers = "";
    private DragonData? _sheepKind;
    private DragonCardUI? _dragonCard;

    /// <summary>The one that is shown; none while the tier is locked or complete.</summary>
    public Button? BattleButton => _button.GameObject.Active ? _button : _suggestedButton.GameObject.Active ? _suggestedButton : null;

    private static TieredQuestsModel Quests => ApplicationFacade.GetModel<TieredQuestsModel>();

    /// <summary>The battles of members stay unseen until membership can be had.</summary>
    private static bool ShowsCrowns => ApplicationFacade.GetModel<PlayerModel>().IsFeatureOpen(Feature.Subscription);

    /// <param name="isSuggested">Whether its button stands out.</param>
    public void Setup(TieredQuestState tieredQuestState, TieredQuestTierState tierState, TieredQuestData tieredQuestData, bool isSuggested)
    {
        Clear();
        (_quest, _tier) = (tieredQuestState, tierState);
        _title.Text = GetTitle(tieredQuestData, tierState.TierId);
        if (IsTierCompleted())
        {
            SetupCompleted();
        }
        else if (tierState.GetNextCompletion() is { } next && TieredQuestsDatabase.Get().GetTieredQuestEconomyDataByGuid(next.EconomyGuid) is { } economy
            && (_next = tieredQuestData.GetCompletionInfo(tierState.TierId, next.CompletionId)) != null)
        {
            // Needs the next battle, its economy and its static data. If one of them is missing,
            // the tier shows no more than its title.
            SetupInProgress(tieredQuestData, _next, economy, isSuggested);
        }
    }

    public void Clear()
    {
        // Without a next battle a press on the button leads nowhere.
        _next = null;
        HideEverything();
        _rewardIcon.ResetImage();
        _rewardIcon.Clear();
        _promise.ResetImage();
        _promise.Clear();
        DragonCardPool.GiveBack(ref _dragonCard);
    }

    public void OnButtonPressed()
    {
        // The tap is counted before the checks, so also when nothing follows from it.
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().HudClick.Invoke(AnalyticsUtil.GetTieredQuestName(_quest, _tier));
        // The time is looked at again here, because the panel may have stayed open beyond the end
        // of the quest.
        if (_next == null || Quests.GetTimeLeft(_quest) <= 0)
        {
            return;
        }

        // A members' battle offers membership to whoever has none, in place of the battle.
        if (_next.IsVip && !ShopUtil.IsMember)
        {
            ApplicationFacade.GetEventBus<SubscriptionEventBus>().ShowSubscriptionPopup.Invoke(SubscriptionPurchaseEntryPoint.TieredQuests, null);
        }
        else
        {
            ApplicationFacade.GetEventBus<TieredQuestsEventBus>().GoToQuestBattle.Invoke(_quest, _tier.TierId, _next.CompletionNumber);
        }
    }

    public void OnLockPressed() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowAbove(_lockedLook.Transform, _wayToOpen);

    public void OnMarkersPressed() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowAbove(_markers, _meaningOfMarkers);

    /// <summary>
    /// The sheep is active only when a kind was found for it, so the tap can rely on one.
    /// </summary>
    public void TellAboutSheep() => DragonTooltips.Show(_sheepKind!);

    /// <summary>
    /// The card lies inside this panel and would be destroyed with it instead of returning to the
    /// pool.
    /// </summary>
    protected override void OnDestroyed() => DragonCardPool.GiveBack(ref _dragonCard);

    /// <summary>
    /// Each Setup starts from here, so its branches only have to turn on what they need.
    /// </summary>
    private void HideEverything()
    {
        _lockedLook.Active = _completedLook.Active = _button.GameObject.Active = _suggestedButton.GameObject.Active = false;
        _promise.GameObject.Active = _rewardIcon.GameObject.Active = _trustText.GameObject.Active = _experience.Active = _sheep.Active = _markers.GameObject.Active = false;
    }

    /// <summary>
    /// Compares the wins with the number of battles, so 3 of 3 is complete, and so is a tier
    /// without battles, with 0 of 0.
    /// </summary>
    private bool IsTierCompleted() => _tier.CompletionCount >= _tier.CompletionStates.Count;

    /// <summary>
    /// An unknown tier gets an empty title. Lines other than events name the difficulty. Events use
    /// a title of the tier's own if there is one, and otherwise its place counted from 1, so index
    /// 1 becomes battle 2.
    /// </summary>
    public static string GetTitle(TieredQuestData quest, string tierId)
    {
        var index = quest.QuestTierInfoList?.FindIndex(info => info.TierId == tierId) ?? -1;
        var ownKey = $"{quest.Id}_{tierId}_title";
        return index < 0 ? ""
            : quest.QuestType != TieredQuestType.Event ? Localization.Get($"global_quest_tier1_difficulty_{quest.QuestTierInfoList![index].Difficulty}".ToLowerInvariant())
            : LocalizationManager.ContainsKey(ownKey) ? Localization.Get(ownKey)
            : Localization.Format("global_quest_battle", index + 1);
    }

    /// <summary>The seal is stamped on the tier that was played last.</summary>
    private void SetupCompleted()
    {
        _completedLook.Active = true;
        if (Quests.CurrentQuestSetup is { } last && (last.QuestId, last.TierId) == (_quest.QuestId, _tier.TierId))
        {
            _seal.Play();
        }
        else
        {
            // A tier that was completed earlier shows the finished seal without the stamping.
            _seal.SkipToEnd();
        }
    }

    private void SetupInProgress(TieredQuestData quest, TieredQuestCompletionInfo next, TieredQuestEconomyData economy, bool isSuggested)
    {
        var isLocked = _lockedLook.Active = Quests.IsTierLocked(_quest, _tier);
        // A locked tier must have another before it, since that one's name is looked up at the
        // index below.
        if (isLocked)
        {
            // In an event the first victory is enough, and elsewhere nobody waits for the battles of members.
            var before = _quest.TierStates[_quest.TierStates.IndexOf(_tier) - 1].TierId;
            // Crowns are mentioned only when they can be seen and the tier before really has a
            // battle for members.
            var hasCrown = ShowsCrowns && quest.QuestTierInfoList?.Find(tier => tier.TierId == before)?.TieredQuestCompletionInfoList?.Exists(static battle => battle.IsVip) == true;
            _wayToOpen = Localization.Format(
                quest.QuestType == TieredQuestType.Event ? "quest_tier_locked" : hasCrown ? "quest_tier_locked_but_crown" : "quest_tier_locked_all",
                GetTitle(quest, before));
        }

        SetupButton(isSuggested ? _suggestedButton : _button, isLocked, economy.EnergyCost);
        // Comes after the text for the lock, which it puts among the meanings of the markers.
        SetupCompletion(quest, isLocked);
        SetupReward(Quests.GetRewardForCompletion(next), isLocked);
        SetupPromise(quest);
        // True when the battle played last is the newest win: after winning battle 2 the count is
        // 2 and the number jumps. A lost battle 3 doesn't match that count.
        if (Quests.CurrentQuestSetup is { } last && (last.QuestId, last.TierId, last.CompletionId) == (_quest.QuestId, _tier.TierId, _tier.CompletionCount))
        {
            _growth.Play();
        }
    }

    private static void SetupButton(Button button, bool isTierLocked, int energyCost)
    {
        button.GameObject.Active = !isTierLocked;
        // Either button must have a label on it or below it. Inactive ones are searched too,
        // because the button of a locked tier has just been hidden.
        button.GetComponentInChildren<Label>(includeInactive: true)!.Text = Localization.Format("global_quest_battle_btn", energyCost);
    }

    /// <summary>
    /// Battles without static data are left out, and those of members too while crowns are unseen,
    /// so there may be fewer markers than states.
    /// </summary>
    private void SetupCompletion(TieredQuestData quest, bool isLocked)
    {
        var battles = _tier.CompletionStates.Select(state => quest.GetCompletionInfo(_tier.TierId, state.CompletionId))
            .OfType<TieredQuestCompletionInfo>().Where(info => ShowsCrowns || !info.IsVip).ToList();
        while (_stones.Count < battles.Count)
        {
            _stones.Add(_completionTemplate.Instantiate(_completionContainer));
        }

        // All are hidden first, and Setup shows again those that are paired with a battle.
        _stones.ForEach(static marker => marker.GameObject.Active = false);
        foreach (var (info, marker) in battles.Zip(_stones))
        {
            // The numbers count from 1, so with 2 wins the battles 1 and 2 are filled.
            marker.Setup(info.IsVip, info.CompletionNumber <= _tier.CompletionCount, info.HasChallenge, isNext: info == _next && !isLocked);
        }

        // A gift that has been won already needs no explanation.
        var hasGift = battles.Exists(info => info.HasChallenge && info.CompletionNumber > _tier.CompletionCount);
        var rule = TeamRule.Tell(BattleDatabase.Get().GetTeamRestrictionDataByName(Quests.GetQuestSetupWrapper(_quest, _tier.TierId, _next!.CompletionNumber)?.BattleData.TeamRestrictionId));
        string?[] meanings =
        [
            rule,
            isLocked ? _wayToOpen : Localization.Get("quest_markers"),
            hasGift ? Localization.Get("quest_markers_gift") : null,
            battles.Exists(static info => info.IsVip) ? Localization.Get("quest_markers_crown") : null,
        ];
        // Drops the meanings that are null, so they leave no empty rows.
        _meaningOfMarkers = string.Join('\n', meanings.OfType<string>());
        // The next battle's number can exceed the count when members' battles are unseen: number 4
        // with 3 markers reads as 4 of 4.
        _battle.Text = Localization.Format("global_quest_battle", Numbers.OutOf(_next.CompletionNumber, Math.Max(_next.CompletionNumber, battles.Count)));
        _markers.GameObject.Active = _tier.CompletionStates.Count > 1;
        _battle.GameObject.Active = !isLocked;
    }

    private void SetupReward(TierReward? reward, bool isTierLocked)
    {
        // Dragons and hearts are shown on a card, and hearts have a place and a text of their own.
        // Other rewards go to the icon.
        if (reward?.Dragon is { } kind && reward.RewardTypeData.RewardType is RewardType.Dragon or RewardType.Trust)
        {
            var amount = Numbers.Write(reward.MaxAmount);
            _trustText.GameObject.Active = reward.RewardTypeData.RewardType == RewardType.Trust;
            _trustText.Text = $"<sprite=24>+{amount}";
            // Borrowed until the next Clear, which has to come before another card is taken.
            _dragonCard = ApplicationFacade.GetResource<DragonCardPool>().Get();
            if (_trustText.GameObject.Active)
            {
                _dragonCard.PlaceUnder(_trustCardContainer);
                _dragonCard.ShowDragonTrust(kind, $"+{amount}", useLootVariant: false);
                _dragonCard.Power.Hide();
            }
            else
            {
                _dragonCard.PlaceUnder(_dragonCardContainer);
                _dragonCard.ShowMaxedDragon(kind);
            }

            _dragonCard.SetRequiredDragonActive(isTierLocked);
            _dragonCard.GetOrCreateInspector().ReadyInspection(kind, DragonTooltips.ShowMaxedWithCard);
        }
        else if (reward != null)
        {
            reward.ShowOn(_rewardIcon);
            _experience.Active = reward.RewardEntity.GetComponent<ResourceRewardData>()?.ResourceType == ResourceType.Xp;
            // Set in both cases, as the icon is used again and may have been grey for the tier
            // before.
            _rewardIcon.SetupRewardImageMaterial(isTierLocked ? _greyMaterial : null);
            _sheepKind = Quests.FindSheepBeside(_next!);
            _sheep.Active = _sheepKind != null && !isTierLocked;
        }
    }

    /// <summary>Whoever plays a tier for the dragon of its last battle sees it from the first on. Beside the hearts of another it would be a riddle.</summary>
    private void SetupPromise(TieredQuestData quest)
    {
        // Skips the battles already won: with 2 wins of 5 it looks from the third on.
        var battle = _tier.CompletionStates[_tier.CompletionCount..].Select(state => quest.GetCompletionInfo(_tier.TierId, state.CompletionId))
            .FirstOrDefault(static info => info != null && Quests.BringsDragon(info));
        // Nothing is promised if no dragon comes, if the next battle brings it and its reward is
        // shown already, or while the quest's own dragon can still be reached.
        if (battle == null || battle == _next || !Quests.IsTooLateForDragonOf(_quest.QuestId))
        {
            return;
        }

        _promise.GameObject.Active = true;
        _promise.SetupUI(new RewardIconUI.Payload(Quests.GetRewardForCompletion(battle)!.RewardEntity, 1, 1) { Inspectable = true });
        _promise.SetupText("");
    }
}
