namespace Kelvar.Data.OnlineOptions;

/// <summary>All abilities in one record.</summary>
[Record]
public partial class OrvaneAbilities
{
    [Field(1)] public partial OrderedDictionary<string, AbilityData>? Abilities { get; set; }
}
