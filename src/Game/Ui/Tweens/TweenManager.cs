using Zodireru.Mvc;

namespace Kelvar.Tweens;

/// <summary>Plays all tweens of the game, those of each kind of value together.</summary>
public sealed class TweenManager : IManager
{
    private readonly OrderedDictionary<Type, ITweenManager> _managers = [];

    public TweenManager<TTween> Get<TTween>()
    {
        if (!_managers.TryGetValue(typeof(TTween), out var manager))
        {
            _managers.Add(typeof(TTween), manager = new TweenManager<TTween>());
        }

        return (TweenManager<TTween>)manager;
    }

    /// <summary>A listener may ask for a new kind of value meanwhile, so the managers are counted afresh.</summary>
    public void Update()
    {
        for (var i = 0; i < _managers.Count; i++)
        {
            _managers.GetAt(i).Value.Update();
        }
    }

    /// <summary>Drops all running tweens, such as at the end of a battle.</summary>
    public void ClearPools()
    {
        foreach (var manager in _managers.Values)
        {
            manager.ClearPool();
        }
    }

    public void Dispose()
    {
        foreach (var manager in _managers.Values)
        {
            manager.Dispose();
        }

        _managers.Clear();
    }
}
