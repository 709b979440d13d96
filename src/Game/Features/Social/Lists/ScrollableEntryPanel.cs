using Kelvar.Engine;

namespace Social;

/// <summary>The view of one entry of a <see cref="ScrollableGroupPanel{TEntryPanel, TEntryData}"/>. It shows one entry after another.</summary>
public abstract partial class ScrollableEntryPanel<TEntryData> : Component
{
    private Action? _callback;

    public TEntryData Data { get; private set; } = default!;

    protected int Index { get; private set; }

    public virtual void Init(TEntryData data, int index, Action callback) => (Data, Index, _callback) = (data, index, callback);

    /// <summary>The buttons of the list's tooltip that make sense for this entry.</summary>
    public virtual List<int>? GetTooltipOptions() => null;

    /// <summary>The entry has left the view: stop listening to it here.</summary>
    public virtual void ResetPanel()
    {
    }

    public void OnClick() => _callback?.Invoke();
}
