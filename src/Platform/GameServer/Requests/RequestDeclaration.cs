/*
 * Reads the attributes of a command class by reflection on the first call of Of and serves later
 * calls for that type from a shared dictionary.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace OmbrelNet.Framework.Implementation;

/// <summary>What the attributes of a command class say, read once for each class.</summary>
internal sealed class RequestDeclaration
{
    private static readonly ConcurrentDictionary<Type, RequestDeclaration> Known = new();

    private RequestDeclaration(Type type)
    {
        // Inherited attributes are left out, so each command class must carry its own command. The
        // two lookups below do accept attributes of a base class.
        var commands = type.GetCustomAttributes<SfcRequestAttribute>(inherit: false).ToArray();
        Command = commands is [var only]
            ? only
            : throw new InvalidOperationException($"{type} needs exactly one [SfcRequest], not {commands.Length}.");
        Critical = type.GetCustomAttribute<IsCriticalAttribute>();
        CancelInsteadOfQueue = type.IsDefined(typeof(CancelInsteadOfQueueAttribute));
    }

    public SfcRequestAttribute Command { get; }

    public IsCriticalAttribute? Critical { get; }

    public bool CancelInsteadOfQueue { get; }

    /// <summary>
    /// Threads that race may each build a declaration, but all get the one that was stored. A
    /// throwing constructor stores nothing, so a wrongly marked class throws on each call.
    /// </summary>
    public static RequestDeclaration Of(Type type) => Known.GetOrAdd(type, static type => new RequestDeclaration(type));
}
