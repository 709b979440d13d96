using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>
/// The server's side of a checked battle. It keeps nothing but the moves that it has taken, and plays them again whenever it is asked:
/// that costs less than reading them from the wire.
/// </summary>
/// <param name="battle">Started, and nothing has happened in it yet.</param>
/// <param name="taken">The moves so far, without their states; new ones are added.</param>
/// <param name="continues">How often the player has paid to go on after a defeat.</param>
public sealed class BattleReferee(BattleManager battle, List<ClientMove> taken, int continues)
{
    /// <summary>May change the battle after a move, before it is compared. It gets the move's place among those taken.</summary>
    public Action<int>? AfterMove { get; init; }

    /// <summary>
    /// Plays the moves so far and then the new ones, and tells whether every state is the one that the client claims. It stops at the
    /// first difference: a move that the rules allow counts with its true outcome, any other doesn't count. A move that comes again,
    /// because an answer was lost, is only compared.
    /// </summary>
    public bool Judge(IReadOnlyList<ClientMove> claims)
    {
        if (!PlayTakenMoves(claims))
        {
            return false;
        }

        foreach (var move in claims)
        {
            if ((taken.Count == 0 || move.MoveIndex > taken[^1].MoveIndex) && !Take(move))
            {
                return false;
            }
        }

        return true;
    }

    private bool PlayTakenMoves(IReadOnlyList<ClientMove> claims)
    {
        var claimed = claims.ToLookup(move => move.MoveIndex, move => move.ResultGameState);
        var agrees = true;
        var continuesLeft = continues;
        foreach (var (place, move) in taken.Index())
        {
            agrees &= Play(move, place) && claimed[move.MoveIndex].All(state => BattleSnapshot.Matches(battle, state));
            if (continuesLeft > 0 && battle.Execute(new BattleCommand.Continue()))
            {
                continuesLeft--;
            }
        }

        return agrees;
    }

    private bool Take(ClientMove move)
    {
        var before = battle.Commands.Count;
        if (!Play(move, taken.Count))
        {
            battle.Rewind(before);
            return false;
        }

        taken.Add(new ClientMove { MoveIndex = move.MoveIndex, FromCoords = move.FromCoords, ToCoords = move.ToCoords, AbilityCasts = move.AbilityCasts });
        return BattleSnapshot.Matches(battle, move.ResultGameState);
    }

    private bool Play(ClientMove move, int place)
    {
        var isAllowed = BattleCommand.Of(move).All(battle.Execute);
        if (isAllowed)
        {
            AfterMove?.Invoke(place);
        }

        return isAllowed;
    }
}
