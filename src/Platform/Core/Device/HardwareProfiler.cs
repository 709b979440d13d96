using Kelvar.Engine;

namespace OmbrelNet.Framework;

/// <summary>Tells whether there is room on the disk that holds the player's files.</summary>
public static class HardwareProfiler
{
    private const long BytesPerMebibyte = 1 << 20;
    private const int Enough = 10;

    /// <summary>Free space in whole MiB.</summary>
    public static int GetAvailableDiskSpace() => (int)Math.Min(int.MaxValue, Device.ReadFreeSpace() / BytesPerMebibyte);

    public static bool DoesHaveEnoughSpace() => GetAvailableDiskSpace() > Enough;
}
