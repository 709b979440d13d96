using Kelvar.Engine;

namespace Social;

/// <summary>One picture of a grid to choose from.</summary>
public abstract partial class SelectableImage<TData> : Component where TData : class
{
    private Action? _callback;

    /// <summary>None while the view is idle.</summary>
    public TData? Data { get; private set; }

    public virtual void SetupItem(TData data, Action callback) => (Data, _callback) = (data, callback);

    public virtual void ResetItem() => (Data, _callback) = (null, null);

    public void OnClick() => _callback?.Invoke();
}
