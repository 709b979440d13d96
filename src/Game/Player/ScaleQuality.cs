namespace Kelvar;

/// <summary>How fine a dragon's scale is.</summary>
public enum ScaleQuality
{
    Standard = 0,
    Polished = 1,
    Flawless = 2,
}
