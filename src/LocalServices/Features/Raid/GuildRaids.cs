using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Raid = Kelvar.WorldAlphaData.Battle;

namespace Kelvar.LocalServices.Features;

/// <summary>
/// The raids of one guild, for the length of one command: a new alpha comes each day, is worn down by the members, and falls or gets
/// away. Whoever is online hears of each change. Times are Unix milliseconds.
/// </summary>
public sealed class GuildRaids
{
    private const long Second = TimeSpan.MillisecondsPerSecond;
    private const long Day = TimeSpan.MillisecondsPerDay;

    /// <summary>Beside the running one. An older one is kept as long as it owes a player keys.</summary>
    private const int PastRaids = 5;

    /// <summary>After it the neighbours look again whether a player is still in his battle.</summary>
    private const long Patience = TimeSpan.MillisecondsPerMinute;

    /// <summary>In which those attack who have waited for a raid to begin.</summary>
    private const long Haste = 10 * TimeSpan.MillisecondsPerMinute;

    private readonly ServiceWorld _world;
    private readonly Guild _guild;
    private readonly SavedRaids _saved;
    private bool _isChanged;

    private GuildRaids(ServiceWorld world, Guild guild) => (_world, _guild, _saved) = (world, guild, world.Shared.Open<SavedRaids>(guild.Id));

    /// <summary>Oldest first; the last is the running or the next one.</summary>
    public List<Raid> History => _saved.History;

    public Raid Current => History[^1];

    public long Version => _saved.Version;

    public long GuildId => _guild.Id;

    public WorldAlphaData.GuildWorldAlphaData Storage => new() { BattleHistory = History, CurrentBattleUuid = Current.Uuid };

    public WorldAlphaData.GuildAlphaPointsData Points => _world.Guilds.Find(_guild.Id)!.ToPointsStorage();

    /// <summary>When something happens next without a player.</summary>
    public long NextChange => Math.Min(NextTurn, DoNeighboursWait ? _world.Now + Patience : AttacksUntil(Current.EndTimestamp).FirstOrDefault()?.Time ?? long.MaxValue);

    private static RaidBalance Balance => RaidBalance.Current;

    private AlphaConfig Config => _world.Content.Game.Options.AlphaConfig!;

    /// <summary>After the end, those who are still in a battle get some time to finish it.</summary>
    private long NextTurn => Current.State switch
    {
        WorldAlphaState.UnAnnounced => Current.BeginTimestamp,
        WorldAlphaState.InProgress => Current.EndTimestamp,
        _ => Current.EndTimestamp + (Config.WorldAlphaTimeoutDelay * Second),
    };

    /// <summary>Else the alpha would lose health that the player doesn't see. The raid's end waits for nobody.</summary>
    private bool DoNeighboursWait => _world.Now < Current.EndTimestamp && _guild.MemberIds.Any(_world.RaidLoops.IsAwaited);

    /// <summary>As they stand now.</summary>
    public static GuildRaids Of(ServiceWorld world, Guild guild)
    {
        var raids = new GuildRaids(world, guild);
        raids.CatchUp();
        return raids;
    }

    /// <summary>None for a player without a guild.</summary>
    public static GuildRaids? Of(Player player) => player.World.Guilds.Of(player.Account.Id) is { } guild ? Of(player.World, guild) : null;

    /// <summary>All that waits to be claimed by a player, who may be no member any more. It won't be paid again if he comes back.</summary>
    public static int TakeBonusKeys(Player player, Guild guild)
    {
        var (raids, id, taken) = (new GuildRaids(player.World, guild), player.Account.Id, 0);
        foreach (var raid in raids.History.Where(raid => raid.State == WorldAlphaState.Defeated && player.Game.GuildData?.HasClaimed(guild.Id, raid.Uuid) != true))
        {
            if (raids.GetBonusKeys(raid, id) is > 0 and var bonus)
            {
                raid.Keys!.Find(entry => entry.AccountId == id)!.Keys -= bonus;
                taken += bonus;
            }
        }

        return taken;
    }

    /// <summary>Whether battles of this raid can still count. Those that outlast its alpha do until the raid would have ended.</summary>
    public static bool IsOpen(ServiceWorld world, Guild guild, string uuid) => new GuildRaids(world, guild).Find(uuid) is { } raid
        && (raid.State is WorldAlphaState.InProgress or WorldAlphaState.Pending || (raid.State == WorldAlphaState.Defeated && world.Now < raid.EndTimestamp));

    public static bool HasFought(Raid raid, long accountId) => raid.Damage.Exists(entry => entry.AccountId == accountId);

    public Raid? Find(string? uuid) => History.Find(raid => raid.Uuid == uuid);

    public int GetBonusKeys(Raid raid, long accountId) => WorldAlphaUtil.GetBonusKeys(raid, accountId, Config.NumParticipationKeys);

    /// <summary>Counts one battle of a member.</summary>
    /// <param name="healthFaced">
    /// What the alpha had left when he began. All of that counts, whoever has struck it since. Without it, only what is left now.
    /// </param>
    public void Strike(Raid raid, long accountId, long damage, long healthFaced = 0)
    {
        Strike(raid, accountId, damage, healthFaced, _world.Now);
        Publish();
    }

    /// <summary>Puts a fresh alpha in the place of the current one.</summary>
    public void SetStars(int stars)
    {
        var (old, fresh) = (Current, CreateRaid(Current.BeginTimestamp, stars));
        fresh.Uuid = $"{fresh.Uuid}-{Version}";
        fresh.EndTimestamp = old.EndTimestamp;
        fresh.State = old.State;
        History[^1] = fresh;
        _isChanged = true;
        Publish();
    }

    public void SetWindow(long begin, long end)
    {
        (Current.BeginTimestamp, Current.EndTimestamp) = (begin, end);
        Current.State = begin > _world.Now ? WorldAlphaState.UnAnnounced : WorldAlphaState.InProgress;
        Replace([.. History]);
    }

    public void Replace(List<Raid> history)
    {
        _saved.History = history;
        _saved.LastAttack = _world.Now;
        _isChanged = true;
        if (Current.State is WorldAlphaState.Defeated or WorldAlphaState.Escaped)
        {
            AnnounceNext(_world.Now);
        }

        CatchUp();
        _world.Due.WakeAll();
    }

    private static T EntryOf<T>(List<T> entries, Predicate<T> isWanted, T fresh) where T : class
    {
        if (entries.Find(isWanted) is { } known)
        {
            return known;
        }

        entries.Add(fresh);
        return fresh;
    }

    /// <summary>Of a kill. Nothing for whoever has no part in it.</summary>
    private static (long Keys, long Points) SpoilsOf(Raid raid, long accountId)
    {
        if (raid.Damage.Find(entry => entry.AccountId == accountId) is not { } fighter)
        {
            return default;
        }

        var share = (double)raid.Stars * fighter.Damage / raid.AlphaHp;
        return (Balance.KeysOfAKill + (long)(share * Balance.KeysOfAStar), (long)Math.Ceiling(share * Balance.PointsOfAStar));
    }

    /// <summary>The last blow stays the last, also when somebody else was still fighting.</summary>
    private static void Tell(Raid raid, WorldAlphaData.LogEventData blow)
    {
        var story = raid.LogEvents ??= [];
        if (story is [.., { Type: WorldAlphaData.LogEventType.LastBlow } last])
        {
            blow.Timestamp = last.Timestamp;
            story.Insert(story.Count - 1, blow);
        }
        else
        {
            story.Add(blow);
        }
    }

    private void CatchUp()
    {
        if (History.Count == 0)
        {
            Begin();
        }

        do
        {
            LetNeighboursAttack();
        }
        while (TakeTurn());

        Publish();
    }

    /// <summary>An old guild has raided before anybody looked. Its points include those raids.</summary>
    private void Begin()
    {
        var (now, duration) = (_world.Now, Config.WorldAlphaDuration * Second);
        var begin = BeginAfter(Math.Max(_guild.FoundedAt - duration, now - ((PastRaids + 1) * Day)));
        var might = Neighbours().Sum(member => Balance.AttacksOf(member.Neighbour) * Balance.DamageOf(member.Neighbour));
        var stars = Enumerable.Range(1, WorldAlphaUtil.MostStars).LastOrDefault(stars => FindAlpha(begin, stars).BaseValueHp <= might, 1);
        History.Add(CreateRaid(begin, stars));
        (_saved.KnownSince, _isChanged) = (now, true);
    }

    private bool TakeTurn()
    {
        var (raid, time) = (Current, NextTurn);
        if (time > _world.Now)
        {
            return false;
        }

        _isChanged = true;
        switch (raid.State)
        {
            case WorldAlphaState.UnAnnounced:
                raid.State = WorldAlphaState.InProgress;
                KickIdlers();
                break;
            case WorldAlphaState.InProgress:
                raid.State = WorldAlphaState.Pending;
                break;
            default:
                Finish(time);
                break;
        }

        return true;
    }

    private void LetNeighboursAttack()
    {
        if (DoNeighboursWait)
        {
            return;
        }

        var raid = Current;
        foreach (var attack in AttacksUntil(Math.Min(_world.Now, raid.EndTimestamp)).TakeWhile(_ => raid.State == WorldAlphaState.InProgress))
        {
            // Who has waited comes after those he has waited for.
            Strike(raid, attack.Doer.Id, Balance.DamageOf(attack), healthFaced: 0, Math.Max(attack.Time, raid.LogEvents?.LastOrDefault()?.Timestamp ?? 0));
            _saved.LastAttack = attack.Time;
        }
    }

    private List<Deed> AttacksUntil(long time) => Current.State != WorldAlphaState.InProgress ? [] :
    [
        .. from member in Neighbours()
           let after = Math.Max(Math.Max(_saved.LastAttack, Current.BeginTimestamp), member.JoinedAt)
           from attack in AttacksOf(member.Neighbour, after, time)
           orderby attack.Time
           select attack,
    ];

    /// <summary>Some have waited for the raid, so that a player who comes early doesn't seem to fight alone.</summary>
    private IEnumerable<Deed> AttacksOf(Neighbour neighbour, long after, long until)
    {
        const string Kind = "raid";
        var dice = neighbour.Dice("early raid", Current.BeginTimestamp);
        var (isEarly, early) = (dice.NextDouble() < Balance.EarlyAttacksOf(neighbour), Current.BeginTimestamp + dice.NextInt64(Haste));
        var others = neighbour.Deeds(Kind, Balance.AttacksOf(neighbour) - Balance.EarlyAttacksOf(neighbour), after, until);
        return isEarly && early > after && early <= until ? others.Append(new Deed(neighbour, Kind, early)) : others;
    }

    private IEnumerable<(Neighbour Neighbour, long JoinedAt)> Neighbours() =>
        from member in _guild.Members let neighbour = _world.Neighbours.Find(member.AccountId) where neighbour != null select (neighbour, member.JoinedAt);

    private void Strike(Raid raid, long accountId, long damage, long healthFaced, long time)
    {
        _isChanged = true;
        EntryOf(raid.Participation, entry => entry.AccountId == accountId, new() { AccountId = accountId }).Participation++;
        EntryOf(raid.Keys ??= [], entry => entry.AccountId == accountId, new() { AccountId = accountId }).Keys += Config.NumParticipationKeys;
        var left = Math.Max(raid.AlphaHp - raid.TotalDamage, 0);
        var most = Math.Max(left, healthFaced);
        if (most <= 0 || raid.State is WorldAlphaState.UnAnnounced or WorldAlphaState.Escaped)
        {
            return;
        }

        damage = Math.Clamp(damage, 0, most);
        raid.TotalDamage += Math.Min(damage, left);
        var had = SpoilsOf(raid, accountId);
        EntryOf(raid.Damage, entry => entry.AccountId == accountId, new() { AccountId = accountId }).Damage += damage;
        var type = left > 0 && damage >= left ? WorldAlphaData.LogEventType.LastBlow : WorldAlphaData.LogEventType.DamageDealt;
        Tell(raid, new() { AccountId = accountId, Timestamp = time, Damage = damage, Type = type });
        if (raid.State == WorldAlphaState.Defeated)
        {
            Reward(raid, accountId, had, countsPoints: true);
        }
        else if (raid.TotalDamage == raid.AlphaHp && raid == Current && raid.State == WorldAlphaState.InProgress)
        {
            Finish(time);
        }
    }

    private void Finish(long time)
    {
        var raid = Current;
        raid.State = raid.TotalDamage >= raid.AlphaHp ? WorldAlphaState.Defeated : WorldAlphaState.Escaped;
        if (raid.State == WorldAlphaState.Defeated)
        {
            ShareSpoils(raid, countsPoints: time >= _saved.KnownSince);
        }
        else
        {
            CallOffFighters(raid);
        }

        AnnounceNext(time);
    }

    private void ShareSpoils(Raid raid, bool countsPoints)
    {
        raid.Points = [];
        raid.Damage.ForEach(fighter => Reward(raid, fighter.AccountId, had: default, countsPoints));
    }

    /// <param name="had">What he has been given before, for less damage.</param>
    private void Reward(Raid raid, long accountId, (long Keys, long Points) had, bool countsPoints)
    {
        var (keys, points) = SpoilsOf(raid, accountId);
        EntryOf(raid.Keys ??= [], entry => entry.AccountId == accountId, new() { AccountId = accountId }).Keys += keys - had.Keys;
        EntryOf(raid.Points ??= [], entry => entry.AccountId == accountId, new() { AccountId = accountId }).Points += points - had.Points;
        if (countsPoints && _guild.Has(accountId))
        {
            _world.Guilds.AddPoints(accountId, points - had.Points);
        }
    }

    private void CallOffFighters(Raid raid)
    {
        foreach (var id in _guild.MemberIds.Where(id => _world.Online.Has(id) && _world.Accounts.Find(id)?.Player?.Battle is { Outcome: null } open && open.BattleId == raid.Uuid))
        {
            _world.Online.Push(id, new BattleTimeoutCommand());
        }
    }

    /// <summary>A stronger alpha follows a kill, a weaker one an escape. The raids of a long absence are skipped.</summary>
    private void AnnounceNext(long time)
    {
        var stars = Math.Clamp(Current.Stars + (Current.State == WorldAlphaState.Defeated ? 1 : -1), 1, WorldAlphaUtil.MostStars);
        var next = CreateRaid(BeginAfter(Math.Max(Math.Max(time, Current.BeginTimestamp), _world.Now - (7 * Day))), stars);
        next.Uuid += Find(next.Uuid) == null ? "" : $"-{Version}";
        History.Add(next);
        foreach (var old in History.SkipLast(PastRaids + 1).Where(old => !OwesKeys(old)).ToList())
        {
            History.Remove(old);
        }
    }

    private bool OwesKeys(Raid raid) => raid.State == WorldAlphaState.Defeated && _guild.MemberIds.Any(id =>
        !Neighbourhood.IsNeighbour(id) && HasFought(raid, id)
        && _world.Accounts.Find(id)?.Player?.Game.GuildData?.HasClaimed(_guild.Id, raid.Uuid) != true);

    /// <summary>Only when the next raid begins, because a battle may outlast its alpha.</summary>
    private void KickIdlers()
    {
        if (History is [.., var last, _] && last.BeginTimestamp >= _saved.KnownSince)
        {
            _world.Guilds.KickIdlers(_guild.Id, last.BeginTimestamp, last.Participation.Select(entry => entry.AccountId));
        }
    }

    private long BeginAfter(long time)
    {
        var today = (time / Day * Day) + (Config.WorldAlphaRefreshHour * TimeSpan.MillisecondsPerHour);
        return today > time ? today : today + Day;
    }

    private DragonData FindAlpha(long begin, int stars)
    {
        var id = WorldAlphaUtil.GetAlphaId(Balance.Alphas[(int)(((begin / Day) + _guild.Id) % Balance.Alphas.Count)], stars);
        return _world.Content.Game.Dragons.GetDragonById(id) ?? throw new UserErrorException($"content/world/raids.yaml asks for the dragon {id}, which the content lacks.");
    }

    private Raid CreateRaid(long begin, int stars)
    {
        var alpha = FindAlpha(begin, stars);
        return new Raid
        {
            Uuid = $"raid-{_guild.Id}-{begin / Day}",
            AlphaId = alpha.Id!,
            AlphaHp = alpha.BaseValueHp,
            Stars = stars,
            BeginTimestamp = begin,
            EndTimestamp = begin + (Config.WorldAlphaDuration * Second),
            State = WorldAlphaState.UnAnnounced,
        };
    }

    private void Publish()
    {
        if (!_isChanged)
        {
            return;
        }

        _isChanged = false;
        _saved.Version++;
        foreach (var id in _world.Guilds.Find(_guild.Id)!.MemberIds.Where(_world.Online.Has))
        {
            _world.Online.Push(id, new PostGuildWorldAlphaStorageCommand { Storage = Storage, StorageVersion = Version });
            _world.Online.Push(id, new PostGuildAlphaPointsStorageCommand { Storage = Points, StorageVersion = Version });
        }
    }

    private sealed class SavedRaids
    {
        public long Version { get; set; }

        /// <summary>When the guild's raids were first looked at.</summary>
        public long KnownSince { get; set; }

        /// <summary>The neighbours' attacks up to this time are counted.</summary>
        public long LastAttack { get; set; }

        public List<Raid> History { get; set; } = [];
    }
}
