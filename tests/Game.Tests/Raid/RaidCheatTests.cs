/*
 * Drives the raid through the cheat backend and checks that the game on the player's side follows.
 * Cheats have to be allowed in the world before the Tourist arrives, and a current battle has to
 * be known before the first is sent. Works turns the promise of each cheat into a plain yes or no,
 * and the waits after it cover the time until the change reaches the models.
 */
using Kelvar.LocalServices.Features;
using Zodireru.Mvc;
using Zodireru.Toolbox;
using static Kelvar.Game.Tests.Raid.RaidWalks;

namespace Kelvar.Game.Tests.Raid;

public sealed class RaidCheatTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    private static ICheatBackend Cheats => ApplicationFacade.GetManager<ICheatBackend>();

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void Cheats_move_the_raid_and_the_game_follows_with_names_scores_and_the_order_of_its_cards()
    {
        _tourist.World.AllowsCheats = true;
        _tourist.Arrive();
        _tourist.Until(() => Raids.CurrentBattle != null);
        // Names change between levels 2 and 3 and between 5 and 6, while 3 and 5 share one. The
        // last pass leaves an alpha of 6 stars, on which the score below depends.
        foreach (var (stars, name) in new[] { (2, "Frostfather"), (3, "Grim Frostfather"), (5, "Grim Frostfather"), (6, "Ancient Frostfather") })
        {
            Assert.True(Works(Cheats.SetAlphaLevel(new() { Level = stars })));
            _tourist.Until(() => Raids.GetCurrentWorldAlphaId() is { } alpha && LocalizationUtils.GetDragonName(alpha) == name, name);
        }

        Assert.False(Works(Cheats.SetAlphaLevel(new() { Level = 10 })));
        Assert.False(Works(Cheats.AddDamageWorldAlpha(new() { AccountId = _tourist.World.Guilds.Find(2)!.LeaderId, Damage = 5 })));
        Assert.False(Works(Cheats.SetWorldAlphaEndTime(new() { BeginTimestamp = 2, EndTimestamp = 1 })));
        Assert.False(Works(ApplicationFacade.GetManager<IBackend>().PostGuildSharedStorage(new() { Version = Raids.WorldAlphaStorageVersion })));

        var (killed, score) = (Raids.CurrentBattle!.Uuid, Social.PlayerInfo.GetPlayer(1).PlayerScore);
        Assert.True(Works(Cheats.AddDamageWorldAlpha(new() { AccountId = 1, Damage = long.MaxValue })));
        _tourist.Until(() => Social.PlayerInfo.GetPlayer(1).PlayerScore == score + (6 * RaidBalance.Current.PointsOfAStar));

        // The next one begins, and the unclaimed one stays in front of it.
        Assert.True(Works(Cheats.SetWorldAlphaEndTime(new() { BeginTimestamp = _tourist.World.Now + 3000, EndTimestamp = _tourist.World.Now + TimeSpan.MillisecondsPerHour })));
        _tourist.Until(() => Raids.CurrentBattle?.State == WorldAlphaState.InProgress);
        Assert.Equal(killed, Raids.GetLatestBattle()!.Uuid);
        // The range takes four battles, from the sixth to the third from the end, and turns them
        // round to put the newest first. The last two, the fallen one and its successor, are not
        // among the past.
        Assert.Equal(Raids.AllBattles![^6..^2].AsEnumerable().Reverse(), Raids.GetPastBattlesToShow());
    }

    /// <summary>
    /// A refused cheat is done too, so the wait ends either way and the state decides.
    /// </summary>
    private bool Works(PromiseBase cheat)
    {
        _tourist.Until(() => cheat.IsDone);
        _tourist.Settle();
        return cheat.CurrentState == PromiseBase.State.Fulfilled;
    }
}
