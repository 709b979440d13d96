using System.Numerics;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Social;

/// <summary>What can be done about a player in a list, in the order of the tooltip's buttons.</summary>
public enum TooltipActions
{
    Profile = 0,
    Mute = 1,
    Unmute = 2,
    Report = 3,
    Promote = 4,
    Kick = 5,
}

/// <summary>A few buttons beside an entry of a list. Any of them closes it, and so does a tap elsewhere or Escape.</summary>
public sealed partial class SocialTooltip : Component, IKeyHandler, IMakesWay
{
    [Authored] private RectTransform _moveableRoot;
    [Authored] private List<Button> _buttons = [];
    [Authored] private Button _background;

    /// <summary>Where the buttons stand, from the middle of the screen.</summary>
    [Authored] private float _xOffset = 282;

    /// <summary>The room that the bars above and below need.</summary>
    [Authored] private float _margin = 220;

    private Action<int>? _onOption;
    private float _wantedHeight;

    public void SetCallback(Action<int>? callback) => _onOption = callback;

    /// <summary>Shows the tooltip at the height of the entry's middle, or of its upper edge.</summary>
    public void SnapTo(RectTransform parent, bool addHalfHeight)
    {
        SetActive(true);
        var entry = parent.WorldRect;
        _moveableRoot.Position = new Vector3(0, addHalfHeight ? entry.Max.Y : entry.Center.Y, _moveableRoot.Position.Z);
        _wantedHeight = _moveableRoot.LocalPosition.Y;
        KeepInSight();
    }

    /// <summary>Without any button there is no tooltip.</summary>
    public void SetActiveButtons(List<int>? activeButtonsIndex)
    {
        if (activeButtonsIndex is not { Count: > 0 })
        {
            SetActive(false);
            return;
        }

        for (var i = 0; i < _buttons.Count; i++)
        {
            _buttons[i].GameObject.Active = activeButtonsIndex.Contains(i);
        }

        KeepInSight();
    }

    /// <summary>Buttons that get no text are hidden.</summary>
    public void SetText(List<string> text)
    {
        for (var i = 0; i < _buttons.Count; i++)
        {
            _buttons[i].GameObject.Active &= i < text.Count;
            _buttons[i].GetComponentInChildren<Label>(includeInactive: true)!.Text = text.ElementAtOrDefault(i) ?? "";
        }
    }

    public void SetActive(bool visible) => GameObject.Active = visible;

    public void OnClose() => SetActive(false);

    public void OnOption(int index)
    {
        _onOption?.Invoke(index);
        SetActive(false);
    }

    public bool OnKey(Key key)
    {
        if (key != Key.Back)
        {
            return false;
        }

        OnClose();
        return true;
    }

    /// <summary>A tap beside the buttons only closes them.</summary>
    public bool MakeWayForPress(Vector2 place) => false;

    /// <summary>Who goes on through the list wants none of them.</summary>
    public bool MakeWay(Vector2 place)
    {
        var isBeside = !_moveableRoot.WorldRect.Contains(place / StageSpace.UnitsPerWorldUnit);
        if (isBeside)
        {
            OnClose();
        }

        return isBeside;
    }

    protected override void OnCreated()
    {
        _background.Click.AddListener(OnClose);
        foreach (var (index, button) in _buttons.Index())
        {
            button.Click.AddListener(() => OnOption(index));
        }
    }

    private void KeepInSight()
    {
        _moveableRoot.RebuildLayout();
        var reach = Math.Max(((Transform.Size.Y - _moveableRoot.Size.Y) / 2) - _margin, 0);
        _moveableRoot.LocalPosition = new Vector3(_xOffset, Math.Clamp(_wantedHeight, -reach, reach), 0);
    }
}
