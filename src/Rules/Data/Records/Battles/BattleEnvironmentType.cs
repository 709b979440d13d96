namespace Kelvar.Data;

/// <summary>The ground on which a battle is fought.</summary>
public enum BattleEnvironmentType
{
    Ground = 0,
    Water = 1,
    Alpha = 2,
}
