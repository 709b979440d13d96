/*
 * Turns types into the descriptions from which the dispatcher builds its managers.
 * InitializeWithRequestManagerPoolAsync filters the reflected types and passes them through
 * InitializeManagerPool and Describe to InitializeSubscriberPool. Only then may
 * InitializeSubscriberAsync run, because RequestDispatcher throws while it has no pool.
 */
using System.Reflection;

namespace OmbrelNet.Framework;

/// <summary>Gives the dispatcher its managers, anew at each login.</summary>
public interface IRequestDispatcherUpdater
{
    void InitializeSubscriberPool(IReadOnlyList<ServiceInformation> servicesToAdd);

    /// <summary>Lets the chosen managers build their chains, all at the same time.</summary>
    Task InitializeSubscriberAsync(Predicate<ISubscriber> predicate);
}

public static class RequestDispatcherUpdaterExtensions
{
    /// <summary>Takes all managers that the program has.</summary>
    public static async Task InitializeWithRequestManagerPoolAsync(this IRequestDispatcherUpdater updater, IReflector reflector)
    {
        ArgumentNullException.ThrowIfNull(reflector);
        updater.InitializeManagerPool((await reflector.GetTypesAsync()).Where(typeof(ISubscriber).IsAssignableFrom));
    }

    /// <summary>
    /// The list is complete before the updater is called, so a type that Describe rejects leaves
    /// the present pool in place.
    /// </summary>
    public static void InitializeManagerPool(this IRequestDispatcherUpdater updater, IEnumerable<Type> types) =>
        updater.InitializeSubscriberPool([.. types.Select(Describe)]);

    public static Task InitializeSubscriberAsync(this IRequestDispatcherUpdater updater) => updater.InitializeSubscriberAsync(static _ => true);

    private static ServiceInformation Describe(Type type)
    {
        // The attribute is not inherited, so a class derived from a marked manager needs a mark of
        // its own.
        var mark = type.GetCustomAttribute<RequestManagerAttribute>()
            ?? throw new InvalidOperationException($"\"{type}\" doesn't implement the attribute \"{typeof(RequestManagerAttribute)}\".");
        return type.IsAssignableTo(typeof(ISubscriber))
            ? new ServiceInformation(type, mark.Priority)
            : throw new InvalidOperationException($"\"{type}\" doesn't inherit from \"{typeof(ISubscriber)}\"");
    }
}
