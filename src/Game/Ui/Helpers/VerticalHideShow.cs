/*
 * Compares the content's anchored Y with a point and switches two lists of objects oppositely,
 * once at the start and then at each crossing.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Shows some objects while a content is scrolled beyond a point, and others before it.</summary>
public sealed partial class VerticalHideShow : Component
{
    [Authored] private List<GameObject> _toShowAbove = [];
    [Authored] private List<GameObject> _toShowBelow = [];
    [Authored] private RectTransform _scrollContent;
    [Authored] private float _transitionPoint;

    private bool _isAbove;

    private float Height => _scrollContent.AnchoredPosition.Y;

    protected override void OnStart()
    {
        _isAbove = Height > _transitionPoint;
        UpdateVisibility();
    }

    protected override void OnLateFrame()
    {
        // Both comparisons are strict, so a height equal to the point changes nothing: with a
        // point of 100, going from 99 over 100 to 101 switches at 101.
        if (_isAbove ? Height < _transitionPoint : Height > _transitionPoint)
        {
            _isAbove = !_isAbove;
            UpdateVisibility();
        }
    }

    private void UpdateVisibility()
    {
        _toShowAbove.ForEach(shown => shown.Active = _isAbove);
        _toShowBelow.ForEach(shown => shown.Active = !_isAbove);
    }
}
