/*
 * Lets a tester bend battles and loot through flags and overrides kept in player.State, and start
 * a battle from recorded data. Battle flags also reach the running battle through its NextCheats,
 * either as a whole set or as one flag for the next move. Loot overrides share a single LootCheats
 * object that is created on first use, so the pity timer and the random loot settings don't erase
 * each other.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

internal sealed class CheatBattleSettingsHandler : PlayerCommandHandler<CheatBattleSettingsRequest, BackendResponse>
{
    protected override BackendResponse Handle(CheatBattleSettingsRequest request, Player player)
    {
        // The request describes the whole set: a switch that is false here turns off a cheat that
        // was on before.
        player.State.BattleCheats =
            (request.InfinitePlayerHealth ? BattleCheats.InfinitePlayerHealth : 0) | (request.InfinitePlayerSpirit ? BattleCheats.InfinitePlayerSpirit : 0)
            | (request.InfiniteEnemyHealth ? BattleCheats.InfiniteEnemyHealth : 0) | (request.InfiniteEnemySpirit ? BattleCheats.InfiniteEnemySpirit : 0);
        // Without this, a battle that has already begun would keep its old flags. When there is no
        // battle, nothing is assigned.
        player.Battles.Current?.NextCheats = player.State.BattleCheats;
        return new BackendResponse();
    }
}

/// <summary>Decides something in the running battle with the player's next move.</summary>
internal abstract class NextMoveCheatHandler<TRequest>(BattleCheats cheat) : PlayerCommandHandler<TRequest, BackendResponse>
    where TRequest : BackendRequest<BackendResponse>
{
    protected override BackendResponse Handle(TRequest request, Player player)
    {
        var battle = player.Battles.Current;
        // The pattern also fails for a missing battle, and the next lines rely on that when they
        // use it without a null check.
        CheatGate.Require(battle is { Enemies: not null, Outcome: null }, "The player is in no battle that the server checks.");
        // Adds the subclass's flag to what Lasting() leaves of the earlier ones, so the flags that
        // it keeps stay on beside the new one.
        battle.NextCheats = battle.NextCheats.Lasting() | cheat;
        return new BackendResponse();
    }
}

/// <summary>
/// The flag is all that sets this handler apart from the one below; the base class does the work.
/// </summary>
internal sealed class CheatWinWaveHandler() : NextMoveCheatHandler<CheatWinWaveRequest>(BattleCheats.WinWave);

internal sealed class CheatLoseBattleHandler() : NextMoveCheatHandler<CheatLoseBattleRequest>(BattleCheats.LoseBattle);

internal sealed class CheatPityTimerHandler : PlayerCommandHandler<CheatPityTimerRequest, BackendResponse>
{
    protected override BackendResponse Handle(CheatPityTimerRequest request, Player player)
    {
        CheatGate.Require(request.PityTimer >= 0, "The pity timer counts down to 0.");
        (player.State.LootCheats ??= new LootCheats()).PityTimer = request.PityTimer;
        return new BackendResponse();
    }
}

internal sealed class CheatRandomLootHandler : PlayerCommandHandler<CheatRandomLootRequest, BackendResponse>
{
    protected override BackendResponse Handle(CheatRandomLootRequest request, Player player)
    {
        var cheats = player.State.LootCheats ??= new LootCheats();
        // No id clears the forced reward. Otherwise the reward is looked up first and stored by
        // its name.
        cheats.RareReward = request.RareDropId == null ? null : CheatGate.FindReward(player, request.RareDropId).Name;
        // Null leaves the chance as usual, while 0 is a real override that rules the drop out. In
        // mode 3 a chance of 25 becomes 0.25; a missing one, or one outside 0 to 100, ends in the
        // exception.
        cheats.RareChance = request switch
        {
            { RareDropMode: 0 } => null,
            { RareDropMode: 1 } => 1,
            { RareDropMode: 2 } => 0,
            { RareDropMode: 3, RareDropChance: >= 0 and <= 100 } => request.RareDropChance / 100.0,
            _ => throw new CommandException("Rare drops are 0 as usual, 1 certain, 2 impossible or 3 as likely as a percentage.", CommandException.ServerError),
        };
        // Stores a multiplier, or null for the usual noise. Mode 1 takes it from the table row at
        // that index, and a row that doesn't exist falls through to the exception. Mode 2 turns
        // 250 into 2.5 and accepts -1 to 100 after the division.
        cheats.Noise = request switch
        {
            { LootNoiseMode: 0 } => null,
            { LootNoiseMode: 1, NoiseRoll: { } roll } when player.Content.Rewards.GetLootNoiseTable()?.Entries?.ElementAtOrDefault(roll) is { } entry => entry.Multiplier,
            { LootNoiseMode: 2, NoiseValue: >= -100 and <= 10_000 } => request.NoiseValue / 100.0,
            _ => throw new CommandException("The noise of loot is 0 as usual, 1 an entry of its table or 2 a percentage.", CommandException.ServerError),
        };
        return new BackendResponse();
    }
}

/// <summary>Begins a recorded battle from its seeds, so that its moves can be played and checked again. It costs and pays nothing.</summary>
internal sealed class CheatReplayBattleHandler : PlayerCommandHandler<CheatReplayBattleRequest, CheatReplayBattleResponse>
{
    protected override CheatReplayBattleResponse Handle(CheatReplayBattleRequest request, Player player)
    {
        var replay = CheckedBattle.Unpack<ReplayData>(string.Concat(request.Data));
        // Missing lists become empty ones, so the check below can count them.
        var (team, opponents) = (replay.PlayerDragons ?? [], replay.EnemyDragons ?? []);
        // Listed opponents are needed only without PveData, because that brings its own enemies.
        CheatGate.Require(team.Count is > 0 and <= PlayerTeamData.TeamSize && (replay.PveData != null || opponents.Count > 0), "A replay needs a team and its enemies.");
        // The kinds that are found are dropped; the lookup only has to succeed for each dragon
        // before a battle is built from them.
        team.Concat(opponents).ToList().ForEach(dragon => RosterCheats.FindKind(player, dragon.Id));
        // PveData decides the type of battle as well as its enemies. The team is made of new
        // dragons whose Uid is their place, "0", "1" and so on, so the player's own roster isn't
        // used. Both seeds are taken over from the recording.
        var battle = new StartedBattle(replay.PveData != null ? BattleType.Exploration : BattleType.PvP, "replay", player.Now)
        {
            Team = [.. team.Select((dragon, place) => new PlayerDragonData { Uid = $"{place}", Id = dragon.Id!, Level = dragon.Level, Tier = dragon.Tier, AbilityRank = dragon.AbilityLevel })],
            Enemies = CheckedBattle.Pack(replay.PveData ?? LineUp(opponents, player)),
            BoardSeed = replay.Match3Seed,
            RulesSeed = replay.BattleSeed,
        };
        // Takes the place of whatever battle the player had in the state.
        player.State.Battle = battle;
        return new CheatReplayBattleResponse { GameState = new CheckedBattle(battle, player.Content).PackOpening() };
    }

    /// <summary>
    /// Puts all opponents into one wave. The adjustment depends on how many there are, so each of
    /// three gets the id for three.
    /// </summary>
    private static BattleData LineUp(List<ReplayDragon> opponents, Player player) => new()
    {
        Waves = [new WaveInfo()],
        PvpEnemies = opponents.ConvertAll(dragon => new BattlePvpEnemy
        {
            DragonId = dragon.Id,
            Level = dragon.Level,
            AbilityLevel = dragon.AbilityLevel,
            AdjustmentId = player.Content.Options.GetAdjustementIdForArenaDragonCount(opponents.Count),
        }),
    };
}
