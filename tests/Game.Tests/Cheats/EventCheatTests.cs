/*
 * Checks the cheats for draft boxes and for the arena on a served game whose clock is set to a day
 * when the box is sold. Orders go through the cheat backend and ordinary requests through the
 * normal one, so that a test can see whether a cheat changes what the normal request is allowed to
 * do.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Cheats;

public sealed class EventCheatTests : IDisposable
{
    private const string Box = "moonlight_box";

    /// <summary>On a Saturday on which the box is for sale.</summary>
    private readonly ServedGame _served = new(now: new DateTimeOffset(2030, 5, 4, 12, 0, 0, TimeSpan.Zero));

    public EventCheatTests()
    {
        _served.Game.Services.GameServer.World.AllowsCheats = true;
        // Plenty of runes, so that a shortage of them can't be the reason for a refusal.
        _served.ChangeOnServer(player => player.Wallet[ResourceType.Rune] = 99_999);
    }

    private static ICheatBackend Cheats => ApplicationFacade.GetManager<ICheatBackend>();

    public void Dispose() => _served.Dispose();

    [Fact]
    public void A_box_gives_what_is_named_or_all_it_has_and_is_refilled_as_often_as_is_ordered()
    {
        // The item with the smallest quantity in the box, which an ordinary pull would be unlikely
        // to give.
        var rare = DraftsDatabase.Get().GetEntityByName(Box)!.GetComponent<DraftBoxData>()!.ItemList!.MinBy(item => item.Value.Quantity).Key;
        Assert.Equal(1, _served.Ask(Cheats.DraftBoxBuySpecificReward(new() { BoxId = Box, RewardId = rare })).Drafts.DraftBoxes[Box].DraftedItems[rare].CountReceived);
        _served.AskInVain(Cheats.DraftBoxBuySpecificReward(new() { BoxId = Box, RewardId = "nothing" }));
        Assert.Equal(0, _served.Ask(Cheats.DraftBoxDeplete(new() { BoxId = Box })).Drafts.DraftBoxes[Box].PullsLeft);

        // With an allowance of 0 the normal refresh is refused; raised to 1, the same request
        // succeeds.
        _served.Ask(Cheats.DraftBoxOverrideRefreshAmount(new() { BoxId = Box, RefreshAmount = 0, IsOverriden = true }));
        _served.AskInVain(ServedGame.Backend.SendRequest(new RefreshDraftBoxRequest { BoxID = Box }));
        _served.Ask(Cheats.DraftBoxOverrideRefreshAmount(new() { BoxId = Box, RefreshAmount = 1, IsOverriden = true }));
        _served.Ask(ServedGame.Backend.SendRequest(new RefreshDraftBoxRequest { BoxID = Box }));
    }

    [Fact]
    public void The_arena_takes_trophies_protection_and_an_opponent()
    {
        const int Trophies = 900;
        const long Opponent = 1_000_005;
        // One day ahead of the server's time, so the protection is still running when it is asked
        // for below.
        var protectedUntil = ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp + TimeModel.DaysToMsLong;
        var arena = _served.Ask(Cheats.SetArenaData(new() { TrophyCount = Trophies, CurrentWinStreak = 2, ProtectionTimestamp = protectedUntil }));
        Assert.Equal((2, Trophies), (arena.ArenaPrivateData.CurrentWinStreak, arena.UpdatedResource!.Find(resource => resource.Type == ResourceType.Trophy)!.Amount));
        _served.AskInVain(Cheats.SetArenaData(new() { ArenaStanding = 999 }));

        long? time = null;
        // Connected before the order is sent, or the command could be raised with nobody
        // listening. The time stays null until it comes, and the game is run until then.
        CheatGetArenaUnavailabilityEvent.CheatGetArenaUnavailabilityCommand.Connect(until => time = until);
        _served.Ask(Cheats.GetArenaUnavailability(new()));
        _served.Game.RunUntil(() => time != null);
        Assert.Equal(protectedUntil, time);

        Assert.Equal(Opponent, _served.Ask(Cheats.Matchmaking(new() { AccountId = Opponent })).PrivateArenaData!.MatchmakingData!.OpponentId);
        Assert.Null(_served.Ask(Cheats.Matchmaking(new() { ActiveBattle = false })).PrivateArenaData!.MatchmakingData);
    }
}
