using Kelvar.Engine;

namespace Kelvar;

/// <summary>A picture of what quests bring. It is loaded when it is first shown.</summary>
public sealed partial class DefeatRedirectionQuestsComponentBlock : ComponentBlockBase
{
    [Authored] private SceneObjectBundledRef _illustration;

    private GameObject? _copy;

    public override void Show()
    {
        _copy ??= _illustration.LoadSync()?.Instantiate(Transform);
        base.Show();
    }

    /// <summary>The picture stays for the next time.</summary>
    public override void ResetState()
    {
    }
}
