namespace Ombrel.LiveOps.Serialization;

/// <summary>What is written into a field, as whoever plans live events thinks of it.</summary>
public enum SimplifiedType
{
    Boolean = 0,
    String = 1,
    Number = 2,
    Enum = 3,
    Color = 4,
    Url = 5,
    SerializableTemplate = 7,
}

/// <summary>A field of a payload for whoever plans live events.</summary>
/// <param name="Id">Its key.</param>
/// <param name="SimplifiedType">None for the types that only the game knows.</param>
/// <param name="ItemType">The type of a list's elements; otherwise that of the field.</param>
public sealed record ConfigurableFieldInformation(
    string Id, string DisplayName, SimplifiedType? SimplifiedType, Type FieldType, Type ItemType, IReadOnlyList<Attribute> Attributes);
