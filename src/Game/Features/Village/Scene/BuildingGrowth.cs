using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;

namespace Kelvar;

/// <summary>Shows how far a building has come. When a new level is ready the builder clears the site, and the building springs up.</summary>
public sealed partial class BuildingGrowth : Component
{
    private const string GrownClip = "Grown";

    [Authored] private GrowthSigns[] _signs = [];
    [Authored] private GameObject _built;

    [Authored, AnimationNeeds(States = [GrownClip])]
    private AnimationPlayer _spring;

    private int? _shownLevel;

    [Authored]
    public BuildingType Building { get; set; }

    /// <summary>A building that has been finished while nobody could see it waits until somebody does.</summary>
    protected override void OnFrame()
    {
        var level = BuildingUtil.GetLevel(Building);
        if (level == _shownLevel || (_shownLevel != null && KelvarNavigationModel.IsPopupDisplayed()))
        {
            return;
        }

        // What opens has a burst of its own.
        var hasGrown = _shownLevel > 0 && level > _shownLevel;
        _shownLevel = level;
        Array.ForEach(_signs, signs => signs.Show(level));
        if (hasGrown)
        {
            _spring.Play(GrownClip);
            _built.Instantiate(Transform);
        }
    }
}
