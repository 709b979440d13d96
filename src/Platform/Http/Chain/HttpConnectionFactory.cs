using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Builds one prototype of every marked element from the framework's services, and hands out its clones.</summary>
[Service(typeof(ServiceAccessorAsync<IHttpConnectionFactory>))]
[method: Inject]
public sealed class HttpConnectionFactory(IServiceAccessorAsync accessor, IReflector reflector)
    : ServiceAccessorAsync<IHttpConnectionFactory>(accessor), IHttpConnectionFactory, IDisposable
{
    private MasterServiceProvider? _components;

    public T MakeDecorator<T>()
        where T : HttpConnectionDecorator, ICloneable => (T)FindPrototype<T>().Clone();

    public T MakeConnection<T>()
        where T : HttpConnection, ICloneable => (T)FindPrototype<T>().Clone();

    public TComponent MakeDecorator<TComponent, TArg>(TArg arg)
        where TComponent : HttpConnectionDecorator, ICloneable<TArg> => (TComponent)FindPrototype<TComponent>().Clone(arg);

    public TComponent MakeConnection<TComponent, TArg>(TArg arg)
        where TComponent : HttpConnection, ICloneable<TArg> => (TComponent)FindPrototype<TComponent>().Clone(arg);

    public void Dispose() => _components?.Dispose();

    protected override async Task InitializeAsync(IServiceProvider provider)
    {
        var types = await reflector.GetTypesAsync().ConfigureAwait(false);
        _components = ServiceProviderFactory.Make(types.Where(IsComponent).ToDictionary(static type => type), provider);
    }

    private static bool IsComponent(Type type)
    {
        var kind = type.IsDefined(typeof(HttpConnectionAttribute), inherit: false) ? typeof(HttpConnection)
            : type.IsDefined(typeof(HttpConnectionDecoratorAttribute), inherit: false) ? typeof(HttpConnectionDecorator)
            : null;
        if (kind != null && Array.Find([kind, typeof(ICloneable)], needed => !type.IsAssignableTo(needed)) is { } missing)
        {
            throw new InvalidOperationException($"\"{type}\" does not implement \"{missing}\".");
        }

        return kind != null;
    }

    private T FindPrototype<T>()
        where T : class => _components.GetService<T>() ?? throw new InvalidOperationException($"\"{typeof(T)}\" was not properly registered.");
}
