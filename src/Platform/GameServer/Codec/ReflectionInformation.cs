/*
 * Builds three lookup tables from the given types: requests by command id, replies and events by
 * command id, and custom serializers by record type. The constructor does all the work, and
 * SfcRecords then queries the tables for each command. Explicit marks are registered first, and
 * replies derived from the request classes fill the gaps.
 */
using System.Reflection;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Which record class stands behind each command id, gathered from the marks on the classes.</summary>
public sealed class ReflectionInformation
{
    private readonly Dictionary<string, Type> _requests = [];
    private readonly Dictionary<string, Type> _events = [];
    private readonly Dictionary<Type, ISfcCustomSerializer> _serializers = [];

    public ReflectionInformation(IEnumerable<Type> types)
    {
        // Interfaces and static classes count as abstract too, so they are passed over.
        foreach (var type in types.Where(type => !type.IsAbstract))
        {
            Register<SfcServerEventAttribute>(type, _events);
            Register<SfcRequestAttribute>(type, _requests);
            RegisterSerializer(type);
        }

        // This must follow the loop: it needs the full set of requests, and an explicitly marked
        // event must already hold its id to take precedence.
        AddUnclaimedReplies();
    }

    public IReadOnlyDictionary<string, Type> RequestClasses => _requests;

    /// <summary>Replies and pushed events.</summary>
    public IReadOnlyDictionary<string, Type> GameServerEventClasses => _events;

    public IReadOnlyDictionary<Type, ISfcCustomSerializer> CustomSerializers => _serializers;

    private static void Register<TMark>(Type type, Dictionary<string, Type> classes)
        where TMark : SfcBaseAttribute
    {
        foreach (var mark in type.GetCustomAttributes<TMark>(inherit: false))
        {
            // One class may carry several ids, but within a table each id has one class. A request
            // and an event may share an id, since their tables are separate.
            if (!classes.TryAdd(mark.Id, type))
            {
                throw new AlreadyExistingCommandException(mark.Id, type, classes[mark.Id]);
            }
        }
    }

    private void RegisterSerializer(Type type)
    {
        if (type.GetCustomAttribute<SfcCustomSerializerAttribute>(inherit: false) is { } mark
            && typeof(ISfcCustomSerializer).IsAssignableFrom(type))
        {
            // Where two serializers name the same record type, the first in the order of the types
            // stays. A serializer needs a public constructor without parameters.
            _serializers.TryAdd(mark.BaseType, (ISfcCustomSerializer)Activator.CreateInstance(type)!);
        }
    }

    /// <summary>Several commands share a plain reply class, which cannot name them all: their requests do.</summary>
    private void AddUnclaimedReplies()
    {
        foreach (var (id, request) in _requests)
        {
            // An abstract reply class cannot be instantiated, so it is not registered, and neither
            // is a request without a reply type.
            if (ReplyOf(request) is { IsAbstract: false } reply)
            {
                _events.TryAdd(id, reply);
            }
        }
    }

    private static Type? ReplyOf(Type request)
    {
        // The base may lie several levels up: for a class derived from one that extends
        // SfcRequest<R>, the walk takes two steps and returns R.
        for (var type = request; type != null; type = type.BaseType)
        {
            if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(SfcRequest<>))
            {
                return type.GetGenericArguments()[0];
            }
        }

        return null;
    }
}
