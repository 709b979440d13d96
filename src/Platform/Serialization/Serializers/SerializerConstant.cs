using Ombrel.Support;

namespace Ombrel.Pirro.Serialization.Implementation;

/// <summary>A value that the tokenizer writes in one go.</summary>
internal sealed class SerializerConstant<T>(TypeDescriptor? descriptor = null) : Serializer<T>
{
    public override TypeDescriptor? Descriptor => descriptor;

    public override SizeHint SizeHint => typeof(T).IsValueType ? SizeHint.Small : SizeHint.Large;

    public override T Read(ISerializerContext context, ITokenizerReader reader) => reader.ReadScalar<T>();

    public override void Write(ISerializerContext context, ITokenizerWriter writer, T value)
    {
        ArgumentNullException.ThrowIfNull(value);
        writer.WriteScalar(value);
    }
}

/// <summary>A value that may be missing looks like any other when it is there. Whether it is, the record around it tells.</summary>
internal sealed class SerializerNullable<T> : Serializer<T?>
    where T : struct
{
    public override SizeHint SizeHint => SizeHint.Small;

    public override T? Read(ISerializerContext context, ITokenizerReader reader) => context.Provider.Get<T>().Read(context, reader);

    public override void Write(ISerializerContext context, ITokenizerWriter writer, T? value) =>
        context.Provider.Get<T>().Write(context, writer, value ?? throw new ArgumentNullException(nameof(value)));
}

/// <summary>Takes the array that was read over without copying it, and hands its own out the same way.</summary>
internal sealed class SerializerReadOnlyByteArray(TypeDescriptor descriptor) : Serializer<ReadOnlyArray<byte>>
{
    public override TypeDescriptor? Descriptor => descriptor;

    public override ReadOnlyArray<byte> Read(ISerializerContext context, ITokenizerReader reader) =>
        ReadOnlyArray<byte>.UnsafeCreate(reader.ReadScalar<byte[]>());

    public override void Write(ISerializerContext context, ITokenizerWriter writer, ReadOnlyArray<byte> value) =>
        writer.WriteScalar(value.UnsafeGetData());
}
