using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Copies of materials for effects that change one for a moment, such as the flash of a hit.</summary>
public sealed class MaterialPool : IResource
{
    private readonly Dictionary<Material, GenericPool<Material>> _poolInfos = [];

    public Material this[Material source] => GetInstance(source);

    /// <summary>A copy that was used before keeps the values it was given then.</summary>
    public Material GetInstance(Material source) => PoolOf(source).Get();

    public void ReturnInstance(Material source, Material copy) => PoolOf(source).Pool(copy);

    public void RemovePool(Material source) => _poolInfos.Remove(source);

    private GenericPool<Material> PoolOf(Material source) =>
        _poolInfos.GetValueOrDefault(source) ?? (_poolInfos[source] = new GenericPool<Material>(source.Copy, 0));
}
