using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Keeps the copies of templates that come and go many times in a battle. Those that wait are switched off.</summary>
internal sealed class EffectPools(Transform root)
{
    private readonly Dictionary<Component, Stack<Component>> _waiting = [];
    private readonly Dictionary<Component, Stack<Component>> _taken = [];

    /// <summary>Makes copies ahead of their use. A template that has some already is left as it is.</summary>
    public void Prepare(Component? template, int count = 1)
    {
        if (template is null || _waiting.ContainsKey(template))
        {
            return;
        }

        Sprites.Prepare(template.GameObject);
        var waiting = _waiting[template] = new Stack<Component>();
        while (waiting.Count < count)
        {
            waiting.Push(template.Instantiate(root, active: false));
        }
    }

    /// <summary>A copy on top of its siblings, switched on.</summary>
    public T Take<T>(T template, Vector3 position, float scale = 1, float rotation = 0, Transform? parent = null)
        where T : Component
    {
        Prepare(template);
        var waiting = _waiting[template];
        var copy = waiting.TryPop(out var kept) ? (T)kept : template.Instantiate(root, active: false);
        _taken[copy] = waiting;

        var place = copy.Transform;
        place.SetParent(parent ?? root);
        place.SetAsLastSibling();
        place.Position = position;
        place.LocalScale = new Vector3(scale, scale, 1);
        place.LocalEulerAngles = new Vector3(0, 0, rotation);
        copy.GameObject.Active = true;
        return copy;
    }

    /// <summary>A second return of the same copy is ignored.</summary>
    public void Return(Component copy)
    {
        if (_taken.Remove(copy, out var waiting))
        {
            copy.GameObject.Active = false;
            waiting.Push(copy);
        }
    }
}
