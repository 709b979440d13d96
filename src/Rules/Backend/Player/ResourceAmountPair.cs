using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>An amount of a resource that can be won.</summary>
public sealed class ResourceAmountPair
{
    [SfcParameter("amnt")] public long Amount { get; set; }

    public ResourceType Type
    {
        get => (ResourceType)ResourceTypeKey;
        set => ResourceTypeKey = (int)value;
    }

    [SfcParameter("res")] public int ResourceTypeKey { get; set; }
}
