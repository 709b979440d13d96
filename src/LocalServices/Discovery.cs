namespace Kelvar.LocalServices;

/// <summary>Finds what the features bring, so that no list has to name them all.</summary>
internal static class Discovery
{
    /// <summary>Makes one of each class of this library that is a <typeparamref name="T"/>, in the order of their names.</summary>
    /// <param name="need">Is handed to those whose constructor asks for something.</param>
    public static T[] MakeAll<T>(object? need = null) =>
    [
        .. from type in typeof(Discovery).Assembly.GetTypes()
           where type is { IsAbstract: false, IsGenericTypeDefinition: false } && type.IsAssignableTo(typeof(T))
           orderby type.Name
           select (T)Activator.CreateInstance(type, type.GetConstructor([]) == null ? [need] : [])!,
    ];
}
