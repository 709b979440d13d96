using Kelvar.Battle;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// After how many moves of the player an enemy acts. When that will be its ability, the badge turns over and shows what the ability does instead
/// of the number, which is then small.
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

    /// <param name="tellsDeed">Whether the ability shows what it does. Without its sign it is only counted down.</param>
    public void Initialize(BattleDragonModel enemy, bool tellsDeed) => _deed.Art = tellsDeed ? BattleEffectIcon.FindGlyph(enemy) : null;

    public void Show(EnemyTurn turn)
    {
        Turn = turn;
        var (isNext, showsDeed) = (turn.Moves == 1, turn.IsAbility && _deed.Art is not null);
        _number.Text = _waitNumber.Text = Numbers.Write(turn.Moves);
        (_number.Style, _plain.Art) = isNext ? ("number", _alarm) : ("value", _calm);
        (_spikes.Active, _wait.Active) = (isNext, showsDeed);
        _animator.SetBool("next", isNext);
        _animator.SetBool("ability", showsDeed);
    }

    /// <summary>A turn has gone by.</summary>
    public void Tick() => _animator.SetTrigger("tick");

    /// <summary>The number has fallen although no turn has gone by.</summary>
    public void Hasten() => _animator.SetTrigger("hasten");
}
