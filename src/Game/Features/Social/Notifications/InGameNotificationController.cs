/*
 * Keeps the badge counts in NotificationModel up to date and tells listeners through
 * NotificationBadgesUpdated. The constructor ties game events either to RefreshNotificationBadges,
 * which clears and recounts most of the model, or to a narrower method for guild, chat, mail or
 * arena. Update adds a recount by the clock, at the moment that the last full recount worked out.
 * Apart from the counting, the class writes what the player has seen to disk, some seconds after
 * the model reports a change, or at once in Dispose.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Social;
using Social.Chat;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Counts anew for the badges whenever the player's state has changed. Each feature adds its counts here.</summary>
public sealed class InGameNotificationController : IController
{
    /// <summary>Seconds that pass before what the player has seen is written: a lively chat changes it all the time.</summary>
    private const float SaveTimeCheck = 10;

    private readonly BusConnections _connections = new();
    private readonly NotificationModel _notificationModel = ApplicationFacade.GetModel<NotificationModel>();
    private readonly NotificationEventBus _notificationEventBus = ApplicationFacade.GetEventBus<NotificationEventBus>();
    /// <summary>
    /// Not null exactly while a save is waiting, which is how OnMessageDirty knows not to start a
    /// second one.
    /// </summary>
    private Routine? _saveMessagesRoutine;

    /// <summary>When the next wait is over, so that there is more to count though nothing has happened.</summary>
    private long _nextChange = long.MaxValue;

    public InGameNotificationController()
    {
        _connections.Connect(_notificationEventBus.RefreshNotificationBadges, RefreshNotificationBadges);
        _connections.Connect(ApplicationFacade.GetEventBus<DragonCardStateEventBus>().RefreshRosterNotification, RefreshNotificationBadges);
        _connections.Connect(ApplicationFacade.GetEventBus<ShopEventBus>().GachaLoaded, RefreshNotificationBadges);
        _connections.Connect(ApplicationFacade.GetEventBus<TieredQuestsEventBus>().QuestsUpdated, RefreshNotificationBadges);
        _connections.Connect(ApplicationFacade.GetEventBus<MissionsEventBus>().UpdateView, RefreshNotificationBadges);
        _connections.Connect(ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated, RefreshNotificationBadges);
        _connections.Connect(ApplicationFacade.GetEventBus<ArenaEventBus>().UpdateNotifications, UpdateArenaNotifications);
        _connections.Connect(ApplicationFacade.GetEventBus<ArenaEventBus>().ArenaStorageUpdated, UpdateArenaNotifications);
        _connections.Connect(ApplicationFacade.GetEventBus<WorldAlphaEventBus>().GuildStorageUpdated, UpdateGuildNotifications);
        _connections.Connect(ApplicationFacade.GetEventBus<WorldAlphaEventBus>().AlphaEventClaimed, UpdateGuildNotifications);
        _connections.Connect(_notificationModel.RefreshWorldAlphaNotifications, UpdateGuildNotifications);
        // Energies matter to two counts, the duel badge of the arena and the raid badge of the
        // guild, so this event is connected twice.
        _connections.Connect(ApplicationFacade.GetEventBus<RefillEventBus>().EnergiesUpdated, UpdateArenaNotifications);
        _connections.Connect(ApplicationFacade.GetEventBus<RefillEventBus>().EnergiesUpdated, UpdateGuildNotifications);
        Guild.OnInvitationsUpdated += UpdateGuildNotifications;
        _connections.Connect(SocialManager.Instance.GetEventBus<ChatEventBus>().OnMessageAdded, UpdateChatNotifications);
        _connections.Connect(_notificationModel.RefreshChatNotifications, UpdateChatNotifications);
        _connections.Connect(SocialManager.Instance.GetEventBus<MessageCenterEventBus>().NotificationsChanged, _ => UpdateMailNotifications());
        _connections.Connect(_notificationModel.OnMessagesDirty, OnMessageDirty);

        // A collection is told before the player has what it brings.
        _connections.Connect(
            ApplicationFacade.GetEventBus<ResourcesEventBus>().ResourceCollected, (_, _) => RuntimeHook.ExecuteNextFrame(RefreshNotificationBadges));
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static GuildModel Guild => SocialManager.Instance.GetModel<GuildModel>();

    private static BuildingsStateData Buildings => Player.BuildingsState;

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    public void Update()
    {
        // The comparison is strict because FindNextChange may return the present moment. If an egg
        // is due at 1000 and the count runs at 1000, the next one runs at 1001 or later, when 1000
        // no longer passes the filter. So a moment that is over doesn't cause a recount in each
        // frame.
        if (Now > _nextChange)
        {
            RefreshNotificationBadges();
        }
    }

    public void Dispose()
    {
        // The waiting routine is stopped first and its work done here at once, so a change made
        // within the last seconds still reaches the disk.
        RuntimeHook.StopRoutine(_saveMessagesRoutine);
        SaveNotification();
        _connections.Dispose();
    }

    public void RefreshNotificationBadges()
    {
        // Leaving before Clear keeps the old counts on the badges until the building data is
        // there.
        if (!DatabaseManager.TryGetDatabase<BuildingDatabase>(out _))
        {
            return;
        }

        // This must come before the counting, as some steps may be skipped. While the arena is
        // closed, for example, CountArena doesn't run, and its log count stays at the zero set
        // here. Chat and mail are neither cleared nor counted here.
        _notificationModel.Clear();
        CountRoster();
        CountMarket();
        _notificationModel.BuildingsRedBadgeCount = Enum.GetValues<BuildingType>().Sum(CountNews);
        _notificationModel.EggsRedBadgeCount = CountReadyEggs();
        _notificationModel.MissionsRedBadgeCount = CountMissions();
        _notificationModel.QuestsRedBadgeCount = CountNewQuests();
        _notificationModel.AffordableUpgradeCount = Enum.GetValues<BuildingType>().Count(CanAffordUpgrade);
        // CanBreed reads Player.CanBreed, which CountRoster has had updated above, so that call
        // has to stay earlier. Three affordable upgrades and a possible breeding, without a free
        // newest slot, give 3 + 1 + 0 = 4.
        _notificationModel.HomeGreenBadgeCount = _notificationModel.AffordableUpgradeCount + (CanBreed() ? 1 : 0) + (CanUseNewestSlot() ? 1 : 0);
        // This call and the next each raise NotificationBadgesUpdated, so a full recount needs no
        // call of its own to reach the listeners.
        UpdateGuildNotifications();
        UpdateArenaNotifications();
        _nextChange = FindNextChange();
    }

    public void UpdateGuildNotifications()
    {
        // Invitations count only for a player without a guild.
        _notificationModel.GuildRedBadgeCount = Guild.IsGuilded ? 0 : Guild.Invitation.Count;
        var raid = ApplicationFacade.GetModel<WorldAlphaModel>().GetLatestBattle();
        _notificationModel.WorldAlphaRedBadgeCount = NeedsAttention(raid) ? 1 : 0;
        // The model makes this text part of the raid badge's kind, and remembers what was seen by
        // kind. When the same raid goes from InProgress to Defeated, the kind changes, nothing is
        // remembered for it, and a count of 1 is news again.
        _notificationModel.WorldAlphaNews = $"{raid?.Uuid} {raid?.State}";
        _notificationEventBus.NotificationBadgesUpdated.Invoke();
    }

    /// <summary>Where the last message that was read is too old to be known, all that are known are new.</summary>
    public void UpdateChatNotifications()
    {
        var chat = SocialManager.Instance.GetModel<ChatModel>();
        // Both properties read the stored preferences at each access, so they are taken once
        // before the walk over the messages.
        var (seen, time) = (_notificationModel.LastChatMessageSeen, _notificationModel.LastChatMessageTime);
        // The walk goes from the newest message back and stops at the one last read, or at one no
        // newer than it. Hidden messages are left out of the count but don't stop the walk: with
        // messages 1 to 5, 3 read and 4 hidden, the result is 1. Without a channel it is 0.
        _notificationModel.ChatRedBadgeCount = chat.GetChannel(chat.GuildChannelId)?.Messages.Reverse()
            .TakeWhile(message => message.Identifier.ToString() != seen && message.DatePosted > time).Count(ChatUtility.IsVisible) ?? 0;
        _notificationEventBus.NotificationBadgesUpdated.Invoke();
    }

    /// <summary>Gifts that the player has left there call him no more.</summary>
    private void UpdateMailNotifications()
    {
        _notificationModel.MailRedBadgeCount = SocialManager.Instance.GetModel<MessageCenterModel>().UnreadCount;
        _notificationEventBus.NotificationBadgesUpdated.Invoke();
    }

    public void UpdateArenaNotifications()
    {
        // While the arena is closed its counts stay as they are, but listeners are told all the
        // same.
        if (Player.IsFeatureOpen(Feature.Arena))
        {
            CountArena();
        }

        _notificationEventBus.NotificationBadgesUpdated.Invoke();
    }

    /// <summary>An egg, the free draw, a part of the arena's season, or a day.</summary>
    private static long FindNextChange()
    {
        var (now, season) = (Now, ApplicationFacade.GetModel<ArenaModel>().SeasonData);
        // Times before now drop out, and so does the 0 that stands for no wait for a free draw.
        // With now at 1000, eggs due at 900 and 5000 and the day ending at 9000, the result is
        // 5000. Min throws on an empty list; the day's entry prevents that as long as the time
        // left isn't negative.
        return
        (
            from time in (long[])
            [
                now + (long)ApplicationFacade.GetModel<TimeModel>().GetTodaysRemaining().TotalMilliseconds,
                ShopUtil.GetFreeGachaTimeRemaining() is > 0 and var wait ? now + wait : 0,
                ApplicationFacade.GetModel<ArenaModel>().GameDowntime,
                season.SeasonDownTime,
                season.SeasonEnd,
                .. Player.BreedSpots.Values.Select(static spot => spot.ExpectedEndTime),
                .. Player.Hatchery.Slots.SelectMany(static slot => slot.Rewards).Select(static egg => egg.EndTime),
            ]
            where time >= now
            select time
        ).Min();
    }

    /// <summary>The buildings that the player begins with are no news.</summary>
    private static int CountNews(BuildingType building) =>
        (Buildings.IsBuildingNewlyUpgraded(building) ? 1 : 0)
        + (Buildings.IsBuildingNewlyUnlocked(building) && building is not (BuildingType.Meadery or BuildingType.Fishery or BuildingType.Barge) ? 1 : 0);

    private static int CountReadyEggs() =>
        (Buildings.GetBuildingUnlocked(BuildingType.Hatchery) ? Player.Hatchery.Slots.Count(static slot => slot.IsReadyToCollect()) : 0)
        + (Buildings.GetBuildingUnlocked(BuildingType.Breedery) ? Player.BreedSpots.Values.Count(static spot => spot.Occupied && spot.IsDone) : 0);

    /// <summary>
    /// A full chest counts as one more thing to claim, so two claimable missions and a full chest
    /// give 3. Where no keys are required, nothing counts.
    /// </summary>
    private static int CountMissions() => Buildings.GetBuildingUnlocked(BuildingType.Missions) && ApplicationFacade.GetModel<MissionsModel>() is { RequiredKeys: > 0 } missions
        ? missions.ClaimableCount + (missions.IsChestFull ? 1 : 0)
        : 0;

    /// <summary>
    /// New quests stay uncounted until the local save says that the player has seen the unlock.
    /// </summary>
    private static int CountNewQuests() =>
        Player.IsFeatureUnlocked(Feature.Quests) && ApplicationFacade.GetResource<LocalSaveFile>().HasSeenQuestsUnlock ? ApplicationFacade.GetModel<TieredQuestsModel>().GetNewQuestCount() : 0;

    private static bool CanAffordUpgrade(BuildingType building) =>
        Buildings.GetBuildingUnlocked(building) && BuildingUtil.IsUpgradable(building) && BuildingUtil.HasCoinsForUpgrade(building);

    private static bool CanBreed() => Buildings.GetBuildingUnlocked(BuildingType.Breedery) && Player.CanBreed;

    /// <summary>Whether the slot that the hatchery's level has opened stands empty though the player could pay for an egg in it.</summary>
    private static bool CanUseNewestSlot()
    {
        // The building data names the slot that belongs to the present level. If there is no data
        // or no slot of that name, slot ends up null and the answer below is no.
        var hatchery = BuildingDatabase.Get().Get<HatcheryBuildingData>(BuildingType.Hatchery, BuildingUtil.GetLevel(BuildingType.Hatchery))?.Hatchery;
        var slot = SlotsDatabase.Get().GetEntitiesByType(SlotType.Hatchery).FirstOrDefault(entity => entity.Name == hatchery?.SpotUnlocked)?.GetComponent<SlotData>();
        if (!Buildings.GetBuildingUnlocked(BuildingType.Hatchery) || slot == null || Player.Hatchery.Slots.Exists(used => used.Id == slot.Guid))
        {
            return false;
        }

        return Player.GetResourceAmount(ResourceType.Egg) > 0 && Player.GetMaxHatchableEggsForSlot(slot) > 0;
    }

    /// <summary>There is something to claim, to fight with, or to see.</summary>
    private bool NeedsAttention(WorldAlphaData.Battle? raid) => raid != null
        && (raid.State == WorldAlphaState.Defeated
            || (raid.State == WorldAlphaState.InProgress && Player.GetResourceAmount(ResourceType.GuildEnergy) > 0)
            || _notificationModel.LastAlphaEventState != (int)raid.State);

    private void CountArena()
    {
        var (counts, arena) = (_notificationModel, ApplicationFacade.GetModel<ArenaModel>());
        var logSeen = SocialManager.Services.GetPreference<long>(ArenaModel.LastLogSeenTimestamp);
        // Only battles in which the player was attacked count, and only those that began after the
        // last look at the log.
        counts.ArenaLogBadgeCount = Player.ArenaData.Remote?.BattleHistory.Count(battle => battle.IsDefensiveBattle() && battle.StartTimestamp > logSeen) ?? 0;
        // The subtraction binds tighter than the ??, so without private data the whole difference
        // is null and becomes 0. Otherwise the free places are capped by the dragons that could
        // fill them: 5 slots, 3 defenders and 1 reserve give 1, not 2.
        counts.DefensiveTeamBadgeCount = Math.Clamp(arena.TotalTeamSlots - Player.ArenaData.Private?.DefensiveTeam.Count ?? 0, 0, CountReserves());
        counts.PathOfGloryBadgeCount = Player.GetClaimablePathOfGloryRewardsCount();

        var shopSeen = SocialManager.Services.GetPreference<long>(ArenaModel.LastSeenShopTimestamp);
        // The time becomes part of the shop badge's kind in ArenaTabCounts, so after another look
        // at the shop the count is compared with nothing remembered.
        counts.ArenaShopSeen = shopSeen;
        // One point for a season that began since the last look and one for a new day, so 0 to 2.
        // The remainder cuts Now down to midnight UTC: 200,000,000 less 27,200,000 is 172,800,000,
        // and a look at 170,000,000 was before today.
        counts.ArenaShopBadgeCount = (shopSeen < arena.SeasonData.SeasonStart ? 1 : 0) + (shopSeen < Now - (Now % TimeSpan.MillisecondsPerDay) ? 1 : 0);
        var season = arena.GetSeasonState();
        counts.ArenaSeasonBadgeCount = season == ArenaSeasonState.Unclaimed ? 1 : 0;
        // A season has one state at a time, so of this badge and the one above at most one is 1.
        counts.ArenaDuelBadgeCount = season == ArenaSeasonState.Active && Player.GetResourceAmount(ResourceType.PvPEnergy) > 0 ? 1 : 0;
    }

    /// <summary>The kinds that could join the defence. A place that nobody can take would call the player for ever.</summary>
    private static int CountReserves() => Player.Dragons.TrainableDragons.Where(static dragon => dragon.Tier > 0 && string.IsNullOrEmpty(dragon.BreedSpot))
        .Select(static dragon => dragon.Id).Except(Player.GetDefenseTeam().Select(static defender => defender.Id)).Count();

    /// <summary>
    /// Changes during the wait share the routine that is already running. It isn't started over, so
    /// constant chatter can't put the save off.
    /// </summary>
    private void OnMessageDirty() => _saveMessagesRoutine ??= RuntimeHook.StartRoutine(SaveSoon());

    private IEnumerator SaveSoon()
    {
        yield return new WaitForSeconds(SaveTimeCheck);
        SaveNotification();
        // Without this reset the ??= in OnMessageDirty would never start another wait.
        _saveMessagesRoutine = null;
    }

    private void SaveNotification()
    {
        // The model has already set the preferences; this only has them saved. The flag spares
        // Dispose a write when nothing has changed since the last one.
        if (_notificationModel.DirtyLastMessageSeen)
        {
            _notificationModel.DirtyLastMessageSeen = false;
            EnginePreferences.Save();
        }
    }

    private void CountMarket() =>
        (_notificationModel.MarketRedBadgeCount, _notificationModel.IsMarketTrustEvent) = (ShopUtil.CountFreeDraws(), ShopUtil.GetTrustEvents().Count > 0);

    private void CountRoster()
    {
        var counts = _notificationModel;
        // A card counts once if New is among its states, whatever else is there.
        counts.RosterTabRedBadgeCount = Player.DragonCardsStates.Values.Count(static states => states.Contains(PlayerModel.DragonCardState.New));
        counts.BookTabRedBadgeCount = Player.GetClaimableRewardsCount();
        counts.RosterTabGreenBadgeCount = DragonUtils.GetTrainableDragons().Count(DragonUtils.CanPlayerAffordTrain);

        // Of all that could be bred, a pair at a time can begin, and once it has there is nothing left to do.
        Player.UpdateCanBreed();
        counts.BookTabGreenBadgeCount = Player.CanBreed ? Math.Min(Player.BreedableDragons, 1) : 0;
        // This adds up the two tabs, so it has to follow both: three dragons that can be trained
        // and a possible breeding give 4.
        counts.RosterGreenBadgeCount = counts.RosterTabGreenBadgeCount + counts.BookTabGreenBadgeCount;
    }
}
