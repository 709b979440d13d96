namespace Kelvar.Data;

/// <summary>
/// Says about how much a number is that has no others beside it to be compared with. The content check tells of one that is far away from
/// that, as with a digit too many or in another unit.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class UsualAttribute(double amount) : Attribute
{
    private const int MostTimes = 5;

    public double Amount { get; } = amount;

    /// <summary>Most entries take the number from what they have in common, so only the middle one of them is compared.</summary>
    public bool IsShared { get; set; }

    public bool IsFarFrom(double own) => own * MostTimes <= Amount || own >= MostTimes * Amount;
}
