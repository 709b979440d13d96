namespace Kelvar.Engine;

/// <summary>How the machine reaches other ones.</summary>
public enum NetworkReachability
{
    NotReachable = 0,

    /// <summary>Only over a mobile network, on which data may cost money.</summary>
    ViaCarrierDataNetwork = 1,

    ViaLocalAreaNetwork = 2,
}
