using Kelvar.Battle;

namespace Kelvar;

/// <summary>Tells a player whose moves keep hitting nobody how gems fly. Once a battle, and not while autoplay aims.</summary>
internal sealed class AimAdvice(BattleManager battle)
{
    private const int LostMoves = 2;

    private readonly HashSet<int> _lostTurns = [];
    private bool _isGiven;

    public void NoteHit() => _lostTurns.Clear();

    public void NoteMiss()
    {
        if (_isGiven || battle.AutoPlayEnabled)
        {
            return;
        }

        _lostTurns.Add(battle.BattleSystem.CurrentTurn);
        if (_lostTurns.Count == LostMoves)
        {
            _isGiven = true;
            battle.EventBus.ShowNotification.Invoke("battle_float_aim");
        }
    }
}
