namespace Ombrel.Assets.Pvr.Runtime;

/// <summary>The ways in which the pixels of a PVR file may be packed.</summary>
public enum PvrTextureFormat
{
    None = 0,
    PvrtcRgb2 = 30,
    PvrtcRgba2 = 31,
    PvrtcRgb4 = 32,
    PvrtcRgba4 = 33,
    EtcRgb4 = 34,
    Etc2Rgb = 45,
    Etc2Rgba1 = 46,
    Etc2Rgba8 = 47,
    Astc4X4 = 48,
    Astc5X5 = 49,
    Astc6X6 = 50,
    Astc8X8 = 51,
    Astc10X10 = 52,
    Astc12X12 = 53,
}
