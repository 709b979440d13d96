using System.Numerics;
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery;

/// <summary>Says what the player does with the widgets, and shows a list of a thousand rows.</summary>
internal sealed partial class WidgetsView : Component
{
    private const int RowCount = 1000;

    [Authored] private Label _said;
    [Authored] private RectTransform _rows;
    [Authored] private WidgetsRow _rowTemplate;

    private readonly Stack<WidgetsRow> _idle = new();

    private VirtualCanvas? _list;

    public void OnBuy() => _said.Text = "Bought";

    public void OnClose() => _said.Text = "Closed";

    public void OnSwitch(bool isOn) => _said.Text = isOn ? "On" : "Off";

    public void OnVolume(float value) => _said.Text = $"{value:0%}";

    public void OnName(string name) => _said.Text = name;

    protected override void OnStart()
    {
        _list = new VirtualCanvas(_rows, _rows.Parent);
        _list.OnIndexVisibilityChanged += ShowRow;
        _list.SetElementSize(new Vector2(960, 136));
        _list.SetCount(RowCount);
    }

    protected override void OnDestroyed() => _list?.Dispose();

    /// <summary>Rows that have left the window are used again.</summary>
    private void ShowRow(int index, VirtualElement element)
    {
        if (element.CurrentlyVisible)
        {
            var row = _idle.TryPop(out var spare) ? spare : _rowTemplate.Instantiate(element.Transform);
            row.Transform.SetParent(element.Transform);
            row.GameObject.Active = true;
            row.Show(index + 1);
        }
        else if (element.Transform.GetComponentInChildren<WidgetsRow>() is { } row)
        {
            row.GameObject.Active = false;
            row.Transform.SetParent(Transform);
            _idle.Push(row);
        }
    }
}

/// <summary>One row of the list.</summary>
internal sealed partial class WidgetsRow : Component
{
    [Authored] private Label _title;

    public void Show(int number) => _title.Text = $"Dragon {number}";
}
