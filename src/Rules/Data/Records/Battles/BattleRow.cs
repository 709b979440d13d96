namespace Kelvar.Data;

/// <summary>The rows in which enemies stand.</summary>
public enum BattleRow
{
    Bottom = 0,
    Middle = 1,
    Top = 2,
}
