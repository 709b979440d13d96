namespace Kelvar.Data;

/// <summary>What the button of a featured offer shows.</summary>
public enum FeatureType
{
    Generic = 0,
    Resource = 1,
    Custom = 2,
}
