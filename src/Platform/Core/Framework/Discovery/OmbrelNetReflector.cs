/*
 * Offers the shared list of marked types as an injectable service.
 */
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(IReflector))]
public sealed class OmbrelNetReflector : IReflector
{
    public Task<IReadOnlyList<Type>> GetTypesAsync() => Reflector.GetInterestingTypesAsync();
}
