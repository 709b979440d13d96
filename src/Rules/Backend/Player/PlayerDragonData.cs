using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>One dragon that a player owns.</summary>
public sealed class PlayerDragonData : IInspectable, IDragonProgress, ISfcCompleteRecord
{
    [SfcParameter("uid")] public string Uid { get; set; } = "";

    /// <summary>The kind.</summary>
    [SfcParameter("id")] public string Id { get; set; } = "";
    [SfcParameter("lvl")] public int Level { get; set; }

    /// <summary>0 before its first training.</summary>
    [SfcParameter("tir")] public int Tier { get; set; }
    [SfcParameter("ark")] public int AbilityRank { get; set; }
    [SfcParameter("trt", optional: true)] public long TotalRecoveryTime { get; set; }
    [SfcParameter("rat", optional: true)] public long RecoversAtTime { get; set; }
    [SfcParameter("lck", optional: true)] public bool IsLocked { get; set; }

    /// <summary>The breeding spot it is busy in; empty when it is free.</summary>
    [SfcParameter("bsp", optional: true)] public string? BreedSpot { get; set; }
    [SfcParameter("dxp", optional: true)] public int ExpPoints { get; set; }

    /// <summary>Damage that the dragon starts a test battle with.</summary>
    public int InitialDamage { get; set; }

    public int TrustPoints { get; set; }

    /// <summary>Lent by a battle that restricts the team.</summary>
    public bool IsGuest { get; set; }

    /// <summary>The same dragon as it enters a battle that it has been hurt in before.</summary>
    public PlayerDragonData WithDamage(int damage)
    {
        var copy = (PlayerDragonData)MemberwiseClone();
        copy.InitialDamage = damage;
        return copy;
    }
}
