/*
 * Replays a recording in the battle view while the server checks the same recording.
 * SetupTeamAndBattle reads the clipboard, prepares team and enemies and sends the recording off.
 * Only the server's answer, which carries the game state to begin with, opens the view and starts
 * PlayRecordedMoves. The two subclasses supply the battle type and the enemies, from different
 * fields of the recording.
 */
using System.Collections;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar.Battle;

/// <summary>Plays the recorded battle that is in the clipboard, and has the server check every move again.</summary>
public abstract partial class ReplayBattleTestHarnessBase : BattleTestHarness<NavigationView>
{
    /// <summary>Seconds for which the board must have been free before the next command.</summary>
    private const float Pause = 1;

    /// <summary>
    /// Kept so that a new run or a failed validation can stop the moves still being played.
    /// </summary>
    private Routine? _playing;

    /// <summary>
    /// The base class would otherwise start a test battle as soon as the setup returns, before the
    /// server has answered.
    /// </summary>
    protected override bool NeedsInit => false;

    protected abstract BattleType BattleType { get; }

    protected ReplayData ReplayData { get; private set; } = new();

    protected abstract void SetupBattleData();

    protected override void SetupTeamAndBattle()
    {
        _playing?.Stop();
        ReplayData = ReadClipboard();
        // Replaces the plain test setup that the base class made just before. The recorded team
        // likewise takes the place of the template's.
        Battle.SetupBattle(new BattleModel.BattleSetupInfo { Type = BattleType });
        SetupPlayerTeam();
        // Throws when the recording is of the other kind, so nothing is sent to the server in that
        // case.
        SetupBattleData();
        var promise = ApplicationFacade.GetManager<ICheatBackend>().ReplayBattle(ReplayData);
        promise.AddFulfilled(OnCheatReplaySucceeded);
        promise.AddFailed(static error => NetworkUtil.ShowError(error, null));
    }

    protected override void OnViewLoaded()
    {
        base.OnViewLoaded();
        _playing = StartRoutine(PlayRecordedMoves(ApplicationFacade.GetManager<BattleManager>()));
        ApplicationFacade.GetEventBus<AuthorityEventBus>().ServerValidationFailed.Connect(OnInvalidation);
    }

    private static ReplayData ReadClipboard()
    {
        try
        {
            return SerializationUtils.DeserializedFromServerBinary<ReplayData>(Clipboard.Read().Trim());
        }
        catch (Exception damage) when (damage is FormatException or ThriftException or InvalidDataException)
        {
            // Only errors of decoding become this message; others pass through unchanged.
            throw new UserErrorException("The clipboard holds no recorded battle. Copy the text of a \"recording.txt\" from the battle logs.");
        }
    }

    private void SetupPlayerTeam() => Battle.PlayerTeam = [.. (ReplayData.PlayerDragons ?? []).Select(static (dragon, place) =>
        new PlayerDragonData { Uid = $"{place}", Id = dragon.Id ?? "", Level = dragon.Level, Tier = dragon.Tier, AbilityRank = dragon.AbilityLevel })];

    private void OnCheatReplaySucceeded(CheatReplayBattleResponse response)
    {
        var state = SerializationUtils.DeserializeFromBinary<GameState>(Convert.FromBase64String(response.GameState ?? ""));
        ApplicationFacade.GetEventBus<BattleEventBus>().InitializeReplayBattle.Invoke(state);
        // The moves start only once the view is there, since OnViewLoaded has the battle view
        // initialized before it starts the routine.
        Navigation.GoToView<BattleView>()?.AddFulfilled(_ => OnViewLoaded());
    }

    private void OnInvalidation(GameState serverGameState) => _playing?.Stop();

    private IEnumerator PlayRecordedMoves(BattleManager battle)
    {
        foreach (var command in (ReplayData.ClientMoves ?? []).SelectMany(BattleCommand.Of))
        {
            // A single frame in which the board is busy sets the count back to 0, so the second
            // must be unbroken. It starts anew for each command, the first included.
            for (var free = 0f; free < Pause; free = battle is { Interactable: true, IsAtRest: true } ? free + FrameTime.DeltaTime : 0)
            {
                yield return null;
            }

            if (!battle.Execute(command))
            {
                Log.Error(command is BattleCommand.Move move
                    ? $"Couldn't execute swap in Replay! {move.Swap.FromCoord} <-> {move.Swap.ToCoord}"
                    : $"Couldn't execute cast in Replay! {command}");
                // Later moves were recorded on the board that this one should have left, so
                // playing on would show another battle.
                yield break;
            }
        }
    }
}

/// <summary>Replays a battle against the game's enemies.</summary>
public sealed partial class ReplayPveBattleTestHarness : ReplayBattleTestHarnessBase
{
    protected override BattleType BattleType => BattleType.Exploration;

    protected override void SetupBattleData() =>
        Battle.SetRawBattleData(ReplayData.PveData ?? throw new UserErrorException("This recording is one of the arena."));
}

/// <summary>Replays a battle of the arena.</summary>
public sealed partial class ReplayPvpBattleTestHarness : ReplayBattleTestHarnessBase
{
    protected override BattleType BattleType => BattleType.PvP;

    protected override void SetupBattleData()
    {
        var enemies = ReplayData.EnemyDragons ?? throw new UserErrorException("This recording is none of the arena.");
        // The one wave stays empty, because the enemies go into PvpEnemies. All of them get the
        // same adjustment, chosen by how many there are.
        Battle.SetRawBattleData(new BattleData
        {
            Waves = [new WaveInfo()],
            PvpEnemies = enemies.ConvertAll(dragon => new BattlePvpEnemy
            {
                DragonId = dragon.Id,
                Level = dragon.Level,
                AbilityLevel = dragon.AbilityLevel,
                AdjustmentId = OrvaneConfig.GetAdjustementIdForArenaDragonCount(enemies.Count),
            }),
        });
    }
}
