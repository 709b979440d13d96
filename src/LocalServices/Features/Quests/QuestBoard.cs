/*
 * Keeps the quest lines in the player's game state in step with a schedule made from the clock,
 * the options and the calendar. Renew matches lines by quest id and end time, keeps those that
 * match and creates the others; Repair renews first and then lays out again what no longer fits
 * the content. Start, Reset and the planning of a battle reach a line through FindRunning, which
 * refuses one that has ended, so a successor is found only after a Renew. Unlocked tiers are held
 * in State.UnlockedState, apart from the lines, and so outlive them.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar.LocalServices.Features;

/// <summary>
/// The player's quest lines. The resource lines begin anew every few hours, the scale line changes at midnight UTC, and the calendar
/// brings the events. Progress goes with a line's end; the tiers that were unlocked stay so.
/// </summary>
public sealed class QuestBoard(Player player)
{
    private const long Hour = TimeSpan.MillisecondsPerHour;
    private const long Day = TimeSpan.MillisecondsPerDay;

    public TieredQuestStateData State => player.Game.TieredQuestStateData ??= new TieredQuestStateData { QuestMigrationDone = true };

    public EarlyAccessSales EarlyAccess { get; } = new(player);

    private TieredQuestsDatabase Content => player.Content.TieredQuests;

    private QuestConfig Options => player.Content.Options.QuestConfig ?? new QuestConfig();

    /// <summary>Puts the lines that are on now in the place of those that have ended.</summary>
    public TieredQuestStateData Renew()
    {
        // The old list is held on to because both the matching and the clean-up of EarlyAccessList
        // need it after State.QuestList has been replaced.
        var before = State.QuestList;
        State.QuestList =
        [
            .. from due in GetSchedule()
               let line = Content.GetTieredQuestById(due.Id)
               where line != null
               select before.Find(known => known.QuestId == due.Id && known.EndTimestamp == due.End) ?? Create(line, due.End),
        ];
        // Early access belongs to one run of a line: its id goes when the line is gone, or when
        // the line has just been created and so is missing from the old list.
        State.EarlyAccessList.RemoveAll(id => Find(id) is not { } line || !before.Contains(line));
        return State;
    }

    /// <summary>Lays out anew the lines that name something which the content no longer has. What has been won stays won.</summary>
    public TieredQuestStateData Repair()
    {
        foreach (var line in Renew().QuestList.Where(line => !line.TierStates.SelectMany(tier => tier.CompletionStates).All(IsSound)))
        {
            // Wins are carried over by tier id. A tier with 5 wins that now has 3 completions
            // keeps 3, and a tier that is new starts at 0.
            var won = line.TierStates.ToDictionary(tier => tier.TierId, tier => tier.CompletionCount);
            line.TierStates = LayOut(line);
            line.TierStates.ForEach(tier => tier.CompletionCount = Math.Min(won.GetValueOrDefault(tier.TierId), tier.CompletionStates.Count));
        }

        return State;
    }

    public TieredQuestState? Find(string questId) => State.QuestList.Find(line => line.QuestId == questId);

    /// <summary>Who starts twice has started once.</summary>
    public void Start(string questId)
    {
        // Without this a line that has just come on would not be found, or its ended predecessor
        // would be refused.
        Renew();
        var line = FindRunning(questId);
        if (EarlyAccess.IsStillToBuy(questId))
        {
            throw Refuse($"{questId} has not opened to everybody yet.");
        }

        if (!line.Started)
        {
            (line.Started, line.EventFreeResetTime) = (true, player.Now + (Options.FreeEventResetHoursDelay * Hour));
        }
    }

    public void Reset(string questId)
    {
        var line = FindRunning(questId);
        // Only a line with running event rules can be reset, and only after at least one win, so
        // nobody pays for a reset that changes nothing.
        if (QuestEvent.Find(player, questId) is not { CanBeReset: true } rules || line.TierStates.TrueForAll(tier => tier.CompletionCount == 0))
        {
            throw Refuse($"{questId} can't begin anew.");
        }

        var isFree = line.EventFreeResetTime < player.LatestNow;
        // The price depends on the time left until the free reset, and its factor grows with each
        // paid one: after two paid resets the factor is 3. A free reset sets the count back to 0
        // and restarts the wait; a paid one leaves the wait as it is.
        var price = GetCostOfWait(line.EventFreeResetTime - player.Now, rules.ResetCurveId, 1L + line.EventPaidResetCount, rules.ResetMaxCost);
        player.Wallet.Spend(ResourceType.Rune, isFree ? 0 : price, ErrorType.ShopNotEnoughRunes);
        (line.EventPaidResetCount, line.EventFreeResetTime) = isFree
            ? (0, player.Now + (Options.FreeEventResetHoursDelay * Hour))
            : (line.EventPaidResetCount + 1, line.EventFreeResetTime);
        (line.TierStates, line.ContinueCount) = (LayOut(line), 0);
    }

    internal static CommandException Refuse(string why) => new(why, CommandException.ServerError);

    /// <summary>
    /// The end itself is already too late: a line that ends at 1000 is refused at 1000. Callers get
    /// a line or an exception, never null.
    /// </summary>
    internal TieredQuestState FindRunning(string questId) => player.IsOpen(Feature.Quests) && Find(questId) is { } line && player.Now < line.EndTimestamp
        ? line
        : throw Refuse($"The quest line {questId} is not open to the player.");

    /// <summary>
    /// Victory is asked for unless a running event says that it isn't locked, so lines without an
    /// event always ask for it.
    /// </summary>
    internal bool IsUnlocked(TieredQuestState line, TieredQuestTierState tier) =>
        !State.IsTierLocked(line, tier, asksForVictory: QuestEvent.Find(player, line.QuestId) is not { IsLocked: false });

    /// <summary>Opens what comes after a tier whose last battle has been won. Those for members don't count.</summary>
    internal void OpenNextTier(string questId, string tierId, int completionId)
    {
        // If completion 4 is missing or for members, winning completion 3 opens the next tier; if
        // 4 is for everybody, nothing opens yet. The last tier and an unknown one have no
        // successor. Union keeps a repeated win from listing a tier twice.
        if (Content.GetTieredQuestById(questId) is { QuestType: not TieredQuestType.Event } line
            && line.GetCompletionInfo(tierId, completionId + 1) is not { IsVip: false }
            && line.QuestTierInfoList?.SkipWhile(tier => tier.TierId != tierId).ElementAtOrDefault(1)?.TierId is { } next)
        {
            State.UnlockedState[questId] = [.. (State.UnlockedState.GetValueOrDefault(questId) ?? []).Union([next])];
        }
    }

    /// <summary>
    /// An ownMaximum of 0 or less means that none is set, and the general EventResetMaxCost
    /// applies.
    /// </summary>
    internal int GetCostOfWait(long milliseconds, string curveId, long factor, int ownMaximum) =>
        QuestRules.GetCostOfWait(milliseconds, player.Content.Curves.GetIntCurveById(curveId), factor, ownMaximum > 0 ? ownMaximum : Options.EventResetMaxCost);

    private IEnumerable<(string? Id, long End)> GetSchedule()
    {
        // Gives the next multiple of the period since the Unix epoch, strictly ahead: with four
        // hours, 09:30 UTC gives 12:00, and 12:00 gives 16:00. The period must not be 0, hence the
        // minimum of one hour below.
        long NextOf(long period) => ((player.Now / period) + 1) * period;

        var resources = Options.TieredQuestResourceQuestIdList ?? [];
        // The first resource line is there at every level; the others need their level or earlier
        // progress. False sorts before true, so resource lines come last.
        var known =
            from line in player.Content.Options.GetLevelsOfLines(DateTimeOffset.FromUnixTimeMilliseconds(player.Now).DayOfWeek)
            let isOfResources = resources.Contains(line.Id)
            let end = NextOf(isOfResources ? Math.Max(Options.HourlyQuestDuration, 1) * Hour : Day)
            where player.PlayerLevel >= line.Level || line.Id == resources.FirstOrDefault() || IsBegun(line.Id, end)
            orderby isOfResources
            select ((string?)line.Id, end);
        return [.. QuestEvent.Running(player).Select(live => (live.QuestId, live.End)), .. known];
    }

    /// <summary>Whoever has won a tier of a line keeps it, and one that he has begun stays until its end.</summary>
    private bool IsBegun(string id, long end) => State.UnlockedState.ContainsKey(id)
        || State.QuestList.Exists(known => known.QuestId == id && known.EndTimestamp == end && known.TierStates.Exists(static tier => tier.CompletionCount > 0));

    /// <summary>The rarer a kind of line, the higher it stands.</summary>
    private TieredQuestState Create(TieredQuestData data, long end)
    {
        var line = QuestRules.CreateLine(Content, data, player.IsOpen(Feature.Subscription), player.Random, CreateMeasure());
        line.EndTimestamp = end;
        line.Priority = (int)data.QuestType;
        // Events wait for Start, while the other lines can be played at once.
        line.Started = data.QuestType != TieredQuestType.Event;
        return line;
    }

    /// <summary>Tells how strong a team the player could bring to a battle, guests included.</summary>
    private Func<BattleData, int> CreateMeasure()
    {
        // Listed once, because the returned function may be called for many battles.
        var strongest = player.Arena.Strongest.ToList();
        return battle =>
        {
            var rule = player.Content.Battles.GetTeamRestrictionDataByName(battle.TeamRestrictionId);
            var places = Enumerable.Range(0, PlayerTeamData.TeamSize).Select(place => rule.GetSlot(place)).Where(static place => !place.IsDisabled()).ToList();
            var guests = places.Select(place => place.CreateGuest(player.Content)).OfType<PlayerDragonData>().ToList();
            // Guests take their places first: with four open places and one guest, the first three
            // admitted dragons of the player are added to him.
            return strongest.Where(dragon => rule.Admits(player.KindOf(dragon))).Take(places.Count - guests.Count).Concat(guests)
                .Sum(dragon => player.KindOf(dragon).GetPowerRating(dragon.Level, dragon.Tier, dragon.AbilityRank));
        };
    }

    /// <summary>
    /// Only the tiers of the newly created line are used, so the caller's line keeps its end, its
    /// start and its reset times. The quest must still be in the content.
    /// </summary>
    private List<TieredQuestTierState> LayOut(TieredQuestState line) => Create(Content.GetTieredQuestById(line.QuestId)!, line.EndTimestamp).TierStates;

    /// <summary>
    /// A missing battle list makes the comparison with null false, so it counts as unsound, as does
    /// index 3 in a list of 3.
    /// </summary>
    private bool IsSound(TieredQuestCompletionState completion) => Content.GetTieredQuestEconomyDataByGuid(completion.EconomyGuid) != null
        && completion.BattleIndex < player.Content.FindQuestBattles(completion.BattleGuid)?.BattleDataList?.Count;
}
