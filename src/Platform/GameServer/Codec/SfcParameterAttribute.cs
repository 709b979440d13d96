using Ombrel.Support;

namespace OmbrelNet.Framework;

/// <summary>
/// Makes a property or field travel under a short key. An absent optional member is left out; a declared
/// <see cref="System.ComponentModel.DefaultValueAttribute"/> stands in for it on the other side.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class SfcParameterAttribute(string key, bool optional = false) : PreserveAttribute
{
    public string Key { get; } = key;

    public bool Optional { get; set; } = optional;
}
