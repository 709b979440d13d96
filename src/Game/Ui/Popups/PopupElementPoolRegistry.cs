using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The blocks of all popups: one pool for each block template, shared by every feature.</summary>
public sealed class PopupElementPoolRegistry
{
    private readonly Dictionary<ComponentBlockBase, GenericPool<ComponentBlockBase>> _internalPools = [];
    private readonly RectTransform _poolRoot;

    /// <param name="manifests">The block templates; each may stand there only once.</param>
    /// <param name="poolRoot">Takes the idle blocks.</param>
    public PopupElementPoolRegistry(IEnumerable<IEnumerable<ComponentBlockBase>> manifests, RectTransform poolRoot)
    {
        _poolRoot = poolRoot;
        poolRoot.GameObject.SurviveSceneLoads();
        foreach (var template in manifests.SelectMany(static manifest => manifest))
        {
            if (!_internalPools.TryAdd(template, CreatePool(template)))
            {
                throw new ArgumentException($"The block {template.GameObject.Name} stands in the manifests of popup blocks twice.");
            }
        }
    }

    /// <summary>An idle block of the template, active and reset.</summary>
    public TBlock GetFromPool<TBlock>(TBlock template) where TBlock : ComponentBlockBase => (TBlock)FindPool(template).Get();

    public void ReturnToPool(ComponentBlockBase template, ComponentBlockBase toReturn) => FindPool(template).Pool(toReturn);

    private GenericPool<ComponentBlockBase> CreatePool(ComponentBlockBase template) =>
        new(() => template.Instantiate(_poolRoot, active: false), DePoolBlock, PoolBlock, 0);

    private GenericPool<ComponentBlockBase> FindPool(ComponentBlockBase template) => _internalPools.TryGetValue(template, out var pool)
        ? pool
        : throw new ArgumentException($"{template.GameObject.Name} is not registered in the registry");

    private static void DePoolBlock(ComponentBlockBase block)
    {
        block.GameObject.Active = true;
        block.ResetState();
    }

    private void PoolBlock(ComponentBlockBase block)
    {
        block.ResetState();
        block.GameObject.Active = false;
        block.Transform.SetParent(_poolRoot);
    }
}
