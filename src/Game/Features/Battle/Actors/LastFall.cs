using System.Collections;
using Kelvar.Battle;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// Gives a moment of its own to the blow that clears the field. When it wins the battle, the landscape grows dark, and the last enemy flies up slowly.
/// </summary>
public sealed partial class LastFall : Component
{
    private const int Shake = 4;
    private const int ShakeOfWave = 3;

    [Authored] private BattleProjectilesLayer _layer;
    [Authored] private float _darkTime = 0.6f;

    private BattleManager? _battle;
    private BattleSceneView _field = null!;
    private bool _isCleared;

    public void Initialize(BattleManager battle, BattleSceneView field) => (_battle, _field) = (battle, field);

    protected override void OnFrame()
    {
        var wasCleared = _isCleared;
        _isCleared = _battle is not null && _field.EnemyDragons.TrueForAll(static enemy => enemy.IsDown || enemy.IsFalling);
        if (!_isCleared || wasCleared || FindLast() is not { } last)
        {
            return;
        }

        if (_battle!.InstanceData.CurrentState == BattleGameState.Won)
        {
            StartRoutine(Play(last));
        }
        else
        {
            PlayEndOfWave(last);
        }
    }

    /// <summary>Of several whom one volley has struck down it is the leader. Who was in the air before would fall twice.</summary>
    private BattleDragon? FindLast()
    {
        const double secondsOfBlow = 0.16;
        var falling = _field.EnemyDragons.FindAll(static enemy => !enemy.IsDown);
        var end = falling.Select(static enemy => enemy.FellAt).DefaultIfEmpty().Max();
        return falling.Where(enemy => end - enemy.FellAt < secondsOfBlow).MaxBy(static enemy => (enemy.IsLeader, enemy.Model.Size));
    }

    /// <summary>The next enemies don't wait for it.</summary>
    private void PlayEndOfWave(BattleDragon last)
    {
        _layer.ShakeScreen(ShakeOfWave);
        if (!last.IsLeader)
        {
            _layer.PlayFinalBlow(last);
        }
    }

    private IEnumerator Play(BattleDragon last)
    {
        last.FallSlowly();
        _layer.ShakeScreen(Shake);
        _field.Veil.Show();
        yield return new WaitForSeconds(_darkTime);
        _field.Veil.Hide();
    }
}
