using System.Diagnostics.CodeAnalysis;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

public static partial class SfcSerializer
{
    private static readonly Task<ReflectionInformation> Reflected = GetReflected();

    /// <summary>Begins to gather the record classes, so that they are there when the first message needs them.</summary>
    public static void Initialize()
    {
    }

    /// <summary>Finds the record class of a command: its request, or else its reply or event.</summary>
    public static bool TryGetPayloadType(bool deserializingRequests, string commandName, [MaybeNullWhen(false)] out Type type)
    {
        var reflected = Reflected.GetAwaiter().GetResult();
        var classes = deserializingRequests ? reflected.RequestClasses : reflected.GameServerEventClasses;
        return classes.TryGetValue(commandName, out type);
    }

    /// <summary>The serializer of the type or its nearest base; none when its members are written one by one.</summary>
    public static ISfcCustomSerializer? FindSerializer(Type type)
    {
        var serializers = Reflected.GetAwaiter().GetResult().CustomSerializers;
        if (serializers.Count == 0)
        {
            return null;
        }

        for (var searched = type; searched != null; searched = searched.BaseType)
        {
            if (serializers.TryGetValue(searched, out var serializer))
            {
                return serializer;
            }
        }

        return null;
    }

    private static async Task<ReflectionInformation> GetReflected() =>
        new(await Reflector.GetInterestingTypesAsync().ConfigureAwait(false));
}
