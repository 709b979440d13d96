/*
 * Wraps the states of the enemy dragons, in PlayerState's shape.
 */
namespace Kelvar.Data;

/// <summary>The enemy team.</summary>
[Record]
public partial class EnemyState
{
    [Field(1)] public partial List<DragonState>? Dragons { get; set; }
}
