/*
 * Stands for the store in the framework and builds the store's own container only on the first
 * InitializeAsync. That call finds the types marked for the store, lets the injector create them
 * and keeps the resulting provider and IStore, to which later calls are passed on. Until then
 * purchases are answered with an error and GetService throws. Disposing the facade disposes the
 * container.
 */
using System.Reflection;
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Store.Implementation;

/// <summary>The store as a service of the framework. What it is made of is built when it is first started.</summary>
[Service(typeof(IStoreFacade))]
[Service(typeof(IStore))]
[method: Inject]
public sealed class StoreFacade(IServiceProvider provider, IReflector reflector) : IStoreFacade, IDisposable
{
    private MasterServiceProvider? _storeProvider;
    private IStore? _store;

    public event EventHandler<InitializedEventArgs>? Initialized;

    public event EventHandler<TransactionInformation>? UnobservedPurchaseDone;

    public InitializationState CurrentInitializationState => _store?.CurrentInitializationState ?? InitializationState.NotInitialized;

    public Task<(IReadOnlyList<ProductDefinition>? Definitions, IStoreInitializationError? Error)> InitializeAsync() => InitializeAsync(null);

    /// <param name="backend">Leaves out the services that are tied to another one.</param>
    public async Task<(IReadOnlyList<ProductDefinition>? Definitions, IStoreInitializationError? Error)> InitializeAsync(Type? backend)
    {
        try
        {
            var types = await reflector.GetTypesAsync();
            // Built once: a later call starts the same store again, and its backend argument no
            // longer has an effect. If the build throws, _store stays null and the next call tries
            // anew.
            _store ??= Build(types, backend);
        }
        catch (Exception error)
        {
            return (null, new StoreInitializationError(error));
        }

        return await _store.InitializeAsync();
    }

    public async Task<(TransactionInformation Transaction, IPurchaseError? Error)> PurchaseAsync(string productId, GameServerMap? metadata = null) => _store != null
        ? await _store.PurchaseAsync(productId, metadata)
        : (new TransactionInformation(productId, ""), new PurchaseError(PurchaseErrorReason.PurchasingUnavailable));

    public object? GetService(Type serviceType) =>
        (_storeProvider ?? throw new InvalidOperationException("The store is not initialized.")).GetService(serviceType);

    public void Dispose() => _storeProvider?.Dispose();

    private IStore Build(IReadOnlyList<Type> types, Type? backend)
    {
        // A type without BackendAttribute fits any back end, as ?? puts the wanted one in its
        // place. With Backend.Pirro1, ProductDefinitionList and Store both pass; with another,
        // only Store of the two. The facade has plain ServiceAttribute marks, so it can't turn up
        // as IStore in its own container.
        List<Type> wanted =
        [
            .. types.Where(type => type.IsDefined(typeof(StoreServiceAttribute), false)
                && (backend == null || (type.GetCustomAttribute<BackendAttribute>()?.Backend ?? backend) == backend)),
        ];
        var definitions = ReflectionServiceDiscovery.GetServiceDefinitions(wanted, typeof(StoreServiceAttribute));
        Injector.Instantiate(Injector.CreateDescriptors(definitions, provider), out var services, out var tickables, out var disposables);
        _storeProvider = new MasterServiceProvider(provider, services, tickables, disposables);

        var store = services.GetValueOrDefault(typeof(IStore)) as IStore ?? throw new InvalidOperationException($"Cannot resolve service \"{nameof(IStore)}\".");
        // The sender handed on is the inner store, not the facade.
        store.Initialized += (sender, outcome) => Initialized?.Invoke(sender, outcome);
        store.UnobservedPurchaseDone += (sender, transaction) => UnobservedPurchaseDone?.Invoke(sender, transaction);
        return store;
    }
}
