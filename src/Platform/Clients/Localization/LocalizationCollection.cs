namespace OmbrelNet.Localization;

/// <summary>The loaded texts. Where two files hold the same key, the one that was loaded first is heard.</summary>
public sealed class LocalizationCollection : ILocalizationAccessor
{
    private readonly SortedList<int, Localization> _data = [];
    private int _lastId;

    /// <summary>Raised after every change.</summary>
    public event Action? Updated;

    public IEnumerable<string> Keys => _data.Values.SelectMany(static table => table.Keys).Distinct();

    public Localization this[int id] => _data[id];

    /// <summary>Adds a file's texts and gives the id to remove them by; ids are never used again.</summary>
    public int Add(Localization localization)
    {
        _data.Add(++_lastId, localization);
        Updated?.Invoke();
        return _lastId;
    }

    public bool Remove(int id)
    {
        var removed = _data.Remove(id);
        if (removed)
        {
            Updated?.Invoke();
        }

        return removed;
    }

    public void Clear()
    {
        _data.Clear();
        Updated?.Invoke();
    }

    public bool ContainsKey(string key) => Find(key) != null;

    /// <summary>The text of the key, or the key in square brackets.</summary>
    public string GetLocalizedValue(string key) => Find(key) ?? $"[{key}]";

    private string? Find(string key)
    {
        for (var i = 0; i < _data.Count; i++)
        {
            if (_data.Values[i].TryGetValue(key, out var text))
            {
                return text;
            }
        }

        return null;
    }
}
