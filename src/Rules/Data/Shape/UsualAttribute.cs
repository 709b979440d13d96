namespace Kelvar.Data;

/// <summary>
/// Says about how much a number is that has no others beside it to be compared with. The content check tells of one that is far away from
/// that, as with a digit too many or in another unit.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class UsualAttribute(double amount) : Attribute
{
    public double Amount { get; } = amount;
}
