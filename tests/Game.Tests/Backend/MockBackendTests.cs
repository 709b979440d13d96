/*
 * Calls a MockBackend directly while a ServedGame runs beside it. The game has to be there first,
 * because the constructor writes into the PlayerModel that the started application provides; field
 * initializers run before the constructor's body, which gives that order. One test takes missions
 * through reroll and claim down to the save file, the other pins which calls answer and which
 * throw.
 */
using Kelvar.Data;
using Kelvar.Net;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Backend;

public sealed class MockBackendTests : IDisposable
{
    private readonly ServedGame _game = new();
    private readonly IBackend _backend = new MockBackend();

    /// <summary>
    /// The first test's three missions go with this building level of 3.
    /// </summary>
    public MockBackendTests() => ApplicationFacade.GetModel<PlayerModel>().BuildingsState = new BuildingsStateData
    {
        BuildingsLevelsEntryPoint = [new() { Building = (int)BuildingType.Missions, Level = 3 }],
    };

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Missions_are_played_from_the_save_file()
    {
        var missions = _backend.GetPlayerMissions(new GetPlayerMissionsRequest()).Payload!.Missions;
        Assert.Equal(3, missions.Count);
        var type = missions[1].MissionType;

        var rerolled = _backend.RerollMission(new RerollMissionRequest { Index = 1 }).Payload!;
        Assert.NotEqual(type, rerolled.UpdatedMissions[1].MissionType);
        // The reroll of slot 1 has just started the delay, and slot 0 is refused too: the slots
        // share it.
        Assert.Equal(ErrorType.MissionRerollNotReady, _backend.RerollMission(new RerollMissionRequest { Index = 0 }).FailReason!.ErrorType);
        Assert.Equal(ErrorType.MissionClaimRequirementsNotMet, _backend.ClaimMission(new ClaimMissionRequest { Index = 0 }).FailReason!.ErrorType);

        // Works because the answer holds the backend's own mission objects, so the same claim now
        // succeeds.
        missions[0].CurrentCount = 1000;
        var claimed = _backend.ClaimMission(new ClaimMissionRequest { Index = 0 }).Payload!;
        Assert.Equal(1, claimed.Rewards.RawResourcesGiven[(int)ResourceType.HallrimKeys]);

        var kept = LocalSaveFile.LoadGame().MissionsStorage.CurrentPlayerMissions;
        Assert.True(kept[0]!.MissionClaimTime > 0);
        Assert.Equal(rerolled.UpdatedMissions[1].MissionType, kept[1]!.MissionType);
    }

    [Fact]
    public void Little_else_works_without_a_server()
    {
        Assert.Equal("MockedUser", _backend.Login().Payload!.UserId);
        Assert.Equal(PromiseBase.State.Fulfilled, _backend.SaveTeam(new SaveDragonTeamsRequest()).CurrentState);
        Assert.Throws<NotImplementedException>(() => _backend.GetBattle(new GetBattleRequest()));
        Assert.Throws<NotSupportedException>(() => _backend.GetBookState(new GetBookStateRequest()));
    }
}
