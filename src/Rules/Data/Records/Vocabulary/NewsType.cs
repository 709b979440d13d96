using OmbrelNet.Framework;

namespace Kelvar.Data;

/// <summary>The kinds of news in the message centre.</summary>
public enum NewsType
{
    [WireName("pn")] PatchNotes = 0,
    [WireName("se")] SpecialEvent = 1,
    [WireName("so")] SpecialOffer = 2,
}
