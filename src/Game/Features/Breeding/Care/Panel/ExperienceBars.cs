using Kelvar.Engine;

namespace Kelvar;

/// <summary>A dragon's way to its next level, and behind it a preview that runs through the levels that it is about to gain.</summary>
public sealed partial class ExperienceBars : Component
{
    private const float SecondsForALevel = 0.25f;

    /// <summary>Many levels go by faster than few.</summary>
    private const float LongestRun = 1;

    /// <summary>The share of a full bar on the way, which would else be the next level.</summary>
    private const float AlmostFull = 0.99f;

    [Authored] private Slider _real;
    [Authored] private Slider _preview;
    [Authored] private Picture _flash;
    [Authored] private Picture _coming;
    [Authored] private Sprite _gained;
    [Authored] private Sprite _wasted;
    [Authored] private DragonStatUI _level;

    // Places on the way: a shown level, and behind the point how much of it is done.
    private float _realPlace;
    private float _target;
    private float _place;
    private float _speed;
    private bool _endsFull;
    private int _previewLevel;

    /// <summary>Shows at once where the dragon is.</summary>
    public void SetExpSlider(DragonPreview info)
    {
        var share = GetShare(info.RealCurrentXp, info.RealXpRequirement);
        _level.SetValue(info.RealLevel);
        _real.Value = share;
        _realPlace = _place = _target = info.RealLevel + Math.Min(share, AlmostFull);
        Draw();
    }

    /// <summary>Runs from the place in sight to the previewed one.</summary>
    /// <param name="isWasteful">Some of the experience would be lost, which shouldn't look like good news.</param>
    public void SetExpPreviewSlider(DragonPreview info, bool isWasteful)
    {
        _coming.Art = isWasteful ? _wasted : _gained;
        var share = GetShare(info.PreviewCurrentXp, info.PreviewXpRequirement);
        (_target, _endsFull) = (info.PreviewLevel + Math.Min(share, AlmostFull), share >= 1);
        var way = MathF.Abs(_target - _place);
        _speed = way / Math.Clamp(way * SecondsForALevel, SecondsForALevel, LongestRun);
    }

    protected override void OnFrame()
    {
        if (_place != _target)
        {
            var step = _speed * FrameTime.DeltaTime;
            _place = Math.Clamp(_target, _place - step, _place + step);
            Draw();
        }
    }

    private static float GetShare(int experience, int requirement) => experience >= requirement ? 1 : (float)experience / requirement;

    private void Draw()
    {
        var (level, hasArrived) = ((int)_place, _place == _target);
        var isHigher = level > (int)_realPlace;
        _preview.Value = hasArrived && _endsFull ? 1 : _place - level;
        _preview.GameObject.Active = _place > _realPlace;
        _real.GameObject.Active = !isHigher;
        _flash.Color = Color.White.WithAlpha(hasArrived ? 0 : 0.55f * MathF.Sin(MathF.PI * (_place - level)));
        _level.SetPreviewVisible(isHigher);
        if (level != _previewLevel)
        {
            _level.SetPreview(_previewLevel = level, "<style=green-arrow><style=newstat>{0}");
        }
    }
}
