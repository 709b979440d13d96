using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The seasons for which the village is dressed.</summary>
public enum MainThruskSkin
{
    [WireName("default")] Default = 0,
    [WireName("halloween")] Halloween = 1,
    [WireName("thanksgiving")] Thanksgiving = 2,
    [WireName("winter")] Winter = 3,
    [WireName("valentine")] Valentine = 4,
    [WireName("easter")] Easter = 5,
}

/// <summary>The seasons for which the place of dragon care is dressed.</summary>
public enum NurtureThruskSkin
{
    [WireName("default")] Default = 0,
    [WireName("fall")] Fall = 1,
    [WireName("winter")] Winter = 2,
    [WireName("valentine")] Valentine = 3,
    [WireName("halloween")] Halloween = 4,
}
