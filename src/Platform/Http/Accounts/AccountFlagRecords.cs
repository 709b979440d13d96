using System.Text.Json.Serialization;

namespace OmbrelNet.WebServices;

public sealed class CheaterResponse
{
    public bool IsCheater { get; set; }
}

public sealed class VipResponse
{
    [JsonPropertyName("VIP")]
    public bool VIP { get; set; }
}
