/*
 * Checks how a ServiceWorld keeps its documents on disk: work done as a whole, recovery after a
 * broken write, due work after a pause, and players prepared from files. The constructor creates
 * two accounts, which the tests reach by the ids 1 and 2. A restart is played by calling Open
 * again, since each world it makes reads the same folder and the same fake clock. One test uses a
 * whole ServedGame instead, because it looks at what the game is told.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.LocalServices;
using Kelvar.LocalServices.Accounts;
using Kelvar.LocalServices.Features;
using Microsoft.Extensions.Time.Testing;

namespace Kelvar.Game.Tests.Backend;

public sealed class ServiceWorldTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("world").FullName;
    private readonly FakeTimeProvider _clock = new(new DateTimeOffset(2030, 5, 4, 12, 0, 0, TimeSpan.Zero));
    private ServiceWorld _world;

    public ServiceWorldTests()
    {
        _world = Open();
        _world.Accounts.Create(new Credential(CredentialKind.Google, "Ana"));
        _world.Accounts.Create(new Credential(CredentialKind.Google, "Ben"));
    }

    public static TheoryData<string> PreparedPlayers => [.. PreparedPlayer.Names];

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void WorkThatFailsLeavesNoTraceAndTellsNobody()
    {
        var told = false;
        Assert.Throws<InvalidDataException>(() => _world.AsAWhole(() =>
        {
            CountEverywhere();
            _world.Documents.Afterwards(() => told = true);
            throw new InvalidDataException();
        }));

        Assert.False(told);
        Assert.Equal((0, 0, 0), Counts(_world));
        // A second world reads only the files, so this shows that nothing reached the disk, while
        // the line before looks at the world that failed.
        Assert.Equal((0, 0, 0), Counts(Open()));
    }

    [Fact]
    public void ChangeThatBreaksOffBetweenTwoFilesIsFinishedAtTheNextStart()
    {
        var second = Path.Combine(_folder, "Accounts", "2.json");
        File.Move(second, second + ".aside");
        // A directory in the place of the account's file makes writing it fail, so the change
        // breaks off after other files may have been written.
        Directory.CreateDirectory(second);
        _world.AsAWhole(CountEverywhere);
        // Takes account 1 beyond the broken change. Finishing that change later must not set it
        // back from 2 to 1.
        _world.Accounts.Change(1, account => account.SessionCount++);
        Directory.Delete(second);
        // Puts back the account as it was before the change, so the next start has to bring its
        // count from 0 to 1.
        File.Move(second + ".aside", second);

        Assert.Equal((2, 1, 1), Counts(_world));
        Assert.Equal((2, 1, 1), Counts(Open()));
    }

    [Fact]
    public void DueWorkCatchesUpOnceWithWhatFellDueWhileTheServicesWereOff()
    {
        new DueWork(_world, [new DailyCount()]).CatchUp();
        _clock.Advance(TimeSpan.FromDays(3));
        _world = Open();
        var due = new DueWork(_world, [new DailyCount()]);
        due.CatchUp();
        due.CatchUp();

        // One count at the first run, then one for each of the three days missed. The second
        // CatchUp finds nothing due and adds none.
        Assert.Equal(4, _world.Shared.Read<Tally>().Count);
    }

    [Fact]
    public void WhatAnOldSaveSaysOfClosedFeaturesDoesNotCount()
    {
        using var game = new ServedGame();
        game.ChangeOnServer(player => player.Game.FeatureAvailability = new() { ["LongSinceOpen"] = false });

        Assert.DoesNotContain("LongSinceOpen", game.Ask(ServedGame.FetchPlayer()).Data.FeatureAvailability?.Keys.ToList() ?? []);
    }

    [Theory]
    [MemberData(nameof(PreparedPlayers))]
    public void PreparedPlayerIsWhatHisFileSays(string name)
    {
        // Account 1 exists already, but becomes a player only when ChangePlayer first opens it, so
        // this still takes effect.
        _world.Newcomer = PreparedPlayer.Load(name);
        _world.ChangePlayer(1, player =>
        {
            // The line break keeps level 5 from being found in 50.
            Assert.Contains($"level: {player.PlayerLevel}\n", File.ReadAllText(Path.Combine(Device.ContentPath, "players", name + ".yaml")));
            Assert.All(player.Game.TeamState.Teams.SelectMany(team => team.Dragons), member => player.FindDragon(member.Uid));
            Assert.True(player.Wallet[ResourceType.Rune] > 0);
        });
    }

    /// <summary>With a sheep, a baby or two of a kind in his team, he could begin no battle.</summary>
    [Fact]
    public void PreparedPlayerHasOnlyThoseInHisTeamWhoCanFightTogether()
    {
        using var file = new StringReader("dragons: [{kind: sheep_1}, {kind: saivo_cinderjib}, {kind: skytu_bobbin, tier: 0}, {kind: saivo_cinderjib}, {kind: belfo_mosschime}]");
        _world.Newcomer = PreparedPlayer.Read("short of dragons", file);
        // The sheep, the dragon of tier 0 and the second saivo_cinderjib drop out. The two that
        // are left close up to positions 0 and 1, though they stood second and fifth in the list.
        _world.ChangePlayer(1, player => Assert.Equal(
            [("saivo_cinderjib", 0), ("belfo_mosschime", 1)],
            player.Game.TeamState.Teams.Single().Dragons.Select(member => (player.FindDragon(member.Uid).Id, member.Position))));
    }

    private static (long, long, int) Counts(ServiceWorld world) =>
        (world.Accounts.Find(1)!.SessionCount, world.Accounts.Find(2)!.SessionCount, world.Shared.Read<Tally>().Count);

    private ServiceWorld Open() => new(_folder, _clock, new Random(1), "abcde");

    private void CountEverywhere()
    {
        _world.Accounts.Change(1, account => account.SessionCount++);
        _world.Accounts.Change(2, account => account.SessionCount++);
        _world.Shared.Open<Tally>().Count++;
    }

    private sealed class Tally
    {
        public int Count { get; set; }

        public long? Next { get; set; }
    }

    private sealed class DailyCount : IDueWork
    {
        public long? CatchUp(ServiceWorld world)
        {
            var tally = world.Shared.Open<Tally>();
            // The first run is due at once, since Next starts as now. Afterwards Next goes on in
            // whole days from that moment, and ends up later than now.
            for (tally.Next ??= world.Now; tally.Next <= world.Now; tally.Next += TimeSpan.MillisecondsPerDay)
            {
                tally.Count++;
            }

            return tally.Next;
        }
    }
}
