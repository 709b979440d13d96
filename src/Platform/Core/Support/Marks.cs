namespace Ombrel.Support;

/// <summary>Keeps code that is only reached by its name from being trimmed away.</summary>
[AttributeUsage(AttributeTargets.All)]
public class PreserveAttribute : Attribute;

/// <summary>Puts a type, with every mark derived from this one, among those that the <see cref="Reflector"/> finds.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Enum | AttributeTargets.Interface)]
public class InterestingAttribute : PreserveAttribute;

/// <summary>Lets the <see cref="Reflector"/> look into a library.</summary>
[AttributeUsage(AttributeTargets.Assembly)]
public sealed class ReflectableAttribute : Attribute;

/// <summary>A constructor parameter that may stay empty when nobody provides it.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class OptionalAttribute : Attribute;
