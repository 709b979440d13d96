using System.Diagnostics.CodeAnalysis;
using System.Text.Json;

namespace Ombrel.Pirro.Serialization;

/// <summary>Reads the form that <see cref="JsonTokenizerWriter"/> writes.</summary>
internal sealed class JsonTokenizerReader(JsonElement root) : ITokenizerReader
{
    private readonly Stack<IEnumerator<Item>> _open = new();
    private JsonElement _value = root;

    public T ReadScalar<T>() => _value.Deserialize<T>() ?? throw new JsonException($"Null stands where a {typeof(T).Name} belongs.");

    public EnumValueDescriptor ReadEnum(IEnumDescriptor descriptor) => descriptor.TryGetValue(ReadScalar<string>(), out var value)
        ? value
        : throw new JsonException($"The value {_value.GetRawText()} is not known.");

    public void BeginReadCollection(out int? size)
    {
        size = _value.GetArrayLength();
        _open.Push(_value.EnumerateArray().Select((value, index) => new Item("", index, value)).GetEnumerator());
    }

    public bool MoveToNextCollectionItem() => TryMove(out _);

    public void EndReadCollection() => _open.Pop();

    public void BeginReadMap(out int? size)
    {
        BeginReadCollection(out size);
        size /= 2;
    }

    public bool MoveToNextMapItem(out MapItemType type)
    {
        var moved = TryMove(out var item);
        type = item.Index % 2 == 0 ? MapItemType.Key : MapItemType.Value;
        return moved;
    }

    public void EndReadMap() => _open.Pop();

    public void BeginReadUnion() => BeginReadStruct();

    public void MoveToUnionData(ISerializerProvider provider, out ISerializer serializer)
    {
        var name = TryMove(out var item) ? item.Name.Split(JsonTokenizerWriter.PrefixEnd) : [];
        serializer = name is [var prefix, var key] && provider.TryGet(prefix, key, out var found)
            ? found
            : throw new JsonException($"The type \"{item.Name}\" is not known.");
    }

    public void EndReadUnion() => _open.Pop();

    public void BeginReadStruct() =>
        _open.Push(_value.EnumerateObject().Select((field, index) => new Item(field.Name, index, field.Value)).GetEnumerator());

    public bool MoveToNextStructField(IStructDescriptor descriptor, [NotNullWhen(true)] out FieldDescriptor? field)
    {
        while (TryMove(out var item))
        {
            if (descriptor.TryGetField(item.Name, out field))
            {
                return true;
            }
        }

        field = null;
        return false;
    }

    public void EndReadStruct() => _open.Pop();

    private bool TryMove(out Item item)
    {
        var items = _open.Peek();
        var moved = items.MoveNext();
        item = moved ? items.Current : new Item("", 0, default);
        _value = item.Value;
        return moved;
    }

    private readonly record struct Item(string Name, int Index, JsonElement Value);
}
