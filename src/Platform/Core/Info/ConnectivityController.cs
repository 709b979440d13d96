/*
 * Collects the states of single connection sources and derives one state for each group. Trigger
 * records a source's state under the lock, then Publish combines the group and hands the result to
 * the updater outside it. Sources are declared by attribute or by Register, which publishes
 * nothing itself: a changed requirement counts from the next time its group is combined.
 */
using System.Reflection;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(IConnectivityController))]
public sealed class ConnectivityController : IConnectivityController
{
    private readonly IConnectivityUpdater _connectivityUpdater;
    private readonly Dictionary<Type, ConnectivityInfo> _sources = [];
    private readonly Lock _lock = new();

    [Inject]
    public ConnectivityController(IConnectivityUpdater connectivityUpdater)
    {
        _connectivityUpdater = connectivityUpdater;
        // Declaring the tags now lets required sources that have not reported yet hold their group
        // back. Each public nested type must carry the attribute, or construction fails.
        foreach (var tag in typeof(ConnectivityTags).GetNestedTypes())
        {
            FindOrDeclare(tag);
        }
    }

    /// <summary>A known source keeps its group.</summary>
    public void Register(Type source, Type group, bool isRequired)
    {
        lock (_lock)
        {
            if (_sources.TryGetValue(source, out var known))
            {
                known.IsRequired = isRequired;
            }
            else
            {
                _sources.Add(source, new ConnectivityInfo(group) { IsRequired = isRequired });
            }
        }
    }

    public void Trigger(Type source, ConnectivityState state)
    {
        ConnectivityInfo info;
        lock (_lock)
        {
            info = FindOrDeclare(source);
            // A repeated state ends here, so a source's first report is also silent when it equals
            // the default.
            if (info.State == state)
            {
                return;
            }

            info.State = state;
        }

        Publish(info);
    }

    public IReadOnlyDictionary<Type, ConnectivityState> GetStates(Type group)
    {
        lock (_lock)
        {
            return _sources.Where(pair => pair.Value.Group == group).ToDictionary(pair => pair.Key, pair => pair.Value.State);
        }
    }

    /// <summary>
    /// Callers hold the lock, except the constructor, where no other thread can know the object
    /// yet.
    /// </summary>
    private ConnectivityInfo FindOrDeclare(Type source)
    {
        if (!_sources.TryGetValue(source, out var info))
        {
            // A source that is neither registered nor marked with the attribute is refused.
            var declared = source.GetCustomAttribute<ConnectivityAttribute>() ?? throw new ArgumentException("source");
            info = new ConnectivityInfo(declared.Group) { IsRequired = declared.IsRequired };
            _sources.Add(source, info);
        }

        return info;
    }

    /// <summary>Listeners run outside the lock. When another report came in between, the latest state is told last.</summary>
    private void Publish(ConnectivityInfo info)
    {
        ConnectivityState published;
        // Say one thread combines to connected, and before its Set another records and publishes a
        // loss. The first then overwrites that with the older state, but combining again gives a
        // different result, so it publishes once more.
        do
        {
            published = Combine(info);
            _connectivityUpdater.Set(info.Group, published);
        }
        while (Combine(info) != published);
    }

    /// <summary>A group is as connected as its best source when all that it needs are connected, else as its worst.</summary>
    private ConnectivityState Combine(ConnectivityInfo triggered)
    {
        lock (_lock)
        {
            var required = _sources.Values
                .Where(info => info.IsRequired && info.Group == triggered.Group)
                .Select(info => info.State)
                .ToArray();
            // With no required source in the group, the triggering one speaks for it alone. With
            // two required, one connected and one not, the lower state wins; once both are
            // connected, the higher one does.
            return required.Length == 0 ? triggered.State
                : required.All(state => state.IsConnected()) ? required.Max()
                : required.Min();
        }
    }

    private sealed class ConnectivityInfo(Type group)
    {
        public Type Group { get; } = group;

        public bool IsRequired { get; set; }

        public ConnectivityState State { get; set; }
    }
}
