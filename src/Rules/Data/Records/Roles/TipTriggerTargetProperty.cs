/*
 * Lists the properties a TipTriggerCondition can name; the enum's default, 0, is SpiritSpeed.
 */
namespace Kelvar.Data;

/// <summary>Which property a condition tests.</summary>
public enum TipTriggerTargetProperty
{
    SpiritSpeed = 0,
    Specialty = 1,
    Range = 2,
    Subtag = 3,
    TargetPercHealth = 4,
    AbilityUsageCount = 5,
    TurnsAliveCount = 6,
    TargetAffectedByEffect = 7,
}
