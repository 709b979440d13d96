/*
 * Shows a number in one label and, where the template has a second, a preview beside it; without
 * that label the preview calls do nothing.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>One number of a dragon, and what it is about to gain.</summary>
public sealed partial class DragonStatUI : Component
{
    [Authored] private Label _statText;
    [Authored] private Label? _previewText;

    public void SetValue(int value) => _statText.Text = Numbers.Write(value);

    public void SetPreviewVisible(bool visible) => _previewText?.GameObject.Active = visible;

    public void SetPreview(int value, string format) => SetPreview(Numbers.Write(value), format);

    public void SetPreview(string value, string format) => _previewText?.Text = Numbers.Fill(format, value);

    /// <summary>
    /// Setting a preview doesn't reveal it; SetPreviewVisible must.
    /// </summary>
    protected override void OnCreated() => SetPreviewVisible(false);
}
