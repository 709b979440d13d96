/*
 * Reads items into a list and lets make turn it into the declared collection; writing walks the
 * collection and frames each item for the tokenizer. The item serializer comes from the context's
 * provider, which throws when the item type has none.
 */
namespace Ombrel.Pirro.Serialization.Implementation;

/// <summary>A list, queue or set, written item by item. An empty one need not be written.</summary>
/// <param name="make">Makes the collection from the items read.</param>
internal abstract class SerializerCollection<TCollection, T>(Func<List<T>, TCollection> make)
    : Serializer<TCollection>
    where TCollection : IEnumerable<T>
{
    public override TCollection Read(ISerializerContext context, ITokenizerReader reader)
    {
        var serializer = context.Provider.Get<T>();
        var items = new List<T>();
        // The size is only a hint and is ignored; the loop ends when the reader says so.
        reader.BeginReadCollection(out _);
        while (reader.MoveToNextCollectionItem())
        {
            items.Add(serializer.Read(context, reader));
        }

        reader.EndReadCollection();
        return make(items);
    }

    public override void Write(ISerializerContext context, ITokenizerWriter writer, TCollection value)
    {
        var serializer = context.Provider.Get<T>();
        context.Enter(value);
        // The size must be told before the items, so the collection is enumerated once to count,
        // unless it knows its count, and again to write.
        writer.BeginWriteCollection(value.Count());
        foreach (var item in value)
        {
            writer.BeginWriteCollectionItem();
            serializer.Write(context, writer, item);
            writer.EndWriteCollectionItem();
        }

        writer.EndWriteCollection();
        context.Exit(value);
    }

    public override bool IsDefault(object value) => !((TCollection)value).Any();

    /// <summary>
    /// Built anew on each call, so records do not share one mutable collection.
    /// </summary>
    public override object? GetDefault() => make([]);
}
