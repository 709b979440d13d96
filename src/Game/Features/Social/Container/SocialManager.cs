using Kelvar.Engine;
using OmbrelNet.Framework;

using Task = OmbrelNet.Utilities.Task;

namespace Social;

/// <summary>
/// Holds the buses, models, managers and controllers of everything that has to do with other people. It is the same object for
/// the whole program, and is emptied and filled again at a restart.
/// </summary>
public sealed class SocialManager
{
    private readonly Registry _eventBus = new("event bus");
    private readonly Registry _controllers = new("controller");
    private readonly Registry _managers = new("manager");
    private readonly Registry _models = new("model");
    private readonly List<IConnector> _connectors = [];
    private readonly List<Type> _dependencies = [];
    private readonly List<Routine> _deeds = [];

    public static SocialManager Instance { get; } = new();

    /// <summary>The modules' only way to the services of the client framework.</summary>
    public static ISocialServicesMediator Services { get; set; } = null!;

    public ISocialNavigation Navigation { get; set; } = null!;

    /// <summary>Lets each module register what it brings, and then the connectors join them.</summary>
    public void Create(ISocialServicesMediator mediator, ISocialNavigation navigation, List<IModule> moduleCreators)
    {
        (Services, Navigation) = (mediator, navigation);
        moduleCreators.ForEach(module => module.Create(this));
        _connectors.ForEach(connector => connector.Initialize(this));
    }

    public void RegisterEventBus(IDisposable eventBus) => _eventBus.Add(eventBus);

    public void RegisterModel(IDisposable model) => _models.Add(model);

    public void RegisterController(IDisposable controller) => _controllers.Add(controller);

    public void RegisterManager(IDisposable manager) => _managers.Add(manager);

    public void RegisterConnectors(List<IConnector>? connectors) => _connectors.AddRange(connectors ?? []);

    /// <summary>Creates a module that a connector needs, unless another has asked for it before.</summary>
    public void AddModuleDependency(Type dependencyType)
    {
        if (!_dependencies.Contains(dependencyType) && Activator.CreateInstance(dependencyType) is IModule module)
        {
            module.Create(this);
            _dependencies.Add(dependencyType);
        }
    }

    public TEventBus GetEventBus<TEventBus>() => _eventBus.Get<TEventBus>();

    public TModel GetModel<TModel>() => _models.Get<TModel>();

    public TManager GetManager<TManager>() => _managers.Get<TManager>();

    /// <summary>Whether something is under way that the player would not want twice, such as joining a guild.</summary>
    public bool IsDeedOpen => _deeds.Exists(static deed => deed.IsRunning);

    public void StartTask(Task task)
    {
        _deeds.RemoveAll(static deed => !deed.IsRunning);
        var running = Services.StartRoutine(task);
        if (task is not IRepeatable)
        {
            _deeds.Add(running);
        }
    }

    public void Clear()
    {
        ClearConnectors();
        ClearControllers();
        ClearManagers();
        ClearModels();
        ClearDependencies();
        ClearBuses();
    }

    /// <summary>The first step of a tear-down. What is still under way ends here, or its answers would reach the next account.</summary>
    public void ClearConnectors()
    {
        Services?.StopAllRoutines();
        _connectors.ForEach(static connector => connector.Dispose());
        _connectors.Clear();
    }

    public void ClearControllers() => _controllers.Clear();

    public void ClearManagers() => _managers.Clear();

    public void ClearModels()
    {
        _models.Clear();
        PlayerInfo.ClearCache();
    }

    public void ClearBuses() => _eventBus.Clear();

    public void ClearDependencies() => _dependencies.Clear();

    /// <summary>Objects by their exact class, in the order in which they came.</summary>
    private sealed class Registry(string kind)
    {
        private readonly OrderedDictionary<Type, IDisposable> _entries = [];

        public void Add(IDisposable entry)
        {
            ArgumentNullException.ThrowIfNull(entry);
            if (!_entries.TryAdd(entry.GetType(), entry))
            {
                throw new InvalidOperationException($"The social {kind} {entry.GetType().Name} is registered already.");
            }
        }

        public T Get<T>() => _entries.TryGetValue(typeof(T), out var entry)
            ? (T)entry
            : throw new InvalidOperationException($"No social {kind} {typeof(T).Name} is registered. Its module has to come first.");

        public void Clear()
        {
            foreach (var entry in _entries.Values)
            {
                entry.Dispose();
            }

            _entries.Clear();
        }
    }
}
