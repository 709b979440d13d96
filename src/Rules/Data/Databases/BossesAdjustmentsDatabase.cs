namespace Kelvar.Data;

/// <summary>Boosts for bosses and arena opponents.</summary>
[EcsDatabase("BossesAdjustments", "BIN_BOSSES")]
public sealed class BossesAdjustmentsDatabase : EcsDatabase<BossesAdjustmentsDatabase>
{
    public BossAdjustmentData? GetAdjustment(string? id) => FindByName<BossAdjustmentData>(id);
}
