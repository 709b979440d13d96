/*
 * A null provider yields null, like a service it lacks.
 */
namespace OmbrelNet.Framework;

public static class ServiceProviderExtensions
{
    public static T? GetService<T>(this IServiceProvider? provider)
        where T : class => (T?)provider?.GetService(typeof(T));
}
