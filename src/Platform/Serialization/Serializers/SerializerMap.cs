/*
 * Reads a map by collecting halves of entries, keys and values, into an Entry and moving each
 * completed pair into a dictionary, which make turns into the declared map. Writing emits each key
 * followed by its value. Serializers for both halves come from the context's provider.
 */
namespace Ombrel.Pirro.Serialization.Implementation;

/// <summary>A map, written key by key and value by value. An empty one need not be written.</summary>
/// <param name="make">Makes the map from the entries read.</param>
internal abstract class SerializerMap<TMap, TKey, TValue>(Func<Dictionary<TKey, TValue>, TMap> make)
    : Serializer<TMap>
    where TMap : IEnumerable<KeyValuePair<TKey, TValue>>
    where TKey : notnull
{
    public override TMap Read(ISerializerContext context, ITokenizerReader reader)
    {
        var entries = new Dictionary<TKey, TValue>();
        var entry = new Entry(context);
        reader.BeginReadMap(out _);
        while (reader.MoveToNextMapItem(out var type))
        {
            entry.Read(type, reader);
            if (entry.IsComplete)
            {
                // Add throws on a key that was already read, so a repeated key fails instead of
                // replacing the earlier value.
                entries.Add(entry.Key!, entry.Value!);
                // A fresh entry is needed, or the next key would count as a duplicate of this one.
                entry = new Entry(context);
            }
        }

        reader.EndReadMap();
        return make(entries);
    }

    public override void Write(ISerializerContext context, ITokenizerWriter writer, TMap value)
    {
        var keys = context.Provider.Get<TKey>();
        var values = context.Provider.Get<TValue>();
        context.Enter(value);
        // The size counts entries, not halves: a map of 2 entries announces 2 and then writes 4
        // items.
        writer.BeginWriteMap(value.Count());
        foreach (var (key, item) in value)
        {
            writer.BeginWriteMapItem(MapItemType.Key);
            keys.Write(context, writer, key);
            writer.EndWriteMapItem();
            writer.BeginWriteMapItem(MapItemType.Value);
            values.Write(context, writer, item);
            writer.EndWriteMapItem();
        }

        writer.EndWriteMap();
        context.Exit(value);
    }

    public override bool IsDefault(object value) => !((TMap)value).Any();

    /// <summary>
    /// Made anew on each call, so callers do not share one mutable map.
    /// </summary>
    public override object? GetDefault() => make([]);

    /// <summary>Key and value may come in either order.</summary>
    private sealed class Entry(ISerializerContext context)
    {
        /// <summary>
        /// Separate flags are needed because a key of 0 or a value of null looks the same as one
        /// not yet read.
        /// </summary>
        private bool _hasKey;
        private bool _hasValue;

        public TKey? Key { get; private set; }

        public TValue? Value { get; private set; }

        public bool IsComplete => _hasKey && _hasValue;

        public void Read(MapItemType type, ITokenizerReader reader)
        {
            // Checks the flag of the half that arrives. Value then key completes an entry; key
            // then key throws before the second is read.
            if (type == MapItemType.Key ? _hasKey : _hasValue)
            {
                throw new InvalidOperationException($"Duplicate map item type \"{type}\".");
            }

            if (type == MapItemType.Key)
            {
                Key = context.Provider.Get<TKey>().Read(context, reader);
                _hasKey = true;
            }
            else
            {
                Value = context.Provider.Get<TValue>().Read(context, reader);
                _hasValue = true;
            }
        }
    }
}
