using Kelvar.Battle;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// After how many moves of the player an enemy acts. When that will be its ability, the badge turns over and shows what the ability does instead
/// of the number, which is then small and only there while there is still a move to lose.
/// </summary>
public sealed partial class TurnBadge : Component
{
    [Authored, AnimationNeeds(Parameters = ["next", "ability", "tick", "hasten"])] private Animator _animator;
    [Authored] private Picture _plain;
    [Authored] private Sprite _calm;
    [Authored] private Sprite _alarm;
    [Authored] private Label _number;

    [Authored] private Picture _deed;

    /// <summary>Around the sign of an ability as well, whoever acts after the next move is red.</summary>
    [Authored] private GameObject _spikes;
    [Authored] private GameObject _wait;
    [Authored] private Label _waitNumber;

    public EnemyTurn Turn { get; private set; }

    public void Initialize(BattleDragonModel enemy) => _deed.Art = BattleEffectIcon.FindGlyph(enemy);

    public void Show(EnemyTurn turn)
    {
        Turn = turn;
        var isNext = turn.Moves == 1;
        _number.Text = _waitNumber.Text = Numbers.Write(turn.Moves);
        (_number.Style, _plain.Art) = isNext ? ("number", _alarm) : ("value", _calm);
        (_spikes.Active, _wait.Active) = (isNext, turn.IsAbility && !isNext);
        _animator.SetBool("next", isNext);
        _animator.SetBool("ability", turn.IsAbility);
    }

    /// <summary>A turn has gone by.</summary>
    public void Tick() => _animator.SetTrigger("tick");

    /// <summary>The number has fallen although no turn has gone by.</summary>
    public void Hasten() => _animator.SetTrigger("hasten");
}
