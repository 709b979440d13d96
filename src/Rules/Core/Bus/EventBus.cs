using Zodireru.Mvc;

namespace Kelvar.Core;

/// <summary>
/// A feature's bag of events. A bus declares one public read-only field for each event, or for a bus nested in it, and
/// nothing else.
/// </summary>
public abstract class EventBus : IEventBus
{
    private readonly Lazy<object?[]> _fields;

    protected EventBus()
    {
        _fields = new Lazy<object?[]>(() => GetType().GetFields().Select(field => field.GetValue(this)).ToArray());
    }

    /// <summary>The events of this bus and of those nested in it.</summary>
    public IEnumerable<IBusEvent> Events =>
        _fields.Value.OfType<IBusEvent>().Concat(_fields.Value.OfType<EventBus>().SelectMany(static bus => bus.Events));

    public void ClearEvents()
    {
        foreach (var busEvent in Events)
        {
            busEvent.Clear();
        }
    }
}
