using Kelvar.Engine;

namespace Kelvar;

/// <summary>Takes the events and what is known of the player, and writes them into the journal. Nothing leaves the machine.</summary>
public sealed class AnalyticsClient(Journal journal)
{
    private readonly Dictionary<string, object?> _userProperties = [];
    private string? _userId;

    /// <summary>Unix milliseconds at which the client was started; -1 before.</summary>
    public long SessionId { get; private set; } = -1;

    /// <summary>Whether the start of the client is an event too.</summary>
    public bool TrackSessionEvents { get; set; }

    public void Init()
    {
        SessionId = FrameTime.Provider.GetUtcNow().ToUnixTimeMilliseconds();
        if (TrackSessionEvents)
        {
            LogEvent("session_start", new());
        }
    }

    public void SetUserId(string userId)
    {
        if (_userId != null && _userId != userId)
        {
            _userProperties.Clear();
        }

        _userId = userId;
    }

    public void SetUserProperty(string name, object? value) => SetUserProperties(new() { [name] = value });

    public void SetOnceUserProperty(string name, object? value)
    {
        if (!_userProperties.ContainsKey(name))
        {
            SetUserProperty(name, value);
        }
    }

    /// <summary>Writes them together, unless none of them has changed.</summary>
    public void SetUserProperties(PropertyDict properties)
    {
        if (properties.All(property => _userProperties.TryGetValue(property.Key, out var known) && AreSame(known, property.Value)))
        {
            return;
        }

        foreach (var (name, value) in properties)
        {
            _userProperties[name] = value;
        }

        journal.Write(("user", _userId), ("user_properties", properties));
    }

    public void LogEvent(string name, PropertyDict properties) =>
        journal.Write(("event", name), ("user", _userId), ("session", SessionId), ("properties", properties));

    private static bool AreSame(object? first, object? second) =>
        System.Collections.StructuralComparisons.StructuralEqualityComparer.Equals(first, second);
}
