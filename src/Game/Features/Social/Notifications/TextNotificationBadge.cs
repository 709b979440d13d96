using Kelvar.Engine;

namespace Kelvar;

/// <summary>A number that is only there while it is above zero.</summary>
public sealed partial class TextNotificationBadge : Component
{
    [Authored] private Label _text;

    public int Count { get; private set; }

    public void SetCount(int newCount)
    {
        Count = newCount;
        _text.Text = Numbers.Write(newCount);
        GameObject.Active = newCount > 0;
    }
}
