namespace Kelvar;

/// <summary>Marks a field of the interstitial popup as an element. Templates list it by the name of the field.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class InterstitialElementAttribute(string displayName) : Attribute
{
    /// <summary>What the authors of templates call it.</summary>
    public string DisplayName { get; } = displayName;
}
