/*
 * Holds four whole-number weights and does no rating itself. GeneralConfig.DragonRatingFormula
 * carries the record and can be null.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>Weights of a dragon rating.</summary>
[Record]
public partial class DragonRatingFormula
{
    [Field(1)] public partial int StaminaWeight { get; set; }
    [Field(2)] public partial int AttackWeight { get; set; }
    [Field(3)] public partial int DefenseWeight { get; set; }
    [Field(4)] public partial int AbilityRankWeight { get; set; }
}
