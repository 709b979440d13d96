/*
 * Serializes a value whose actual type may be narrower than T. Write looks up the serializer by
 * the runtime type and has the writer record it; Read gets the serializer back from the reader and
 * lets it read the content.
 */
namespace Ombrel.Pirro.Serialization.Implementation;

/// <summary>A value of which only the family is declared: it travels with the name of its own type.</summary>
internal sealed class SerializerUnion<T> : Serializer<T>
    where T : class
{
    public override T Read(ISerializerContext context, ITokenizerReader reader)
    {
        reader.BeginReadUnion();
        reader.MoveToUnionData(context.Provider, out var serializer);
        // Checked before the content is read, so a foreign type fails here and not at the cast.
        if (!serializer.Type.IsAssignableTo(typeof(T)))
        {
            throw new InvalidOperationException($"A {serializer.Type.Name} stands where a {typeof(T).Name} belongs.");
        }

        var value = (T)serializer.Read(context, reader)!;
        reader.EndReadUnion();
        return value;
    }

    public override void Write(ISerializerContext context, ITokenizerWriter writer, T value)
    {
        ArgumentNullException.ThrowIfNull(value);
        var serializer = context.Provider.Get(value.GetType());
        writer.BeginWriteUnion(serializer);
        serializer.Write(context, writer, value);
        writer.EndWriteUnion();
    }
}
