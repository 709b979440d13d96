/*
 * Draws one quest line from its state and its static data. Setup clears the old content, stores
 * the new state, and then fills either the pages of tiers or, for an event that has not been
 * started, the invitation with its prize. The foot and the height come last, because they depend
 * on which parts are shown. RefreshTieredQuest runs Setup again when the progress differs. The
 * buttons raise events or open popups and leave the state itself alone.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Localization = Social.Localization;

namespace Kelvar;

/// <summary>One quest line: its banner, and below it its tiers, three to a page, or the button that starts it.</summary>
public sealed partial class TieredQuestPanel : Component
{
    /// <summary>
    /// Must equal the number of tier panels in the page template, because SetPageCount drops this
    /// many from _tiers for each page it removes.
    /// </summary>
    private const int TiersPerPage = 3;
    private const string RenewAnimName = "Renew";

    /// <summary>The frame lifts the dots above the middle of their row.</summary>
    private const float FootMargin = 20;

    /// <summary>
    /// Grows and shrinks together with _tiers: page 0 owns the tiers 0 to 2, page 1 the tiers 3 to
    /// 5.
    /// </summary>
    private readonly List<(RectTransform Page, PageDot Dot)> _pages = [];
    private readonly List<TieredQuestTierPanel> _tiers = [];

    /// <summary>What is seen only on the panel of an event.</summary>
    [Authored] private GameObject[] _eventLook = [];
    [Authored] private Picture _background;
    [Authored] private DragonFigure _featuredDragon;
    [Authored] private GameObject _newTag;
    [Authored] private Label _dayText;
    [Authored] private Label _title;

    /// <summary>Why one goes there.</summary>
    [Authored] private Label _story;

    /// <summary>How an event's dragon is won, beside the button that starts it.</summary>
    [Authored] private Label _call;
    [Authored] private TimerComponent _timer;

    /// <summary>The countdown's heights: alone, and above the bar of trust.</summary>
    [Authored] private float _timerHeight;
    [Authored] private float _raisedTimerHeight;
    [Authored] private GameObject _infoButton;
    [Authored] private ProgressComponent _trustBar;
    [Authored] private Label _trustText;
    [Authored] private GameObject _invitation;

    /// <summary>What the button that starts it leads to, and what must be done for that.</summary>
    [Authored] private TieredQuestReward _prize;
    [Authored] private Label _wayToPrize;
    [Authored] private PageView _tierList;
    [Authored] private RectTransform _pageTemplate;
    [Authored] private PageDot _dotTemplate;
    [Authored] private RectTransform _dots;
    [Authored] private GameObject _resetButton;
    [Authored] private Label _resetText;
    [Authored] private TimerComponent _resetTimer;

    /// <summary>The panel's height without any foot, and what the dots and the reset below them add to it.</summary>
    [Authored] private float _plainHeight;
    [Authored] private float _dotsHeight;
    [Authored] private float _resetHeight;

    [Authored, AnimationNeeds(States = [RenewAnimName])]
    private AnimationPlayer _animation;

    /// <summary>
    /// Blank until the first Setup, so the properties that read it need no check for null.
    /// </summary>
    private TieredQuestState _tieredQuestState = new();
    private bool _isFirst;
    /// <summary>
    /// The path that was asked for last, kept so that a refresh of the same line doesn't load its
    /// picture again.
    /// </summary>
    private string _backgroundPath = "";

    public string QuestId => _tieredQuestState.QuestId;

    public long EndTimestamp => _tieredQuestState.EndTimestamp;

    private static TieredQuestsModel Quests => ApplicationFacade.GetModel<TieredQuestsModel>();

    private static TieredQuestsEventBus Events => ApplicationFacade.GetEventBus<TieredQuestsEventBus>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>
    /// Null when the model knows no event for this id. The callers then use the line's own data, or
    /// leave out what belongs to events.
    /// </summary>
    private TieredQuestBrimloObjectV2? EventRules => Quests.GetBrimloTieredQuestEventById(QuestId)?.TieredQuest;

    private bool IsTooLateForAll => Quests.IsTooLateForDragonOf(QuestId);

    /// <summary>Whether the player has won every battle of the event, and no new ones come.</summary>
    private bool IsOver => _tieredQuestState.Started && !Quests.HasBattleLeft(_tieredQuestState) && EventRules is not { EnableReset: true };

    private bool IsScaleQuest => (TieredQuestType)_tieredQuestState.QuestType == TieredQuestType.Scales;

    /// <param name="isFirst">The next battle of the first panel stands out.</param>
    public void Setup(TieredQuestState questState, bool isFirst)
    {
        // Panels are set up again and again, so the timers and cards of the last content go before
        // the new state is stored.
        Clear();
        (_tieredQuestState, _isFirst) = (questState, isFirst);
        if (TieredQuestsDatabase.Get().GetTieredQuestById(QuestId) is not { } data)
        {
            // Without static data there is nothing to draw. The state is already stored, so
            // QuestId and EndTimestamp still answer for it.
            GameObject.Active = false;
            return;
        }

        var isStarted = IsQuestStarted(data);
        // EventRules goes by QuestId, so this must follow the storing of the state. Null means
        // that no dragon is featured, and the trust bar and the figure are hidden.
        var featured = DragonDatabase.Get().GetDragonById(EventRules?.DragonId);
        Array.ForEach(_eventLook, part => part.Active = data.QuestType == TieredQuestType.Event);
        (_newTag.Active, _infoButton.Active) = (Quests.IsQuestNew(questState), IsScaleQuest || featured != null);
        SetupTitle(data, featured);
        SetupTimer(data, isRaised: featured != null);
        SetupBackground(data);
        SetProgressTrust(featured);
        (_invitation.Active, _tierList.GameObject.Active) = (!isStarted, isStarted);
        if (isStarted)
        {
            SetupTiers(data);
        }
        else
        {
            ShowPrize(data);
        }

        // SetupTiers has just set the number of pages. A line that isn't started may still have
        // the pages of an earlier Setup, so their count alone is not enough.
        _dots.GameObject.Active = isStarted && _pages.Count > 1;
        // Comes last, because the reset and the height depend on whether the list of tiers and the
        // dots are active.
        SetButtonAndTimer();
    }

    /// <summary>
    /// Leaves the pages and the state in place, so that the next Setup can use the pages again.
    /// </summary>
    public void Clear()
    {
        _tiers.ForEach(static tier => tier.Clear());
        _timer.Clear();
        _resetTimer.Clear();
        _prize.Clear();
    }

    /// <summary>Shows it when the line has been started, or has begun anew. The player may have been in the shop for that meanwhile.</summary>
    public void RefreshTieredQuest()
    {
        // A start changes the flag and a reset lowers the number of wins, so comparing these two
        // finds both. An equal pair leaves the panel and its page untouched.
        if (Quests.GetTieredQuestStateById(QuestId) is { } changed && ProgressOf(changed) != ProgressOf(_tieredQuestState))
        {
            Setup(changed, _isFirst);
            _animation.Play(RenewAnimName);
        }
    }

    /// <summary>It falls by the hour.</summary>
    public void RefreshResetPrice() => _resetText.Text = Quests.GetQuestEventResetCost(_tieredQuestState) is > 0 and var cost
        ? Localization.Format("global_quests_trust_restart_button", cost)
        : Localization.Get("global_quests_trust_restart_button_free");

    public void OnStartButtonPressed() => Events.StartQuest.Invoke(QuestId);

    public void OnResetButtonPressed()
    {
        // Held in a local, so that the answer resets the quest the player was asked about, even if
        // the panel has been set up with another state meanwhile.
        var quest = _tieredQuestState;
        Navigation.ShowPopup<ConfirmationPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.Illustration) = ("popup_refresh_title", "icons/quests");
        popup.MessageLocalizationKey = "popup_refresh_description";
        // Written once, when the popup opens. The event carries only the quest and not this price.
        var price = Quests.GetQuestEventResetCost(quest) is > 0 and var cost
            ? FontUtil.GetFontIconStringFromResourceType(ResourceType.Rune) + Numbers.Write(cost)
            : Localization.Get("market_free_banner");
        popup.ButtonText = $"{Localization.Get("popup_refresh_button")}<br>{price}";
        popup.ShowClose = true;
        popup.Question.Then(() => Events.ResetEventProgress.Invoke(quest));
    }

    public void OnInfoButtonPressed()
    {
        // A scale line explains its days and an event its dragon. A line with neither does nothing
        // here.
        if (IsScaleQuest)
        {
            Navigation.ShowPopup<ScaleQuestInfoPopupHandler>(out var popup);
            (popup.TitleLocalizationKey, popup.MessageLocalizationKey) = ("global_quests_rewards_calendar_title", "global_quests_rewards_calendar_content");
            popup.QuestScaleType = OrvaneConfig.GetQuestRewardTypeForScaleQuest(QuestId);
        }
        else if (EventRules?.DragonId is { } dragonId)
        {
            QuestEventInfoPopupHandler.Show(dragonId);
        }
    }

    /// <summary>
    /// GoToCurrentPage calls this too, so that the dots are right before anybody turns a page.
    /// </summary>
    public void OnPageChanged(int index)
    {
        foreach (var (at, (_, dot)) in _pages.Index())
        {
            dot.SetFilledImageVisibility(at == index);
        }
    }

    /// <summary>
    /// A started line with 3 wins in one tier and 1 in another gives (true, 4).
    /// </summary>
    private static (bool IsStarted, int Won) ProgressOf(TieredQuestState line) => (line.Started, line.TierStates.Sum(static tier => tier.CompletionCount));

    /// <summary>Only events are started by the player.</summary>
    private bool IsQuestStarted(TieredQuestData data) => data.QuestType != TieredQuestType.Event || _tieredQuestState.Started;

    /// <param name="isRaised">Whether the bar of trust lies below it.</param>
    private void SetupTimer(TieredQuestData data, bool isRaised)
    {
        var text = data.QuestType == TieredQuestType.Resources ? "quest_starts_over_in" : "global_quests_trust_ends_timer";
        // The factor turns the model's time into the seconds that the timer takes.
        _timer.SetTime(Quests.GetTimeLeft(_tieredQuestState) * TimeModel.MsToSeconds, TimerComponent.JustGo, Localization.Get(text));
        _timer.Transform.AnchoredPosition = _timer.Transform.AnchoredPosition with { Y = isRaised ? _raisedTimerHeight : _timerHeight };
    }

    /// <param name="featured">The dragon whose trust the line wins; none for most.</param>
    private void SetProgressTrust(DragonData? featured)
    {
        _trustBar.GameObject.Active = _featuredDragon.GameObject.Active = featured != null;
        if (featured != null)
        {
            var points = ApplicationFacade.GetModel<PlayerModel>().GetTrustPoints(featured.Id!);
            _trustText.Text = Localization.Format("quest_hearts", Numbers.OutOf(points, featured.RequiredTrust));
            // The cast keeps the fraction, so 30 of 120 hearts give 0.25, and the lower bound of 1
            // avoids a division by zero for a dragon that needs none.
            _trustBar.SetProgress((float)points / Math.Max(featured.RequiredTrust, 1));
            _featuredDragon.Show(featured, tier: 2);
        }
    }

    /// <summary>The day in the title of a scale line has a row of its own.</summary>
    private void SetupTitle(TieredQuestData data, DragonData? featured)
    {
        var title = Quests.GetQuestTitle(data);
        _title.Text = IsScaleQuest ? Localization.Get("global_quests_scale_search_var_title") : title;
        // Cuts the general title off the end of the full one: "Monday Scale Search" without "Scale
        // Search" leaves "Monday". The full title must end with the general one and can't be
        // shorter, or the range throws. For other lines both are the same, so nothing is left and
        // the row is hidden.
        _dayText.Text = title[..^_title.Text.Length].Trim();
        _dayText.GameObject.Active = _dayText.Text.Length > 0;
        // A featured dragon goes before the line's own story, and a line with neither hides the
        // label.
        _story.Text = featured != null ? TellAim(featured)
            : LocalizationManager.ContainsKey($"{data.Id}_story") ? Localization.Get($"{data.Id}_story")
            : "";
        _story.GameObject.Active = _story.Text.Length > 0;
        _call.Text = featured == null ? "" : TellWay(data, featured);
    }

    /// <summary>The first wins bring so few hearts that whoever has started must see how many a whole run brings.</summary>
    private string TellAim(DragonData featured) => IsOver ? ""
        : _tieredQuestState.Started && !IsTooLateForAll && Quests.CanHeartsComeAgainForFree(featured.Id!)
            ? Localization.Format("quest_hearts_of_run", Quests.GetHeartsOfOneRun(featured.Id!))
            : Localization.Format(IsTooLateForAll || IsOwned(featured) ? "quest_call_hearts" : "quest_call_dragon", LocalizationUtils.GetDragonName(featured.Id!));

    /// <summary>
    /// While there is time it names the hearts that are needed, in other words if the player has
    /// such a dragon already. When it is too late, the event's own ending is told if it has one and
    /// its first dragon is still missing; otherwise the text says what stays.
    /// </summary>
    private string TellWay(TieredQuestData data, DragonData featured) =>
        !IsTooLateForAll ? Localization.Format(IsOwned(featured) ? "rewards_trust_note_again" : "quest_way_to_dragon", featured.RequiredTrust, LocalizationUtils.GetDragonName(featured.Id!))
        : IsFirstDragonOwned(data) || !LocalizationManager.ContainsKey($"{data.Id}_ending") ? Localization.Get("popup_trust_event_info_stay")
        : Localization.Get($"{data.Id}_ending");

    private static bool IsOwned(DragonData featured) => ApplicationFacade.GetModel<PlayerModel>().Dragons.CountOwnedDragonOfSpecies(featured.Id!) > 0;

    /// <summary>
    /// Puts the battles of the tiers in one row, with missing lists counted as empty. After a tier
    /// of 3 battles, the first of the next tier has index 3, which ShowPrize turns into the
    /// battle's number.
    /// </summary>
    private static List<TieredQuestCompletionInfo> GetBattles(TieredQuestData data) =>
        [.. data.QuestTierInfoList?.SelectMany(static tier => tier.TieredQuestCompletionInfoList ?? []) ?? []];

    /// <summary>Nobody has to hurry for a second one.</summary>
    private static bool IsFirstDragonOwned(TieredQuestData data) =>
        GetBattles(data).Find(Quests.BringsDragon) is { } battle
        && ApplicationFacade.GetModel<PlayerModel>().Dragons.IsOwned(Quests.GetRewardForCompletion(battle)?.Dragon?.Id ?? "");

    /// <summary>What waits at the very end, or the first dragon on the way when there is no time for more.</summary>
    private void ShowPrize(TieredQuestData data)
    {
        var battles = GetBattles(data);
        // Stays -1 while there is time for the event's dragon, and also when no battle brings one;
        // the last battle is then the prize.
        var first = IsTooLateForAll ? battles.FindIndex(Quests.BringsDragon) : -1;
        // The index counts from 0, so index 4 is told as battle 5.
        _wayToPrize.Text = first >= 0 ? Localization.Format("quest_first_prize", first + 1) : "";
        // Clear has emptied the prize already, so a line without battles simply shows none.
        if (battles.Count == 0)
        {
            return;
        }

        var battle = first < 0 ? battles[^1] : battles[first];
        _prize.SetupReward(battle);

        // The card shows the dragon itself, which would be taken for the prize.
        if (Quests.GetRewardForCompletion(battle) is { RewardTypeData.RewardType: RewardType.Trust } hearts)
        {
            _wayToPrize.Text = Localization.Format("quest_last_prize", hearts.MaxAmount);
        }
    }

    /// <summary>Events bring their own.</summary>
    internal static string GetBackgroundPath(TieredQuestData data)
    {
        // Takes the part after the last underscore of the id, or the whole id if it has none. For
        // scale lines the name of the reward type is used, such as bluescale. The range test
        // relies on the colours standing together in the enum from BlueScale to YellowScale; other
        // values get the common picture.
        var motif = data.QuestType != TieredQuestType.Scales ? data.Id!.Split('_')[^1]
            : OrvaneConfig.GetQuestRewardTypeForScaleQuest(data.Id!) is >= QuestRewardType.BlueScale and <= QuestRewardType.YellowScale and var color ? $"{color}".ToLowerInvariant()
            : "scale";
        return $"Events/Quests/tex_quest_background_event_{motif}.jpg";
    }

    private void SetupBackground(TieredQuestData data)
    {
        var path = EventRules?.BackgroundImage ?? GetBackgroundPath(data);
        // A picture that already shows this path is left alone, so a refresh doesn't make it
        // vanish and load again. A hidden one is asked for once more.
        if (path != _backgroundPath || !_background.GameObject.Active)
        {
            (_backgroundPath, _background.GameObject.Active) = (path, false);
            // An event may name an empty path, which is not null and so keeps the line's own
            // picture out. The background then stays hidden.
            if (path.Length > 0)
            {
                GameObject.GetOrAddComponent<CdnTextureLoader>().LoadTexture(_background, path, replaceRequired: EventRules == null);
            }
        }
    }

    private void SetupTiers(TieredQuestData data)
    {
        var tiers = _tieredQuestState.TierStates;
        // Rounds up: 7 tiers give (7 + 2) / 3 = 3 pages, and no tiers give none.
        SetPageCount((tiers.Count + TiersPerPage - 1) / TiersPerPage);
        // The first tier that has a battle to play, and only on the first panel. Null matches no
        // tier, so no button stands out.
        var suggested = _isFirst ? tiers.Find(tier => Quests.FindNextBattle(_tieredQuestState, tier) != null) : null;
        foreach (var (index, panel) in _tiers.Index())
        {
            // The pages hold a multiple of three panels, so with 7 tiers the last 2 of 9 are
            // hidden.
            panel.GameObject.Active = index < tiers.Count;
            if (index < tiers.Count)
            {
                panel.Setup(_tieredQuestState, tiers[index], data, isSuggested: tiers[index] == suggested);
            }
        }

        GoToCurrentPage();
        // The tier panels find a battle's energy cost by this id, so a battle without one asks for
        // repair. The event is raised once, however many lack it.
        if (tiers.Exists(static tier => tier.CompletionStates.Exists(static completion => string.IsNullOrEmpty(completion.EconomyGuid))))
        {
            Events.RepairQuests.Invoke();
        }
    }

    private void GoToCurrentPage()
    {
        var page = GetCurrentPageIndex();
        // Pages that were just added have no place until the layout is rebuilt, so this comes
        // before the snap.
        _tierList.Transform.RebuildLayout();
        _tierList.Horizontal = _pages.Count > 1;
        _tierList.SnapToIndex(page);
        OnPageChanged(page);
    }

    /// <summary>Who has just fought in a tier comes back to it.</summary>
    private int GetCurrentPageIndex()
    {
        // Counts only if the last battle belonged to this line and its tier still has one to play;
        // a finished tier lets the view go on to the current one.
        var fought = Quests.CurrentQuestSetup is { } last && last.QuestId == QuestId
            ? _tieredQuestState.TierStates.FindIndex(tier => tier.TierId == last.TierId && tier.GetNextCompletion() != null)
            : -1;
        // The division drops the rest, so tier index 4 lies on page 1.
        return (fought >= 0 ? fought : Quests.GetCurrentTierIndex(_tieredQuestState)) / TiersPerPage;
    }

    private void SetPageCount(int count)
    {
        while (_pages.Count < count)
        {
            // The index is taken before the page is added and kept for each dot, so that a tap
            // turns to the dot's own page.
            var (index, dot) = (_pages.Count, _dotTemplate.Instantiate(_dots));
            dot.OnTap(() => _tierList.TurnTo(index));
            _pages.Add((_pageTemplate.Instantiate(_tierList.Content), dot));
            _tiers.AddRange(_pages[^1].Page.GetComponentsInChildren<TieredQuestTierPanel>(includeInactive: true));
        }

        // Pages go from the end, so the indexes that the remaining dots hold stay right. The loop
        // removes the entry only after its objects have been destroyed.
        for (; _pages.Count > count; _pages.RemoveAt(_pages.Count - 1))
        {
            _pages[^1].Page.GameObject.Destroy();
            _pages[^1].Dot.GameObject.Destroy();
            _tiers.RemoveRange(_tiers.Count - TiersPerPage, TiersPerPage);
        }
    }

    /// <summary>The reset turns free when the countdown ends.</summary>
    private void SetButtonAndTimer()
    {
        var canReset = _tierList.GameObject.Active && EventRules is { EnableReset: true };
        var wait = Quests.GetFreeTimeRemaining(_tieredQuestState);
        _resetButton.Active = canReset && Quests.IsFirstCompletionDone(QuestId);
        RefreshResetPrice();
        // At its end the timer calls this method again, which renews the button, the price and the
        // height. Where there is no free reset to wait for, it gets 0.
        _resetTimer.SetTime(canReset && Quests.HasFreeReset(_tieredQuestState) ? wait * TimeModel.MsToSeconds : 0, SetButtonAndTimer, Localization.Get("quest_restart_free_in"));
        FitHeight();
    }

    private void FitHeight()
    {
        var dotsHeight = _dots.GameObject.Active ? _dotsHeight : 0;
        // The button and its countdown share one row, so either of them is enough to make room for
        // it.
        var resetHeight = _resetButton.Active || _resetTimer.GameObject.Active ? _resetHeight : 0;
        Transform.SizeDelta = Transform.SizeDelta with { Y = _plainHeight + dotsHeight + resetHeight };
        // The dots sit in the middle of their row, above the reset. With 40 for the dots and 100
        // for the reset that is 20 + 100 + 20 = 140.
        _dots.AnchoredPosition = new(0, FootMargin + resetHeight + (dotsHeight / 2));
    }
}
