/*
 * Bridges the untyped ISerializer, which providers and unions can hold for any type, to typed Read
 * and Write methods. Unless overridden, a serializer has no wire name, counts its values as large,
 * and offers no default, so its field must be there.
 */
namespace Ombrel.Pirro.Serialization;

/// <summary>Base of all serializers. They hold nothing that changes, and one serves every caller.</summary>
public abstract class Serializer<T> : ISerializer
{
    public Type Type => typeof(T);

    public virtual TypeDescriptor? Descriptor => null;

    public virtual SizeHint SizeHint => SizeHint.Large;

    public abstract T Read(ISerializerContext context, ITokenizerReader reader);

    public abstract void Write(ISerializerContext context, ITokenizerWriter writer, T value);

    public virtual bool IsDefault(object value) => false;

    public virtual object? GetDefault() => null;

    object? ISerializer.Read(ISerializerContext context, ITokenizerReader reader) => Read(context, reader);

    /// <summary>
    /// The cast throws when the value is not a T, so callers must pick the serializer by the
    /// value's type.
    /// </summary>
    void ISerializer.Write(ISerializerContext context, ITokenizerWriter writer, object value) => Write(context, writer, (T)value);
}
