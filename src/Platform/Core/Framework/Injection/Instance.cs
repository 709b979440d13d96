/*
 * Each instance is a node of the dependency graph and builds itself at most once, with State
 * recording how far it got. InjectInstance.Build recurses through its references, so the deepest
 * dependency is constructed first, and the shared BuildOrder receives services in that order.
 * ExternalInstance only asks the resolver and adds nothing to the order, so the parent's services
 * are neither ticked nor disposed with the set. Prepare must come before Build, which invokes the
 * constructor that it stores.
 */
using System.Reflection;

namespace OmbrelNet.Framework;

internal enum State : uint
{
    Inactive = 0,
    Creating = 1,
    Active = 2,
    Error = 3,
}

/// <summary>A service on its way: it is built when first needed.</summary>
internal abstract class Instance
{
    public object? Object { get; protected set; }

    public State State { get; protected set; }

    public abstract void Build(BuildOrder order);
}

/// <summary>Who fills a constructor parameter.</summary>
internal readonly record struct InstanceReference(Instance? Instance, bool Optional);

/// <summary>A service that the parent provider has, or has not.</summary>
internal sealed class ExternalInstance(Type request, Func<Type, object?> resolver) : Instance
{
    public Type Request { get; } = request;

    public override void Build(BuildOrder order)
    {
        // A failed lookup is not tried again either.
        if (State != State.Inactive)
        {
            return;
        }

        try
        {
            // A null answer still counts as Active: whether the lack matters is decided by each
            // parameter in Resolve. A resolver that throws, however, fails the build even for an
            // optional parameter.
            Object = resolver(Request);
            State = State.Active;
        }
        catch (Exception error)
        {
            State = State.Error;
            throw new InjectionException("Resolve failed for external service \"{0}\".", Request, null, error);
        }
    }
}

/// <summary>A service of the set itself.</summary>
internal sealed class InjectInstance(Type implementation) : Instance
{
    private ConstructorInfo? _creator;
    private IReadOnlyList<InstanceReference> _requires = [];

    public Type Implementation { get; } = implementation;

    public void Prepare(ConstructorInfo creator, IReadOnlyList<InstanceReference> requires)
    {
        _creator = creator;
        _requires = requires;
    }

    public override void Build(BuildOrder order)
    {
        switch (State)
        {
            case State.Active or State.Error:
                return;
            // Reached only through recursion. If A needs B and B needs A, building A starts B,
            // which asks for A while it is still Creating; the error names A, and both end in
            // Error.
            case State.Creating:
                throw Failure("Injection dependency cycle trying to construct \"{1}\" again.");
        }

        State = State.Creating;
        try
        {
            // Dependencies are built outside the try of Create, so a failure deep in the chain
            // arrives here under the name of the service that failed, not wrapped once more for
            // each user.
            Object = Create([.. _requires.Select(reference => Resolve(reference, order))]);
            order.Add(Object);
            State = State.Active;
        }
        catch
        {
            State = State.Error;
            throw;
        }
    }

    private object? Resolve(InstanceReference reference, BuildOrder order)
    {
        reference.Instance?.Build(order);
        if (reference.Instance?.Object is { } found)
        {
            return found;
        }

        return reference.Optional ? null : throw (reference.Instance switch
        {
            null => Failure("Missing referenced service from \"{1}\"."),
            ExternalInstance external => Failure("Cannot find external referenced service \"{0}\" from \"{1}\".", external.Request),
            _ => Failure("Null service instance from \"{1}\"."),
        });
    }

    private object Create(object?[] arguments)
    {
        try
        {
            // Without this flag reflection would wrap the constructor's exception in a
            // TargetInvocationException and hide the real cause one level deeper.
            return _creator!.Invoke(BindingFlags.DoNotWrapExceptions, null, arguments, null);
        }
        catch (Exception error)
        {
            throw Failure("Injected instantiation failed for \"{1}\".", null, error);
        }
    }

    private InjectionException Failure(string format, Type? service = null, Exception? cause = null) =>
        new(format, service, Implementation, cause);
}
