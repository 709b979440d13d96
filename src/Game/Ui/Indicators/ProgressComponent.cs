using Kelvar.Engine;

namespace Kelvar;

/// <summary>A picture that fills up, with an icon.</summary>
public sealed partial class ProgressComponent : Component
{
    [Authored] private Picture _progressImage;

    [Authored]
    public ImageComponentBlock? Icon { get; set; }

    public void SetProgress(float progress) => _progressImage.FillAmount = progress;

    protected override void OnCreated() => Icon?.HideAndReset();
}
