using System.Collections;
using Kelvar.Battle;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Gives a moment of its own to the blow that wins a battle: the landscape grows dark, and the last enemy flies up slowly.</summary>
public sealed partial class LastFall : Component
{
    private const int Shake = 4;

    [Authored] private BattleProjectilesLayer _layer;
    [Authored] private float _darkTime = 0.6f;

    private BattleManager? _battle;
    private BattleSceneView _field = null!;
    private bool _isWon;

    public void Initialize(BattleManager battle, BattleSceneView field) => (_battle, _field) = (battle, field);

    /// <summary>Of several that fall together it is the leader's.</summary>
    protected override void OnFrame()
    {
        var wasWon = _isWon;
        _isWon = _battle is { InstanceData.CurrentState: BattleGameState.Won } && _field.EnemyDragons.TrueForAll(static enemy => enemy.IsDown || enemy.IsFalling);
        if (_isWon && !wasWon && _field.EnemyDragons.Where(static enemy => !enemy.IsDown).MaxBy(static enemy => (enemy.IsLeader, enemy.Model.Size)) is { } last)
        {
            StartRoutine(Play(last));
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
