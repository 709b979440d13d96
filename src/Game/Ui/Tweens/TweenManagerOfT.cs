using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Tweens;

/// <summary>The tweens of one kind of value.</summary>
public interface ITweenManager : IManager
{
    /// <summary>Drops all running tweens where they are. Nobody is told.</summary>
    void ClearPool();
}

/// <summary>Plays the tweens of one kind of value, and keeps them for their next use. The pool outlives a restart.</summary>
public sealed class TweenManager<T> : ITweenManager
{
    private static readonly GenericPool<Tween<T>> TweenPool = new(0);
    private static readonly List<Tween<T>?> ActiveTweens = [];

    /// <summary>Starts a tween in the next update. Add your listeners at once.</summary>
    public Tween<T> To(
        float duration, T start, T end, Tween<T>.InterpolationFunction interpolation, EasingType easing, bool autoPool, AnimationCurve? curve = null)
    {
        var tween = TweenPool.Get();
        tween.IsPooled = false;
        tween.Reset();
        tween.Set(duration, start, end, interpolation, easing, autoPool, curve);
        ActiveTweens.Add(tween);
        return tween;
    }

    /// <summary>Takes a tween back that its owner no longer needs. It ends at once, and each comes back only once.</summary>
    public void Pool(Tween<T> tween)
    {
        if (!tween.IsPooled)
        {
            Drop(tween);
            tween.IsPooled = true;
            TweenPool.Pool(tween);
        }
    }

    /// <summary>Listeners may start, stop and hand back tweens meanwhile: a dropped one leaves a gap until the end of the pass.</summary>
    public void Update()
    {
        for (var i = 0; i < ActiveTweens.Count; i++)
        {
            if (ActiveTweens[i] is { } tween && !tween.Play(FrameTime.DeltaTime, reverse: false)
                && i < ActiveTweens.Count && ActiveTweens[i] == tween)
            {
                ActiveTweens[i] = null;
                if (tween.AutoPool)
                {
                    Pool(tween);
                }
            }
        }

        ActiveTweens.RemoveAll(static tween => tween is null);
    }

    public void ClearPool() => ActiveTweens.Clear();

    public void Dispose() => ActiveTweens.Clear();

    private static void Drop(Tween<T> tween)
    {
        var index = ActiveTweens.IndexOf(tween);
        if (index >= 0)
        {
            ActiveTweens[index] = null;
        }
    }
}
