/*
 * Sets a player waiting for many things at once, changes the machine's clock, and checks that no
 * wait has grown. BeginEverything starts the waits, and GetWaits measures them before and after
 * under the same keys. The world may be closed in between and opened again by Open on the same
 * folder, as in a restart. World time and machine time are two things here: the first may lag
 * behind or run ahead of the second, and the tests bound the gap.
 */
using Kelvar.Data;
using Kelvar.LocalServices;
using Kelvar.LocalServices.Accounts;
using Kelvar.LocalServices.Features;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Backend;

/// <summary>Somebody sets the machine's clock while a player waits for all that can be waited for.</summary>
public sealed class WorldClockTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("world").FullName;
    private readonly TestClock _clock = new();
    private ServiceWorld _world;

    public WorldClockTests()
    {
        // Has to come before Open, so that the world never sees another time.
        _clock.SetUtcNow(new DateTimeOffset(2030, 5, 4, 12, 0, 0, TimeSpan.Zero));
        _world = Open();
    }

    public void Dispose()
    {
        // Ends the due work before the folder it works on is deleted.
        _world.Due.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    /// <param name="restarts">Whether the services are off meanwhile.</param>
    /// <param name="hours">By which the clock is set, again and again.</param>
    [Theory]
    [InlineData(true, 720, -720)] // It was a month ahead, and is corrected.
    [InlineData(false, 720, -720)]
    [InlineData(true, -2)] // It was a little ahead, or the summer ends.
    [InlineData(false, -2)]
    [InlineData(true, 1)] // The summer begins.
    [InlineData(false, 720)] // The machine slept.
    [InlineData(true, -720, 720, -720)]
    public void Nobody_waits_longer_because_of_it(bool restarts, params int[] hours)
    {
        // The latest time the machine has shown so far, which the world's time must not pass.
        var furthest = _clock.GetUtcNow();
        foreach (var change in hours)
        {
            // Each round has a new player, whose waits begin under the clock that the round before
            // left behind.
            var id = _world.Accounts.Create(new Credential(CredentialKind.Google, Guid.NewGuid().ToString())).Id;
            var (longest, left) = (new Dictionary<string, long>(), new Dictionary<string, long>());
            _world.ChangePlayer(id, player =>
            {
                BeginEverything(player);
                longest = GetWaits(player);
            });
            // A wait that never began would pass the later comparison without showing anything.
            Assert.All(longest, wait => Assert.True(wait.Value > 0, wait.Key));

            _clock.Set(TimeSpan.FromHours(change));
            if (restarts)
            {
                // Runs under the changed clock and before the old world's work is disposed, so the
                // world opened next meets a change that has been noticed already.
                _world.Due.DoNow<ClockKeeper>();
                _world.Due.Dispose();
                _world = Open();
            }

            _world.Due.CatchUp();
            _world.ChangePlayer(id, player => left = GetWaits(player));
            Assert.All(left, wait => Assert.True(wait.Value <= longest[wait.Key], $"{wait} instead of {longest[wait.Key]}"));

            furthest = _clock.GetUtcNow() > furthest ? _clock.GetUtcNow() : furthest;
            // After 720 and -720 hours the bound is still a month ahead, but after -720 and 720 it
            // is no later than the beginning.
            Assert.InRange(_world.Now, 0, furthest.ToUnixTimeMilliseconds());
        }

        var now = _world.Now;
        _clock.Advance(TimeSpan.FromHours(5));

        // Once the machine's clock has caught up, the world goes by it again.
        var machine = _clock.GetUtcNow().ToUnixTimeMilliseconds();
        // Say the world stands at 12:00 and the machine at 10:00. Five hours on, the machine shows
        // 15:00 and has overtaken, so the world must show 15:00, not 17:00. If the machine is a
        // month behind, the world must simply have gone on by five hours.
        Assert.Equal(machine >= now ? machine : now + (5 * TimeSpan.MillisecondsPerHour), _world.Now);
    }

    /// <summary>Its world has learned the right time meanwhile, from services that kept no player from waiting.</summary>
    [Fact]
    public void A_save_that_waits_for_a_wrong_clock_goes_on_at_the_next_start()
    {
        var id = _world.Accounts.Create(new Credential(CredentialKind.Google, "Ana")).Id;
        var (longest, left) = (new Dictionary<string, long>(), new Dictionary<string, long>());
        _world.ChangePlayer(id, player =>
        {
            BeginEverything(player);
            longest = GetWaits(player);
        });
        _world.Due.Dispose();
        _clock.Set(TimeSpan.FromDays(-30));
        // Overwrites the remembered time with the corrected one. Only the player's save still
        // holds times from the wrong clock, so the world has to put them right from there. The due
        // work is disposed first, so it can't write over this.
        File.WriteAllText(Path.Combine(_folder, "Shared", "ClockMemory.json"), $$"""{"Latest": "{{_clock.GetUtcNow():O}}"}""");

        _world = Open();

        _world.ChangePlayer(id, player => left = GetWaits(player));
        Assert.All(left, wait => Assert.True(wait.Value <= longest[wait.Key], $"{wait} instead of {longest[wait.Key]}"));
    }

    private static void BeginEverything(KeptPlayer player)
    {
        var eager = player.Game.Dragons.FindAll(dragon => dragon.Tier >= player.Content.Options.BreedingConfig!.MinBreedTier);
        // Tries every ordered pair and takes the first of two different dragons that can breed.
        // First throws if the prepared player has no such pair.
        var (first, second) = eager.SelectMany(_ => eager, (one, other) => (one, other))
            .First(pair => pair.one != pair.other && BreedingPair.Of(player.Content, player.KindOf(pair.one), player.KindOf(pair.other)) != null);
        player.Breeding.Start(BreedingPair.SpotId, first, second);
        player.Nests.AddEgg(player.Content.Slots.GetTable<SlotData>().First(nest => nest.SlotType == SlotType.Hatchery).Guid!);
        player.Village.StartUpgrade(BuildingType.Fishery);
        player.Village.Collect(ResourceType.Coin);
        player.Missions.Renew();
        player.Missions.Slots.Reroll(0);
        // Filling up first makes sure there are 5 to spend, and spending leaves the energy short,
        // so that it starts to grow.
        player.Energies.Fill(ResourceType.PuzzleEnergy);
        player.Energies.Spend(ResourceType.PuzzleEnergy, 5, ErrorType.BattleNotEnoughResources);
    }

    /// <summary>What the player reads on the screens, in milliseconds. For the raid and the season it is their whole length at the beginning.</summary>
    private static Dictionary<string, long> GetWaits(KeptPlayer player)
    {
        var (village, content, now) = (player.Village, player.Content, player.Now);
        var upgrade = village.Buildings.WorkAssignments.Find(worker => worker.AssignedBuilding == (int)BuildingType.Fishery);
        // The level goes up only when the work is done, so the running upgrade is found under the
        // next level.
        var fishery = content.Buildings.Get(BuildingType.Fishery, village.Buildings.BuildingsLevels[BuildingType.Fishery] + 1)!.Upgrade!;
        var coins = content.Buildings.GetGenerator(ResourceType.Coin, village.Buildings.BuildingsLevels[BuildingType.Meadery])!.Generator!;
        var raid = GuildRaids.Of(player)!.Current;
        // Coins are measured as the room left in the storage, which shrinks with time like a wait.
        // Raid and season have a floor, a day and the season's length, so they fail only if they
        // move further away than that.
        return new()
        {
            ["energy"] = player.Energies.Grow(ResourceType.PuzzleEnergy).Timestamp + (content.Options.EnergyConfig!.EnergyConfigForType![ResourceType.PuzzleEnergy].FillRate * 1000L) - now,
            ["coins"] = coins.BuildingStorage - coins.GetProduction(now - village.FindProducer(ResourceType.Coin)!.ZeroTimestamp),
            ["upgrade"] = upgrade!.StartTime + (fishery.Time * TimeSpan.MillisecondsPerMinute) - now,
            ["nest"] = player.Nests.State.Slots[0].GetEndTime() - now,
            ["egg"] = player.Breeding.FindSpot(BreedingPair.SpotId).ExpectedEndTime - now,
            ["missions"] = player.State.Missions.LastReroll + (content.Options.MissionsConfig!.RerollMinuteDelay * TimeSpan.MillisecondsPerMinute) - now,
            ["raid"] = Math.Max(raid.BeginTimestamp - now, TimeSpan.MillisecondsPerDay),
            ["season"] = Math.Max(player.Arena.Season.End - now, player.Arena.Season.End - player.Arena.Season.Start),
        };
    }

    private ServiceWorld Open() => new(_folder, _clock, new Random(1), "abcde") { Newcomer = PreparedPlayer.Load("veteran"), SkipsTutorials = true };
}
