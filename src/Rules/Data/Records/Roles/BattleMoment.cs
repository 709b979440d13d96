namespace Kelvar.Data;

/// <summary>When a tip is shown.</summary>
public enum BattleMoment
{
    PreFight = 0,
    PostFight = 1,
}
