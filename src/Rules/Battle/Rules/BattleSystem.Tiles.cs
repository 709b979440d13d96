/*
 * Plays one step of matched tiles. TilesMatched sorts them and then, for each tile, reads its
 * damage multiplier, lets the effects on it and beside it react, and fires it if it leaves the
 * board by the match. Firing joins the reaction, the shot and the spirit for the dragons of the
 * colour in one group. Two lists live for the whole call and are shared by its tiles: who has
 * reacted, and which missing-dragon messages were shown.
 */
using Kelvar.Match3;
using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>Matched tiles fire, feed the player's dragons of their colour, and wake the effects around them.</content>
public sealed partial class BattleSystem
{
    /// <summary>
    /// Offsets from a cell to its neighbours, not cells themselves.
    /// </summary>
    private static readonly CellCoord[] Beside = BoardBehaviourLogic.Beside;

    /// <summary>
    /// Fires the tiles of one step of the board, row by row, and lets the effects on them and around them react. The last out value tells
    /// that the battle is won and the rest of the board no longer matters.
    /// </summary>
    public BattleAction? TilesMatched(
        IReadOnlyList<BaseTile> matchedTiles,
        List<EffectLogic> activeBoardEffects,
        TileGrid grid,
        bool isCascade,
        out bool haveEffectsActed,
        out bool shouldEarlyReturn)
    {
        // Sorted as a copy, so the caller's list keeps its order.
        using var tiles = matchedTiles.ToPooledList();
        SortByRow(tiles);
        using var result = ListPool.GetList<BattleAction>();
        using var reacted = ListPool.GetList<BaseTile>();
        using var missingDragonMessages = ListPool.GetList<(BattleDragonModel Enemy, int Color)>();
        haveEffectsActed = false;
        // The order matters, because each tile meets what the ones before it left behind: effects
        // that have ended, enemies that have fallen, a fuller stun gauge.
        foreach (var tile in tiles)
        {
            var multiplier = SumDamageMultipliers(tile);
            var triggered = TriggerEffects(tile, tiles, grid, isCascade, reacted);
            haveEffectsActed |= triggered is not null;
            // A tile that stays on the board, or was removed by hand, neither fires nor gives
            // spirit. Only the reaction of the effects is shown.
            if (tile is { RemovedWhenMatched: true, IsManuallyRemoved: false })
            {
                result.Add(FireTile(tile, triggered, multiplier, activeBoardEffects, missingDragonMessages));
            }
            else
            {
                result.AddStep(triggered);
            }
        }

        // Asked after the last tile, so the whole step is played even if an early tile beats the
        // last enemy.
        shouldEarlyReturn = IsLastWave && !_battleSpawnModule.HasEnemiesLeft();
        return BattleAction.ConsolidateToGroup(result, canSoftComplete: false);
    }

    /// <summary>Row 0 first, each row from the left.</summary>
    private static void SortByRow(List<BaseTile> tiles)
    {
        for (var settled = 1; settled < tiles.Count; settled++)
        {
            // An insertion sort in place: everything before settled is in order, and the new tile
            // moves left until the one before it is no greater.
            for (var i = settled; i > 0 && OrderOf(tiles[i - 1]) > OrderOf(tiles[i]); i--)
            {
                (tiles[i - 1], tiles[i]) = (tiles[i], tiles[i - 1]);
            }
        }

        // With a width of 7, the last cell of row 0 gives 6 and the first of row 1 gives 7. This
        // holds only while x stays below GridWidth.
        static int OrderOf(BaseTile tile) => tile.Coordinates.y * GridWidth + tile.Coordinates.x;
    }

    /// <summary>Read before the match, which may end the effects that strengthen the tile.</summary>
    private static float SumDamageMultipliers(BaseTile tile)
    {
        var sum = 0f;
        foreach (var effect in ((IKelvarTile)tile).ActiveEffects)
        {
            // An effect can be listed on a tile while its recipient cell is another one; such an
            // effect doesn't strengthen this tile.
            if (effect.BoardRecipientCoordinates == tile.Coordinates)
            {
                foreach (var behaviour in effect.GetBehaviours(filterLocked: true))
                {
                    sum += behaviour is MultiplyTileDamageBoardBehaviour multiply ? multiply.Multiplier : 0f;
                }
            }
        }

        // Multipliers add up and never weaken: 1.5 and 2 give 3.5, a lone 0.5 is raised to 1, and
        // a tile without any has 1.
        return Math.Max(sum, 1f);
    }

    /// <summary>Tells the effects on the tile and on its neighbours. Each tile reacts once in a step.</summary>
    private static BattleAction? TriggerEffects(
        BaseTile tile, List<BaseTile> tiles, TileGrid grid, bool isCascade, List<BaseTile> reacted)
    {
        using var actions = ListPool.GetList<BattleAction>();
        var matched = (IKelvarTile)tile;
        // AddStep tells whether there was a reaction, and only then is the tile marked.
        if (!reacted.Contains(tile) && actions.AddStep(matched.Matched(matched, isCascade)))
        {
            reacted.Add(tile);
        }

        foreach (var (dx, dy) in Beside)
        {
            var cell = new CellCoord(tile.Coordinates.x + dx, tile.Coordinates.y + dy);
            // The order of these checks counts. The cell must be valid before the grid is read,
            // and AdjacentTileMatched comes last because calling it already makes the neighbour
            // react. A neighbour between two matched tiles is asked by the second only if it
            // didn't react to the first.
            if (grid.CoordinatesAreValid(cell)
                && grid[cell] is IKelvarTile { IsBeingRemoved: false, ActiveEffects.Count: > 0 } neighbour
                && !HasTileAt(tiles, cell)
                && !reacted.Contains((BaseTile)neighbour)
                && actions.AddStep(neighbour.AdjacentTileMatched(neighbour, isCascade)))
            {
                reacted.Add((BaseTile)neighbour);
            }
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>
    /// Keeps matched tiles out of the neighbour check, as each of them gets its own Matched call.
    /// </summary>
    private static bool HasTileAt(List<BaseTile> tiles, CellCoord cell)
    {
        foreach (var tile in tiles)
        {
            if (tile.Coordinates == cell)
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>
    /// The effects have already reacted when this is called; then the shot is worked out, then the
    /// spirit. The spirit doesn't depend on the shot, so a tile whose shot is stopped or hits
    /// nobody still charges the dragons.
    /// </summary>
    private BattleActionGroup FireTile(
        BaseTile tile,
        BattleAction? triggerActions,
        float multiplier,
        List<EffectLogic> activeBoardEffects,
        List<(BattleDragonModel Enemy, int Color)> missingDragonMessages)
    {
        var group = new BattleActionGroup(canSoftComplete: false);
        group.Add(triggerActions);
        group.Add(FireProjectile(tile, multiplier, activeBoardEffects, missingDragonMessages));
        group.Add(GiveSpiritForTile(tile));
        return group;
    }

    private BattleAction? GiveSpiritForTile(BaseTile tile)
    {
        var baseAmount = _battle.Content.BattleConfig.SpiritGemIncrement;
        using var actions = ListPool.GetList<BattleAction>();
        // A colour that nobody in the team has is null here and gives nothing. Each tile gives its
        // own share, so three tiles charge a dragon of their colour three times.
        foreach (var dragon in _playerDragonMap[tile.TypeIndex] ?? [])
        {
            actions.AddStep(dragon.ReceiveSpirit(new ManaTrailData(dragon, tile), dragon.CalculateSpiritGenerated(baseAmount), baseAmount));
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }
}
