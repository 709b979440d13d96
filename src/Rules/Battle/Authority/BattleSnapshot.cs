/*
 * Turns a running battle into a plain GameState and checks a battle against a claimed one. Matches
 * compares the two random generators first; only when both agree does it take a full snapshot and
 * compare that part by part. Taking a snapshot updates the dragon states in InstanceData, so it is
 * not a pure read. Effects refer to dragons by their place on a side as the caster sees it, and
 * GetDragonTargetFromIndex turns that place back into a dragon.
 */
using Kelvar.Data;
using Ombrel.Match3Engine;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>The state of a battle as client and server show it to each other. It shares nothing with the battle.</summary>
public static class BattleSnapshot
{
    /// <summary>
    /// With no activated ability on either side, AbilityState keeps its defaults, which is also
    /// what Matches puts in for a state whose Abilities are null. Once one ability is active, both
    /// sides get a list, even if one is empty.
    /// </summary>
    public static GameState Of(BattleManager battle)
    {
        // The dragon lists below are read from InstanceData, so both updates must run first, or
        // the snapshot would show older dragon states.
        var (rules, instance) = (battle.BattleSystem, battle.InstanceData);
        instance.UpdatePlayerState(rules.AllPlayerDragons);
        instance.UpdateEnemyState(rules.AllEnemyDragons);
        return new GameState
        {
            M3Random = Of(battle.Board.Random),
            BtlRandom = Of(battle.Rng),
            Grid = Of(battle.Board),
            Players = new PlayerState { Dragons = [.. instance.PlayerDragonStates] },
            Enemies = new EnemyState { Dragons = [.. instance.EnemyDragonStates] },
            Abilities = battle.AbilityHandler.ActivatedAbilities.Count == 0
                ? new AbilityState()
                : new AbilityState { PlayerAbilities = AbilitiesOf(battle, isPlayer: true), EnemyAbilities = AbilitiesOf(battle, isPlayer: false) },
        };
    }

    /// <summary>A move as it travels, with the state that the battle is in now.</summary>
    /// <param name="swap">None for a move that only carries casts.</param>
    public static ClientMove CreateClientMove(BattleManager battle, TileSwap? swap, List<ClientAbility> abilityCasts, int moveIndex) => new()
    {
        MoveIndex = moveIndex,
        AbilityCasts = abilityCasts.Count > 0 ? [.. abilityCasts] : null,
        FromCoords = swap is { FromCoord: var from } ? Of(from) : null,
        ToCoords = swap is { ToCoord: var to } ? Of(to) : null,
        ResultGameState = Of(battle),
    };

    /// <summary>
    /// InitialSeed is not filled in, and Matches doesn't compare it either.
    /// </summary>
    public static RandomState Of(Random random) => new() { Inext = random.Inext, Inextp = random.Inextp, SeedArray = random.GetSeedArray() };

    /// <summary>
    /// Tiles keep the order in which the grid lists them, and the comparison depends on that order.
    /// </summary>
    public static GridState Of(Match3InstanceData board) => new()
    {
        Width = BattleSystem.GridWidth,
        Height = BattleSystem.GridHeight,
        NextTileUid = board.NextTileUid,
        Tiles = [.. board.TileGrid.Select(static tile => new TileState { Uid = tile.Uid, Type = (short)tile.TypeIndex, SpecialType = (short)tile.SpecialTypeIndex })],
    };

    /// <summary>
    /// Continues from the recorded positions; a missing seed array is passed on as an empty one.
    /// </summary>
    public static Random ToRandom(RandomState state) => new(state.Inext, state.Inextp, state.SeedArray ?? [], state.InitialSeed);

    /// <summary>Whether the battle is in that state. What only a server writes into one is passed over.</summary>
    public static bool Matches(BattleManager battle, GameState? state) =>
        state != null
        && Matches(battle.Board.Random, state.M3Random)
        && Matches(battle.Rng, state.BtlRandom)
        && Of(battle) is var own
        && AreEqual(own.Grid, state.Grid)
        && AreEqual(own.Players, state.Players)
        && AreEqual(own.Enemies, state.Enemies)
        && AreEqual(own.Abilities, state.Abilities ?? new AbilityState());

    /// <summary>The place of an effect's bearer on the bearer's own side; -1 for an effect on the board.</summary>
    public static int GetDragonEffectTargetIndex(EffectLogic logic, List<BattleDragonModel> allies, List<BattleDragonModel> enemies) =>
        logic.DragonRecipient is { } bearer ? (bearer.IsPlayer == logic.Model.Caster.IsPlayer ? allies : enemies).IndexOf(bearer) : -1;

    /// <summary>
    /// Undoes GetDragonEffectTargetIndex. If an enemy casts on the player's second dragon, the
    /// index is 1 and IsTargetPlayer is true, which differs from the caster's side, so enemies[1]
    /// is taken. The -1 of a board effect gives null.
    /// </summary>
    public static BattleDragonModel? GetDragonTargetFromIndex(
        EffectModel model, EffectState state, List<BattleDragonModel> allies, List<BattleDragonModel> enemies) =>
        (state.IsTargetPlayer == model.Caster.IsPlayer ? allies : enemies).ElementAtOrDefault(state.DragonTargetIndex);

    private static Coordinates Of(CellCoord cell) => new() { X = (short)cell.x, Y = (short)cell.y };

    /// <summary>
    /// A null state, or one without seeds, doesn't match.
    /// </summary>
    private static bool Matches(Random random, RandomState? state) =>
        state is { SeedArray: { } seeds } && random.Inext == state.Inext && random.Inextp == state.Inextp && random.SeedArray.SequenceEqual([.. seeds]);

    /// <summary>
    /// Compares serialized bytes, so the order within lists counts too. Null on either side is a
    /// mismatch, even when both are null.
    /// </summary>
    public static bool AreEqual(IRecord? own, IRecord? other) =>
        own != null && other != null && SerializationUtils.SerializeToBinary(own).AsSpan().SequenceEqual(SerializationUtils.SerializeToBinary(other));

    private static List<ActiveAbilityState> AbilitiesOf(BattleManager battle, bool isPlayer)
    {
        // Allies are the casters' own side here, so CasterIndex counts within that side.
        var sides = battle.GetAllTeamsEnvironmentParameters(isPlayer);
        return
        [
            .. battle.AbilityHandler.ActivatedAbilities.Where(ability => ability.Caster.IsPlayer == isPlayer).Select(ability => new ActiveAbilityState
            {
                CasterIndex = sides.Allies.IndexOf(ability.Caster),
                Effects = ability.ActiveEffects.ConvertAll(effect => Of(effect, sides)),
            }),
        ];
    }

    /// <summary>Without its ability and its turn an effect could not be made again.</summary>
    private static EffectState Of(EffectLogic effect, BattleEnvironmentParameters sides) => new()
    {
        Uid = effect.Model.Data.Guid,
        NbTicksRemaining = effect.Model.NbTicksRemaining,
        DragonTargetIndex = GetDragonEffectTargetIndex(effect, sides.Allies, sides.Enemies),
        BoardTargetCoords = Of(effect.BoardRecipientCoordinates),
        StepId = effect.Model.StepId,
        IsTargetPlayer = effect.DragonRecipient is { IsPlayer: true },
        OriginalAbilityId = effect.Model.OriginalAbilityId,
        TurnCast = (short)effect.Model.TurnCast,
    };
}
