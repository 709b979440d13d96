using Kelvar.Engine;

namespace Kelvar;

/// <summary>Keeps a few boards under the rows of a list that are in sight, however long the list is.</summary>
public sealed partial class Shelves : Component
{
    /// <summary>What scrolls. Its upper edge starts at that of the object around it.</summary>
    [Authored] private RectTransform _content;
    [Authored] private float _pitch;

    private float _resting;

    protected override void OnCreated() => _resting = Transform.AnchoredPosition.Y;

    protected override void OnLaidOut()
    {
        var scrolled = _content.AnchoredPosition.Y;
        Transform.AnchoredPosition = Transform.AnchoredPosition with { Y = _resting + (scrolled > _pitch ? _pitch + (scrolled % _pitch) : scrolled) };
    }
}
