/*
 * Wraps the states of the player's dragons, in EnemyState's shape.
 */
namespace Kelvar.Data;

/// <summary>The player's team.</summary>
[Record]
public partial class PlayerState
{
    [Field(1)] public partial List<DragonState>? Dragons { get; set; }
}
