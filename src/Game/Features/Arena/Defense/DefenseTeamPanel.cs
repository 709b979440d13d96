/*
 * Keeps a working copy of the defence team and draws it on one card per anchor. SetTeamContentData
 * comes first: it fills _defenseTeam from the given members and makes the cards. Adding or
 * removing a dragon then changes only _defenseTeam and redraws through UpdateDefenseCards, until
 * SaveCachedTeam writes the copy to the arena's data and raises the event to save it. Both lists
 * use the place as their index, so their order must not change.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The places of the defence. Those that are still locked show the league that opens them. Changes stay here until they are saved.</summary>
public sealed partial class DefenseTeamPanel : Component
{
    /// <summary>
    /// One for each anchor, locked places included, so it can be longer than _defenseTeam.
    /// </summary>
    private readonly List<DragonCardUI> _cards = [];
    /// <summary>
    /// One entry for each open place, null where nobody stands. Its count is therefore the number
    /// of open places, not of defenders.
    /// </summary>
    private readonly List<PlayerDragonData?> _defenseTeam = [];

    [Authored] private Label _teamPowerText;
    [Authored] private Picture _teamTypeIcon;
    [Authored] private List<RectTransform> _anchors = [];

    /// <summary>One for each place beyond the first six.</summary>
    [Authored] private List<ArenaOpponentLeagueInfo> _leagueInfos = [];

    private LocalDragonCardPool? _cardPool;

    /// <summary>Is told the uid of a defender whose card was tapped.</summary>
    public Action<string>? OnDragonCardPressed { get; set; }

    public IReadOnlyList<DragonCardUI> Cards => _cards;

    public int DefenseTeamSize => Defenders.Count;

    /// <summary>By open place.</summary>
    public List<PlayerDragonData?> Team => [.. _defenseTeam];

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private List<PlayerDragonData> Defenders => [.. _defenseTeam.OfType<PlayerDragonData>()];

    public bool IsTeamEmpty() => DefenseTeamSize == 0;

    public bool Contains(string uid) => _defenseTeam.Exists(dragon => dragon?.Uid == uid);

    /// <summary>
    /// Empty places give an empty string instead of being skipped, so that the index is still the
    /// place.
    /// </summary>
    public List<string> GetDragonsUidForCurrentlySelectedTeam() => _defenseTeam.ConvertAll(static dragon => dragon?.Uid ?? "");

    public void SetTeamTypeIcon(Sprite? image) => _teamTypeIcon.Art = image;

    /// <summary>Places that have opened or closed since the last time do so before the player's eyes. A member that he doesn't own is left out.</summary>
    public void SetTeamContentData(List<PlayerTeamData.Member> members)
    {
        Clear();
        // Capped by the anchors, so that no open place is without a card.
        var open = Math.Min(ApplicationFacade.GetModel<ArenaModel>().TotalTeamSlots, _anchors.Count);
        var openBefore = SocialManager.Services.GetPreference<int>(ArenaModel.DefenseSlotAmount);
        _defenseTeam.AddRange(Enumerable.Range(0, open).Select(place =>
            Player.Dragons.PlayerDragons.GetValueOrDefault(members.Find(member => member.Position == place)?.Uid ?? "")));
        _anchors.ForEach(AddCard);
        UpdateDefenseCards();
        // Runs over only the places between the old and the new count. From 6 to 8 open, places 6
        // and 7 play the opening if they are empty; from 8 to 6, the same two play the lock.
        for (var place = Math.Min(open, openBefore); place < Math.Min(Math.Max(open, openBefore), _cards.Count); place++)
        {
            if (place >= open)
            {
                _cards[place].PlayLockMfx();
            }
            else if (_defenseTeam[place] == null)
            {
                _cards[place].PlayNewCardMfx();
            }
        }

        // Stored after the comparison above, so that the same change isn't played again next time.
        SocialManager.Services.SetPreference(ArenaModel.DefenseSlotAmount, open);
        SocialManager.Services.SavePreferences();
    }

    /// <summary>
    /// The position must be an open place, or the list throws. Whoever stood there drops out of the
    /// team.
    /// </summary>
    public void AddDragonToCurrentTeamAtPosition(PlayerDragonData dragon, int position)
    {
        _defenseTeam[position] = dragon;
        UpdateDefenseCards();
    }

    public void RemoveDragonFromCurrentTeam(string uid)
    {
        if (_defenseTeam.FindIndex(dragon => dragon?.Uid == uid) is >= 0 and var place)
        {
            // Emptied, not removed from the list: removal would shift the later defenders and lock
            // a place.
            _defenseTeam[place] = null;
            UpdateDefenseCards();
        }
    }

    public void SaveCachedTeam()
    {
        // Places are numbered before the empty ones are filtered out, so gaps survive: defenders
        // at 0 and 2 are saved as 0 and 2.
        var members = GetDragonsUidForCurrentlySelectedTeam().Select(static (uid, place) => new PlayerTeamData.Member { Uid = uid, Position = place });
        ArenaModel.Own.DefensiveTeam = [.. members.Where(static member => Player.Dragons.ContainsKey(member.Uid))];
        ApplicationFacade.GetEventBus<ArenaEventBus>().SaveDefenseTeam.Invoke();
    }

    public void OnInfoClick()
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ConfirmationPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.MessageLocalizationKey) = ("global_arena_defense_setup_popup_title", "global_arena_defense_setup_popup_description");
        (popup.Illustration, popup.ButtonLocalizationKey) = ("icons/player_defense", "global_ok");
    }

    public void OnPowerClick() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Localization.Get("arena_defence_power"));

    /// <summary>Every defender's power depends on how many they are.</summary>
    public void UpdateDefenseCards()
    {
        foreach (var (place, card) in _cards.Index())
        {
            card.ResetCard();
            if (place >= _defenseTeam.Count)
            {
                card.ShowWithRestrictionDisabled();
                card.DefenseTeamIndex = place;
            }
            else if (_defenseTeam[place] is { } dragon)
            {
                ArenaCards.ShowDefender(card, ArenaRules.Describe(dragon), DefenseTeamSize);
                (card.DragonUid, card.LockIcon.GameObject.Active) = (dragon.Uid, dragon.BusySpot != null);
            }
            else
            {
                card.EmptyBase.Show();
            }
        }

        foreach (var (index, league) in _leagueInfos.Index())
        {
            // The first info belongs to the place right after the base ones. With six base places
            // and seven open, info 0 is hidden and info 1 shows.
            league.GameObject.Active = ArenaModel.BaseTeamSlots + index >= _defenseTeam.Count;
            league.Setup(GetStandingThatUnlocks(ArenaModel.BaseTeamSlots + index));
        }

        _teamPowerText.Text = ArenaUtil.Number(ArenaModel.GetArenaTeamPower(Defenders));
    }

    /// <summary>
    /// Drops unsaved changes too. The cards go back to the pool and out of the list together, so
    /// that no released card is redrawn.
    /// </summary>
    public void Clear()
    {
        _cardPool?.ReleaseAll();
        _cards.Clear();
        _defenseTeam.Clear();
    }

    protected override void OnDestroyed() => Clear();

    /// <summary>
    /// Counts the steps that open a place from the end of the standings: the first place beyond the
    /// base takes the last such step. Base places, and those without a step, give None.
    /// </summary>
    private static ArenaStanding GetStandingThatUnlocks(int place) =>
        ArenaDatabase.Get().GetStandings()?.Where(static step => step.NewTeamSlot).Reverse().ElementAtOrDefault(place - ArenaModel.BaseTeamSlots)?.Standing ?? ArenaStanding.None;

    private static void UnlockInfo(int place, DragonCardUI card) => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>()
        .Show(Localization.Format("global_arena_defense_setup_locked", ArenaModel.GetStandingLoc(GetStandingThatUnlocks(place))));

    private void AddCard(RectTransform anchor)
    {
        var card = (_cardPool ??= new LocalDragonCardPool()).Get();
        card.PlaceUnder(anchor);
        // The callback is read at the tap, so it may be set after the cards are made.
        card.EventBus.ButtonClick.Connect((uid, _) => OnDragonCardPressed?.Invoke(uid));
        card.EventBus.LockedButtonClick.Connect(UnlockInfo);
        _cards.Add(card);
    }
}
