using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Shows how far a building has come. When a new level is ready the builder clears the site, and the building springs up.</summary>
public sealed partial class BuildingGrowth : Component
{
    private const string GrownClip = "Grown";
    private const string OpenedClip = "Opened";

    [Authored] private GrowthSigns[] _signs = [];
    [Authored] private GameObject _built;

    [Authored, AnimationNeeds(States = [GrownClip, OpenedClip])]
    private AnimationPlayer _spring;

    private GameObject? _celebration;
    private string _leap = GrownClip;
    private int? _shownLevel;

    [Authored]
    public BuildingType Building { get; set; }

    /// <summary>Nothing else lies over the screen, nor is on its way there.</summary>
    private static bool IsPlayerLooking => ScreenGate.IsOnTop(ApplicationFacade.GetModel<KelvarNavigationModel>().CurrentView);

    /// <param name="burst">Surrounds it meanwhile.</param>
    public void Open(GameObject? burst) => Leap(OpenedClip, burst);

    /// <summary>Whoever has left in the middle of it sees all of it.</summary>
    protected override void OnEnabled()
    {
        if (_celebration.IsAlive)
        {
            _spring.Play(_leap);
        }
    }

    /// <summary>A building that has been finished while nobody could see it waits until somebody does.</summary>
    protected override void OnFrame()
    {
        var level = BuildingUtil.GetLevel(Building);
        if (_shownLevel == null)
        {
            var isNew = ApplicationFacade.GetModel<PlayerModel>().BuildingsState.IsBuildingNewlyUpgraded(Building);
            var seen = Math.Min(BuildingNews.FindSeenLevel(Building) ?? (isNew ? level - 1 : level), level);
            BuildingNews.NoteLevel(Building, seen);
            Show(seen);
        }

        if (level == _shownLevel || !IsPlayerLooking)
        {
            return;
        }

        // What opens has a burst of its own.
        var hasGrown = BuildingNews.FindSeenLevel(Building) is > 0 and var lastLevel && level > lastLevel;
        BuildingNews.NoteLevel(Building, level);
        Show(level);
        if (hasGrown)
        {
            Leap(GrownClip, _built.Instantiate(Transform));
        }
    }

    private void Leap(string clip, GameObject? celebration)
    {
        (_leap, _celebration) = (clip, celebration);
        _spring.Play(clip);
    }

    private void Show(int level)
    {
        _shownLevel = level;
        Array.ForEach(_signs, signs => signs.Show(level));
    }
}
