using System.Numerics;

namespace Kelvar.Engine;

/// <summary>One choice out of a list that opens on a tap and closes with the choice, a tap elsewhere or Escape.</summary>
[Element("dropdown", typeof(Picture))]
public partial class Dropdown : Widget, IPointerClickHandler, IKeyHandler
{
    private const int AboveEverything = 30000;

    private readonly List<GameObject> _items = [];
    private GameObject? _outside;
    private int _value = -1;

    [Authored]
    public List<string> Options { get; set; } = [];

    /// <summary>Shows the chosen option, or any text while nothing is chosen.</summary>
    [Authored]
    public Label Caption { get; set; }

    /// <summary>What opens; hidden until then.</summary>
    [Authored]
    public GameObject List { get; set; }

    /// <summary>One entry of the list, with a label in it. Each option gets a copy beside it.</summary>
    [Authored]
    public Button Item { get; set; }

    [Authored]
    public WidgetEvent<int> Changed { get; } = new();

    /// <summary>Index of the chosen option. Setting it from code reports a change too, inside the call; -1 chooses nothing and tells nobody.</summary>
    [Authored]
    public int Value
    {
        get => _value;
        set
        {
            var index = Math.Min(value, Options.Count - 1);
            if (index != _value)
            {
                SetSilently(Math.Max(index, -1));
                if (index >= 0)
                {
                    Changed.Invoke(index);
                }
            }
        }
    }

    public bool IsOpen => _items.Count > 0;

    /// <summary>Sets the choice and its caption, or no choice with -1, which leaves the caption alone. Nobody is told.</summary>
    public void SetSilently(int index)
    {
        _value = index;
        if (index >= 0 && index < Options.Count && Caption is not null)
        {
            Caption.Text = Options[index];
        }
    }

    /// <summary>Chooses an option, or with -1 none, and then shows the text in its place.</summary>
    public void SetDefaultSelection(int defaultSelection, string defaultText)
    {
        Value = defaultSelection;
        Caption.Text = Value < 0 ? defaultText : Options[Value];
    }

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (Interactable && !IsOpen)
        {
            Open();
        }
        else
        {
            Close();
        }
    }

    public virtual bool OnKey(Key key)
    {
        var closes = IsOpen && key == Key.Back;
        if (closes)
        {
            Close();
        }

        return closes;
    }

    public void Open()
    {
        for (var i = 0; i < Options.Count; i++)
        {
            var index = i;
            var item = Item.Instantiate(Item.Transform.Parent, active: true);
            item.GetComponentInChildren<Label>(includeInactive: true)!.Text = Options[i];
            item.Click.AddListener(() => Choose(index));
            _items.Add(item.GameObject);
        }

        Item.GameObject.Active = false;
        var canvas = List.GetOrAddComponent<Canvas>();
        (canvas.SortingLayer, canvas.SortingOrder) = (GetComponentInParent<Canvas>()?.SortingLayer ?? SortingLayer.Default, AboveEverything);
        CatchTapsOutside(canvas);
        List.Active = true;
    }

    public void Close()
    {
        foreach (var item in _items)
        {
            item.Destroy();
        }

        _items.Clear();
        _outside?.Destroy();
        List.Active = false;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        SetSilently(_value);
        List.Active = false;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Close();
    }

    private void Choose(int index)
    {
        Close();
        Value = index;
    }

    private void CatchTapsOutside(Canvas canvas)
    {
        _outside = new GameObject("Outside", Transform);
        _outside.Transform.SizeDelta = StageSpace.Size * 3;
        _outside.Transform.SetAsFirstSibling();
        _outside.AddComponent<LayoutElement>().IgnoreLayout = true;
        _outside.AddComponent<NonDrawingGraphic>();
        _outside.AddComponent<Button>().Click.AddListener(Close);
        var own = _outside.AddComponent<Canvas>();
        (own.SortingLayer, own.SortingOrder) = (canvas.SortingLayer, canvas.SortingOrder - 1);
    }
}
