/*
 * Wrappers that pass requests on to a parent; with a null parent the answer is null.
 */
namespace OmbrelNet.Framework;

/// <summary>Answers what its parent answers.</summary>
public class DelegatingServiceProvider(IServiceProvider? parent) : IServiceProvider
{
    public virtual object? GetService(Type serviceType) => parent?.GetService(serviceType);
}

/// <summary>Puts one service in front of a parent.</summary>
public class DelegatingServiceProvider<T>(IServiceProvider? parent, T service) : DelegatingServiceProvider(parent)
{
    /// <summary>
    /// Only the exact type T matches: a request for a base type of T, or for the service's own
    /// class, goes to the parent.
    /// </summary>
    public override object? GetService(Type serviceType) => serviceType == typeof(T) ? service : base.GetService(serviceType);
}

public static class ServiceProviderExtensions
{
    public static T? GetService<T>(this IServiceProvider? provider)
        where T : class => (T?)provider?.GetService(typeof(T));
}
