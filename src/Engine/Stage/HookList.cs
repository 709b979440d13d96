using Hook = Kelvar.Engine.Component.Hook;

namespace Kelvar.Engine;

/// <summary>
/// The components that one per-frame hook is called on. They may come and go while it runs:
/// one that comes has its turn in the next frame, one that goes is skipped at once.
/// </summary>
internal sealed class HookList(FrameHooks hook, Action<Component> call)
{
    private readonly List<Component?> _members = [];
    private bool _running;
    private bool _hasGaps;

    public void Add(Component component, FrameHooks hooks)
    {
        if ((hooks & hook) != 0)
        {
            _members.Add(component);
        }
    }

    public void Remove(Component component, FrameHooks hooks)
    {
        if ((hooks & hook) == 0 || _members.IndexOf(component) is var at && at < 0)
        {
            return;
        }

        if (_running)
        {
            _members[at] = null;
            _hasGaps = true;
        }
        else
        {
            _members.RemoveAt(at);
        }
    }

    public void Run()
    {
        _running = true;
        var count = _members.Count;
        for (var i = 0; i < count; i++)
        {
            if (_members[i] is { } component && component.GameObject.Exists)
            {
                Hook.Run(component, call);
            }
        }

        _running = false;
        if (_hasGaps)
        {
            _members.RemoveAll(static member => member is null);
            _hasGaps = false;
        }
    }
}
