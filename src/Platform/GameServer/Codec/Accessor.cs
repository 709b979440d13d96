/*
 * Gives Parameter one way to read and write a record member, whether it is a field or a property.
 * Of picks the implementation: fields go through plain reflection, properties through delegates
 * that are bound once and then called directly. TryWriteScalar is a shortcut that the caller tries
 * first; when it answers false, the caller falls back to Get.
 */
using System.Reflection;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Reads and writes one member of a record, found once by reflection.</summary>
public abstract class Accessor
{
    public abstract MemberInfo Member { get; }

    public abstract Type Type { get; }

    public abstract object? Get(object target);

    public abstract void Set(object target, object? value);

    /// <summary>Writes the member when it is a plain number or truth value, without making an object of it.</summary>
    internal virtual bool TryWriteScalar(SfcWriter writer, ReadOnlySpan<byte> key, object target) => false;

    /// <summary>
    /// The generic arguments are known only at run time, so the property accessor is built by
    /// reflection. A property of type long declared in class R gives PropertyAccessor&lt;R,
    /// long&gt;.
    /// </summary>
    internal static Accessor Of(MemberInfo member) => member switch
    {
        FieldInfo field => new FieldAccessor(field),
        PropertyInfo property => (Accessor)Activator.CreateInstance(
            typeof(PropertyAccessor<,>).MakeGenericType(property.DeclaringType!, property.PropertyType), property)!,
        _ => throw new ArgumentException($"{member} is neither a field nor a property.", nameof(member)),
    };
}

internal sealed class FieldAccessor(FieldInfo member) : Accessor
{
    public override MemberInfo Member => member;

    public override Type Type => member.FieldType;

    public override object? Get(object target) => member.GetValue(target);

    public override void Set(object target, object? value) => member.SetValue(target, value);
}

internal sealed class PropertyAccessor<TRecord, TValue>(PropertyInfo property) : Accessor
    where TRecord : class
{
    /// <summary>
    /// Non-public getters count too. A property without a getter fails here, when the accessor is
    /// made, and not at the first read.
    /// </summary>
    private readonly Func<TRecord, TValue> _get = property.GetGetMethod(nonPublic: true)?.CreateDelegate<Func<TRecord, TValue>>()
        ?? throw new InvalidOperationException($"{property.DeclaringType}.{property.Name} cannot be read.");

    /// <summary>
    /// A missing setter is tolerated until Set is called, so a get-only property can still be sent,
    /// and a get-only list can be filled in place.
    /// </summary>
    private readonly Action<TRecord, TValue>? _set = property.GetSetMethod(nonPublic: true)?.CreateDelegate<Action<TRecord, TValue>>();

    public override MemberInfo Member => property;

    public override Type Type => typeof(TValue);

    public override object? Get(object target) => _get((TRecord)target);

    public override void Set(object target, object? value)
    {
        var set = _set ?? throw new InvalidOperationException($"{property.DeclaringType}.{property.Name} cannot be set.");
        set((TRecord)target, (TValue)value!);
    }

    internal override bool TryWriteScalar(SfcWriter writer, ReadOnlySpan<byte> key, object target)
    {
        // Only the exact types match: short, int? and enumerations answer false and take the boxed
        // way. The cast through object satisfies the compiler, and the check is settled for each
        // closed type.
        if (typeof(TValue) == typeof(long))
        {
            // The key is written only once the type has matched, because an answer of false must
            // leave the writer untouched for the caller.
            writer.Add(key);
            SfcSerializer.Serialize(writer, (long)(object)_get((TRecord)target)!);
            return true;
        }

        if (typeof(TValue) == typeof(int))
        {
            writer.Add(key);
            SfcSerializer.Serialize(writer, (int)(object)_get((TRecord)target)!);
            return true;
        }

        if (typeof(TValue) == typeof(bool))
        {
            writer.Add(key);
            SfcSerializer.Serialize(writer, (bool)(object)_get((TRecord)target)!);
            return true;
        }

        return false;
    }
}
