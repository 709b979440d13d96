/*
 * Answers for Color first and leaves every other type to the base class, whose Create calls this
 * override.
 */
using Kelvar.Engine;
using Ombrel.LiveOps.Serialization;

namespace Ombrel.Brimlo;

/// <summary>Knows the engine's types as well.</summary>
public sealed class BrimloFieldInformationFactory : ConfigurableFieldInformationFactory
{
    protected override SimplifiedType? GetSimplifiedType(Type itemType) =>
        itemType == typeof(Color) ? SimplifiedType.Color : base.GetSimplifiedType(itemType);
}
