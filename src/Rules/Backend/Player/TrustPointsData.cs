using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>How much the dragons of a kind trust the player.</summary>
public sealed class TrustPointsData
{
    [SfcParameter("id")] public string DragonId { get; set; } = "";
    [SfcParameter("points")] public int Points { get; set; }
}
