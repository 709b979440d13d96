namespace Kelvar.Data.OnlineOptions;

/// <summary>What the other resources are worth in runes.</summary>
[Record]
public partial class CurrencyConversionConfig
{
    /// <summary>Runes for one unit.</summary>
    [Field(1), Positive] public partial OrderedDictionary<ResourceType, double>? CurrencyConversion { get; set; }
}
