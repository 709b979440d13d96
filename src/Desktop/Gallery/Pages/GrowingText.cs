/*
 * Adds a numbered line to the label on each call of OnMore and then has the height updated.
 */
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>A text that gets a line with every tap.</summary>
internal sealed partial class GrowingText : Component
{
    [Authored] private Label _text;
    [Authored] private ContentHeightSetter _height;

    private int _days;

    public void OnMore()
    {
        _text.Text += $"\nDay {++_days}: a dragon came home";
        _height.UpdateHeight();
    }

    protected override void OnStart()
    {
        // OnMore counts _days up, which ends the loop after day 12.
        while (_days < 12)
        {
            OnMore();
        }
    }
}
