/*
 * Adds fallbacks and generic forms to the TryGet methods of IConfiguration. The generic
 * TryGetObject methods cast what the untyped ones find, and the GetObjectOrDefault methods build
 * on them, so a section that is missing and one that does not fit the type both end in the
 * fallback.
 */
using System.Diagnostics.CodeAnalysis;

namespace OmbrelNet.Framework;

public static class ConfigurationExtensions
{
    public static string GetString(this IConfiguration configuration, string key, string fallback) =>
        configuration.TryGetString(key, out var value) ? value : fallback;

    /// <summary>
    /// A value that is present but no whole number gives the fallback too.
    /// </summary>
    public static int GetInteger(this IConfiguration configuration, string key, int fallback) =>
        configuration.TryGetInteger(key, out var value) ? value : fallback;

    public static double GetDouble(this IConfiguration configuration, string key, double fallback) =>
        configuration.TryGetDouble(key, out var value) ? value : fallback;

    public static bool GetBoolean(this IConfiguration configuration, string key, bool fallback) =>
        configuration.TryGetBoolean(key, out var value) ? value : fallback;

    public static bool TryGetObject<T>(this IConfiguration configuration, [NotNullWhen(true)] out T? value)
        where T : class
    {
        configuration.TryGetObject(typeof(T), out var found);
        // The result of the call above can be ignored, because a failed lookup leaves null, which
        // the cast passes on.
        value = found as T;
        return value is not null;
    }

    public static bool TryGetObject<T>(this IConfiguration configuration, string key, [NotNullWhen(true)] out T? value)
        where T : class
    {
        configuration.TryGetObject(typeof(T), key, out var found);
        value = found as T;
        return value is not null;
    }

    /// <summary>
    /// The default is created only when the lookup fails, and is a separate object on each such
    /// call.
    /// </summary>
    public static T GetObjectOrDefault<T>(this IConfiguration configuration)
        where T : class, new() => configuration.TryGetObject<T>(out var value) ? value : new T();

    public static T GetObjectOrDefault<T>(this IConfiguration configuration, string key)
        where T : class, new() => configuration.TryGetObject<T>(key, out var value) ? value : new T();

    /// <summary>
    /// A lone text is taken as a section key only if T is written out; left to inference, T becomes
    /// string and the text becomes the fallback.
    /// </summary>
    public static T GetObjectOrDefault<T>(this IConfiguration configuration, T fallback)
        where T : class => configuration.TryGetObject<T>(out var value) ? value : fallback;

    public static T GetObjectOrDefault<T>(this IConfiguration configuration, string key, T fallback)
        where T : class => configuration.TryGetObject<T>(key, out var value) ? value : fallback;
}
