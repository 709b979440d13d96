using Kelvar.Engine;

namespace Kelvar;

/// <summary>What a tooltip shows of one thing. It is emptied before each use.</summary>
public abstract class ToolTipPanel<T> : Component where T : class
{
    private readonly List<GameObject> _toolTipObjectsToDestroyOnReset = [];

    private List<ComponentBlockBase> AllBlocks => field ??= InitializeComponentBlocks();

    public void SetPreviewPanel(T data)
    {
        ResetState();
        _toolTipObjectsToDestroyOnReset.AddRange(SetupContent(data));
    }

    public void ResetState()
    {
        AllBlocks.ForEach(static block => block.HideAndReset());
        _toolTipObjectsToDestroyOnReset.ForEach(static made => made.Destroy());
        _toolTipObjectsToDestroyOnReset.Clear();
    }

    /// <summary>The blocks that the panel consists of.</summary>
    protected abstract List<ComponentBlockBase> InitializeComponentBlocks();

    /// <summary>Fills the panel and gives the objects that were made for it, which go at the next reset.</summary>
    protected abstract IEnumerable<GameObject> SetupContent(T data);

    protected override void OnCreated() => ResetState();
}
