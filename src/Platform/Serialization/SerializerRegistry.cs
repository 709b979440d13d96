using Ombrel.Support;

namespace Ombrel.Pirro.Serialization;

/// <summary>The serializers for all schema types of the program, gathered once in the background.</summary>
public static class SerializerRegistry
{
    private static readonly Task<SerializerProvider> Instance = Task.Run(
        async () => new SerializerProvider(await Reflector.GetInterestingTypesAsync().ConfigureAwait(false)));

    public static Task<SerializerProvider> GetProviderAsync() => Instance;
}
