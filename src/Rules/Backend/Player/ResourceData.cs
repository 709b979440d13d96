using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>How much the player has of a resource.</summary>
public class ResourceData : ISfcCompleteRecord
{
    [SfcParameter("amt")] public int Amount { get; set; }

    public ResourceType Type
    {
        get => (ResourceType)RawType;
        set => RawType = (int)value;
    }

    [SfcParameter("type")] private int RawType { get; set; }
}
