/*
 * Checks the raid rules directly on a server world with a clock that the tests move, without a
 * client. Member puts a fresh account into a guild, Fight gives it a started battle and reports
 * its end, and Claim collects the keys of a finished raid. Look fetches a guild's raids at the
 * current time of the clock, so a test advances the clock first and then looks. After a change,
 * tests find the raid again by its uuid and do not rely on the object they already hold.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.Game.Tests.Missions;
using Kelvar.LocalServices.Features;
using Kelvar.LocalServices.GameServer;
using KeptPlayer = Kelvar.LocalServices.Features.Player;
using Verdict = Kelvar.LocalServices.Features.RaidLoops.Verdict;

namespace Kelvar.Game.Tests.Raid;

public sealed class RaidRuleTests : IDisposable
{
    /// <summary>
    /// EggSitters win no raid by themselves in a week, as the first theory shows, so tests that
    /// need exact damage fight there.
    /// </summary>
    private const long Emberwatch = 1, Stormbreakers = 2, IronTalons = 9, EggSitters = 12;

    private readonly TestWorld _test = new();

    public void Dispose() => _test.Dispose();

    /// <summary>
    /// Follows one guild for seven raids. The last two numbers of each case bound how many of them
    /// it wins.
    /// </summary>
    [Theory]
    [InlineData(Stormbreakers, 6, 7)]
    [InlineData(Emberwatch, 2, 5)]
    [InlineData(EggSitters, 0, 0)]
    public void A_week_of_raids_goes_by_the_strength_of_the_guild(long guildId, int fewestKills, int mostKills)
    {
        var points = _test.World.Guilds.Find(guildId)!.Points;
        var week = new List<WorldAlphaData.Battle>();
        for (var day = 0; day < 7; day++)
        {
            // The uuid is noted while the raid is current, because a day later another one has
            // taken its place and this one is found only by uuid.
            var uuid = Look(guildId).Current.Uuid;
            _test.Clock.Advance(TimeSpan.FromDays(1));
            week.Add(Look(guildId).Find(uuid)!);
        }

        Assert.InRange(week.Count(raid => raid.State == WorldAlphaState.Defeated), fewestKills, mostKills);
        // The sum skips raids whose Points are null, so the guild must have gained exactly what
        // its raids list.
        Assert.Equal(points + week.Sum(raid => raid.Points?.Sum(entry => entry.Points)), _test.World.Guilds.Find(guildId)!.Points);
        // Each raid sets the difficulty of the next: a win adds a star, an escape takes one,
        // within 1 to 9. A defeated alpha of 4 stars is followed by one of 5, a defeated one of 9
        // by another of 9, and an escaped one of 1 by another of 1.
        Assert.All(week.Zip(week.Skip(1)), pair =>
            Assert.Equal(Math.Clamp(pair.First.Stars + (pair.First.State == WorldAlphaState.Defeated ? 1 : -1), 1, 9), pair.Second.Stars));
        Assert.All(week, raid =>
        {
            // Damage is cut at the alpha's health, so a total equal to AlphaHp means a win and a
            // total above it cannot pass.
            Assert.Equal(raid.TotalDamage == raid.AlphaHp ? WorldAlphaState.Defeated : WorldAlphaState.Escaped, raid.State);
            // The same total is kept three times, as a number, per member and per log entry, and
            // the three have to agree.
            Assert.Equal((raid.TotalDamage, raid.TotalDamage), (raid.Damage.Sum(entry => entry.Damage), raid.LogEvents!.Sum(entry => entry.Damage)));
            Assert.Equal(raid.State == WorldAlphaState.Defeated ? 1 : 0, raid.LogEvents!.Count(entry => entry.Type == WorldAlphaData.LogEventType.LastBlow));
            // Keys go to those who dealt damage, in the same order, and to nobody else.
            Assert.Equal(raid.Damage.Select(entry => entry.AccountId), raid.Keys!.Select(entry => entry.AccountId));
        });
    }

    [Fact]
    public void Others_fight_in_the_first_minutes_of_a_raid()
    {
        for (var day = 0; day < 5; day++)
        {
            var begin = DateTimeOffset.FromUnixTimeMilliseconds(Look(Emberwatch).History.Max(static raid => raid.BeginTimestamp));
            // Moves by the difference between now and a quarter of an hour after the newest raid
            // began, wherever the clock stands.
            _test.Clock.Advance(begin + TimeSpan.FromMinutes(15) - DateTimeOffset.FromUnixTimeMilliseconds(_test.World.Now));
            Assert.NotEmpty(Look(Emberwatch).Current.Damage);
            _test.Clock.Advance(TimeSpan.FromHours(23));
        }
    }

    [Fact]
    public void The_neighbours_fight_the_same_however_often_somebody_looks()
    {
        using var other = new TestWorld();
        Look(Emberwatch);
        // The second world is looked at once at the start, like the first, so that both begin
        // their raids at the same moment.
        other.World.AsAWhole(() => GuildRaids.Of(other.World, other.World.Guilds.Find(Emberwatch)!));
        other.Clock.Advance(TimeSpan.FromHours(60));
        // Twelve rounds of five hours make the same 60 hours that the other world jumps in one go.
        // What neighbours do may therefore depend on the time, but not on the number of looks.
        for (var hour = 0; hour < 60; hour += 5)
        {
            _test.Clock.Advance(TimeSpan.FromHours(5));
            Look(Emberwatch);
        }

        var atOnce = other.World.AsAWhole(() => GuildRaids.Of(other.World, other.World.Guilds.Find(Emberwatch)!));
        Assert.Equal(atOnce.History.Select(raid => (raid.Uuid, raid.TotalDamage)), Look(Emberwatch).History.Select(raid => (raid.Uuid, raid.TotalDamage)));
    }

    /// <summary>
    /// Three fights, one of them reported twice, against an alpha that falls in the second.
    /// </summary>
    [Fact]
    public void Of_two_who_fight_at_once_one_kills_and_both_are_paid_once()
    {
        var (first, second) = (Member(EggSitters), Member(EggSitters));
        var raid = Look(EggSitters).Current;
        Fight(first, raid, 500);
        Fight(second, raid, int.MaxValue, reports: 2);
        // This fight begins after the alpha has fallen and faces no health, so its 900 are not
        // added.
        Fight(first, raid, 900);

        raid = Look(EggSitters).Find(raid.Uuid)!;
        Assert.Equal((WorldAlphaState.Defeated, raid.AlphaHp), (raid.State, raid.TotalDamage));
        Assert.Equal([500, raid.AlphaHp - 500], raid.Damage.Select(entry => entry.Damage));
        // Each battle brings five keys at its end, also the one that came too late: two battles
        // make 10. The battle reported twice is paid once, which makes 5.
        Assert.Equal((10, 5), (KeysOf(first), KeysOf(second)));

        // The keys wait, however many raids follow.
        _test.Clock.Advance(TimeSpan.FromDays(30));
        Assert.Null(Claim(second, EggSitters, raid));
        Assert.Equal(ErrorType.GuildAlphaEventCollectAlreadyClaimed, Claim(second, EggSitters, raid));
        // The raid's entry includes the five keys already paid at the end of the battle, so the
        // purse holds the entry's amount after the claim and not five more.
        Assert.Equal(raid.Keys!.Single(entry => entry.AccountId == second).Keys, KeysOf(second));
        Assert.InRange(KeysOf(second), 40, 50);
    }

    /// <summary>
    /// Unlike a fight begun after the fall, one that started against a living alpha counts in full,
    /// even when it ends later.
    /// </summary>
    [Fact]
    public void Who_is_still_fighting_when_the_alpha_falls_is_paid_for_all_that_he_deals()
    {
        var (killer, late) = (Member(EggSitters), Member(EggSitters));
        var raid = Look(EggSitters).Current;
        Fight(late, raid, 100);
        Fight(killer, raid, int.MaxValue);
        // With an alpha of 1000 health, the late fighter deals 100, the killer 900, and the late
        // one then 800 of the 900 he had before him. Both end at 900.
        Fight(late, raid, (int)raid.AlphaHp - 200, healthFaced: (int)raid.AlphaHp - 100);

        raid = Look(EggSitters).Find(raid.Uuid)!;
        // The raid's own total stops at AlphaHp and the last log entry remains the killer's,
        // although the members' damages now add up to more.
        Assert.Equal((raid.AlphaHp, killer, WorldAlphaData.LogEventType.LastBlow), (raid.TotalDamage, raid.LogEvents![^1].AccountId, raid.LogEvents[^1].Type));
        Assert.Equal([raid.AlphaHp - 100, raid.AlphaHp - 100], raid.Damage.Select(entry => entry.Damage));
        Assert.Equal(raid.Points![0].Points, raid.Points[1].Points);
        Assert.Equal(raid.Points.Sum(entry => entry.Points), _test.World.Guilds.Find(EggSitters)!.Members.Where(member => member.AccountId == killer || member.AccountId == late).Sum(member => member.Points));
        Claim(killer, EggSitters, raid);
        Claim(late, EggSitters, raid);
        // Equal damage earns equal shares; the five keys between them are for the late fighter's
        // second battle.
        Assert.Equal(KeysOf(killer) + 5, KeysOf(late));
    }

    /// <summary>
    /// A null count stands for all the keys that the member ends up with, as these are not known
    /// beforehand.
    /// </summary>
    [Theory]
    [InlineData(MissionType.WorldAlphaParticipate, 1)]
    [InlineData(MissionType.WorldAlphaDefeat, 1)]
    [InlineData(MissionType.EarnAlphaKeys, null)]
    public void A_won_raid_counts_for_missions(MissionType type, int? count)
    {
        var member = Member(EggSitters);
        var raid = Look(EggSitters).Current;
        _test.World.ChangePlayer(member, player =>
        {
            player.Village.SetLevel(BuildingType.Missions, 1);
            MissionWalks.Pin(player, 0, type, 0, "1000");
        });

        // The battle is reported twice and the raid claimed twice, so a mission that counted
        // repetitions would show too much.
        Fight(member, raid, int.MaxValue, reports: 2);
        Claim(member, EggSitters, raid);
        Claim(member, EggSitters, raid);

        var keys = KeysOf(member);
        _test.World.ChangePlayer(member, player => Assert.Equal(count ?? keys, player.Missions.Slots.All[0].CurrentCount));
    }

    [Fact]
    public void Only_a_fighter_of_the_guild_claims_a_raid_and_only_when_it_is_over()
    {
        var (fighter, idler, leaver, stranger) = (Member(EggSitters), Member(EggSitters), Member(EggSitters), Member(Emberwatch));
        var raid = Look(EggSitters).Current;
        Fight(fighter, raid, 100);
        Fight(leaver, raid, 100);
        _test.World.AsAWhole(() => _test.World.Guilds.Leave(leaver));
        // Even a member who has fought is refused while the raid still runs.
        Assert.Equal(ErrorType.GuildAlphaEventCollectNotDefeated, Claim(fighter, EggSitters, raid));

        // A battle that is under way at the end still counts.
        _test.Clock.Advance(TimeSpan.FromHours(22));
        // Reported 22 hours on, when the raid is no longer open but waits as Pending. These 50
        // join the earlier 100, which gives the 150 below.
        Fight(fighter, raid, 50);
        Assert.Equal(WorldAlphaState.Pending, Look(EggSitters).Current.State);
        _test.Clock.Advance(TimeSpan.FromMinutes(5));
        Assert.Equal(150, Look(EggSitters).Find(raid.Uuid)!.Damage.Single(entry => entry.AccountId == fighter).Damage);
        Assert.All([idler, leaver, stranger], id => Assert.Equal(ErrorType.GuildAlphaEventCollectNotDefeated, Claim(id, EggSitters, raid)));
        Assert.Null(Claim(fighter, EggSitters, raid));
        // Two battles at five keys each. The claim of an escaped raid succeeds but adds none.
        Assert.Equal(10, KeysOf(fighter));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_is_out_of_his_guild_gets_the_keys_that_he_has_not_claimed_by_letter_and_only_once(bool hasClaimed)
    {
        var fighter = Member(EggSitters);
        var raid = Look(EggSitters).Current;
        Fight(fighter, raid, int.MaxValue);
        // The entry includes the five keys paid at the end of the battle, so they are taken off:
        // 40 to 50 become 35 to 45. This has to be worked out before the claim, which raises the
        // purse.
        var owed = (int)Look(EggSitters).Find(raid.Uuid)!.Keys!.Single(entry => entry.AccountId == fighter).Keys - KeysOf(fighter);
        if (hasClaimed)
        {
            Claim(fighter, EggSitters, raid);
        }

        // Leaving a second time must not send a second letter for the same raid.
        for (var times = 0; times < 2; times++)
        {
            _test.World.AsAWhole(() => _test.World.Guilds.Kick(fighter));
            _test.World.AsAWhole(() => _test.World.Guilds.Join(EggSitters, fighter));
        }

        var letters = _test.World.Accounts.Find(fighter)!.Player!.Mail.Mails.FindAll(static mail => mail.Kept?.Resource == ResourceType.AlphaKeys);
        Assert.Equal(hasClaimed ? [] : [owed], letters.Select(static letter => letter.Kept!.Amount));
        Assert.InRange(owed, 35, 45);

        // As a member he could have taken as long.
        _test.Clock.Advance(TimeSpan.FromDays(30));
        // Read only now, because with a claim the purse already holds the keys and the letters
        // must add nothing.
        var keys = KeysOf(fighter);
        _test.World.ChangePlayer(fighter, static player => player.Mail.ClaimAll());
        Assert.Equal(keys + (hasClaimed ? 0 : owed), KeysOf(fighter));
    }

    /// <summary>And keeps it when he has paid nothing yet.</summary>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void Who_is_removed_from_his_guild_in_the_middle_of_a_battle_gets_its_energy_back_once(bool isUnpaid, int back)
    {
        var fighter = Member(EggSitters);
        var raid = Look(EggSitters).Current;
        var energy = 0;
        _test.World.ChangePlayer(fighter, player =>
        {
            energy = player.Wallet[ResourceType.GuildEnergy];
            // The battle is written straight into the player's state and the wallet is not
            // charged. A refund therefore shows as one energy more than before, and an unpaid
            // battle as no change.
            player.State.Battle = new(BattleType.WorldAlpha, raid.Uuid!, player.Now) { Energy = new(ResourceType.GuildEnergy, 1), IsUnpaid = isUnpaid };
        });

        for (var times = 0; times < 2; times++)
        {
            _test.World.AsAWhole(() => _test.World.Guilds.Kick(fighter));
            _test.World.AsAWhole(() => _test.World.Guilds.Join(EggSitters, fighter));
        }

        _test.World.ChangePlayer(fighter, player => Assert.Equal(energy + back, player.Wallet[ResourceType.GuildEnergy]));
    }

    /// <summary>
    /// The cases sit at the edges of the price: 10 keys at level 1, 100 at level 3 (130 leaves 30)
    /// and 500 at level 7. One key short changes neither level nor purse.
    /// </summary>
    [Theory]
    [InlineData(1, 9, 1, 9)]
    [InlineData(1, 10, 2, 0)]
    [InlineData(3, 130, 4, 30)]
    [InlineData(7, 499, 7, 499)]
    [InlineData(7, 500, 8, 0)]
    public void A_chest_takes_its_keys(int level, int keys, int levelAfter, int keysAfter)
    {
        var player = _test.NewPlayer();
        (player.Game.GuildData, player.Wallet[ResourceType.AlphaKeys]) = (new() { CurrentChestLevel = level }, keys);
        var chest = _test.World.AsAWhole(() => ClaimAlphaChestHandler.Open(player));
        Assert.Equal((levelAfter, keysAfter), (player.Game.GuildData.CurrentChestLevel, player.Wallet[ResourceType.AlphaKeys]));
        Assert.Equal(level == levelAfter ? ErrorType.GuildCollectNotEnoughKeys : null, chest.Error?.ErrorType);
        // Trust points come only with a chest that has really opened.
        Assert.Equal(level != levelAfter, player.Game.TrustPoints.Exists(trust => trust.Points > 0));
    }

    [Fact]
    public void A_token_is_a_members_own_and_a_battle_needs_the_loop()
    {
        var (member, mate, stranger, loops) = (Member(EggSitters), Member(EggSitters), _test.AddAccount(), _test.World.RaidLoops);
        Assert.Null(loops.IssueToken(stranger).GuildLoopInfo);
        var token = loops.IssueToken(member).GuildLoopInfo!.LoopToken!;
        _test.Clock.Advance(TimeSpan.FromSeconds(40));
        // After 40 seconds the token still admits its owner, while a guild mate and a stranger are
        // refused with the very same one.
        Assert.Equal([Verdict.Admitted, Verdict.Refused, Verdict.Refused], new[] { member, mate, stranger }.Select(id => loops.Check(id, token)));
        _test.Clock.Advance(TimeSpan.FromMinutes(2));
        // At 2 minutes and 40 seconds the owner hears Expired, a verdict of its own and not the
        // Refused of a wrong account.
        Assert.Equal(Verdict.Expired, loops.Check(member, token));

        var request = new GetBattleRequest { BattleId = Look(EggSitters).Current.Uuid! };
        // The member was given a token but has not joined a loop, so planning the battle throws.
        Assert.Throws<CommandException>(() => _test.World.ChangePlayer(member, player => BattleKind.Of(BattleType.WorldAlpha).Plan(player, request)));
    }

    [Fact]
    public void A_strict_guild_removes_who_has_missed_a_whole_raid()
    {
        var (keen, idle) = (Member(IronTalons), Member(IronTalons));
        Fight(keen, Look(IronTalons).Current, 100);
        _test.Clock.Advance(TimeSpan.FromDays(1));
        // Removal is left to the world's due work, which runs here by hand after the day has
        // passed.
        _test.World.Due.CatchUp();
        Assert.Equal((IronTalons, null), (_test.World.Guilds.Of(keen)?.Id, _test.World.Guilds.Of(idle)?.Id));
    }

    [Fact]
    public void Who_leaves_his_guild_in_a_battle_gets_the_energy_back_also_when_the_alpha_has_just_fallen()
    {
        var (killer, late) = (Member(EggSitters), Member(EggSitters));
        var raid = Look(EggSitters).Current;
        var energy = 0;
        // The battle is under way, with the full health of the alpha before it, when the other
        // member kills.
        _test.World.ChangePlayer(late, player =>
        {
            energy = player.Wallet[ResourceType.GuildEnergy];
            player.State.Battle = new StartedBattle(BattleType.WorldAlpha, raid.Uuid!, player.Now) { AlphaHp = (int)raid.AlphaHp, Energy = new BattleModel.BattleEnergyCost(ResourceType.GuildEnergy, 1) };
        });
        Fight(killer, raid, int.MaxValue);
        Assert.Equal(WorldAlphaState.Defeated, Look(EggSitters).Find(raid.Uuid)!.State);
        _test.World.AsAWhole(() => _test.World.Guilds.Leave(late));
        // The wallet was not charged above, so the refund makes one more than before, though the
        // raid is already won.
        Assert.Equal(energy + 1, new KeptPlayer(_test.World.Accounts.Find(late)!, _test.World).Wallet[ResourceType.GuildEnergy]);
    }

    /// <summary>
    /// Runs within AsAWhole, as GuildRaids.Of does throughout these tests. The guild has to exist,
    /// or the lookup gives null.
    /// </summary>
    private GuildRaids Look(long guildId) => _test.World.AsAWhole(() => GuildRaids.Of(_test.World, _test.World.Guilds.Find(guildId)!));

    /// <summary>
    /// Returns the id of a new account, so its purse and its share in a raid start with what the
    /// test itself does.
    /// </summary>
    private long Member(long guildId)
    {
        var id = _test.AddAccount();
        _test.World.AsAWhole(() => _test.World.Guilds.Join(guildId, id));
        return id;
    }

    /// <summary>Ends a battle that the server is made to believe.</summary>
    private void Fight(long accountId, WorldAlphaData.Battle raid, int damage, int reports = 1, int healthFaced = 0)
    {
        // Overwrites any battle the player had. With healthFaced at 0, the battle counts only
        // against what health the alpha has left when it ends.
        _test.World.ChangePlayer(accountId, player => player.State.Battle = new StartedBattle(BattleType.WorldAlpha, raid.Uuid!, player.Now) { AlphaHp = healthFaced });
        for (; reports > 0; reports--)
        {
            // Only the first report finds a battle to pay for; more of them imitate a client that
            // sends its result again.
            _test.World.ChangePlayer(accountId, player => player.Battles.End(new() { BattleType = BattleType.WorldAlpha, BattleId = raid.Uuid, AlphaDealtDamage = damage }));
        }
    }

    /// <summary>
    /// Null means that the claim went through. The error is carried out of the change through the
    /// captured variable.
    /// </summary>
    private ErrorType? Claim(long accountId, long guildId, WorldAlphaData.Battle raid)
    {
        ErrorType? error = null;
        _test.World.ChangePlayer(accountId, player => error = ClaimAlphaEventHandler.Claim(player, guildId, raid.Uuid!).Error?.ErrorType);
        return error;
    }

    private int KeysOf(long accountId) => new KeptPlayer(_test.World.Accounts.Find(accountId)!, _test.World).Wallet[ResourceType.AlphaKeys];
}
