namespace Kelvar.Data;

/// <summary>One enemy wave of a test battle.</summary>
[Record]
public partial class TestWave
{
    [Field(1)] public partial List<TestBattleEnemy>? Enemies { get; set; }
    [Field(2)] public partial List<BattlePosition>? EnemyPositions { get; set; }

    public void SetupFields()
    {
        Enemies = [];
        EnemyPositions = [];
    }
}
