using System.Globalization;

namespace OmbrelNet.Framework;

/// <summary>Says in one line which service could not be built, and for want of what.</summary>
public sealed class InjectionException(string format, Type? @interface, Type? implementation, Exception? innerException = null)
    : ApplicationException(string.Format(CultureInfo.InvariantCulture, format, @interface?.Name, implementation?.Name), innerException)
{
    public Type? Interface { get; } = @interface;

    public Type? Implementation { get; } = implementation;
}
