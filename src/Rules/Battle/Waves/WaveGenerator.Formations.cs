/*
 * Matches the enemies in Dragons to the positions of a formation by size. SetupFormation tries the
 * formations without moving anyone, draws one of those that fit and runs the same assignment again
 * to place the enemies. SpreadEvenly serves when no formation was found for any of the drawn
 * groups.
 */
using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>Where the enemies stand.</content>
internal sealed partial class WaveGenerator
{
    /// <summary>Draws one of the formations that the enemies fit.</summary>
    private bool SetupFormation(string formationPrefix)
    {
        using var candidates = ListPool.GetList<BattleFormationData>();
        foreach (var formation in content.Formations)
        {
            if ((formation.Name ?? "").StartsWith(formationPrefix, StringComparison.OrdinalIgnoreCase)
                && DragonsFitInPositions(formation.Positions ?? []))
            {
                candidates.Add(formation);
            }
        }

        // Returns before the draw, so a group that fits nowhere takes no random number here.
        if (candidates.Count == 0)
        {
            return false;
        }

        return AssignPositions(rng.RandomElement(candidates).Positions!, places: true);
    }

    /// <summary>
    /// The counts must match, since AssignPositions alone would accept a formation with places left
    /// over.
    /// </summary>
    private bool DragonsFitInPositions(List<BattlePosition> positions) =>
        positions.Count == Dragons.Count && AssignPositions(positions, places: false);

    /// <summary>Finds for each enemy in turn the first position left of its size.</summary>
    private bool AssignPositions(List<BattlePosition> positions, bool places)
    {
        // A copy, because TakePosition removes what it hands out and the formation must stay
        // whole.
        using var left = positions.ToPooledList();
        foreach (var dragon in Dragons)
        {
            // The cast drops the fraction: an enemy of size 2.5 takes a place of exactly 2, not a
            // larger one.
            if (TakePosition(left, (int)dragon.AdjustedSize) is not { } position)
            {
                return false;
            }

            if (places)
            {
                Place(dragon, position);
            }
        }

        return true;
    }

    private static BattlePosition? TakePosition(List<BattlePosition> positions, int size)
    {
        foreach (var position in positions)
        {
            if (position.Size == size)
            {
                // Removing inside the loop works only because the method returns at once.
                positions.Remove(position);
                return position;
            }
        }

        return null;
    }

    /// <summary>Enemies without a formation would all stand in the corner, out of reach of most tiles.</summary>
    private void SpreadEvenly()
    {
        // Four enemies stand at 0, 1/4, 1/2 and 3/4 of the width; rows stay unchanged.
        var room = BattleSystem.GridWidth / (float)Math.Max(Dragons.Count, 1);
        for (var i = 0; i < Dragons.Count; i++)
        {
            Dragons[i].Column = i * room;
        }
    }

    private static void Place(BattleDragonData dragon, BattlePosition position)
    {
        dragon.Row = position.Row;
        dragon.Column = (float)position.Column;
    }
}
