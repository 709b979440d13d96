using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar.Battle;

/// <summary>Every move of a checked battle, sent or not.</summary>
public sealed class AuthorityModel : IModel
{
    private readonly List<(ClientMove Move, int CommandCount)> _moves = [];

    public List<ClientMove> FullClientMoves => _moves.ConvertAll(static entry => entry.Move);

    /// <param name="commandCount">How many commands the battle has accepted with this move.</param>
    public void AddClientMove(ClientMove newMove, int commandCount) => _moves.Add((newMove, commandCount));

    /// <summary>Forgets the moves that a rollback has taken back. The one that it ended on has the server's outcome now.</summary>
    public void RollBack(int commandCount, GameState state)
    {
        _moves.RemoveAll(entry => entry.CommandCount > commandCount);
        if (_moves is [.., var last] && last.CommandCount == commandCount)
        {
            last.Move.ResultGameState = state;
        }
    }

    public void Clear() => _moves.Clear();
}
