using System.Net.NetworkInformation;

namespace Kelvar.Engine;

/// <content>What changes while the program runs, and costs time to ask for. Tests put other answers in their place.</content>
public static partial class Device
{
    public static Func<NetworkReachability> ReadReachability { get; set; } = AskNetworkCards;

    /// <summary>The room that is left in <see cref="PersistentDataPath"/>, in bytes.</summary>
    public static Func<long> ReadFreeSpace { get; set; } = AskDisk;

    private static NetworkReachability AskNetworkCards()
    {
        try
        {
            var kinds = NetworkInterface.GetAllNetworkInterfaces()
                .Where(static card => card is { OperationalStatus: OperationalStatus.Up, NetworkInterfaceType: not NetworkInterfaceType.Loopback })
                .Select(static card => card.NetworkInterfaceType)
                .ToList();
            return kinds.Count == 0 ? NetworkReachability.NotReachable
                : kinds.TrueForAll(static kind => kind is NetworkInterfaceType.Wwanpp or NetworkInterfaceType.Wwanpp2) ? NetworkReachability.ViaCarrierDataNetwork
                : NetworkReachability.ViaLocalAreaNetwork;
        }
        catch (NetworkInformationException)
        {
            return NetworkReachability.ViaLocalAreaNetwork;
        }
    }

    /// <summary>A disk that doesn't tell is taken for roomy: writing will show.</summary>
    private static long AskDisk()
    {
        try
        {
            return new DriveInfo(Path.GetFullPath(PersistentDataPath)).AvailableFreeSpace;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return long.MaxValue;
        }
    }
}
