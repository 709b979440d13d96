namespace Kelvar.Engine;

/// <summary>Is on or off, and changes with each tap.</summary>
[Element("toggle", typeof(Picture))]
public partial class Toggle : Widget, IPointerClickHandler
{
    private bool _isOn;

    /// <summary>Setting it from code reports the change too, inside the call.</summary>
    [Authored]
    public bool IsOn
    {
        get => _isOn;
        set
        {
            if (_isOn != value)
            {
                SetSilently(value);
                Changed.Invoke(value);
            }
        }
    }

    /// <summary>Seen only while it is on.</summary>
    [Authored]
    public GameObject? Mark { get; set; }

    /// <summary>Seen only while it is off.</summary>
    [Authored]
    public GameObject? OffMark { get; set; }

    [Authored]
    public WidgetEvent<bool> Changed { get; } = new();

    /// <summary>Shows a value that was not the player's choice: nobody is told.</summary>
    public void SetSilently(bool isOn)
    {
        _isOn = isOn;
        ShowMark();
    }

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (Interactable)
        {
            SoundClick();
            IsOn = !IsOn;
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        ShowMark();
    }

    private void ShowMark()
    {
        if (Mark is not null)
        {
            Mark.Active = IsOn;
        }

        if (OffMark is not null)
        {
            OffMark.Active = !IsOn;
        }
    }
}
