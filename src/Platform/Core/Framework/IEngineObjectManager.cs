using Kelvar.Engine;

namespace OmbrelNet.Framework;

/// <summary>The framework's own object on the stage, for services that need a component there.</summary>
public interface IEngineObjectManager
{
    GameObject Object { get; }
}
