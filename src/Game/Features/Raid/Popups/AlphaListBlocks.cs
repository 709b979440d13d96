using System.Numerics;
using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>A list in a popup of the raid. It is as high as its rows, until it has to scroll.</summary>
public abstract partial class AlphaListComponentBlock<TRow, TData> : ComponentBlockBase where TRow : Component
{
    /// <summary>A template with a <typeparamref name="TRow"/> at its root.</summary>
    [Authored] private GameObject _rowTemplate;
    [Authored] private ScrollView _scroll;
    [Authored] private float _elementHeight;

    /// <summary>A row that is cut shows that there is more.</summary>
    [Authored] private float _mostRows = 10.5f;

    private RecycledViews<TRow, TData>? _rows;

    public void Show(IReadOnlyList<TData> entries)
    {
        ResetState();
        if (_rows == null)
        {
            _rows = new(_rowTemplate.GetComponent<TRow>()!, _scroll.Content, _scroll.Transform, (row, data, _) => Fill(row, data), static _ => { });
            _rows.Slots.SetElementSize(new Vector2(_rowTemplate.Transform.Size.X, _elementHeight));
        }

        foreach (var entry in entries)
        {
            _rows.Insert(_rows.Count, entry);
        }

        _scroll.Content.RebuildLayout();
        Transform.Size = Transform.Size with { Y = Math.Min(_scroll.Content.Size.Y, _mostRows * _elementHeight) };
        Show();
        _scroll.VerticalNormalizedPosition = 1;
    }

    public override void ResetState() => _rows?.Clear();

    protected abstract void Fill(TRow row, TData data);

    protected override void OnDestroyed() => _rows?.Dispose();
}

/// <summary>All fighters of a raid.</summary>
public sealed partial class AlphaLeaderboardComponentBlock : AlphaListComponentBlock<RectTransform, WorldAlphaPlayerDetail.Player>
{
    protected override void Fill(RectTransform row, WorldAlphaPlayerDetail.Player data) => row.GetComponentInChildren<WorldAlphaPlayerDetail>()!.Setup(data);
}

/// <summary>All attacks of a raid.</summary>
public sealed partial class AlphaLogComponentBlock : AlphaListComponentBlock<WorldAlphaLogEvent, WorldAlphaLogEvent.LogEventInfo>
{
    protected override void Fill(WorldAlphaLogEvent row, WorldAlphaLogEvent.LogEventInfo data) => row.Setup(data);
}
