/*
 * Shows the last widget action in a label and scrolls a thousand entries with rows that are
 * reused. VirtualCanvas reports which elements come into view or leave it; ShowRow gives a visible
 * one a WidgetsRow and puts a row that leaves on the _idle stack for the next. WidgetsRow sets its
 * title, kind and stars from the number alone, so a reused row shows nothing of its former place.
 */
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
        // Subscribed before the count is set, so that no report about the first rows is missed.
        _list.OnIndexVisibilityChanged += ShowRow;
        _list.SetElementSize(new Vector2(992, 132));
        _list.SetCount(RowCount);
    }

    protected override void OnDestroyed() => _list?.Dispose();

    /// <summary>Rows that have left the window are used again.</summary>
    private void ShowRow(int index, VirtualCanvas.VirtualElement element)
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
            // Moved out of the element, so that it is no longer found there once the element gets
            // another row.
            row.Transform.SetParent(Transform);
            _idle.Push(row);
        }
    }
}

/// <summary>One row of the list.</summary>
internal sealed partial class WidgetsRow : Component
{
    private static readonly string[] Kinds = ["icons/kind_blue", "icons/kind_green", "icons/kind_red", "icons/kind_purple", "icons/kind_yellow"];

    [Authored] private Label _title;
    [Authored] private Picture _kind;
    [Authored] private Picture[] _stars = [];

    public void Show(int number)
    {
        _title.Text = $"Dragon {number}";
        _kind.Art = Sprites.Get(Kinds[number % Kinds.Length]);
        for (var i = 0; i < _stars.Length; i++)
        {
            // With five stars, number 7 gives 7 % 5 = 2 and lights stars 0 to 2; the first star is
            // lit for every number.
            _stars[i].Art = Sprites.Get(i <= number % _stars.Length ? "icons/star" : "ui/star_off");
        }
    }
}
