using Ombrel.Support;

namespace OmbrelNet.Framework;

/// <summary>The marked types of the program, for services.</summary>
public interface IReflector
{
    Task<IReadOnlyList<Type>> GetTypesAsync();
}
