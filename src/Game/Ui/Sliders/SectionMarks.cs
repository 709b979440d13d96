using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The marks between the sections of a bar. Those that aren't needed wait, hidden, for the next change.</summary>
internal sealed class SectionMarks(Func<RectTransform> createDelimiter)
{
    private readonly GenericPool<RectTransform> _pool = new(createDelimiter, 0);
    private readonly List<RectTransform> _active = [];

    public static RectTransform Create(GameObject template, Transform parent)
    {
        var mark = template.Instantiate(parent, active: true).Transform;
        mark.ResetLocal();
        return mark;
    }

    /// <summary>Shows that many marks, each where the caller puts it.</summary>
    public void Set(int count, Action<RectTransform, int> place)
    {
        for (var i = 0; i < count; i++)
        {
            if (i == _active.Count)
            {
                _active.Add(_pool.Get());
                _active[i].GameObject.Active = true;
            }

            place(_active[i], i);
        }

        for (var i = _active.Count - 1; i >= Math.Max(count, 0); i--)
        {
            _active[i].GameObject.Active = false;
            _pool.Pool(_active[i]);
            _active.RemoveAt(i);
        }
    }
}
