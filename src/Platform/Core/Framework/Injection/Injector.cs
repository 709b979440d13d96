/*
 * Service building runs in two steps. CreateDescriptors makes one InjectInstance per class, then
 * picks its constructor and ties each parameter to a service of the set or to the resolver.
 * Instantiate then walks the descriptors in list order, and each instance first builds what it
 * requires, so a dependency is ready before its user wherever it stands in the list. The instances
 * keep what they built: a second Instantiate over the same descriptors would return the same
 * objects, but with empty tick and dispose lists.
 */
using System.Reflection;
using Ombrel.Support;

namespace OmbrelNet.Framework;

/// <summary>
/// Builds services in the order of their dependencies. A constructor parameter receives another service of the set or,
/// failing that, one of the parent provider.
/// </summary>
public static class Injector
{
    /// <summary>
    /// Null stands for having no parent at all, which lets a missing required service be reported
    /// before anything is built.
    /// </summary>
    public static Func<Type, object?>? GetResolver(IServiceProvider? provider) => provider is null ? null : provider.GetService;

    public static IReadOnlyList<Descriptor> CreateDescriptors(IReadOnlyList<ServiceDefinition> definitions, IServiceProvider? parent) =>
        CreateDescriptors(definitions, GetResolver(parent));

    /// <summary>Works out who needs whom, before anything is built. One class is built once, whatever it serves.</summary>
    public static IReadOnlyList<Descriptor> CreateDescriptors(
        IReadOnlyList<ServiceDefinition> definitions,
        Func<Type, object?>? resolver)
    {
        ArgumentNullException.ThrowIfNull(definitions, "services");
        var instances = new Dictionary<Type, InjectInstance>();
        var descriptors = new List<Descriptor>(definitions.Count);
        var byInterface = new Dictionary<Type, InjectInstance>(definitions.Count);
        foreach (var (service, implementation) in definitions)
        {
            // A default ServiceDefinition holds null here in spite of its non-nullable type.
            if (implementation is null)
            {
                throw new ArgumentException("Invalid service definition.");
            }

            // With definitions (A, X) and (B, X), the second finds the instance of X, so there are
            // two descriptors but a single object behind both interfaces.
            if (!instances.TryGetValue(implementation, out var instance))
            {
                instances.Add(implementation, instance = new InjectInstance(implementation));
            }

            descriptors.Add(new Descriptor(service, instance));
            // A class without an interface gets a descriptor and is built, but stays out of this
            // map, so no parameter can be filled with it.
            if (service is not null && !byInterface.TryAdd(service, instance))
            {
                throw new InjectionException("There is more than one exported service with interface \"{0}\".", service, implementation);
            }
        }

        // This needs the finished map: gathered any earlier, a service defined further down the
        // list would be taken for an external one.
        var dependencies = new Dependencies(byInterface, resolver);
        foreach (var instance in instances.Values)
        {
            dependencies.Gather(instance);
        }

        return descriptors;
    }

    /// <summary>Builds everything, or nothing: what was already built is disposed again when one service fails.</summary>
    public static void Instantiate(
        IReadOnlyList<Descriptor> descriptors,
        out IReadOnlyDictionary<Type, object> services,
        out IReadOnlyList<ITickable> tickables,
        out IReadOnlyList<IDisposable> disposables)
    {
        ArgumentNullException.ThrowIfNull(descriptors);
        var built = new Dictionary<Type, object>(descriptors.Count);
        var order = new BuildOrder();
        try
        {
            foreach (var descriptor in descriptors)
            {
                ArgumentNullException.ThrowIfNull(descriptor);
                // Does nothing when the service was already built as a dependency of an earlier
                // one, so it enters the order once.
                descriptor.Instance.Build(order);
                if (descriptor.Interface is not null)
                {
                    built.Add(descriptor.Interface, descriptor.Instance.Object!);
                }
            }
        }
        catch
        {
            // The service that failed is not in the order, as it is added only after its
            // constructor returns. The others go latest first, users before what they use.
            order.DisposeBuilt();
            throw;
        }

        services = built;
        tickables = order.Tickables;
        disposables = order.LatestFirst();
    }

    /// <summary>Finds for each constructor parameter who will fill it.</summary>
    private sealed class Dependencies(Dictionary<Type, InjectInstance> own, Func<Type, object?>? resolver)
    {
        private readonly Dictionary<Type, ExternalInstance> _external = [];

        public void Gather(InjectInstance instance)
        {
            var creator = ChooseConstructor(instance.Implementation);
            // The references keep the order of the parameters, because the constructor is later
            // invoked with arguments by position.
            instance.Prepare(creator, [.. creator.GetParameters().Select(parameter => Find(parameter, instance.Implementation))]);
        }

        private InstanceReference Find(ParameterInfo parameter, Type implementation)
        {
            var request = parameter.ParameterType;
            var optional = parameter.IsDefined(typeof(OptionalAttribute), false);
            // The set's own service wins, even when the parent could answer for the same type.
            if (own.TryGetValue(request, out var instance))
            {
                return new InstanceReference(instance, optional);
            }

            if (resolver is null)
            {
                return optional
                    ? new InstanceReference(null, true)
                    : throw new InjectionException("Cannot find referenced service \"{0}\" from \"{1}\".", request, implementation);
            }

            // One instance is shared per requested type, so the parent is asked at most once for
            // it and all constructors receive the same answer. Whether it has an answer shows only
            // during the build.
            if (!_external.TryGetValue(request, out var external))
            {
                _external.Add(request, external = new ExternalInstance(request, resolver));
            }

            return new InstanceReference(external, optional);
        }

        private static ConstructorInfo ChooseConstructor(Type type)
        {
            // Only public constructors are seen here. A marked one wins over a parameterless one;
            // a class whose constructors all take parameters needs exactly one mark.
            var constructors = type.GetConstructors();
            var marked = constructors.Where(constructor => constructor.IsDefined(typeof(InjectAttribute), false)).ToArray();
            return marked switch
            {
                [var only] => only,
                [] => constructors.FirstOrDefault(constructor => constructor.GetParameters().Length == 0)
                    ?? throw new InjectionException("There is no injectable or parameterless constructor on type \"{1}\".", null, type),
                _ => throw new InjectionException("There is more than one injectable constructor on type \"{1}\".", null, type),
            };
        }
    }
}
